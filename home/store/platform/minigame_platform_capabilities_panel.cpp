#include "home/store/platform/minigame_platform_capabilities_panel.h"

#include <algorithm>

#include "core/save/save_controller.h"
#include "engine/base/device_clock.h"
#include "engine/ui/controls.h"
#include "home/progression/cards/chest_controller.h"
#include "home/shell/currency_particle_panel.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/purse/currency_controller.h"
#include "sdk/analytics/analytics.h"
#include "sdk/mv.h"
#include "ui/panel_controller.h"

using Mistvale::MV;
using Panel = MinigamePlatformCapabilitiesPanel;
using Platform = Panel::Platform;

const std::vector<Panel::Capability> Panel::All{
    {AsyncUIType::ZephraSidebar,
     "ZephraSidebar_Last_Claimed",
     "侧边栏",
     true,
     &Platform::IsFromSidebar,
     &Platform::NavigateToSideBar,
     {}},
    {AsyncUIType::ZephraDesktop,
     "ZephraDesktop_Claimed",
     "加桌",
     true,
     &Platform::IsFromDesktop,
     &Platform::AddToDesktop,
     {{CurrencyType::WildCard, 10}}},
    {AsyncUIType::WechatCollection,
     "WechatCollection_Claimed",
     "收藏",
     false,
     &Platform::IsFromFavorite,
     nullptr,
     {{CurrencyType::WildCard, 5}, {CurrencyType::Wood, 25}}},
    {AsyncUIType::WechatDesktop,
     "WechatDesktop_Claimed",
     "加桌",
     false,
     &Platform::IsFromDesktop,
     nullptr,
     {{CurrencyType::WildCard, 5}, {CurrencyType::Coin, 100}}},
    {AsyncUIType::WechatGameClub,
     "WechatGameClub_Claimed",
     "游戏圈",
     false,
     nullptr,
     nullptr,
     {{CurrencyType::WildCard, 5}, {CurrencyType::Coin, 80}}},
};

const Panel::Capability& Panel::Kind() const { return *std::ranges::find(All, type, &Capability::panel); }

void Panel::OnEnabled() {
    OnDemandPopUp::OnEnabled();
    const Capability& kind = Kind();
    const bool isClaimed = CheckRewardClaimed(), hasCome = kind.hasCome && MV::Platform().*kind.hasCome;
    tomorrowButton->SetActive(isClaimed);
    rewardButton->Object()->SetActive(!isClaimed && hasCome);
    // Where nobody can say whether the player has come, the button only leads back to the game.
    goButton->Object()->SetActive(!isClaimed && !hasCome && (kind.go || !kind.hasCome));
}

bool Panel::CheckRewardClaimed() const {
    auto save = SaveController::Instance();
    const Capability& kind = Kind();
    if (!save->Exists(kind.saveKey)) return false;
    return !kind.isDaily || save->Load<DateTime>(kind.saveKey, false).Date() == DeviceClock::Now().Date();
}

void Panel::Go() {
    if (const auto go = Kind().go) (MV::Platform().*go)();
    Close();
}

void Panel::Claim() {
    if (CheckRewardClaimed()) return;
    Mistvale::Analytics::LogUtilities(Kind().reportName, "领取");
    SaveController::Instance()->Save(Kind().saveKey, false, DeviceClock::Now());
    GiveReward();
    Close();
}

void Panel::GiveReward() const {
    const Vec3 from = rewardButton->Place().Position();
    for (const auto& [currency, amount] : Kind().reward) {
        CurrencyController::Instance()->ChangeAmount(currency, amount, PlacementType::Arena_Reward);
        PanelController::Find<CurrencyParticlePanel>()->PlayParticle(currency, from, "ChainOffer");
    }
    if (!Kind().reward.empty()) return;
    auto chests = ChestController::Instance();
    chests->OpenChest(Chests::ChestType::Silver, CurrentArena());
    chests->ShowChestOpening();
}
