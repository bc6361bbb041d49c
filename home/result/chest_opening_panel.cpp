#include "home/result/chest_opening_panel.h"

#include <algorithm>

#include "core/sound_players/sound_controller.h"
#include "engine/base/log.h"
#include "engine/motion/tween.h"
#include "engine/ui/layout.h"
#include "engine/ui/ui_particles.h"
#include "home/shell/particle_image_controller.h"
#include "home/shell/top_bar_panel.h"
#include "home/store/iap/store_controller.h"
#include "player/purse/currency_controller.h"
#include "ui/impatience.h"
#include "ui/panel_controller.h"

namespace {

constexpr float roomBesideCoins = 1480;
constexpr int chestsInSight = 3;

// Few cards are large; many stand in several rows, and a little smaller.
struct GridShape {
    Vec2 position;
    float scale;
    int rows;
};
GridShape ShapeFor(size_t cards) {
    if (cards >= 15) return {{0, 32}, 0.82f, 3};
    if (cards >= 6) return {{0, 0}, 1, 2};
    return {{0, 0}, cards == 5 ? 1.35f : 1.6f, 1};
}

}  // namespace

void ChestOpeningPanel::Init() {
    Panel::Init();
    // The first tap shows all at once, the next one closes.
    auto impatience = Object()->Add<Impatience>();
    impatience->hurriedScale = 20;
    impatience->isOnlyShowing = [this] { return isOpen && (isRunning || Time::Now() < allCounted); };
}

void ChestOpeningPanel::Open(float animTime, bool animateFade) {
    cardsPanelGO->SetActive(false);
    tapToContinueText->SetActive(false);
    Panel::Open(animTime, animateFade);
}

void ChestOpeningPanel::Close(float animTime, bool animateFade) {
    const bool wasOpen = isOpen;
    Panel::Close(animTime, animateFade);
    if (auto money = CurrencyController::Instance()) money->UpdateAllShownToActual();
    if (!wasOpen) return;
    tapToContinueButton->onClickNow.Clear();
    if (auto sounds = SoundController::Instance()) sounds->ChangeToMenuMusic(0.5f);
}

void ChestOpeningPanel::OpenChests(const Types& chestTypes, const Results& openedChests,
                                   const std::map<std::string, int>& cardPiecesBefore) {
    if (chestTypes.empty()) return Log::Warning("OpenChests called with empty list.");
    using enum Chests::ChestType;
    shouldOpenShopAfterClose = std::ranges::any_of(
        chestTypes, [](auto type) { return type == Royal || type == Champion || type == Legendary; });
    if (auto sounds = SoundController::Instance()) sounds->GradualMusicTransition(sounds->magicLoop, 0.75f, 0.25f);

    if (isRunning) StopAllRoutines();
    chestsHolder->SetAnchoredPosition({0, 0});
    for (const auto& old : chestsHolder->Object()->Children()) Destroy(old);
    // Whoever closed the last chests quickly has left their coins in the air. Those are counted already, and landing
    // now they would count what is still to come out.
    for (const auto& flight : Object()->GetAllInChildren<UiParticles>())
        if (flight != coinsPI && flight != wildCardsPI) Destroy(Ref<SceneObject>(flight->Object()));
    spawnedChests.clear();
    currentIndex = 0;
    hasBegun = false;
    openedChestResults = openedChests;
    piecesBefore = cardPiecesBefore;

    const bool hasWildCards = std::ranges::any_of(openedChests, [](auto& result) { return result.WildCards > 0; });
    if (auto bar = PanelController::Find<TopBarPanel>(); bar && hasWildCards) bar->ToggleWildCardsEntry(true);
    rewardMoneyItem->ResetCount();
    wildCardsItem->ResetCount();
    PrepareUnitItems();
    Start(SpawnAndRun(chestTypes));
}

void ChestOpeningPanel::PrepareUnitItems() {
    std::map<std::string, int> gained;
    for (const auto& result : openedChestResults)
        for (const auto& [id, pieces] : result.Cards) gained[id] += pieces;
    const size_t cards = size_t(std::ranges::count_if(gained, [](auto& card) { return card.second > 0; }));

    for (const auto& old : rewardUnitItems)
        if (old) Destroy(Ref<SceneObject>(old->Object()));
    rewardUnitItems.clear();
    for (size_t i = 0; i < cards; ++i) {
        auto item = Instantiate(unitCardPrefab, gridLayoutRect->Object())->Get<RewardUnitItem>();
        item->group->opacity = 0;
        rewardUnitItems.push_back(item);
    }
    const GridShape shape = ShapeFor(cards);
    gridLayoutRect->SetAnchoredPosition(shape.position);
    float scale = shape.scale;
    if (auto grid = gridLayoutRect->Get<GridLayout>()) {
        grid->columns = std::max((int(cards) + shape.rows - 1) / shape.rows, 1);
        grid->LayOutSoon();
        const float width = float(grid->columns) * (grid->cell.x + grid->spacing.x);
        scale = std::min(scale, roomBesideCoins / width);
        // What the cards leave free on the left, but for a little air. Without any, the counters stand in the middle.
        const float place = cards > 0 ? 0.42f * (roomBesideCoins - width * scale)
                                      : -rewardMoneyItem->Get<UiRect>()->AnchoredPosition().x;
        if (countersRect) countersRect->SetAnchoredPosition({place, 0});
    }
    gridLayoutRect->Place().SetLocalScale(Vec3::One() * scale);
}

