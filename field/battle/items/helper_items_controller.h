#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/global_events.h"
#include "core/mono_singleton.h"
#include "player/catalogue/helper_item_so.h"

class CastleManager;
class HelperSlotUI;

struct HelperItemEntry {
    std::string id;
    Ref<SceneObject> prefab;
};

// The helper items on both castles. They are placed anew whenever a castle is built, so that the castle in the menu
// carries them as well.
class HelperItemsController : public MonoSingleton<HelperItemsController> {
public:
    // Set by the scene.
    Ref<SceneObject> helperSlotsParentPlayer, helperSlotsParentEnemy;
    bool enemyRandomItems = true;
    bool overrideHelperItem = false, overrideHelperItemLevels = false;  // for trying things out
    int overrideHelperLevelPlayer = 0, overrideHelperLevelEnemy = 0;
    Ref<SceneObject> emptySlotPrefab;
    std::vector<HelperItemEntry> helperItemEntries;

    std::vector<Ref<HelperSlotUI>> helperSlotsPlayer, helperSlotsEnemy;  // in the order of the castle's slots
    std::vector<std::string> equippedIDsPlayer, equippedIDsEnemy;
    int aliveItemsPlayer = 0, aliveItemsEnemy = 0;

    // After a castle was built anew, or the player has chosen other items.
    void RebuildItems();
    // Draws the opponent's for the next match.
    void SetOpponentItems();
    // The id "NULL" leaves the slot empty.
    void InitItem(const std::string& id, int slotInd, int castleInd, Ref<HelperSlotUI> helperSlotUI, int lvl);
    // Gives the item's slot.
    int UpdateAmoText(const std::string& ID, int currentAmmo, PlayingSide playingSide);
    void SpawnEmptyAfterDestroy(int slotInd, int castleInd);
    // One that the player has discovered; empty when there is none.
    std::string GetRandomHelperId(bool avoidDuplicates, const std::vector<std::string>& existing,
                                  HelperItemType helperItemType) const;
    void DestroyAllSpawnedHelperItems();

    void OnStarted() override;

protected:
    void OnInitialized() override;

private:
    struct CaseBlind {
        bool operator()(const std::string& a, const std::string& b) const;
    };

    static Ref<CastleManager> Castle(int index);
    // Hidden until they are given an item.
    static std::vector<Ref<HelperSlotUI>> ClearWidgets(const Ref<SceneObject>& parent);
    void TakeEquipped();
    void PlacePlayerItems();
    void ChooseOpponentItems();
    int OpponentLevel(int slot) const;

    std::map<std::string, Ref<SceneObject>, CaseBlind> _prefabsById;
};
