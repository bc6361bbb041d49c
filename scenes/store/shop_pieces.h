#pragma once
#include "home/store/iap/store_controller.h"
#include "scenes/kit/ui.h"
#include "ui/kit/icon.h"

// What the pages of the shop are made of.
namespace ShopPieces {

using namespace Tessaro::Internal::IAP;

// All pages are so high, whatever the screen.
constexpr float pageHeight = 880;

// A plate in one of the shop's own styles.
Made<ImageView> Plate(Ui parent, const char* name, const char* style);
// A picture that can lose its colours.
Made<ImageView> Drawing(Ui parent, const std::string& sprite, Vec2 size);
// Light on a plate, behind something precious. Its rays turn.
Ref<SceneObject> AddLight(Ui plate, Vec2 at, float size, float rays = 0);

// The button with the price, counted from the middle of the plate's lower edge.
void AddPrice(Ui plate, UIItem& tile, Vec2 size, Vec2 at = {0, 20});
// "Yours!", in the place of the price.
Ref<SceneObject> AddOwned(Ui plate, Vec2 size, Vec2 at = {0, 20});

// A page while it is being built. Its parts stand side by side, and the player moves the whole row.
class Page {
public:
    Page(Ref<StoreController> store, ShopSectionType section, Ui row) : store(store), section(section), row(row) {}

    // A place that others may lead to.
    Made<UiRect> AddPart(ShopPartType type, const char* name, float width);
    void Sell(Ref<UIItem> tile);
    StoreController& Store() const { return *store; }

private:
    Ref<StoreController> store;
    ShopSectionType section;
    Ui row;
};

// The shelves of config/shop_shelves: many tiles of the same kind.
void AddShelves(Page& page, ShopSectionType section);
// The great offers, one large card each.
void AddOffers(Page& page, Ref<SceneObject> controllers);
void AddUnitPacks(Page& page, Ref<SceneObject> controllers);

}  // namespace ShopPieces