// One after another.

Routine ChestOpeningPanel::SpawnAndRun(Types chestTypes) {
    isRunning = true;
    for (size_t i = 0; i < chestTypes.size(); ++i) {
        auto object = Instantiate(chestPrefab, chestsHolder->Object());
        auto chest = object->Get<ChestOpeningItem>();
        if (!chest) {
            Log::Error("Spawned chestPrefab is missing Chest component!");
            co_return;
        }
        object->Get<UiRect>()->SetAnchoredPosition({cellStep * float(i), 0});
        chest->SetData(chestTypes[i]);
        chest->FinishedOpening.Add(this, &ChestOpeningPanel::OnChestOpened);
        spawnedChests.push_back(chest);
        co_await Seconds(spawnDelay);
        if (i >= 2) BeginFirst();
    }
    co_await Seconds(startOpenDelay);
    BeginFirst();
}

void ChestOpeningPanel::BeginFirst() {
    if (!hasBegun) spawnedChests.front()->OpenChest();
    hasBegun = true;
}

void ChestOpeningPanel::OnChestOpened(Ref<ChestOpeningItem> chest) {
    chest->FinishedOpening.RemoveAllOf(this);
    const auto index = size_t(currentIndex++);
    if (index < openedChestResults.size()) ShowResult(openedChestResults[index]);
    const int chests = int(spawnedChests.size());
    float place = float(currentIndex);
    if (currentIndex < chests) {
        spawnedChests[size_t(currentIndex)]->OpenChest();  // while the cards still land
    } else {
        EndSequence();
        // The last ones end side by side, without a gap beside them.
        place = float(chests - 1) - float(std::min(chests, chestsInSight) - 1) / 2;
    }
    slide.Stop();
    slide = Start(SlideTo(place));
}

// Brings the chest of this place into the middle. Between two of them are halves.
Routine ChestOpeningPanel::SlideTo(float place) {
    // Counted from the first one, so that an interrupted slide doesn't leave the row beside its place.
    const Vec2 start = chestsHolder->AnchoredPosition(), end{-cellStep * place, start.y};
    for (float t = 0; t < 1;) {
        t += Time::Delta() / slideDuration;
        chestsHolder->SetAnchoredPosition(LerpUnclamped(start, end, slideCurve.At(std::min(t, 1.f))));
        co_await NextFrame();
    }
    chestsHolder->SetAnchoredPosition(end);
}

void ChestOpeningPanel::ShowResult(const ChestOpenResult& result) {
    cardsPanelGO->SetActive(true);
    rewardMoneyItem->AddPieces(result.Gold);
    wildCardsItem->Object()->SetActive(true);
    wildCardsItem->AddPieces(result.WildCards);
    float delay = 0.25f;
    for (const auto& [id, pieces] : result.Cards) {
        if (pieces <= 0) continue;
        ShowCard(id, pieces, delay);
        delay += 0.125f;
    }
    allCounted = Time::Now() + double(delay) + 0.5;
}

void ChestOpeningPanel::ShowCard(const std::string& id, int pieces, float delay) {
    auto item = std::ranges::find_if(rewardUnitItems, [&](auto& i) { return i->CompareUnitId(id); });
    if (item == rewardUnitItems.end()) {
        item = std::ranges::find_if(rewardUnitItems, [](auto& i) { return !i->GetCachedData(); });
        if (item == rewardUnitItems.end()) return;
        (*item)->SetData(id, piecesBefore[id], delay);
    }
    (*item)->AddPieces(pieces, delay);
}

void ChestOpeningPanel::EndSequence() {
    isRunning = false;
    AfterReal(1, [this] {
        tapToContinueText->SetActive(true);
        tapToContinueButton->onClickNow.Clear();
        tapToContinueButton->onClickNow.Add(this, &ChestOpeningPanel::ForceClose);
    });
    OnSequenceDone();
}

void ChestOpeningPanel::ForceClose() {
    PanelController::Instance()->CloseSinglePanel(this);
    auto shop = Tessaro::Internal::IAP::StoreController::Instance();
    if (shop && shouldOpenShopAfterClose) shop->OpenShop();
}

// Flights to the top bar.

void ChestOpeningPanel::Fly(const Ref<UiParticles>& flight, CurrencyType type, Vec3 position) {
    auto flights = ParticleImageController::Instance();
    if (!flight || !flights) return CurrencyController::Instance()->UpdateShown(type, "Chest");
    flight->Place().SetPosition(position);
    if (auto bar = PanelController::Find<TopBarPanel>()) flight->target = bar->GetCurrencyIconRect(type);
    flights->PlayCurrency(flight, type, "Chest");
}

void ChestOpeningPanel::PlayCoinParticlesAtPosition(Vec3 position) { Fly(coinsPI, CurrencyType::Coin, position); }

void ChestOpeningPanel::PlayWildCardsParticlesAtPosition(Vec3 position) {
    if (!isOpen) return;  // the bar is the next screen's already
    if (auto bar = PanelController::Find<TopBarPanel>()) bar->ToggleWildCardsEntry(true);
    Fly(wildCardsPI, CurrencyType::WildCard, position);
}
