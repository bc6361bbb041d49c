#include "home/store/platform/code_products.h"

#include <map>

#include "engine/base/log.h"
#include "home/shell/currency_particle_panel.h"
#include "home/store/iap/item_data_so.h"
#include "home/store/iap/store_controller.h"
#include "player/purse/currency_controller.h"
#include "ui/panel_controller.h"

void CodeProducts::Grant(const std::string& product, int amount, Vec3 from) {
    using namespace Tessaro::Internal::IAP;
    static const std::map<std::string, CurrencyType> currencies = {{"Coin", CurrencyType::Coin},
                                                                   {"Wood", CurrencyType::Wood},
                                                                   {"Gems", CurrencyType::Gems},
                                                                   {"WildCard", CurrencyType::WildCard}};
    auto currency = currencies.find(product);
    if (amount > 0 && currency != currencies.end()) {
        CurrencyController::Instance()->ChangeAmount(currency->second, amount, PlacementType::Arena_Reward);
        auto flights = PanelController::Find<CurrencyParticlePanel>();
        if (flights) flights->PlayParticle(currency->second, from, "ChainOffer");
    } else if (amount > 0 && IAPItemDataSO::FindProduct(product)) {
        StoreController::Instance()->OnPurchaseSuccess(product);
    } else {
        Log::Warning("A code brings something unknown: " + product);
    }
}
