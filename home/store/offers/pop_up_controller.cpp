#include "home/store/offers/pop_up_controller.h"

#include <algorithm>

#include "core/game_settings.h"
#include "core/save/save_controller.h"
#include "engine/app/application.h"
#include "engine/base/class_state.h"
#include "engine/base/log.h"
#include "engine/math/random.h"
#include "home/result/reward_old_users_controller.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/shell/agenda.h"
#include "home/store/iap/no_rv_store_controller.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/iap_offers_controller.h"
#include "home/store/offers/starter_pack_controller.h"
#include "home/store/platform/minigame_fix_product_panel.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/career/win_lose_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "sdk/mv.h"
#include "sdk/network_date_time.h"
#include "ui/math_utility.h"
#include "ui/pop_up.h"

namespace {

constexpr const char* shownKey = "ShownPopupIds";
constexpr const char* lossOfferStartKey = "DateLossOfferShown";
constexpr const char* lossOfferEndKey = "LossOfferCooldownStartUtc";
constexpr const char* specialOfferKey = "HasForceShowSpecialOfferV2";
constexpr const char* knowsCastleKey = "MoveUnitsTutorialFinished";
constexpr double hoursWithoutLossOffer = 24;
constexpr int arenaOfUnits = 2, arenaOfSpecialOffer = 2;
constexpr int forgeExpOfPass = 2;
constexpr int battlesBeforeStarterPack = 4;

// Stays when the scene begins anew.
struct Run {
    bool showOnFirstOpen = true;
    bool hasShownMissingPurchases = false;
    int gamesPlayed = 0;  // since the player came back to the game
    std::string forcedPopupId;
    std::vector<int> round;  // all places of offers, shuffled
    size_t placeInRound = 0;
};
ClassState<Run> run;

bool IsForgeWorking() {
    auto forge = ForgeController::Instance();
    return forge && forge->GetStoredExp() > 0;
}
bool HasLearntMenu() {
    auto tutorial = TutorialController::Instance();
    return tutorial && tutorial->IsTutorialOnEnterSceneOver();
}
bool HasWonLastBattle() {
    auto game = GameController::Instance();
    return game && game->GetWinStreak() > 0;
}
bool IsOpen(const Ref<PopUp>& popUp) { return popUp && popUp->isOpen; }
bool Contains(const std::vector<std::string>& ids, const std::string& id) {
    return std::ranges::find(ids, id) != ids.end();
}

}  // namespace

void PopUpController::OnInitialized() {
    Application::onPaused.Add(this, [](bool) { run->gamesPlayed = 0; });
    WinLoseController::onLost.Add(this, &PopUpController::ForceShowLosePopup);
}

bool PopUpController::IsPopUpOpen() const {
    return std::ranges::any_of(offers, [](auto& offer) { return IsOpen(offer.popUp); }) ||
           std::ranges::any_of(otherPopUps, IsOpen);
}

// When.

void PopUpController::OnStarted() {
    auto game = GameController::Instance();
    isStarterPackDue = game && game->GetGameAmount() == battlesBeforeStarterPack;
}

void PopUpController::ShowPopUpAtStart() {
    if (!std::exchange(run->showOnFirstOpen, false)) return;
    forceShowNext = true;
    waiting.Stop();
    waiting = Start(WaitForPurchaseInitial());
}

void PopUpController::ShowAfterBattle() {
    waiting.Stop();
    waiting = Start(WaitForPurchaseInitial());
}

void PopUpController::OnMainMenuOpened() {
    ++menuEnteredCnt;
    if (!waiting.IsRunning()) waiting = Start(OfferInMenu(false));
}

// One at most, whatever else there would be.
Routine PopUpController::OfferInMenu(bool isDue) {
    const Agenda::Turn turn(Due::Offer);
    co_await turn.Come();
    if (ShowMissingPurchases()) co_return;
    if (auto thanks = RewardOldUsersController::Instance(); thanks && thanks->OfferPresent()) co_return;
    auto pack = StarterPackController::Instance;
    if (std::exchange(isStarterPackDue, false) && pack && pack->CheckShowPopup()) co_return Log::Info("展示新手包");
    const bool isStart = isDue && forceShowNext;  // besides it, only developers force one so soon
    if (CheckShowSpecialOffer(isStart)) co_return;
    const bool isVisitDue = menuEnteredCnt >= MainMenuOpenShowThreshold;
    if (isVisitDue) menuEnteredCnt = 0;
    forceShowNext |= isVisitDue;
    if (isDue || isVisitDue) ShowRandomPopUp();
}

