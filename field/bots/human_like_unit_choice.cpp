// Which unit an opponent that feels like a person fires with.
#include <algorithm>
#include <functional>
#include <numeric>

#include "engine/base/format.h"
#include "engine/math/random.h"
#include "field/battle/battle_controller.h"
#include "field/battle/items/general_castle_helper_item.h"
#include "field/battle/items/help_heal.h"
#include "field/battle/items/helper_anti_missile.h"
#include "field/battle/items/helper_shield.h"
#include "field/battle/roster/units_controller.h"
#include "field/bots/human_like_aim_adaptation.h"
#include "field/bots/human_like_aim_controller.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_bot_debug_logger.h"
#include "field/castle/castle_manager.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_health.h"
#include "field/combat/units/confusion.h"
#include "player/catalogue/helper_item_so.h"
#include "player/catalogue/projectile_data.h"
#include "player/catalogue/unit_data.h"

namespace Ravelok::HumanLikeBots {

namespace {

const std::vector<Ref<Agent>>& OwnUnits() { return UnitsController::Instance()->enemyUnits; }

std::optional<int> FirstOf(std::function<bool(const Agent&)> condition) {
    auto& units = OwnUnits();
    auto found = std::ranges::find_if(units, [&](auto& unit) { return condition(*unit); });
    return found == units.end() ? std::nullopt : std::optional(int(found - units.begin()));
}
std::optional<int> FirstCalled(const char* id) {
    return FirstOf([=](const Agent& unit) { return unit.unitData && unit.unitData->cardID == id; });
}

// How much of the player's castle stands, and how high it is in the middle.
struct CastleState {
    float damage = 0, centerY = 0;

