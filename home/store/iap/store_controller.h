#pragma once
#include "core/mono_singleton.h"
#include "engine/base/date_time.h"
#include "engine/ui/ui_particles.h"
#include "home/store/iap/shop_layout.h"
#include "home/store/iap/ui_item.h"
#include "player/purse/iap_item_data.h"

class RVButton;
struct CardValuePair;

namespace Tessaro::Internal::IAP {

// The shop: its sections with what they sell, and what the player has bought for money.
//
// A tile pays with its item, records the purchase here and hands over the rewards, whose
// currencies come back here to fly to their counters.
class StoreController : public MonoSingleton<StoreController> {
public:
    // Set by the scene; each may be absent.
    Ref<SceneObject> holder;   // all of the shop
    Ref<SceneObject> blocker;  // keeps touches from everything while something is handed over
    std::vector<ShopSection> sections;
    std::vector<ShopPart> shopParts;
    std::vector<Category> categories;
    ShopSectionType defaultSectionWhenOpenStore = ShopSectionType::Currnecy;
    Ref<SceneObject> marketNavButton;
    std::vector<Ref<RVButton>> rvButtons;
    std::vector<Ref<SceneObject>> storeNotificationDots;
    // On the menu's button, as long as the shop is locked; and where the message appears that says why.
    Ref<SceneObject> shopLockedButtonOverlay, shopLockedTextPopUpParent, textPopUpPrefab;
    // What flies when the shop is open, and when something is sold outside of it.
    struct Bursts {
        Ref<UiParticles> coins, crystals, wood, wildCards;
    };
    Bursts inShop, inPopUps;

    bool shopOpened = false;
    bool shouldScrollToElement = false;  // set by who opens the shop at a certain part
    ShopSectionType targetShopSection = ShopSectionType::Currnecy;

    // What was bought for money. Each product is recorded once.
    const std::vector<IAPItemData>& GetIAPItemDatas() const { return purchases; }
    void AddIAPItemData(const IAPItemData& purchase);
    bool DidPurchaseItem(const std::string& productID) const;
    bool ForgePassOwned() const { return DidPurchaseItem("ravelok.pass.forge"); }
    bool ResourcesPackOwned() const { return DidPurchaseItem("ravelok.resources.pack"); }
    bool IsPayer() const;
    bool NoRVOwned() const;
    bool IsTemporaryNoRVBought() const;
    bool IsPermanentNoRVBought() const { return DidPurchaseItem("ravelok.ads.no_video"); }
    // The item that a tile of the shop sells under this product id; none when no tile does.
    std::shared_ptr<IAPItemDataSO> GetIAPData(const std::string& productId) const;
    // Hands over what was paid for in an earlier run.
    void OnPurchaseSuccess(const std::string& productId);

    // Its pieces fly from there.
    void HandOver(const CurrencyRewardData& reward, Ref<SceneObject> from);
    // False when the player can't.
    bool PayFor(const CurrencyPurchaseItemDataSO& item);

    // The player may own something new, however it came: whoever sells what one can only have once looks again.
    void UpdateUIItems();
    Event<> onBelongingsChanged;  // for those outside of the shop
    void OpenShop();
    // After a purchase in the market the shop comes back there, and the counters go on counting.
    void CloseShop(bool comesBackToMarket);
    void CloseShopWithDelay(bool comesBackToMarket);
    void OpenSection(ShopSectionType type);
    void OpenSectionFromNavbar(int sectionIndex);
    const ShopPart* GetShopPart(ShopPartType type) const;
    Ref<ScrollView> GetScrollView(ShopSectionType type) const;
    bool WasShopOpenedToday() const;
    bool IsLocked() const { return isLocked; }
    void ShowShopLockedPopUp();

protected:
    void OnInitialized() override;

private:
    void LoadSaveData();
    void LockShop();
    void UpdateShopOpenedOnDay();
    void ResolveStoreNotificationDot();
    void HandOver(const IAPItemDataSO& item);
    static void HandOverByFeature(const std::string& productId);
    Routine ShowCards(std::vector<CardValuePair> cards, int wildCards);
    void Fly(CurrencyType type, const std::string& name, Ref<SceneObject> from);
    template <class Call>
    void ForEachTile(Call call) const;

    std::vector<IAPItemData> purchases;
    bool cameFromMarketSection = false;
    DateTime lastOpenedOn;
    bool isLocked = false;
    int currentOpenedTabInStoreInd = 1;
};

}  // namespace Tessaro::Internal::IAP
