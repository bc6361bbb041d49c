#pragma once
#include <memory>
#include <string>

#include "engine/draw/mesh.h"
#include "engine/draw/texture.h"

// A picture out of an atlas, with what is needed to place it in the world.
struct Sprite {
    std::shared_ptr<Texture> texture;
    Rect uv{0, 0, 1, 1};  // its part of the texture; v counts from the top row of the image
    Vec2 pixels{1, 1};
    Vec2 pivot{0.5f, 0.5f};
    float pixelsPerUnit = 100;
    // What keeps its shape when the picture is stretched, in pixels.
    float left = 0, bottom = 0, right = 0, top = 0;
    std::string name;  // by which it was found; empty for what is made at run time

    Vec2 Size() const { return pixels / pixelsPerUnit; }

    // One picture as a whole, for what is made at run time.
    static std::shared_ptr<const Sprite> Of(std::shared_ptr<Texture> texture, float pixelsPerUnit = 100);
    // One that the build has drawn from content/art: "icons/coin". Missing ones are logged.
    static std::shared_ptr<const Sprite> Find(const std::string& name);

    // The picture in this area: stretched as a whole, or with borders that keep their size
    // (`unit` is what one pixel measures there), or repeated.
    void AddStretched(Mesh& mesh, Rect area, Color32 color) const;
    void AddSliced(Mesh& mesh, Rect area, float unit, Color32 color) const;
    void AddTiled(Mesh& mesh, Rect area, float unit, Color32 color) const;

private:
    void AddPart(Mesh& mesh, Rect area, Rect part, Color32 color) const;
};
