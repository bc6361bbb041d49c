#include "home/retention/quests/late_quest_pay.h"

#include <algorithm>
#include <map>

#include "core/localization/words.h"
#include "home/progression/cashier.h"
#include "home/progression/menu_panel.h"
#include "home/shell/agenda.h"
#include "home/shell/currency_particle_panel.h"
#include "home/shell/toast.h"
#include "player/purse/currency_controller.h"
#include "ui/panel_controller.h"

namespace {

constexpr const char* flight = "LateQuests";

}  // namespace

// All coins fly together. Chests are opened by themselves.
void LateQuestPay::Hand(const std::vector<Reward>& rewards) {
    std::map<RewardType, int> money;
    for (const Reward& reward : rewards)
        if (CurrencyOf(reward.type))
            money[reward.type] += reward.amount;
        else
            Cashier::Hand(reward, {PlacementType::Quest_Reward});
    for (const auto& [type, amount] : money) Cashier::Hand({type, amount}, {PlacementType::Quest_Reward, flight});
    if (!showing.IsRunning()) showing = Start(Show());
}

Routine LateQuestPay::Show() {
    Agenda::Turn turn(Due::LateQuests);
    turn.KeepTouches();
    co_await turn.Come();
    auto purse = CurrencyController::Instance();
    auto menu = PanelController::Find<MenuPanel>();
    auto sky = PanelController::Find<CurrencyParticlePanel>();
    if (menu && menu->questsButton && sky) {
        if (auto toast = SceneObject::Find<Toast>()) toast->Show(Words("quests_late"));
        float longest = 0;
        for (const CurrencyData& currency : purse->currencies) {
            if (!currency.queued.contains(flight)) continue;
            sky->PlayParticle(currency.type, menu->questsButton->transform.Position(), flight);
            longest = std::max(longest, sky->GetEstimatedParticleDuration(currency.type));
        }
        co_await Seconds(longest);
    }
    purse->UpdateAllShownToActual();
}
