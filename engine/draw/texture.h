#pragma once
#include <memory>

#include "engine/draw/gpu.h"
#include "engine/draw/picture_tiles.h"
#include "engine/math/vector.h"

// A picture where shaders can read it. Without a graphics processor only its size is known.
class Texture {
public:
    enum class Edges { Clamp, Repeat };

    explicit Texture(const Image& image, Edges edges = Edges::Clamp);
    // An empty one, to be filled at run time or to draw into. Half-float ones hold values
    // beyond 0 to 1.
    enum class Format {
        Bytes,
        HalfFloats,
        OneByte,
        Screen  // bytes in the order that a screen has, so that a processor copies them at once; only to draw into
    };
    Texture(int width, int height, Format format, Edges edges = Edges::Clamp);
    virtual ~Texture() { Drop(); }
    Texture(const Texture&) = delete;

    bool isOpaque = false;  // whoever fills it knows that nothing shines through
    PictureTiles tiles;     // what its parts show; empty if whoever draws into it doesn't tell

    int Width() const { return width; }
    int Height() const { return height; }
    Vec2 Size() const { return {float(width), float(height)}; }

    // Replaces a part of it, rows from the top. A pixel is four bytes, one byte or four floats,
    // as the format says.
    void Fill(int x, int y, int partWidth, int partHeight, const void* pixels);
    void Fill(const Image& image) { Fill(0, 0, image.width, image.height, image.pixels.data()); }

    // From here to End everything is drawn into this texture.
    void BeginDrawing();
    static void EndDrawing();
    // Copies the screen as it is now. Its first row is the lowest one.
    void TakeScreen();

    // What has been drawn into it.
    Image Capture();

    // For whoever draws with it.
    virtual unsigned Handle() { return handle; }
    // For whoever is about to show it: another one whenever it shows something else.
    size_t CurrentVersion() {
        Likeness look;
        look.Add(Handle());  // another one when what stood in for it goes
        look.Add(version.Number());
        return look.Number();
    }
    // Whether it is still there for the graphics processor, if there is one.
    virtual bool IsUsable() const;
    // Of the graphics processor, in bytes: what all textures take together.
    static size_t Memory();
    // All white: what is drawn without a picture.
    static const std::shared_ptr<Texture>& White();

protected:
    // Takes the memory for the full size and for smaller ones, each half of the one before.
    void Make(int sizes, Edges edges);
    // Gives it back.
    void Drop();
    // A part of one of them, as wide as it is, 0 being the full size.
    void FillSmaller(int size, int top, const Image& part) {
        FillPart(size, 0, top, part.width, part.height, part.pixels.data());
    }
    bool IsMade() const { return handle && session == Gpu::Session(); }

    // Not made yet.
    Texture(int width, int height) : width(width), height(height) {}

private:
    // Shows something else from now on.
    void Change();
    void FillPart(int size, int x, int y, int partWidth, int partHeight, const void* pixels);

    int width, height;
    Format format = Format::Bytes;
    Version version;
    unsigned handle = 0, frame = 0;
    int session = 0;
    size_t bytes = 0;
};