// The game ended between the payment and the goods. Nobody shall pay for them once more.
bool PopUpController::ShowMissingPurchases() {
    if (!MinigameFixProductPanel::HasAnythingToGive() || std::exchange(run->hasShownMissingPurchases, true))
        return false;
    GameController::Instance()->OnRestorePurchaseClick();
    return true;
}

bool PopUpController::CheckShowSpecialOffer(bool isStart) {
    auto save = Mistvale::GameDataManager::Instance();
    if (IsPopUpOpen()) return false;
    if (!save->HasKey(knowsCastleKey) && !(isStart && HasLearntMenu())) return false;
    if (save->GetInt(specialOfferKey) == 1 || CurrentArena() == 0) return false;
    ForceRealShowPopupOnce(SpecialOfferPopupId);
    save->SetInt(specialOfferKey, 1);
    return true;
}

void PopUpController::ForceShowLosePopup() {
    if (!HasLearntMenu()) return;
    auto save = SaveController::Instance();
    const DateTime now = Mistvale::NetworkDateTime::Now();
    const DateTime lastEnd = save->Load<DateTime>(lossOfferEndKey, false);
    if (!lastEnd.IsNone() && (now - lastEnd).TotalHours() < hoursWithoutLossOffer) return;
    ForceShowPopupOnce(losePopupId);
    if (save->Load<DateTime>(lossOfferStartKey, false).IsNone()) save->Save(lossOfferStartKey, false, now);
}

// Which.

void PopUpController::ForceShowPopupOnce(const std::string& popupId) { run->forcedPopupId = popupId; }

void PopUpController::ForceRealShowPopupOnce(const std::string& popupId) {
    if (const Offer* offer = Find(popupId); offer && !IsBlocked(popupId)) Open(*offer);
}

void PopUpController::ShowRandomPopUp() {
    if (Mistvale::MV::IsOnFeedCard() || CurrentArena() < 1 || !HasLearntMenu()) return;
    if (IsForgeWorking() || IsPopUpOpen()) return;
    if (auto pack = StarterPackController::Instance; pack && pack->CheckShowPopup()) return;
    if (std::exchange(run->showOnFirstOpen, false)) forceShowNext = true;
    const Offer* forced = Find(std::exchange(run->forcedPopupId, {}));
    // Who has won since needs no comfort.
    const bool isLate = forced && forced->id == losePopupId && HasWonLastBattle();
    if (forced && !isLate && !IsBlocked(forced->id)) return Open(*forced);

    ++run->gamesPlayed;
    if (!std::exchange(forceShowNext, false) && run->gamesPlayed % showEveryN != 0) return;
    const Offer* preferred = Find(prioritizedPopupId);
    const bool isTooEarly = prioritizedPopupId == SpecialOfferPopupId && CurrentArena() < arenaOfSpecialOffer;
    if (preferred && CanBePicked(*preferred) && Random::Value() < prioritizedPickChance && !isTooEarly)
        return Open(*preferred);
    if (const Offer* next = PickNextNonPriorityPopup()) Open(*next);
}

// Whoever was not seen in this round; the preferred one only when there is nobody else.
const PopUpController::Offer* PopUpController::PickNextNonPriorityPopup() const {
    std::vector<const Offer*> eligible;
    for (const Offer& offer : offers)
        if (offer.id != prioritizedPopupId && CanBePicked(offer)) eligible.push_back(&offer);
    if (eligible.empty()) {
        const Offer* preferred = Find(prioritizedPopupId);
        return preferred && CanBePicked(*preferred) ? preferred : nullptr;
    }
    auto save = SaveController::Instance();
    auto shown = save->Load<std::vector<std::string>>(shownKey, false);
    auto candidates = eligible;
    std::erase_if(candidates, [&](const Offer* offer) { return Contains(shown, offer->id); });
    if (candidates.empty()) {
        shown.clear();
        candidates = eligible;
    }
    const Offer* next = GetRandom(candidates);
    shown.push_back(next->id);
    save->Save(shownKey, false, shown);
    return next;
}

