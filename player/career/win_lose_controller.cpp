#include "player/career/win_lose_controller.h"

#include <algorithm>

#include "core/save/save_controller.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "player/cards/card_controller.h"
#include "player/career/bot_controller.h"
#include "player/career/game_controller.h"
#include "player/career/special_offer_wins_controller.h"

namespace {

using Indexes = WinLoseController::Indexes;

constexpr const char* winsKey = "WinIndexes";
constexpr const char* lossesKey = "LoseIndexes";
constexpr const char* planKey = "WinLoseIndexes";
constexpr const char* placeKey = "WinLoseIndex";
constexpr const char* arenaKey = "DifficultyPreviousArenaIndex";
constexpr const char* levelKey = "PreviousAveragePlayerLevel";

constexpr int planLength = 10;
constexpr int toBeWon = 0, toBeLost = 1;

// One of four neighbours, never below 0.
int UpFrom(int index) { return Random::Range(index, index + 4); }
int DownFrom(int index) { return Random::Range(std::max(index - 3, 0), index + 1); }

}  // namespace

void WinLoseController::OnInitialized() {
    auto save = SaveController::Instance();
    winIndexes = save->Load<Indexes>(winsKey, false);
    loseIndexes = save->Load<Indexes>(lossesKey, false);
    winLoseIndexes = save->Load<Indexes>(planKey, false, Indexes(planLength));
    winLoseIndexes.resize(planLength);  // whatever the save may hold
    winLoseIndex = std::max(save->Load<int>(placeKey, false), 0);
}

void WinLoseController::SetBotIndex(int arenaIndex) {
    previousArenaIndex = SaveController::Instance()->Load<int>(arenaKey, false, -1);
    canIncreaseIndex = arenaIndex > 1;
    if (canIncreaseIndex) {
        if (arenaIndex != previousArenaIndex || winLoseIndex >= planLength) MakePlan(arenaIndex);
        int& slot = winLoseIndexes[size_t(winLoseIndex)];
        currentBotIndex = PickIndex(winIndexes, loseIndexes, slot);
        // Now and then luck smiles on everybody.
        if (Random::Range(0, 100) == 99) {
            currentBotIndex = 0;
            slot = toBeWon;
        }
    } else {
        currentBotIndex = GameController::Instance()->GetWinStreakDifficulty();
    }

    if (auto offer = SpecialOfferWinsController::Instance(); offer && offer->factor > 0)
        currentBotIndex = winIndexes.size() >= 4 ? GetRandom(winIndexes) : Random::Range(2, 6);
    debugWinLoseIndex = winLoseIndex;
    if (testBotIndex >= 0) currentBotIndex = testBotIndex;
    BotController::Instance()->SetBotIndex(currentBotIndex);
}

void WinLoseController::MakePlan(int arenaIndex) {
    auto save = SaveController::Instance();
    previousArenaIndex = arenaIndex;
    save->Save(arenaKey, false, previousArenaIndex);
    if (winLoseIndex >= planLength) winLoseIndex = 0;
    size_t rate = std::min(winRateIndexes.size() - 1, size_t(arenaIndex - 2));
    winLoseIndexes = GenerateArray(planLength, winRateIndexes[rate]);
    save->Save(planKey, false, winLoseIndexes);
}

// Losses never come first, and never one after the other.
WinLoseController::Indexes WinLoseController::GenerateArray(int length, float value) {
    int losses = length - RoundToInt(value / 10 * float(length));
    Indexes plan(static_cast<size_t>(length)), free;
    for (int slot = 1; slot < length; ++slot) free.push_back(slot);
    while (losses > 0 && !free.empty()) {
        auto drawn = free.begin() + Random::Range(0, int(free.size()));
        size_t slot = size_t(*drawn);
        free.erase(drawn);
        bool isAlone = plan[slot - 1] == toBeWon && (slot + 1 == plan.size() || plan[slot + 1] == toBeWon);
        if (!isAlone) continue;
        plan[slot] = toBeLost;
        --losses;
    }
    return plan;
}

int WinLoseController::PickIndex(const Indexes& winIndexes, const Indexes& loseIndexes, int slot) {
    if (winIndexes.empty() && loseIndexes.empty()) return GameController::Instance()->GetWinStreakDifficulty();
    if (slot == toBeLost) {
        if (loseIndexes.size() > 2) return GetRandom(loseIndexes);
        return UpFrom(loseIndexes.empty() ? *std::ranges::max_element(winIndexes) + 1
                                          : *std::ranges::min_element(loseIndexes));
    }
    if (winIndexes.size() > 2) return GetRandom(winIndexes);
    return DownFrom(winIndexes.empty() ? std::max(*std::ranges::min_element(loseIndexes) - 1, 0)
                                       : *std::ranges::max_element(winIndexes));
}

void WinLoseController::DetectWin(bool dontCount) {
    if (!dontCount) Book(winIndexes, loseIndexes);
    PassSlot(toBeWon);
    SaveArrays();
}

void WinLoseController::DetectLoss(bool dontCount) {
    onLost();
    if (!dontCount) Book(loseIndexes, winIndexes);
    PassSlot(toBeLost);
    SaveArrays();
}

void WinLoseController::Book(Indexes& to, Indexes& from) {
    std::erase(from, currentBotIndex);
    if (std::ranges::find(to, currentBotIndex) == to.end()) to.push_back(currentBotIndex);
}

// A match that went against the plan is played again.
void WinLoseController::PassSlot(int kind) {
    if (canIncreaseIndex && winLoseIndexes[size_t(std::clamp(winLoseIndex, 0, planLength - 1))] == kind) ++winLoseIndex;
}

void WinLoseController::SaveArrays() {
    auto save = SaveController::Instance();
    save->Save(winsKey, false, winIndexes);
    save->Save(lossesKey, false, loseIndexes);
    save->Save(placeKey, false, winLoseIndex);
}

void WinLoseController::GuaranteeWin() {
    auto save = SaveController::Instance();
    if (winLoseIndex >= planLength - 1 || !save->Exists(planKey)) return;
    int end = std::min(winLoseIndex + 4, planLength);
    std::fill(winLoseIndexes.begin() + winLoseIndex, winLoseIndexes.begin() + end, toBeWon);
    save->Save(planKey, false, winLoseIndexes);
}

float WinLoseController::GetAveragePlayerLevel() {
    if (cachedAverageLevel >= 0) return cachedAverageLevel;
    auto save = SaveController::Instance();
    float current = CardController::Instance()->GetAverageLevelOfEquippedCards();
    float known = save->Load<float>(levelKey, false, current);
    if (known < current) {
        bool isFarBehind = known + 2 <= current - 15;
        current = std::min(current, isFarBehind ? current - 10 : known + 2);
    }
    if (known < current || !save->Exists(levelKey)) save->Save(levelKey, false, current);
    return cachedAverageLevel = current;
}