    CastleState() {
        auto castle = BattleController::Instance()->castles[0];
        if (!castle || castle->chunkTransforms.empty()) return;
        int standing = 0;
        for (const auto& chunk : castle->chunkTransforms) {
            if (!chunk) continue;
            Vec2 place = chunk->transform.Position().XY();
            if (HumanLikeAimController::IsWallAt(place)) ++standing, centerY += place.y;
        }
        damage = 1 - float(standing) / float(castle->chunkTransforms.size());
        if (standing) centerY /= float(standing);
    }
};

int WeightOf(const UnitData& data, bool forCastleDestruction) {
    return forCastleDestruction ? data.castleDestructionPriorityWeight : data.unitKillingPriorityWeight;
}

bool IsAtLikedHeight(const Agent& unit, float castleY) {
    float above = castleY - unit.Place().Position().y, tolerance = unit.unitData->heightAlignmentTolerance;
    switch (unit.unitData->heightPreference) {
        case HeightShootingPreference::NoPreference:
            return false;
        case HeightShootingPreference::PreferAbove:
            return above > tolerance;
        case HeightShootingPreference::PreferBelow:
            return above < -tolerance;
        default:
            return std::abs(above) <= tolerance;
    }
}

// What its height adds to a unit's weight, or takes away.
int HeightBonus(const Agent& unit, bool forCastleDestruction, float castleY) {
    const UnitData& data = *unit.unitData;
    if (data.heightPreference == HeightShootingPreference::NoPreference) return 0;
    if (IsAtLikedHeight(unit, castleY)) {
        bool applies = forCastleDestruction ? data.applyHeightBoostToDestruction : data.applyHeightBoostToKilling;
        return applies ? data.heightPreferenceBoost : 0;
    }
    bool applies = forCastleDestruction ? data.applyHeightPenaltyToDestruction : data.applyHeightPenaltyToKilling;
    return applies ? -data.heightNonPreferencePenalty : 0;
}

float CurrentWeight(const Agent& unit, bool forCastleDestruction, float castleY, bool isWinning) {
    if (!unit.unitData) return 0;
    int weight = WeightOf(*unit.unitData, forCastleDestruction) + HeightBonus(unit, forCastleDestruction, castleY);
    // Good players know that these miss.
    if (isWinning && (unit.unitStatus == UnitStatus::DANCING || unit.Get<Confusion>())) weight -= 5;
    return float(weight);
}

std::string NameOf(int index) {
    auto& data = OwnUnits()[size_t(index)]->unitData;
    return data && !data->unitName.empty() ? data->unitName : "Unknown";
}

std::vector<int> AllOwn() {
    std::vector<int> all(OwnUnits().size());
    std::iota(all.begin(), all.end(), 0);
    return all;
}

std::vector<int> LegendariesOf(const std::vector<int>& indices) {
    std::vector<int> legendary;
    std::ranges::copy_if(indices, std::back_inserter(legendary), [](int index) {
        auto data = OwnUnits()[size_t(index)]->unitData;
        return data && data->rarityDesign && data->rarityDesign->rarityType == RarityType::Legendary &&
               data->cardID != "Crow";
    });
    return legendary;
}

int AnyWeighted(const std::vector<int>& indices, const std::vector<float>& weights) {
    std::vector<float> ofThese;
    for (int index : indices) ofThese.push_back(weights[size_t(index)]);
    return indices[Random::Weighted(ofThese)];
}

// It needs somebody to see, and a castle that hides the others or hardly anybody left.
bool ShallSniperFire() {
    auto exposed = UnitsController::Instance()->GetAllExposed(PlayingSide::Player);
    if (exposed.empty()) return false;
    auto castle = BattleController::Instance()->castles[0];
    if (!castle || UnitsController::Instance()->playerUnits.size() < 2) return true;
    auto standing = HumanLikeAimController::GetBottomChunkPositions(*castle);
    std::erase_if(standing, [](Vec3 place) { return !HumanLikeAimController::IsBlockValid(place.XY()); });
    if (standing.size() >= 2) return true;
    return std::ranges::any_of(exposed, [&](auto& unit) {
        return std::ranges::any_of(
            standing, [&](Vec3 place) { return Distance(unit->Place().Position().XY(), place.XY()) <= 4; });
    });
}

// Whether such a helper stands on that side's castle.
bool HasHelper(PlayingSide side, std::function<bool(const General_CastleHelperItem&)> condition) {
    auto castle = BattleController::Instance()->castles[size_t(side)];
    return castle && std::ranges::any_of(castle->general_helperItems, [&](auto& item) {
               return item && !item->_destroyed && item->helperItem && condition(*item);
           });
}
template <class Kind>
bool IsPlayerDefendedBy() {
    return HasHelper(PlayingSide::Player, [](const General_CastleHelperItem& item) {
        return item.defenseCurrentlyActive && item.helperItem->Get<Kind>();
    });
}

int ProjectilesOf(const Ref<Agent>& unit) {
    return unit->unitData && unit->unitData->projectileData ? unit->unitData->projectileData->amount : 1;
}

bool IsFriendHurt(const Agent& unit) {
    return unit.agentHealth && !unit.agentHealth->dead &&
           unit.agentHealth->health <= 0.6f * unit.agentHealth->maxHealth;
}

bool IsPlayerDefended() {
    return HasHelper(PlayingSide::Player, [](const General_CastleHelperItem& item) {
        return item.defenseCurrentlyActive && item.helperItemSO &&
               item.helperItemSO->itemType == HelperItemType::Defensive;
    });
}

}  // namespace

int HumanLikeAimController::SelectFiringUnit(const Profile* profile, bool forCastleDestruction) {
    if (OwnUnits().empty()) {
        lastUnitSelectionReason = "No units available";
        return 0;
    }
    auto special = SelectForSituation(profile);
    lastUsedUnitIndex = special ? *special : SelectUnitByStrategy(profile, forCastleDestruction);
    HumanLikeBotDebugLogger::LogUnitSelection(currentRound, lastUsedUnitIndex, NameOf(lastUsedUnitIndex),
                                              lastUnitSelectionReason, IsPlayerDefended());
    return lastUsedUnitIndex;
}

std::optional<int> HumanLikeAimController::SelectForSituation(const Profile* profile) {
    auto because = [this](std::optional<int> index, const char* reason) {
        if (index) lastUnitSelectionReason = reason;
        return index;
    };
    auto adaptation = HumanLikeAimAdaptation::Instance();
    int same = adaptation ? adaptation->GetPreferredAdaptationUnit(profile, int(OwnUnits().size())) : -1;
    if (same >= 0) return because(same, "Aim Adaptation Override");
    if (auto unit =
            because(FirstOf([](const Agent& unit) { return unit.adrenalinBuffLevel >= 1; }), "Adrenalin Buff Active"))
        return unit;
    if (auto unit = SelectAgainstDefense()) return unit;
    if (poisoneerShouldRepeat)
        if (auto unit = because(FirstCalled("Poisoneer"), "Poisoneer Repeat (Damaged Units Still Alive)")) return unit;
    if (Random::Value() < 0.67f && FirstCalled("Sniper") && ShallSniperFire())
        return because(FirstCalled("Sniper"), "Sniper Priority");
    auto heals = [](const General_CastleHelperItem& item) { return item.active && item.helperItem->Get<HelpHeal>(); };
    if (Random::Value() < 0.5f && FirstOf(IsFriendHurt) && !HasHelper(PlayingSide::Enemy, heals))
        return because(FirstCalled("Vampire"), "Vampire Priority (Friendly Unit Damaged 40%+, No Heal Helper)");
    return {};
}

// Some get past what defends the player's castle; otherwise many projectiles keep it busy.
std::optional<int> HumanLikeAimController::SelectAgainstDefense() {
    if (!IsPlayerDefended()) return {};
    auto choose = [this](bool UnitData::*isGood, const char* reason) {
        auto unit = FirstOf([=](const Agent& unit) { return unit.unitData && (*unit.unitData).*isGood; });
        if (unit) lastUnitSelectionReason = Format("{0} ({1})", reason, NameOf(*unit));
        return unit;
    };
    std::optional<int> unit;
    if (IsPlayerDefendedBy<HelperAntiMissile>())
        unit = choose(&UnitData::priorityWhenAntiMissileReady, "Anti-Missile Priority");
    if (!unit && IsPlayerDefendedBy<HelperShield>())
        unit = choose(&UnitData::priorityWhenShieldActive, "Shield Priority");
    if (unit) return unit;
    auto most = std::ranges::max_element(OwnUnits(), {}, ProjectilesOf);
    lastUnitSelectionReason = Format("Highest Projectiles ({0})", ProjectilesOf(*most));
    return int(most - OwnUnits().begin());
}

std::vector<int> HumanLikeAimController::GetValidUnitIndices(bool forCastleDestruction) const {
    const SpecialUnitConfigSO& special = HumanLikeBotController::Config().specialUnitConfig;
    CastleState castle;
    auto isValid = [&](const Agent& unit) {
        if (!unit.unitData) return true;
        const UnitData& data = *unit.unitData;
        if (poisoneerShouldSkip && data.cardID == "Poisoneer") return false;
        if (data.heightPreference == HeightShootingPreference::RequireAligned && !IsAtLikedHeight(unit, castle.centerY))
            return false;
        if (WeightOf(data, forCastleDestruction) <= 0) return false;
        return !special.ShouldSkipUnit(data.cardID, castle.damage, currentRound);
    };
    std::vector<int> all = AllOwn(), valid;
    std::ranges::copy_if(all, std::back_inserter(valid),
                         [&](int index) { return isValid(*OwnUnits()[size_t(index)]); });
    return valid.empty() ? all : valid;
}

int HumanLikeAimController::SelectLegendaryUnit() {
    const auto legendary = LegendariesOf(AllOwn());
    return legendary.empty() ? -1 : GetRandom(legendary);
}

int HumanLikeAimController::SelectHighestPriorityUnit() {
    auto weightOf = [](int index) {
        auto& data = OwnUnits()[size_t(index)]->unitData;
        return data ? data->unitKillingPriorityWeight : 0;
    };
    auto best = AllOwn();
    if (best.empty()) {
        lastUnitSelectionReason = "Highest Priority (Fallback)";
        return 0;
    }
    const int most = weightOf(std::ranges::max(best, {}, weightOf));
    std::erase_if(best, [&](int index) { return weightOf(index) < most; });
    const int chosen = GetRandom(best);
    lastUnitSelectionReason = best.size() > 1
                                  ? Format("Highest Priority ({0}, 1 of {1} tied)", NameOf(chosen), best.size())
                                  : "Highest Priority (" + NameOf(chosen) + ")";
    return chosen;
}

int HumanLikeAimController::SelectDifferentUnit() {
    auto others = AllOwn();
    if (others.size() == 1) {
        lastUnitSelectionReason = "Always Different (Only 1 Unit)";
        return 0;
    }
    std::erase(others, lastUsedUnitIndex);
    const int chosen = others.empty() ? 0 : GetRandom(others);
    lastUnitSelectionReason = "Always Different (" + (others.empty() ? "Fallback" : NameOf(chosen)) + ")";
    return chosen;
}

int HumanLikeAimController::SelectUnitByStrategy(const Profile* profile, bool forCastleDestruction) {
    auto& units = OwnUnits();
    if (!profile) {
        lastUnitSelectionReason = "Random (No Profile)";
        return Random::Range(0, int(units.size()));
    }
    std::vector<int> valid = GetValidUnitIndices(forCastleDestruction);
    if (profile->IsPayer() && Random::Value() < 0.5f) {
        std::vector<int> legendary = LegendariesOf(valid);
        if (!legendary.empty()) {
            int chosen = GetRandom(legendary);
            lastUnitSelectionReason = "Legendary Priority (" + NameOf(chosen) + ")";
            return chosen;
        }
    }

    float castleY = CastleState().centerY;
    std::vector<float> weights;
    for (auto& unit : units)
        weights.push_back(CurrentWeight(*unit, forCastleDestruction, castleY, profile->IsWinning()));
    auto weightOf = [&](int index) { return weights[size_t(index)]; };
    if (profile->unitSelectionStrategy == UnitSelectionStrategy::HighestPriority) {
        std::ranges::stable_sort(valid, std::greater(), weightOf);
        valid.resize(std::min(valid.size(), size_t(3)));
        int chosen = AnyWeighted(valid, weights);
        lastUnitSelectionReason =
            Format("Highest Priority Top{0} ({1}, weight={2:F1})", valid.size(), NameOf(chosen), weightOf(chosen));
        return chosen;
    }
    if (profile->unitSelectionStrategy == UnitSelectionStrategy::AlwaysDifferent) {
        std::vector<int> others = valid;
        std::erase(others, lastUsedUnitIndex);
        bool hasOther = std::ranges::any_of(others, [&](int index) { return weightOf(index) > 0; });
        int chosen = AnyWeighted(hasOther ? others : valid, weights);
        lastUnitSelectionReason =
            Format("Always Different Weighted ({0}, weight={1:F1})", NameOf(chosen), weightOf(chosen));
        return chosen;
    }
    lastUnitSelectionReason = "Random (Strategy: Random)";
    return GetRandom(valid);
}

}  // namespace Ravelok::HumanLikeBots
