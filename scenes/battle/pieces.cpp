#include "scenes/battle/pieces.h"

Ref<Tessaro::Background> BattlePieces::PlainPlate(Ui parent, const char* name, float radius) {
    auto plate = parent.Panel(name, Look::Card)->Get<Tessaro::Background>();
    plate->Change([radius](Tessaro::BackgroundLook& look) {
        look.radiusUniform = radius;
        look.outlineUniform = 4;
        look.highlightH = 4;
        look.shadowH = 6;
        look.highlightColor = Color::White().WithAlpha(0.5f);
        look.shadowColor = Palette::Ink.WithAlpha(0.25f);
        look.enableGradient = false;
    });
    return plate;
}

Made<UiRect> BattlePieces::UnitRow(Ui parent, int count, float tileSize, float side, Ref<UnitGrid>& grid) {
    float step = tileSize * 1.1f;
    auto row = parent.Box("Units").Hang(side, 1).Size(step * float(count), tileSize);
    grid = row.Add<UnitGrid>();
    for (int i = 0; i < count; ++i) {
        float x = (float(i) + 0.5f) * step - step * float(count) / 2;
        auto holder = row.Box("Unit").At(side > 0.5f ? -x : x, 0).Size(tileSize, tileSize);
        auto tile = holder.Add<UnitTile>();
        tile->group = holder.Add<CanvasGroup>();
        tile->background = PlainPlate(holder, "Plate", tileSize * 0.22f);
        Made<ImageView>(Ref<ImageView>(tile->background)).Fill().Untouchable();
        auto portrait =
            holder.Picture("icons/star").Fill(tileSize * 0.06f, tileSize * 0.06f, tileSize * 0.06f, tileSize * 0.06f);
        portrait.Untouchable()->SetAspect(ImageView::Aspect::Whole);
        tile->unitImage = portrait;
        tile->koedGO = holder.Picture("battle/ko").Fill(6, 6, 6, 6).Untouchable().Hidden().Object();
        grid->unitItems.push_back(tile);
    }
    return row;
}
