#pragma once
#include <map>

#include "engine/math/curve.h"
#include "home/progression/cards/chest_opening_item.h"
#include "home/result/reward_counters.h"
#include "player/cards/chest_data.h"
#include "player/purse/currency_type.h"
#include "ui/panel.h"

// Opens chests, one after another, and adds up what comes out of them. It is the player's already:
// here it is only seen.
class ChestOpeningPanel : public UIPanel::Panel {
public:
    using Types = std::vector<Chests::ChestType>;
    using Results = std::vector<ChestOpenResult>;

    // Set by the scene.
    Ref<SceneObject> chestPrefab, unitCardPrefab;
    Ref<UiRect> chestsHolder, gridLayoutRect, countersRect;
    Ref<SceneObject> cardsPanelGO;
    Ref<RewardMoneyItem> rewardMoneyItem;
    Ref<RewardWildCardsItem> wildCardsItem;
    Ref<UiParticles> coinsPI, wildCardsPI;
    Ref<SceneObject> tapToContinueText;
    Ref<Button> tapToContinueButton;
    float spawnDelay = 0.5f, startOpenDelay = 1;
    float cellStep = 665;  // from one chest to the next
    float slideDuration = 0.35f;
    Curve slideCurve = Curve::EaseInOut(0, 0, 1, 1);

    Event<> OnSequenceDone;
    std::vector<Ref<RewardUnitItem>> rewardUnitItems;

    void Init() override;
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;
    void OpenChests(const Types& chestTypes, const Results& openedChests,
                    const std::map<std::string, int>& cardPiecesBefore);
    void ForceClose();
    void SetShouldOpenShopAfterClose(bool value) { shouldOpenShopAfterClose = value; }

    void PlayCoinParticlesAtPosition(Vec3 position);
    void PlayWildCardsParticlesAtPosition(Vec3 position);

private:
    void PrepareUnitItems();
    Routine SpawnAndRun(Types chestTypes);
    void BeginFirst();
    void OnChestOpened(Ref<ChestOpeningItem> chest);
    Routine SlideTo(float place);
    void ShowResult(const ChestOpenResult& result);
    void ShowCard(const std::string& id, int pieces, float delay);
    void EndSequence();
    void Fly(const Ref<UiParticles>& flight, CurrencyType type, Vec3 position);

    std::vector<Ref<ChestOpeningItem>> spawnedChests;
    int currentIndex = 0;
    bool isRunning = false, hasBegun = false;
    double allCounted = 0;  // when nothing moves any more of what has come out so far
    RoutineHandle slide;
    Results openedChestResults;
    std::map<std::string, int> piecesBefore;
    bool shouldOpenShopAfterClose = false;
};
