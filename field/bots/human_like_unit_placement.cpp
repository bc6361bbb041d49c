// Which unit of an opponent that feels like a person stands where in its castle.
#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <map>
#include <set>

#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/object/scene_object.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_castle_builder.h"
#include "field/bots/human_like_config.h"
#include "player/catalogue/unit_data.h"

namespace Ravelok::HumanLikeBots {

namespace {

using Points = std::vector<Ref<SceneObject>>;
using Units = std::vector<Ref<UnitData>>;
using Zone = UnitPlacementPosition;

// Column by column, each from the bottom up.
constexpr std::array zones{Zone::BottomLeft,   Zone::MiddleLeft,   Zone::TopLeft,
                           Zone::BottomCenter, Zone::MiddleCenter, Zone::TopCenter,
                           Zone::BottomRight,  Zone::MiddleRight,  Zone::TopRight};

// The space that all points take up.
class Extent {
public:
    explicit Extent(const Points& points) {
        for (const auto& point : points) {
            Vec2 place = point->transform.Position().XY();
            low = {std::min(low.x, place.x), std::min(low.y, place.y)};
            high = {std::max(high.x, place.x), std::max(high.y, place.y)};
        }
        std::set<int> heights;
        for (const auto& point : points) heights.insert(RoundToInt(Share(point).y * 10));
        hasMiddleRow = heights.size() > 2;
    }

    // From 0 to 1; halfway where all points are level.
    Vec2 Share(const Ref<SceneObject>& point) const {
        Vec2 size = high - low, place = point->transform.Position().XY() - low;
        return {size.x > 0.01f ? place.x / size.x : 0.5f, size.y > 0.01f ? place.y / size.y : 0.5f};
    }

    Zone ZoneOf(const Ref<SceneObject>& point) const {
        Vec2 share = Share(point);
        int column = share.x < 1 / 3.f ? 0 : share.x < 2 / 3.f ? 1 : 2;
        int row = share.y >= (hasMiddleRow ? 2 / 3.f : 0.5f) ? 2 : hasMiddleRow && share.y >= 1 / 3.f ? 1 : 0;
        return zones[size_t(column * 3 + row)];
    }

private:
    Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    bool hasMiddleRow = false;
};

float PositioningFactor(const HumanLikeBotProfile& profile, bool standsInFront) {
    if (standsInFront) return 0.95f;
    const HumanLikeConfig& config = HumanLikeConfig::Instance();
    float factor = profile.IsWinning() ? config.hardUnitPositionFactor : config.easyUnitPositionFactor;
    return Clamp01(factor + (profile.IsPayer() ? 0.1f : 0) - (profile.isDomination ? 0.2f : 0));
}

// The best first.
template <class Item>
void SortByScore(std::vector<Item>& items, std::function<float(const Item&)> score) {
    std::vector<std::pair<float, Item>> scored;
    for (const Item& item : items) scored.emplace_back(score(item), item);
    std::ranges::stable_sort(scored, std::greater(), &std::pair<float, Item>::first);
    std::ranges::transform(scored, items.begin(), &std::pair<float, Item>::second);
}

// Sorts units and points into pairs.
class Placement {
public:
    Placement(const Points& points, const HumanLikeBotProfile& profile)
        : extent(points),
          free(points),
          standsInFront(profile.arenaIndex < 2),
          isRight(profile.IsWinning() && !standsInFront &&
                  HumanLikeBotController::Config().winningBotConfig.prioritizeBottomRightPlacement),
          factor(PositioningFactor(profile, standsInFront)),
          preferenceChance(standsInFront ? 0
                           : profile.IsWinning()
                               ? 0.95f
                               : 1 - HumanLikeBotController::Config().losingBotConfig.randomPlacementChance) {}

    void Place(const Units& units) {
        size_t count = std::min(units.size(), free.size());
        for (size_t i = 0; i < count; ++i) ChooseZone(units[i]);
        for (Zone zone : zoneOrder) FillZone(zone);
        PlaceOthers();
    }

    Points TakePoints() {
        chosenPoints.insert(chosenPoints.end(), free.begin(), free.end());
        return std::move(chosenPoints);
    }
    Units TakeUnits() { return std::move(chosenUnits); }

    void SortFreePoints() {
        SortByScore<Ref<SceneObject>>(free, [this](const auto& point) {
            Vec2 share = extent.Share(point);
            float good = 0.7f * (isRight ? share.x : 1 - share.x) + 0.3f * (1 - share.y);
            float jitter = Random::Range(0.f, 1 - factor);
            return Lerp(Random::Value(), good, factor) + 0.2f * jitter;
        });
    }

private:
    void ChooseZone(const Ref<UnitData>& unit) {
        Zone best = Zone::None;
        int mostRoom = 0;
        if (unit->placementPreference != Zone::None && Random::Value() < preferenceChance)
            for (Zone zone : zones) {
                auto points = std::ranges::count_if(free, [&](auto& point) { return extent.ZoneOf(point) == zone; });
                int room = int(points) - int(unitsOf[zone].size());
                if (Has(unit->placementPreference, zone) && room > mostRoom) best = zone, mostRoom = room;
            }
        if (best == Zone::None) return others.push_back(unit);
        if (unitsOf[best].empty()) zoneOrder.push_back(best);
        unitsOf[best].push_back(unit);
    }

    // Those who like the front stand in front, and behind them the healthy before the frail.
    void FillZone(Zone zone) {
        Points points;
        std::ranges::copy_if(free, std::back_inserter(points),
                             [&](auto& point) { return extent.ZoneOf(point) == zone; });
        std::ranges::stable_sort(points, {}, [](auto& point) { return point->transform.Position().x; });
        Units& units = unitsOf[zone];
        std::ranges::stable_sort(units, std::greater(),
                                 [](auto& unit) { return std::pair(unit->preferPlaceInFront, unit->health); });
        for (size_t i = 0; i < units.size(); ++i) Pair(points[i], units[i]);
    }

    void PlaceOthers() {
        if (others.empty()) return;
        Points left = free;
        SortFreePoints();
        SortByScore<Ref<UnitData>>(others, [this](const auto& unit) {
            return float(unit->priorityWeight) + Random::Range(0.f, (1 - factor) * 5);
        });
        Points best = std::exchange(free, left);
        for (size_t i = 0; i < others.size(); ++i) Pair(best[i], others[i]);
    }

    void Pair(const Ref<SceneObject>& point, const Ref<UnitData>& unit) {
        std::erase(free, point);
        chosenPoints.push_back(point);
        chosenUnits.push_back(unit);
    }

    Extent extent;
    Points free, chosenPoints;
    Units others, chosenUnits;
    std::map<Zone, Units> unitsOf;
    std::vector<Zone> zoneOrder;
    bool standsInFront, isRight;
    float factor, preferenceChance;
};

}  // namespace

void HumanLikeCastleBuilder::SortSpawnPointsForHumanLikeBot(Points& spawnPoints, Units& unitsToSpawn,
                                                            const HumanLikeBotProfile& profile) {
    if (spawnPoints.empty()) return;
    Placement placement(spawnPoints, profile);
    if (unitsToSpawn.empty()) {
        placement.SortFreePoints();
    } else {
        placement.Place(unitsToSpawn);
        unitsToSpawn = placement.TakeUnits();
    }
    spawnPoints = placement.TakePoints();
}

}  // namespace Ravelok::HumanLikeBots
