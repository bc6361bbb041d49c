#include "home/retention/quests/ui_quest_item.h"

#include <algorithm>

#include "core/localization/localization.h"
#include "core/sound_players/sound_controller.h"
#include "engine/base/format.h"
#include "engine/data/record.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/progression/cards/chest_controller.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/menu_panel.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/quests/quest_chests.h"
#include "home/retention/quests/quests_panel.h"
#include "home/retention/quests/shoot_with_different_units_quest_ui_handler.h"
#include "home/shell/currency_particle_panel.h"
#include "home/store/iap/scroll_to_element.h"
#include "home/store/iap/store_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"
#include "ui/format_number.h"
#include "ui/kit/background_style.h"
#include "ui/motion/manual_pulse.h"
#include "ui/panel_controller.h"

using enum QuestType;
using Quillon::Distribution::Localization;

namespace {

const QuestWithConditionId& NamedUnit(const QuestInstance& quest) {
    return dynamic_cast<const QuestWithConditionId&>(quest);
}

std::shared_ptr<const Sprite> CurrencyPicture(RewardType reward) {
    const auto [type, heap] = reward == RewardType::Gem    ? std::pair(CurrencyType::Gems, 1)
                              : reward == RewardType::Wood ? std::pair(CurrencyType::Wood, 2)
                                                           : std::pair(CurrencyType::Coin, 8);
    const auto* visual = CurrencyController::Instance()->GetCurrencyVisualData(type);
    return visual ? visual->GetSprite(heap) : nullptr;
}

// The amount never stands on a line of its own. Some translations bind it to what it counts.
std::string WithGluedAmount(std::string words) {
    if (words.find("{0}\u00A0") != std::string::npos) return words;
    if (const size_t gap = words.find(" {0}"); gap != std::string::npos) words.replace(gap, 1, "\u00A0");
    return words;
}

// False while there is nothing to be bought.
bool OpenShopAt(ShopSectionType section, ShopPartType part) {
    if (auto way = ScrollToElement::Instance()) way->OpenPanelScrollTo(section, part);
    auto store = Tessaro::Internal::IAP::StoreController::Instance();
    return store && store->shopOpened;
}

}  // namespace

void UIQuestItem::SetData(const QuestController::Quest& questInstance, bool alreadySeen) {
    cachedQuestInstance = questInstance;
    const QuestInstance& quest = *questInstance;
    ShowGoal();
    questDescription->SetText(Description());
    progressSlider->SetQuietly(float(quest.currentAmount) / float(std::max(quest.targetAmount, 1)));
    progressField->SetText(FormatNumber::Share(quest.currentAmount, quest.targetAmount));
    SetRewardData();
    ShowState();
    if (alreadySeen) HandleButton(quest.isCompleted, quest.isClaimed);
    if (auto panel = Panel(); panel && quest.IsReadyToClaim()) panel->SetScrollTarget(Get<UiRect>());
    Object()->transform.SetLocalScale(Vec3::One() * (alreadySeen ? 1.f : 0.f));
}

void UIQuestItem::ShowGoal() {
    const QuestInstance& quest = *cachedQuestInstance;
    const bool countsUnits = CountsUnits(quest.questType);
    questImage->Object()->SetActive(!countsUnits);
    shootWithDifferentUnits->Object()->SetActive(countsUnits);
    if (countsUnits) {
        shootWithDifferentUnits->PopulateIcons(quest.targetAmount,
                                               dynamic_cast<const QuestWithUniqueList&>(quest).uniqueList);
    } else if (NamesUnit(quest.questType)) {
        if (auto unit = UnitsHolder::Instance()->GetUnitDataById(NamedUnit(quest).conditionId))
            questImage->SetSprite(unit->questIcon);
    } else if (auto definition = QuestController::Instance()->GetQuestDefinition(quest.questType)) {
        questImage->SetSprite(Sprite::Find(definition->questSprite));
    }
}

std::string UIQuestItem::Description() const {
    const QuestInstance& quest = *cachedQuestInstance;
    const auto* definition = QuestController::Instance()->GetQuestDefinition(quest.questType);
    if (!definition) return "";
    std::string key = definition->questDescription_LOC;
    const int amount = quest.targetAmount;
    if (quest.questType == StorePurchase && amount > 0)
        key += amount == 1 ? "_singular" : amount == 2 ? "_duality" : "_plural";
    const std::string words = WithGluedAmount(Localization::GetTranslation(key));
    if (!NamesUnit(quest.questType)) return Format(words, amount);
    auto unit = UnitsHolder::Instance()->GetUnitDataById(NamedUnit(quest).conditionId);
    if (!unit) return Format(words, amount, "FFFFFF", NamedUnit(quest).conditionId);
    const std::string colour = ToJson(unit->rarityDesign->NameColor()).As<std::string>().substr(1, 6);
    return Format(words, amount, colour, Localization::GetTranslation(unit->unitName_LOC));
}

void UIQuestItem::SetRewardData() {
    const QuestInstance& quest = *cachedQuestInstance;
    const RewardType pay = quest.Pay();
    const bool isWildCards = pay == RewardType::WildCards;
    rewardImage->Object()->SetActive(!isWildCards);
    wildCardsReward->SetActive(isWildCards);
    const std::string amount = FormatNumber::Format(quest.rewardAmount);
    rewardAmount->SetText(isWildCards ? "" : amount);
    if (isWildCards) {
        wildCardsRewardAmount->SetText(amount);
    } else if (pay == RewardType::Chest) {
        const bool isWeekly = QuestController::Instance()->IsQuestInstanceWeekly(cachedQuestInstance);
        rewardImage->SetSprite(
            ClosedChest(QuestController::GetChestTypeReward(quest.difficulty, isWeekly, quest.rewardAmount)));
        rewardAmount->SetText("");
    } else if (CurrencyOf(pay)) {
        rewardImage->SetSprite(CurrencyPicture(pay));
    } else {
        rewardImage->Object()->SetActive(false);
    }
}

