#include "home/store/platform/code_products.h"

#include <map>

#include "engine/base/log.h"
#include "home/progression/cashier.h"

void CodeProducts::Grant(const std::string& product, int amount, Vec3 from) {
    static const std::map<std::string, RewardType> currencies = {{"Coin", RewardType::Coin},
                                                                 {"Wood", RewardType::Wood},
                                                                 {"Gems", RewardType::Gem},
                                                                 {"WildCard", RewardType::WildCards}};
    auto currency = currencies.find(product);
    if (amount > 0 && currency != currencies.end()) {
        Cashier::HandFrom(from, {currency->second, amount}, {PlacementType::Arena_Reward, "Code"});
    } else {
        Log::Warning("A code brings something unknown: " + product);
    }
}
