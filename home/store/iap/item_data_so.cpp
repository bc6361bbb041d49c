#include "home/store/iap/item_data_so.h"

#include <algorithm>
#include <map>

#include "engine/base/class_state.h"
#include "engine/data/assets.h"
#include "field/bots/human_like_purchase_boost_tracker.h"
#include "home/store/iap/mv_iap_controller.h"

using namespace Tessaro::Internal::IAP;

namespace {

constexpr float yuanPerDollar = 7;

// Items and rewards are told apart by their "kind".
template <class Base>
using Makers = std::map<std::string, std::shared_ptr<Base> (*)(const Json&)>;

template <class Base, class Kind>
std::shared_ptr<Base> Make(const Json& json) {
    auto record = std::make_shared<Kind>();
    FromJson(json, *record);
    return record;
}

template <class Kind, CurrencyType type>
std::shared_ptr<RewardData> MakeCurrency(const Json& json) {
    auto reward = std::make_shared<Kind>();
    FromJson(json, *reward);
    reward->currencyType = type;
    return reward;
}

const Makers<RewardData> rewardMakers{
    {"coins", MakeCurrency<SoftCurrencyRewardData, CurrencyType::Coin>},
    {"wood", MakeCurrency<SoftCurrencyRewardData, CurrencyType::Wood>},
    {"gems", MakeCurrency<HardCurrencyRewardData, CurrencyType::Gems>},
    {"wildcards", MakeCurrency<HardCurrencyRewardData, CurrencyType::WildCard>},
    {"bankedCoins", MakeCurrency<BankedRewardData, CurrencyType::Coin>},
    {"bankedWood", MakeCurrency<BankedRewardData, CurrencyType::Wood>},
    {"bankedGems", MakeCurrency<BankedRewardData, CurrencyType::Gems>},
    {"chest", Make<RewardData, ChestRewardData>},
    {"card", Make<RewardData, CardRewardData>},
    {"unit", Make<RewardData, BuySpecialUnit>},
    {"noVideos", Make<RewardData, RemoveAdsRewardData>},
    {"forgePass", Make<RewardData, BuyForgePass>},
    {"ultimateUnits", Make<RewardData, BuyUltimateUnitPack>},
    {"specialOffer", Make<RewardData, BuySpecialOffer>},
    {"resourcesPack", Make<RewardData, BuyResourcesPack>},
};
const Makers<ItemDataSO> itemMakers{
    {"money", Make<ItemDataSO, IAPItemDataSO>},
    {"coins", Make<ItemDataSO, SoftCurrencyItemDataSO>},
    {"gems", Make<ItemDataSO, HardCurrencyItemDataSO>},
    {"video", Make<ItemDataSO, RVItemDataSO>},
};

template <class Base, const Makers<Base>& makers>
struct FormByKind {
    static Json Write(const std::shared_ptr<Base>&) = delete;
    static void Read(const Json& json, std::shared_ptr<Base>& value) {
        const Json* kind = json.Find("kind");
        if (!kind) throw JsonError("a \"kind\" is missing");
        auto maker = makers.find(kind->As<std::string>());
        if (maker == makers.end()) throw JsonError("no kind is called " + kind->As<std::string>(), "kind");
        value = maker->second(json);
    }
};

struct Catalogue {
    std::vector<std::shared_ptr<ItemDataSO>> items;
    static void Fields(auto& field) { field("items", &Catalogue::items); }
};

// What has no known kind isn't there: the log has told it.
std::shared_ptr<Catalogue> ReadCatalogue() {
    auto catalogue = std::make_shared<Catalogue>(Assets<Catalogue>::Keep("config/store"));
    std::erase(catalogue->items, nullptr);
    for (const auto& item : catalogue->items) std::erase(item->rewards, nullptr);
    return catalogue;
}

const std::vector<std::shared_ptr<ItemDataSO>>& AllItems() {
    static ClassState<std::shared_ptr<Catalogue>> catalogue;
    if (!*catalogue) *catalogue = ReadCatalogue();
    return (*catalogue)->items;
}

// Opponents give a player who has just paid the time to enjoy it.
void TellOpponents(const std::string& productID) {
    auto boost = Ravelok::HumanLikeBots::HumanLikePurchaseBoostTracker::Instance();
    auto product = boost ? MVIAPController::Instance()->GetProduct(productID) : nullptr;
    if (product) boost->OnPurchaseComplete(product->Price / yuanPerDollar);
}

}  // namespace

template <>
struct records::Form<std::shared_ptr<RewardData>> : FormByKind<RewardData, rewardMakers> {};
template <>
struct records::Form<std::shared_ptr<ItemDataSO>> : FormByKind<ItemDataSO, itemMakers> {};

std::shared_ptr<ItemDataSO> ItemDataSO::Find(const std::string& name) {
    auto found = std::ranges::find(AllItems(), name, [](const auto& item) { return item->name; });
    return found == AllItems().end() ? nullptr : *found;
}

std::shared_ptr<IAPItemDataSO> IAPItemDataSO::FindProduct(const std::string& productID) {
    for (const auto& item : AllItems())
        if (auto sold = std::dynamic_pointer_cast<IAPItemDataSO>(item); sold && sold->productID == productID)
            return sold;
    return nullptr;
}

void IAPItemDataSO::Purchase(SuccessCallback successCallback) {
    auto payments = MVIAPController::Instance();
    auto onDone = [product = productID, successCallback = std::move(successCallback)](bool isPaid) {
        if (isPaid) TellOpponents(product);
        if (successCallback) successCallback(isPaid);
    };
    payments ? payments->Purchase(productID, true, onDone) : onDone(false);
}

void CurrencyPurchaseItemDataSO::Purchase(SuccessCallback successCallback) {
    if (successCallback) successCallback(true);
}

void RVItemDataSO::Purchase(SuccessCallback successCallback) {
    if (successCallback) successCallback(false);
}

void RVItemDataSO::Check() const {
    if (rewards.empty() || !dynamic_cast<CurrencyRewardData*>(rewards.front().get()))
        throw JsonError("a video pays coins, wood, gems or wild cards", "rewards");
}
