#pragma once
#include "store/iap/scroll_to_element.h"

// Where the forge pass is sold.
namespace ForgeShop {

template <class Controller = ScrollToElement>
void Open() {
    if constexpr (requires(Controller & c) { c.ScrollToForgePass(); })
        if (auto shop = Controller::Instance()) shop->ScrollToForgePass();
}

}  // namespace ForgeShop
