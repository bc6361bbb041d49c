#pragma once
#include "home/store/iap/scroll_to_element.h"

// Where the forge pass is sold.
namespace ForgeShop {

inline void Open() {
    if (auto shop = ScrollToElement::Instance()) shop->ScrollToForgePass();
}

}  // namespace ForgeShop
