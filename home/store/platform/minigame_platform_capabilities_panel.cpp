#include "home/store/platform/minigame_platform_capabilities_panel.h"

#include <algorithm>

#include "core/save/save_controller.h"
#include "engine/base/device_clock.h"
#include "engine/ui/controls.h"
#include "home/progression/cashier.h"
#include "home/retention/quests/quest_chests.h"
#include "player/arenas/arena_progression_controller.h"
#include "sdk/analytics/analytics.h"
#include "sdk/mv.h"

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
     {Reward::ChestOf(Chests::ChestType::Silver, 0)}},
    {AsyncUIType::ZephraDesktop,
     "ZephraDesktop_Claimed",
     "加桌",
     true,
     &Platform::IsFromDesktop,
     &Platform::AddToDesktop,
     {{RewardType::WildCards, 10}}},
    {AsyncUIType::WechatCollection,
     "WechatCollection_Claimed",
     "收藏",
     false,
     &Platform::IsFromFavorite,
     nullptr,
     {{RewardType::WildCards, 5}, {RewardType::Wood, 25}}},
    {AsyncUIType::WechatDesktop,
     "WechatDesktop_Claimed",
     "加桌",
     false,
     &Platform::IsFromDesktop,
     nullptr,
     {{RewardType::WildCards, 5}, {RewardType::Coin, 100}}},
    {AsyncUIType::WechatGameClub,
     "WechatGameClub_Claimed",
     "游戏圈",
     false,
     nullptr,
     nullptr,
     {{RewardType::WildCards, 5}, {RewardType::Coin, 80}}},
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
    for (Reward reward : Kind().rewards) {
        reward.arena = CurrentArena();
        Cashier::HandFrom(rewardButton->Place().Position(), reward, {PlacementType::Arena_Reward, "HostPresent"});
    }
    ShowQueuedChests();
}
