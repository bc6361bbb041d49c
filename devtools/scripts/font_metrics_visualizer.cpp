#include "devtools/scripts/font_metrics_visualizer.h"

#include <algorithm>

#include "engine/draw/sprite.h"
#include "engine/ui/image_view.h"

void FontMetricsVisualizer::ToggleAll() {
    const auto shown = SceneObject::FindAll<FontMetricsVisualizer>(SceneObject::Inactive::Included);
    for (const auto& each : shown) Destroy(Ref<Component>(each));
    if (!shown.empty()) return;
    for (const auto& text : SceneObject::FindAll<Label>()) text->Object()->Add<FontMetricsVisualizer>();
}

void FontMetricsVisualizer::Rebuild(size_t lines) {
    if (!linesRoot) {
        linesRoot = SceneObject::Create("FontMetricsDebug", Object());
        linesRoot->Add<UiRect>()->Stretch();
    }
    while (marks.size() < lines * 4) {
        auto mark = SceneObject::Create("Line", linesRoot);
        auto rect = mark->Add<UiRect>();
        rect->SetPivot({0, 0});
        rect->SetAnchors({0, 0}, {0, 0});
        marks.push_back(mark->Add<ImageView>());
        marks.back()->SetSprite(Sprite::Of(Texture::White()));
        marks.back()->catchesPointer = false;
    }
    for (size_t i = 0; i < marks.size(); ++i) marks[i]->Object()->SetActive(i < lines * 4);
}

// The area is seen from the text's lower left corner.
void FontMetricsVisualizer::Draw(size_t index, Rect area, Color color) {
    const auto rect = marks[index]->Get<UiRect>();
    rect->SetAnchoredPosition({area.x, area.y});
    rect->SetSize({area.width, area.height});
    marks[index]->SetColor(color);
}

void FontMetricsVisualizer::OnLateFrame() {
    const auto text = Get<Label>();
    if (!renderInGameView || !text) return;
    const auto& lines = text->Layout().lines;
    Rebuild(lines.size());
    const Vec2 corner = Get<UiRect>()->Local().Min();
    const float thick = std::max(lineThickness, 1.f);
    for (size_t i = 0; i < lines.size(); ++i) {
        const auto& line = lines[i];
        const float left = line.left - padding - corner.x, right = line.right + padding - corner.x;
        const float base = line.baseline - corner.y, top = base + line.ascent, bottom = base - line.descent;
        const auto across = [&](size_t mark, float y, Color color) {
            Draw(4 * i + mark, {left, y - thick / 2, right - left, thick}, color);
        };
        across(0, top, ascenderColor);
        across(1, base, baselineColor);
        across(2, bottom, descenderColor);
        Draw(4 * i + 3, {right - thick / 2, bottom, thick, top - bottom}, lineHeightColor);
    }
}

void FontMetricsVisualizer::OnDisabled() {
    if (linesRoot) Destroy(linesRoot);
    linesRoot = nullptr;
    marks.clear();
}
