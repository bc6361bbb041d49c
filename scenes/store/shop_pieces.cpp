#include "scenes/store/shop_pieces.h"

#include "engine/ui/layout.h"
#include "ui/button.h"
#include "ui/kit/background.h"
#include "ui/kit/background_style.h"

namespace ShopPieces {

Made<ImageView> Plate(Ui parent, const char* name, const char* style) {
    auto plate = parent.Panel(name, Look::Card);
    plate.Object()->Get<Tessaro::Background>()->SetStyle(Tessaro::BackgroundStyle::Find(style));
    return plate;
}

Made<ImageView> Drawing(Ui parent, const std::string& sprite, Vec2 size) {
    auto place = parent.Box(sprite.c_str()).Size(size.x, size.y);
    auto icon = place.Add<Tessaro::Icon>();
    icon->Change([](Tessaro::IconLook& look) { look.enableOutline = look.enableDropShadow = false; });
    icon->SetSprite(Sprite::Find(sprite));
    icon->SetAspect(ImageView::Aspect::Whole);
    icon->catchesPointer = false;
    return Made<ImageView>(icon);
}

Ref<SceneObject> AddLight(Ui plate, Vec2 at, float size, float rays) {
    auto frame = plate.Box("Light").Fill(8, 20, 8, 12);
    frame.Add<Mask>();
    const auto shine = [&](const char* sprite, float width, float alpha) {
        return frame.Picture(sprite)
            .At(at.x, at.y)
            .Size(width, width)
            .Colour(Color::White().WithAlpha(alpha))
            .Untouchable();
    };
    shine("effects/glow", size, 0.6f);
    if (rays == 0) return frame.Object();
    shine("battle/rays", size * 1.4f, rays).Spin(12);
    return frame.Object();
}

void AddPrice(Ui plate, UIItem& tile, Vec2 size, Vec2 at) {
    auto button = plate.Button("", Look::Price).Hang(0.5f, 0).At(at.x, at.y).Size(size.x, size.y);
    tile.purchaseButton = button.Object()->Get<Tessaro::Button>();
    const float letters = size.y * 0.5f;
    if (!dynamic_cast<HardCurrencyItemDataSO*>(tile.itemDataSO.get())) {
        tile.purchasePriceText = button.Text("", letters).Fill(18, 16, 18, 4).Shrink(20);
        return;
    }
    auto row = button.Box("Price").Fill(10, 14, 18, 4);
    auto line = row.Add<LineLayout>();
    line->spacing = 8;
    line->alignment = {0.5f, 0.5f};
    auto gem = row.Picture("icons/gem").Untouchable().Add<LayoutElement>();
    gem->preferredWidth = gem->preferredHeight = size.y * 0.66f;
    tile.purchasePriceText = row.Text("", letters);
}

Ref<SceneObject> AddOwned(Ui plate, Vec2 size, Vec2 at) {
    auto owned = plate.Panel("Owned", Look::Inset).Hang(0.5f, 0).At(at.x, at.y).Size(size.x, size.y).Untouchable();
    const float tick = size.y * 0.7f;
    owned.Picture("icons/tick").Hang(0, 0.5f).At(18, 2).Size(tick, tick).Untouchable();
    auto words = owned.Text(Words("shop_owned"), size.y * 0.36f).Fill(tick + 26, 2, 20, 4).Shrink(20);
    words->Change([](TextFormat& f) { f.wraps = false; });  // the plate is as low as a price
    return owned.Hidden().Object();
}

Made<UiRect> Page::AddPart(ShopPartType type, const char* name, float width) {
    auto part = row.Box(name).Size(width, pageHeight);
    store->shopParts.push_back({type, section, part.Object()});
    return part;
}

void Page::Sell(Ref<UIItem> tile) {
    if (store->categories.empty()) store->categories.emplace_back();
    store->categories.back().items.push_back(tile);
}

}  // namespace ShopPieces
