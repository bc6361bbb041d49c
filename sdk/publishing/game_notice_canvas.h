#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/class_state.h"
#include "engine/base/date_time.h"
#include "engine/object/component.h"
#include "engine/object/task.h"

struct Sprite;
class UiRect;

// News from the makers: a column of pictures. They are asked for until there are some, and
// then kept until the game is closed.
class GameNoticeCanvas : public Component {
public:
    struct GameNotice {
        std::vector<std::string> images;  // addresses, from top to bottom
        std::optional<DateTime> date;
        static void Fields(auto& field) { field("images", &GameNotice::images)("date", &GameNotice::date); }
    };

    // Set by the scene.
    float minHeight = 400, maxHeight = 1200;
    Ref<UiRect> scrollView, viewPort, content;  // the last one lays its pictures out
    Ref<SceneObject> spinner, noNotice;

    static const std::optional<GameNotice>& Notice() { return *notice; }
    static Task<> Load();

    void OnStarted() override { Setup(); }
    Task<> Setup();
    // As high as the pictures, within its bounds.
    void UpdateHeight();

private:
    struct GameNoticeResponse;

    void Show(int place, std::shared_ptr<const Sprite> picture);

    static inline ClassState<std::optional<GameNotice>> notice;
};
