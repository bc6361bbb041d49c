#pragma once
#include <memory>

#include "engine/draw/image.h"
#include "engine/math/vector.h"

// A picture where shaders can read it. Without a graphics processor only its size is known.
class Texture {
public:
    enum class Edges { Clamp, Repeat };

    explicit Texture(const Image& image, Edges edges = Edges::Clamp);
    // An empty one, to be filled at run time or to draw into. Half-float ones hold values
    // beyond 0 to 1.
    enum class Format { Bytes, HalfFloats, OneByte };
    Texture(int width, int height, Format format, Edges edges = Edges::Clamp);
    ~Texture();
    Texture(const Texture&) = delete;

    bool isOpaque = false;  // whoever fills it knows that nothing shines through

    int Width() const { return width; }
    int Height() const { return height; }
    Vec2 Size() const { return {float(width), float(height)}; }

    // Replaces a part of it, rows from the top. A pixel is four bytes, one byte or four floats,
    // as the format says.
    void Fill(int x, int y, int partWidth, int partHeight, const void* pixels);
    void Fill(const Image& image) { Fill(0, 0, image.width, image.height, image.pixels.data()); }

    // Holds its image in half and quarter size too, so that it stays smooth when it is shown
    // small. Pictures in an atlas need a gap of four pixels for that.
    void AddSmallerSizes(const Image& image);

    // From here to End everything is drawn into this texture.
    void BeginDrawing();
    static void EndDrawing();
    // Copies the screen as it is now. Its first row is the lowest one.
    void TakeScreen();

    // What has been drawn into it.
    Image Capture();

    unsigned Handle() const { return handle; }
    // Whether it is still there for the graphics processor, if there is one.
    bool IsUsable() const;
    // One white pixel: what is drawn without a picture.
    static const std::shared_ptr<Texture>& White();

private:
    int width, height;
    Format format;
    unsigned handle = 0, frame = 0;
    int session;
};
