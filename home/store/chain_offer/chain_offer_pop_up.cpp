#include "home/store/chain_offer/chain_offer_pop_up.h"

#include <algorithm>
#include <map>

#include "core/localization/translator.h"
#include "core/sound_players/sound_controller.h"
#include "engine/base/log.h"
#include "engine/sound/sound_clip.h"
#include "home/result/chest_opening_panel.h"
#include "home/shell/main_menu_wild_card_hider.h"
#include "home/store/chain_offer/chain_offer_animator.h"
#include "home/store/chain_offer/chain_offer_claims.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/chain_offer/chain_offer_token_bar.h"
#include "player/reports/analytics_controller.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"
#include "ui/tap_beside.h"

using namespace ChainOffer;

namespace {

constexpr const char* tag = "[ChainOfferPopUp] ";
constexpr double secondsUntilChestsMustOpen = 3, secondsAfterChests = 0.2;

// How reports call an event.
std::string ChainName(const std::string& eventId) {
    static const std::map<std::string, std::string> names{{"chainOffer_inventorsWorkshop", "发明家"},
                                                          {"chainOffer_treasureHunt", "寻宝"},
                                                          {"chainOffer_wizardsBargain", "巫师"}};
    const auto name = names.find(eventId);
    return name == names.end() ? "德鲁伊" : name->second;
}

// "1d 02h 03m", and on the last day "05h 06m 07s".
std::string CountDown(TimeSpan left) {
    return left.Days() > 0 ? FormatTimeLeft::FormatTimeLeftDHM(left) : FormatNumber::TimeLeft(left, "hh mm ss");
}

// A copy of one of the event's displays, behind everything else in its place.
template <class Display>
Ref<Display> Put(const Ref<SceneObject>& prefab, const Ref<UiRect>& parent, const char* what) {
    if (!prefab) {
        Log::Warning(tag + std::string(what) + " template is missing.");
        return nullptr;
    }
    auto display = Instantiate(prefab, parent->Object());
    display->SetSiblingIndex(0);
    return display->Get<Display>();
}

void Remove(const Ref<Component>& component) {
    if (component) Destroy(Ref<SceneObject>(component->Object()));
}

}  // namespace

Ref<ChainOfferPopUp> ChainOfferPopUp::Instance() {
    static Ref<ChainOfferPopUp> instance;
    if (!instance)
        if (auto all = SceneObject::FindAll<ChainOfferPopUp>(SceneObject::Inactive::Included); !all.empty())
            instance = all.front();
    return instance;
}

void ChainOfferPopUp::OnWoken() {
    claims = Get<ChainOfferClaims>();
    stepAnimator = Get<ChainOfferAnimator>();
    tokenBar = Get<ChainOfferTokenBar>();
    popUp->OnClosed.Add(Ref(this), &ChainOfferPopUp::OnClosed);
}

void ChainOfferPopUp::OnStarted() {
    auto chain = ChainOfferController::Instance();
    chain->OnChainOfferUpdated.Add(this, &ChainOfferPopUp::RefreshUI);
    // Also the same event begins anew.
    chain->OnChainOfferStarted.Add(this, &ChainOfferPopUp::ForgetConfig);
}

// Opening and closing.

bool ChainOfferPopUp::IsOpen() const { return popUp->isOpen; }

void ChainOfferPopUp::Open() {
    auto chain = ChainOfferController::Instance();
    if (!chain || !chain->IsChainActive())
        return Log::Warning(tag + std::string("Cannot open - no active chain offer."));
    const ChainOfferConfigSO& config = *chain->GetActiveConfig();
    if (initializedConfigId != config.eventId) InitializeUI();
    popUp->Open();
    RefreshUI();
    tokenBar->PointOutReward();
    chain->IncrementEntryCount();
    if (auto sounds = SoundController::Instance(); sounds && !config.openJingle.empty())
        sounds->PlayCustomClip(SoundClip::Load(SoundEffect::FileOf(config.openJingle)));
    mainMenuWildCardHider->ShowWildCardDisplay();
}

void ChainOfferPopUp::Close() { popUp->Close(); }

// Also because the shop has taken its place.
void ChainOfferPopUp::OnClosed() {
    ComeToRest();
    mainMenuWildCardHider->HideWildCardDisplay();
}

void ChainOfferPopUp::ComeToRest() {
    claims->StopShowing();
    tokenBar->Stop();
    stepAnimator->CancelAndSnapToState();
    completionParticles->StopAndClear();
}

bool ChainOfferPopUp::TakesTaps() const {
    return IsOpen() && !IsHiddenForChestOpening() && !stepAnimator->IsAnimating() && !claims->IsRunning();
}

// The event's look.

void ChainOfferPopUp::InitializeUI() {
    ComeToRest();  // the last event may still be on show: a quick finger comes back before the window has closed
    auto chain = ChainOfferController::Instance();
    const ChainOfferConfigSO& config = *chain->GetActiveConfig();
    initializedConfigId = config.eventId;
    AddDisplays(config);
    AddSteps(config.stepItemPrefab);
    tokenBar->Use(activeBanner);
    if (auto reports = AnalyticsController::Instance()) reports->SetChainName(ChainName(config.eventId));
}

void ChainOfferPopUp::AddDisplays(const ChainOfferConfigSO& config) {
    Remove(activeBanner);
    Remove(activeBackground);
    activeBanner = Put<ChainOfferBannerDisplay>(config.bannerPrefab, bannerParent, "Banner");
    activeBackground = Put<ChainOfferBackgroundDisplay>(config.backgroundPrefab, backgroundParent, "Background");
    if (!activeBanner) return;
    ShowTitle(config);
    activeBanner->closeButton->onClick.Clear();
    activeBanner->closeButton->onClick.Add(Ref(this), &ChainOfferPopUp::Close);
    if (beside) beside->cross = activeBanner->closeButton;
    activeBanner->progressBarContainer->SetActive(config.useEventTokens);
}

