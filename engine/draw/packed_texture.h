#pragma once
#include <future>
#include <string>

#include "engine/draw/texture.h"

// A texture that the build has left packed. It is unpacked backstage, or at once for whoever can't wait.
class PackedTexture : public Texture {
public:
    // Of a picture that has this size, or of a smaller size of it: so many times halved.
    PackedTexture(std::string file, int width, int height, int halvings);
    ~PackedTexture() override { LetGo(); }

    bool IsUsable() const override { return true; }
    // Whoever draws with it finds it whole.
    unsigned Handle() override;

    void Prepare();
    void LetGo();
    bool IsWhole() const { return !IsComing() && IsMade(); }
    bool TakesMemory() const { return IsComing() || IsMade(); }
    bool IsComing() const;

private:
    void Load();

    const std::string file;
    const int fullWidth, fullHeight, halvings;
    std::future<void> coming;  // all but this is the other side's until it is ready
};
