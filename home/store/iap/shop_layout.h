#pragma once
#include <vector>

#include "engine/object/ref.h"

class SceneObject;
class ScrollView;
namespace Tessaro {
struct BackgroundStyle;
}

enum class ShopSectionType { Currnecy, Offers, Market, Units };
constexpr ShopSectionType LastNamed(ShopSectionType) { return ShopSectionType::Units; }
enum class ShopPartType {
    None,
    GemsPart,
    CoinsPart,
    WoodPart,
    SpecialOfferPart,
    NoRvsPart,
    ForgePassPart,
    ResourcesPart,
    UnitsPart,
    WildCardsPart
};
constexpr ShopPartType LastNamed(ShopPartType) { return ShopPartType::WildCardsPart; }

// One of the shop's pages, with its tab.
struct ShopSection {
    ShopSectionType sectionType = ShopSectionType::Currnecy;
    Ref<SceneObject> navigationButtonHolder, parentScrollView;
    Ref<ScrollView> scrollView;
    const Tessaro::BackgroundStyle* notActiveBackgroundStyle = nullptr;
    const Tessaro::BackgroundStyle* activeBackgroundStyle = nullptr;
};

// A place within a page that others lead to: "more gems".
struct ShopPart {
    ShopPartType shopPartType = ShopPartType::None;
    ShopSectionType shopSectionType = ShopSectionType::Currnecy;
    Ref<SceneObject> rt;
};

namespace Tessaro::Internal::IAP {

class UIItem;

// Tiles that stand together. Where several sell the same, the first one counts.
struct Category {
    std::vector<Ref<UIItem>> items;
};

}  // namespace Tessaro::Internal::IAP
