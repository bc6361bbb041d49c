#pragma once
#include "engine/draw/sprite.h"
#include "engine/math/angle.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"

// A picture on a canvas.
class ImageView : public Graphic, public HasRoom {
public:
    enum class Mode {
        Whole,
        Sliced,       // borders keep their size
        Tiled,        // repeated
        FilledRight,  // only a share of it, from the left
        FilledUp,     // from below
        FilledRound   // clockwise from the top
    };

    std::shared_ptr<const Sprite> GetSprite() const { return sprite; }
    void SetSprite(std::shared_ptr<const Sprite> newSprite);
    void SetMode(Mode newMode);
    void SetFill(float share);
    float Fill() const { return fill; }
    // Stretch fills the rectangle; the others keep the picture's own proportions, and show
    // it whole, or large enough to leave no gap.
    enum class Aspect { Stretch, Whole, Cover };
    void SetAspect(Aspect newAspect);
    Aspect GetAspect() const { return aspect; }
    // How many units one pixel of a border or tile takes.
    void SetPixelSize(float units);
    void TakeNativeSize();

    std::shared_ptr<Texture> Picture() const override { return sprite ? sprite->texture : nullptr; }
    Room WishedRoom() const override;

protected:
    void Build(Mesh& mesh) override;

private:
    Rect PictureArea() const;
    void BuildRound(Mesh& mesh, Rect area) const;

    std::shared_ptr<const Sprite> sprite;
    Mode mode = Mode::Whole;
    float fill = 1, pixelSize = 1;
    Aspect aspect = Aspect::Stretch;
};
