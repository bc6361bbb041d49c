#include "home/retention/forge/forge_pass_rewards_alert_panel.h"

#include <map>

#include "core/game_settings.h"
#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/ui/layout.h"
#include "home/retention/forge/forge_bank.h"
#include "home/retention/forge/forge_reward_items.h"
#include "home/retention/forge/forge_shop.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"

using enum ForgeRewardType;
using Quillon::Distribution::Localization;

void ForgePassRewardsAlertPanel::Init() {
    Panel::Init();
    for (ForgeRewardType type : {Coin, Wood, Gem, Chest}) {
        auto item = Instantiate(rewardPrefab, rewardsHolder)->Get<ForgePassRewardUIItem>();
        item->SetData(type, 0);
        rewardItems.push_back(item);
    }
}

void ForgePassRewardsAlertPanel::Open(float animTime, bool animateFade) {
    Panel::Open(animTime, animateFade);
    SetData();
}

void ForgePassRewardsAlertPanel::SetData() {
    int limit = Ravelok::ForgeFeatures::GetConfig()->pastCollectableRewards;
    contentOneField->SetText(Format(Localization::GetTranslation("forgePassAlert_content_one"), limit));
    sliderTextField->SetText(FormatNumber::Share(limit, limit));
    contentThreeField->SetText(Format(Localization::GetTranslation("forgePassAlert_content_three"), limit));

    const ForgeBank bank = ForgeBank::Count();
    const std::map<ForgeRewardType, int> amounts{
        {Coin, bank.coins}, {Wood, bank.wood}, {Gem, bank.gems}, {Chest, bank.cards}};
    for (const auto& item : rewardItems) {
        int amount = amounts.at(item->cachedRewardType);
        item->Object()->SetActive(amount > 0);
        if (amount > 0) item->SetData(item->cachedRewardType, amount);
    }
    if (auto row = rewardsHolder->Get<LayoutGroup>()) row->LayOutSoon();
}

void ForgePassRewardsAlertPanel::ForceClose() {
    PanelController::Instance()->CloseSinglePanel(Ref<UIPanel::Panel>(this), 0.2f);
}

void ForgePassRewardsAlertPanel::RedirectToShopForgePassSection() { ForgeShop::Open(); }