void UIQuestItem::ShowState() {
    const QuestInstance& quest = *cachedQuestInstance;
    const QuestColorScheme& scheme = !quest.isCompleted ? uncompletedQCS : quest.isClaimed ? claimedQCS : completedQCS;
    mainBackground->SetStyle(Tessaro::BackgroundStyle::Find(scheme.backgroundStyle));
    progressBackground->SetColor(scheme.progressMain);
    claimedCheck->SetActive(quest.isClaimed);
    searchIcon->SetActive(!quest.isCompleted && quest.questType != WatchRewardedVideo);
    if (readyToClaimPI) quest.IsReadyToClaim() ? readyToClaimPI->Play() : readyToClaimPI->Stop();
}

void UIQuestItem::HandleButton(bool isCompleted, bool isClaimed) {
    auto button = Get<Button>();
    button->onClickNow.Clear();
    button->isInteractable = !isClaimed;
    if (auto pulse = Get<ManualPulse>()) pulse->SetPulsing(isCompleted && !isClaimed);
    if (!isClaimed) button->onClickNow.Add(this, isCompleted ? &UIQuestItem::ClaimReward : &UIQuestItem::Redirect);
}

void UIQuestItem::HandleButtonFromCached() {
    if (cachedQuestInstance) HandleButton(cachedQuestInstance->isCompleted, cachedQuestInstance->isClaimed);
}

void UIQuestItem::ClaimReward() {
    Get<Button>()->isInteractable = false;
    if (QuestController::Instance()->ClaimQuest(cachedQuestInstance)) {
        SoundController::Play(SoundType::QuestClaim);
        const RewardType reward = cachedQuestInstance->Pay();
        if (reward == RewardType::Chest) {
            ShowQueuedChests();
        } else if (const auto currency = CurrencyOf(reward)) {
            const Vec3 from = reward == RewardType::WildCards ? wildCardsReward->transform.Position()
                                                              : rewardImage->Place().Position();
            CurrencyParticlePanel::Fly(*currency, from, "Quest");
        }
    }
    if (auto panel = Panel()) panel->SetData(true, true);
}

Ref<QuestsPanel> UIQuestItem::Panel() const { return PanelController::Find<QuestsPanel>(); }

void UIQuestItem::GoToBattle() {
    PanelController::Instance()->SetActivePanels({typeid(MenuPanel)});
    PanelController::Find<MenuPanel>()->PunchScaleBattleButton();
}

void UIQuestItem::GoToUnit(const std::string& cardId) {
    auto panels = PanelController::Instance();
    panels->GetPanel<MenuPanel>()->OnUnitsButtonClicked();
    panels->OpenSinglePanel<UnitPanel>();
    auto page = panels->GetPanel<UnitPanel>();
    if (!page) return;
    page->SetData(CardController::Instance()->GetUnitCardData(cardId));
    page->OnEquipClicked();
}

void UIQuestItem::Redirect() {
    auto menu = PanelController::Find<MenuPanel>();
    const QuestInstance& quest = *cachedQuestInstance;
    const int arena = CurrentArena();
    auto equipped = [&] { return CardController::Instance()->GetEquippedCards(); };
    switch (quest.questType) {
        case WatchRewardedVideo:
            return;
        case LevelUpUnit:
            return menu->OnUnitsButtonClicked();
        case UpgradeCastlePart:
            return menu->OnCastleButtonClicked();
        case LevelUpForge:
            PanelController::Instance()->SetActivePanels({typeid(MenuPanel)});
            return ForgeController::Instance()->OpenForgePanel(false);
        case OpenChest:
            if (arena >= 2 && OpenShopAt(ShopSectionType::Market, ShopPartType::None)) return;
            break;
        case StorePurchase:
            if (arena >= 1 && OpenShopAt(ShopSectionType::Currnecy, ShopPartType::GemsPart)) return;
            break;
        case SpendGems: {
            const bool isPoor = CurrencyController::Instance()->GetAmount(CurrencyType::Gems) < 50;
            if (arena >= 1 &&
                OpenShopAt(ShopSectionType::Currnecy, isPoor ? ShopPartType::GemsPart : ShopPartType::CoinsPart))
                return;
            break;
        }
        case WinWithSpecificUnit:
        case DealWinningBlowWithUnit:
        case QuestType::UnitAwardedMVP: {
            const std::string& unit = NamedUnit(quest).conditionId;
            auto cards = equipped();
            if (std::none_of(cards.begin(), cards.end(), [&](const auto& card) { return card->cardID == unit; }))
                return GoToUnit(unit);
            break;
        }
        case ShootWithDifferentUnits:
        case MVPWithDifferentUnits: {
            const auto& used = dynamic_cast<const QuestWithUniqueList&>(quest).uniqueList;
            auto cards = equipped();
            if (std::all_of(cards.begin(), cards.end(), [&](const auto& card) {
                    return std::find(used.begin(), used.end(), card->cardID) != used.end();
                }))
                return menu->OnUnitsButtonClicked();
            break;
        }
        default:
            break;
    }
    GoToBattle();
}
