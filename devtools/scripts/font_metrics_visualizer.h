#pragma once
#include <vector>

#include "engine/math/color.h"
#include "engine/object/component.h"
#include "engine/ui/label.h"

class ImageView;

// Draws over the text on the same object where each line has its ascender, baseline and descender, and how high it is.
class FontMetricsVisualizer : public Component {
public:
    Color ascenderColor{0, 1, 0, 1}, baselineColor{0, 0, 1, 1}, descenderColor{1, 0, 0, 1};
    Color lineHeightColor{0.5f, 0.5f, 0.5f, 1};
    float padding = 10, lineThickness = 2;
    bool renderInGameView = true;

    Ref<SceneObject> linesRoot;  // holds four lines for each line of the text

    // Over all texts of the scene, or over none.
    static void ToggleAll();

    void OnLateFrame() override;
    void OnDisabled() override;

private:
    void Rebuild(size_t lines);
    void Draw(size_t index, Rect area, Color color);

    std::vector<Ref<ImageView>> marks;  // those that are not needed sleep
};
