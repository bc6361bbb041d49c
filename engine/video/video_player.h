#pragma once
#include <memory>
#include <string>

#include "engine/object/component.h"
#include "engine/object/task.h"

class Film;
class Texture;

// Plays a film from the web. It goes by real time, and leaves pictures out rather than fall behind.
class VideoPlayer : public Component {
public:
    VideoPlayer();
    ~VideoPlayer() override;

    // Set them before Prepare. Whoever changes the address later hears no more of the former one.
    std::string url;
    bool isLooping = false;

    Event<> onPrepared;
    Event<const std::string&> onError;

    // Brings the film, and waits until its first picture can be seen.
    void Prepare();
    void Play() { isPlaying = true; }
    // Lets go of the film, or of waiting for it.
    void Stop();
    bool IsPlaying() const { return isPlaying; }
    std::shared_ptr<Texture> Picture() const { return picture; }

    void OnFrame() override;

private:
    Task<> Load(int wish);
    void Show();

    std::unique_ptr<Film> film;
    std::shared_ptr<Texture> picture;
    double second = 0;
    bool isPlaying = false;
    int wishes = 0;  // only the last one counts
};
