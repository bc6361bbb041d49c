#include "engine/ui/label.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/gpu.h"
#include "engine/text/fonts.h"
#include "engine/text/glyph_sheet.h"
#include "engine/ui/image_view.h"

namespace {

// The graphics processor's copy of the sheet with all letters.
std::shared_ptr<Texture> SheetTexture() {
    static std::shared_ptr<Texture> texture;
    GlyphSheet& sheet = GlyphSheet::Shared();
    const int height = std::max(1, sheet.Height());
    if (!texture || !texture->IsUsable() || texture->Height() != height) {
        texture = std::make_shared<Texture>(GlyphSheet::Side, height, Texture::Format::OneByte);
        if (sheet.Height() > 0) texture->Fill(0, 0, GlyphSheet::Side, height, sheet.Bytes().data());
    }
    if (auto rows = sheet.TakeChanged())
        texture->Fill(0, rows->first, GlyphSheet::Side, rows->end - rows->first,
                      &sheet.Bytes()[size_t(rows->first) * GlyphSheet::Side]);
    return texture;
}

}  // namespace

void Label::OnWoken() {
    Graphic::OnWoken();
    if (!material) {
        static std::weak_ptr<Material> shared;
        material = shared.lock();
        if (!material) shared = material = Material::Of("Text");
    }
    Get<UiRect>()->onResized.Add(this, &Label::TextChanged);
}

void Label::TextChanged() {
    isLayoutKnown = false;
    ShapeChanged();
}

void Label::SetText(std::string newText) {
    if (newText == text) return;
    text = std::move(newText);
    TextChanged();
}

void Label::SetOutline(float width, Color newColor) {
    outline = width;
    outlineColor = newColor;
    ShapeChanged();
}

void Label::SetShadow(Vec2 offset, Color newColor) {
    shadow = offset;
    shadowColor = newColor;
    ShapeChanged();
}

const TextLayout& Label::Layout() const {
    if (!isLayoutKnown) {
        isLayoutKnown = true;
        layout = TextLayout(text, format, Area());
        arePicturesPlaced = false;
    }
    return layout;
}

std::shared_ptr<Texture> Label::Picture() const { return SheetTexture(); }

Room Label::WishedRoom() const {
    float width = format.wraps ? Get<UiRect>()->Size().x : 1e6f;
    return {{}, TextLayout::Measure(text, format, width), {}};
}

void Label::OnLateFrame() {
    const auto& glyphs = Layout().glyphs;
    if (std::any_of(glyphs.begin(), glyphs.end(), [](auto& glyph) { return glyph.waveHeight > 0; })) ShapeChanged();
    if (!arePicturesPlaced) PlaceInlinePictures();
}

void Label::PlaceInlinePictures() {
    arePicturesPlaced = true;
    while (pictures.size() < layout.pictures.size()) {
        auto object = SceneObject::Create("Inline picture", Object());
        object->Add<UiRect>();
        object->Add<ImageView>()->catchesPointer = false;
        pictures.push_back(object);
    }
    for (size_t i = 0; i < pictures.size(); ++i) {
        bool isUsed = i < layout.pictures.size();
        pictures[i]->SetActive(isUsed);
        if (!isUsed) continue;
        const TextLayout::Picture& picture = layout.pictures[i];
        pictures[i]->Get<ImageView>()->SetSprite(Sprite::Find("icons/" + picture.sprite));
        pictures[i]->Get<UiRect>()->SetSize(picture.area.Size());
        pictures[i]->Get<UiRect>()->SetAnchoredPosition(picture.area.Centre() - Area().Centre());
    }
}

// All outlines lie behind all letters, or each would bite into the one before it.
void Label::Build(Mesh& mesh) {
    if (shadowColor.a > 0 && shadow != Vec2{}) AddLetters(mesh, shadow, outline, &shadowColor);
    if (outline > 0) AddLetters(mesh, {}, outline, &outlineColor);
    AddLetters(mesh, {}, 0, nullptr);
}

// Letters in one flat colour, widened by a rim, or in their own colours.
void Label::AddLetters(Mesh& mesh, Vec2 offset, float rim, const Color* flat) const {
    const TextLayout& text = Layout();
    float width = std::min(0.48f, rim / text.fontSize / Fonts::FieldReach / 2);
    for (const TextLayout::Glyph& glyph : text.glyphs) {
        if (mesh.vertices.size() > 65000) return;
        Rect area = glyph.area;
        area.x += offset.x;
        area.y += offset.y;
        if (glyph.waveHeight > 0)
            area.y +=
                std::sin(float(Time::UnscaledNow()) * glyph.waveSpeed + float(glyph.letter) * 0.6f) * glyph.waveHeight;
        auto first = mesh.vertices.size();
        mesh.AddQuad(area, glyph.uv, {});
        for (size_t i = 0; i < 4; ++i) {
            Vertex& vertex = mesh.vertices[first + i];
            Color shown = ShownColor();
            vertex.color = flat ? flat->WithAlpha(flat->a * shown.a) : glyph.colors[i] * shown;
            vertex.uv[1] = {width, 0, 0, 0};
        }
    }
}