const PopUpController::Offer* PopUpController::Find(const std::string& id) const {
    const auto found = std::ranges::find(offers, id, &Offer::id);
    return found != offers.end() && found->popUp ? &*found : nullptr;
}

bool PopUpController::IsBlocked(const std::string& id) const {
    if (IsBlockedByPurchaseState(id)) return true;
    if (id == ForgePassPopupId || id == ForgePassTemporaryPopupId) {
        auto forge = ForgeController::Instance();
        return !forge || forge->GetForgeSaveData().accumulatedExp < forgeExpOfPass;
    }
    if (!id.ends_with(".unit")) return false;
    auto contents = IAP_OffersController::Instance();
    return CurrentArena() < arenaOfUnits || (contents && !contents->IsUltimatePackWorthIt());
}

bool PopUpController::IsBlockedByPurchaseState(const std::string& id) const {
    if (id == losePopupId) return false;  // it may be bought again and again
    if (id == ForgePassPopupId || id == ForgePassTemporaryPopupId) {
        auto pass = ForgePassController::Instance();
        return pass && pass->IsForgePassActive();
    }
    auto store = Tessaro::Internal::IAP::StoreController::Instance();
    if (!store) return false;
    if (id == NoRVPopupId) return store->IsPermanentNoRVBought();
    if (id == NoRVTemporaryPopupId) return store->IsTemporaryNoRVBought();
    return store->DidPurchaseItem(id);
}

// Some are sold for a time or for good, but not both at once.
bool PopUpController::IsSelectableNormally(const std::string& id) const {
    if (id == losePopupId) return false;
    auto pass = ForgePassController::Instance();
    const bool isPassTemporary = pass && pass->TemporaryForgePass();
    if (id == ForgePassPopupId) return !isPassTemporary;
    if (id == ForgePassTemporaryPopupId) return isPassTemporary;
    auto videos = NoRV_StoreController::Instance();
    const bool isNoRVTemporary =
        videos ? videos->IsRVTemporary() : Ravelok::NoRVsFeatures::GetConfig()->isNoRvsTemporary;
    if (id == NoRVPopupId) return !isNoRVTemporary;
    if (id == NoRVTemporaryPopupId) return isNoRVTemporary;
    return true;
}

void PopUpController::HideAll() {
    for (const Offer& offer : offers)
        if (IsOpen(offer.popUp)) offer.popUp->Close();
}

bool PopUpController::HasForcedPopup() { return !run->forcedPopupId.empty(); }

int PopUpController::GetSessionGamesPlayed() { return run->gamesPlayed; }

int PopUpController::GetUpcomingChildIndex() {
    return run->placeInRound < run->round.size() ? run->round[run->placeInRound] : -1;
}

// A new round doesn't begin with the offer that was just seen.
void PopUpController::AdvanceRound(int shown) const {
    const auto found = std::ranges::find(run->round, shown);
    run->placeInRound = found == run->round.end() ? 0 : size_t(found - run->round.begin() + 1) % offers.size();
    if (run->placeInRound != 0) return;
    run->round.clear();
    for (int i = 0; i < int(offers.size()); ++i) run->round.push_back(i);
    auto& luck = Random::ForTheEye();
    MathUtility::Shuffle(run->round, luck);
    if (offers.size() > 1 && run->round.front() == shown)
        std::swap(run->round.front(), run->round[size_t(luck.Range(1, int(offers.size())))]);
}

void PopUpController::Open(const Offer& offer) {
    forceShowNext = false;
    AdvanceRound(int(&offer - offers.data()));
    for (const Offer& other : offers)
        if (&other != &offer && IsOpen(other.popUp)) other.popUp->Close();
    if (offer.fill) offer.fill();
    offer.popUp->Open();
}
