#pragma once
#include "engine/text/text_layout.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"

// A text on a canvas, with tags (see RichText). Game text stands on busy pictures: an
// outline and a shadow keep it readable.
class Label : public Graphic, public HasRoom {
public:
    const std::string& Text() const { return text; }
    void SetText(std::string newText);

    const TextFormat& Format() const { return format; }
    // Changes any of it: `label->Change([](TextFormat& f) { f.size = 60; });`
    template <class Call>
    void Change(Call change) {
        change(format);
        TextChanged();
    }
    // Widths in units; 0 is none.
    void SetOutline(float width, Color newColor);
    void SetShadow(Vec2 offset, Color newColor);

    const TextLayout& Layout() const;
    std::shared_ptr<Texture> Picture() const override;
    Room WishedRoom() const override;

    void OnWoken() override;
    void OnLateFrame() override;

protected:
    void Build(Mesh& mesh) override;

private:
    void TextChanged();
    void AddLetters(Mesh& mesh, Vec2 offset, float rim, const Color* flat) const;
    void PlaceInlinePictures();

    std::string text;
    TextFormat format;
    float outline = 0;
    Color outlineColor = Color::Black(), shadowColor = Color::Clear();
    Vec2 shadow;
    mutable TextLayout layout;
    mutable bool isLayoutKnown = false, arePicturesPlaced = true;
    std::vector<Ref<SceneObject>> pictures;
};

// Writes a text on a label, if there is one.
inline void Write(const Ref<Label>& label, const std::string& text) {
    if (label) label->SetText(text);
}