void ChainOfferPopUp::ShowTitle(const ChainOfferConfigSO& config) {
    const Ref<Label> title = activeBanner->titleText;
    if (config.displayNameKey.empty()) {
        if (config.debugDisplayName.empty())
            Log::Error(tag + std::string("No displayNameKey or debugDisplayName set on ChainOfferConfigSO."));
        return title->SetText(config.debugDisplayName);
    }
    auto translator = title->Object()->Add<Quillon::Distribution::Translator>();
    translator->key = config.displayNameKey;
    translator->onEnable = true;
    translator->Translate();
}

void ChainOfferPopUp::AddSteps(const Ref<SceneObject>& itemPrefab) {
    for (const auto& item : stepItems) Remove(item);
    stepItems.clear();
    if (!itemPrefab) return Log::Warning(tag + std::string("Step template is missing."));
    for (int i = 0; i < VisibleStepSlots; ++i) {
        auto item = Instantiate(itemPrefab, stepsContainer->Object())->Get<ChainOfferStepItem>();
        auto rect = item->Get<UiRect>();
        rect->SetAnchors({0, 1}, {0, 1});
        rect->SetSize(cellSize);
        // It grows about its middle.
        rect->SetAnchoredPosition(GetSnakePosition(i) + cellSize * Vec2(0.5f, -0.5f));
        item->OnClaimPressed.Add(claims, &ChainOfferClaims::HandleStepClaim);
        item->OnPurchasePressed.Add(claims, &ChainOfferClaims::HandleStepPurchase);
        stepItems.push_back(item);
    }
    stepAnimator->Setup(this, stepItems);
    stepAnimator->SnapToState();
}

Vec2 ChainOfferPopUp::GetSnakePosition(int index) const {
    constexpr int rows[] = {0, 1, 1, 0};
    index = std::max(index, 0);
    return Vec2(float(index / 2), -float(rows[index % 4])) * (cellSize + spacing);
}

Ref<ChainOfferStepItem> ChainOfferPopUp::ItemOf(int stepIndex) const {
    const auto found = std::ranges::find_if(
        stepItems, [=](const auto& item) { return item->Object()->IsActive() && item->GetStepIndex() == stepIndex; });
    return found == stepItems.end() ? nullptr : *found;
}

// What it shows.

void ChainOfferPopUp::RefreshUI() {
    auto chain = ChainOfferController::Instance();
    if (!chain->GetActiveConfig() || initializedConfigId != chain->GetActiveConfig()->eventId) return;
    tokenBar->UpdateProgressBar();
    // Whoever takes a step shows it when the time has come.
    if (!claims->IsRunning() && !stepAnimator->IsAnimating()) stepAnimator->SnapToState();
    const auto* step = chain->GetCurrentStep();
    restoreButton->SetActive(step && step->IsPaid());
    UpdateTimer();
}

void ChainOfferPopUp::DebugForceRefresh() {
    if (!ChainOfferController::Instance()->GetActiveConfig()) return;
    InitializeUI();
    RefreshUI();
}

ChainOfferStepState ChainOfferPopUp::GetStepStateForIndex(int stepIndex, int currentStepIndex) const {
    using enum ChainOfferStepState;
    if (stepIndex == deferredUnlockStepIndex) return Locked;
    if (ChainOfferController::Instance()->IsStepClaimed(stepIndex) || stepIndex < currentStepIndex) return Claimed;
    return stepIndex == currentStepIndex ? Current : Locked;
}

void ChainOfferPopUp::UpdateTimer() {
    if (!activeBanner) return;
    auto chain = ChainOfferController::Instance();
    const std::string left = chain->IsChainActive() ? CountDown(chain->GetRemainingTime()) : "";
    if (activeBanner && activeBanner->timerText->Text() != left) activeBanner->timerText->SetText(left);
}

void ChainOfferPopUp::OnFrame() {
    if (IsOpen()) UpdateTimer();
}

void ChainOfferPopUp::PlayCompletionParticles() { completionParticles->Play(); }

// Chests.

// As fast as the chests fade in.
void ChainOfferPopUp::FadeTo(float opacity) {
    Tweens::Kill(canvasGroup);
    Tweens::To(canvasGroup, &CanvasGroup::opacity, opacity, UIPanel::Panel::FadeSeconds);
    canvasGroup->blocksInput = opacity > 0;
}

void ChainOfferPopUp::HideForChestOpening() {
    FadeTo(0);
    if (!IsHiddenForChestOpening()) chestWait = Start(WaitForChests());
}

Routine ChainOfferPopUp::WaitForChests() {
    const Ref<ChestOpeningPanel> chests = PanelController::Find<ChestOpeningPanel>();
    const double latest = Time::UnscaledNow() + secondsUntilChestsMustOpen;
    co_await Until([=] { return !chests || chests->isOpen || Time::UnscaledNow() > latest; });
    co_await Until([=] { return !chests || !chests->isOpen; });
    co_await Seconds(secondsAfterChests);
    ShowAfterChestOpening();
}

void ChainOfferPopUp::ShowAfterChestOpening() {
    FadeTo(1);
    if (!IsOpen()) return;
    mainMenuWildCardHider->ShowWildCardDisplay();
    if (!ChainOfferController::Instance()->IsChainActive()) return Close();
    RefreshUI();
}
