#include "field/combat/power_ups/ground_power_up.h"

#include "core/sound_players/sound_controller.h"
#include "engine/draw/renderers.h"
#include "engine/math/numbers.h"
#include "engine/math/perlin.h"
#include "engine/motion/transform_tweens.h"
#include "field/battle/battle_controller.h"
#include "field/battlefield/map_controller.h"
#include "field/battlefield/particles_controller.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"

namespace {

void ShowPuff(const SceneObject& portal) {
    if (auto particles = ParticlesController::Instance())
        particles->PlayParticle(ParticleEnums::multGateDestroy, portal.transform.Position());
}

}  // namespace

void GroundPowerUp::OnWoken() {
    startEdgeSize = leftEdgePos->transform.LocalScale();
    for (const auto& hidden : {leftEdgePos, rightEdgePos, sign}) hidden->transform.SetLocalScale({});
    Set("_Reveal", 0);
}

// ---- The strip

void GroundPowerUp::SpawnSpline() {
    constexpr float step = 0.5f;
    auto map = MapController::Instance();
    // Craters come also while it fades away.
    if (!map || (splineBuilt && !active)) return;
    const float middle = Round(Place().Position().x), end = middle + width / 2;
    std::vector<Vec2> points;
    for (float x = middle - width / 2; x <= end; x += step) {
        float y = 0;
        if (map->TryGetTerrainYAtX(x, y)) points.push_back({x, y});
    }
    if (points.size() < 3) return;
    const auto edge = [&](size_t at, size_t from, size_t to) {
        return EdgeInfo{points[at], (points[to] - points[from]).Normalized().Left()};
    };
    const size_t last = points.size() - 1, half = last / 2;
    leftEdge = edge(0, 0, 1);
    rightEdge = edge(last, last - 1, last);
    middlePoint = edge(half, half - 1, half + 1);
    Draw(points);
    SetEdgePosition();
    splineBuilt = active = true;
    firstTime = false;
}

// The shader wants to know how far along the strip a place is, in units and as a share.
void GroundPowerUp::Draw(const std::vector<Vec2>& points) {
    constexpr float above = 0.16f, below = 0.75f;
    Mesh& mesh = spriteShape->mesh;
    mesh.Clear();
    float way = 0;
    for (size_t i = 0; i < points.size(); ++i) {
        const Vec2 before = points[i ? i - 1 : 0], after = points[std::min(i + 1, points.size() - 1)];
        const Vec2 up = (after - before).Normalized().Left();
        way += Distance(before, points[i]);
        const float share = float(i) / float(points.size() - 1);
        for (float height : {above, -below}) {
            const Vec3 corner = Place().ToLocal(points[i] + up * height);
            mesh.vertices.push_back({corner, Color::White(), {Vec4{way, height > 0 ? 1.f : 0.f, share, 0}}});
        }
        if (i == 0) continue;
        const auto first = uint16_t(2 * i);
        for (int corner : {-2, -1, 0, 0, -1, 1}) mesh.indices.push_back(uint16_t(first + corner));
    }
}

void GroundPowerUp::SetEdgePosition() {
    constexpr float outwards = 0.06f;
    const auto place = [](const Ref<SceneObject>& mark, const EdgeInfo& edge, Vec2 offset) {
        const Vec2 right = -edge.upDirection.Left();
        mark->transform.SetPosition(edge.worldPosition + right * offset.x + edge.upDirection * offset.y);
        mark->transform.SetUp(edge.upDirection);
    };
    place(leftEdgePos, leftEdge, {-outwards, 0});
    place(rightEdgePos, rightEdge, {outwards, 0});
    if (playingSide == PlayingSide::Player)
        place(sign, leftEdge, {-signOffset.x, signOffset.y});
    else
        place(sign, rightEdge, signOffset);
}

void GroundPowerUp::Set(const char* property, float value) const {
    if (spriteShape) spriteShape->OwnMaterial().SetFloat(property, value);
}

void GroundPowerUp::Fade(float from, float to) {
    Tweens::Between<float>(this, from, to, 1.5f, [this](float reveal) { Set("_Reveal", reveal); });
}

void GroundPowerUp::ShowEnds(float scale, float seconds) {
    for (const auto& end : {leftEdgePos, rightEdgePos}) Tweens::Scale(end, startEdgeSize * scale, seconds);
}

void GroundPowerUp::Reveal() {
    if (!active) return;
    Fade(0, 1);
    ShowEnds(1, 1.5f);
    Tweens::Scale(sign, 1, 0.5f).Eased(Ease::OutBack);
}

void GroundPowerUp::DestroyGroundPowerUp() {
    if (!std::exchange(active, false)) return;
    RemovePortal(playerPowerUp);
    RemovePortal(enemyPowerUp);
    Fade(1, 0);
    ShowEnds(0, 1.5f);
    Tweens::Kill(sign);
    Tweens::Scale(sign, 0, 1).Eased(Ease::InBack);
    After(1.5, [this] { DestroyFully(); });
}

void GroundPowerUp::DestroyFully() { Destroy(Ref(Object())); }

// ---- The portals

void GroundPowerUp::OnFrame() {
    if (!active) return;
    CheckIfInteractingWithCastle();
    CheckPowerUpStatus();
    SetPowerUpPosition();
}

bool GroundPowerUp::StandsOn(PlayingSide side) const {
    auto castle = Blasts::CastleOf(side);
    if (!castle) return false;
    const Vec2 foot = castle->GetMinMaxXBottom();
    const float places[] = {foot.x + offset, foot.y - offset, (foot.x + foot.y) / 2};
    return std::ranges::any_of(
        places, [&](float x) { return x >= leftEdge.worldPosition.x && x <= rightEdge.worldPosition.x; });
}

void GroundPowerUp::CheckIfInteractingWithCastle() {
    castleInteractable = StandsOn(PlayingSide::Player) ? 0 : StandsOn(PlayingSide::Enemy) ? 1 : -1;
    Set("_Active", castleInteractable < 0 ? 0 : 1);
}

void GroundPowerUp::AddPortal(Ref<SceneObject>& portal) {
    if (portal) return;
    portal = Instantiate(powerUpGO, Place().Position());
    showPowerUpSpawn = true;
}

void GroundPowerUp::RemovePortal(Ref<SceneObject>& portal) {
    if (!portal) return;
    ShowPuff(*portal);
    Destroy(std::exchange(portal, nullptr));
}

void GroundPowerUp::CheckPowerUpStatus() {
    if (castleInteractable == 0)
        AddPortal(playerPowerUp);
    else
        RemovePortal(playerPowerUp);
    if (castleInteractable == 1)
        AddPortal(enemyPowerUp);
    else
        RemovePortal(enemyPowerUp);

    const bool isUsed = castleInteractable >= 0;
    if (isUsed) offsetFactor -= 0.5f * Time::Delta();
    arrowTransparency = MoveTowards(arrowTransparency, isUsed ? 1 : 0, arrowTransparencyLerpSpeed * Time::Delta());
    Set("_ArrowTransparency", arrowTransparency);
    Set("_ArrowOffset", offsetFactor);
}

// In its owner's turn a portal drifts before the castle, else it is out of the way.
void GroundPowerUp::SetPowerUpPosition() {
    constexpr float drift = 0.15f, raising = 0.5f;
    noisePos += drift * Time::Delta();
    const float height = Clamp01(float(PerlinNoise(noisePos, 0)) - 0.2f);
    auto battle = BattleController::Instance();
    const PlayingSide turn = battle ? battle->CurrentSide() : PlayingSide::Player;
    const float step = raising * Time::Delta();
    playerShowLerp = MoveTowards(playerShowLerp, turn == PlayingSide::Player ? 0 : 1, step);
    enemyShowLerp = MoveTowards(enemyShowLerp, turn == PlayingSide::Enemy ? 0 : 1, step);
    PlacePortal(PlayingSide::Player, playerPowerUp, height, playerShowLerp);
    PlacePortal(PlayingSide::Enemy, enemyPowerUp, height, enemyShowLerp);

    if (!std::exchange(showPowerUpSpawn, false)) return;
    if (enemyPowerUp) ShowPuff(*enemyPowerUp);
    if (!playerPowerUp) return;
    ShowPuff(*playerPowerUp);
    SoundController::Play(SoundType::GroundPowerUpPortalShow);
}

void GroundPowerUp::PlacePortal(PlayingSide side, const Ref<SceneObject>& portal, float height, float raised) const {
    constexpr float aboveCastle = 5;
    auto castle = Blasts::CastleOf(side);
    if (!portal || !castle) return;
    const Vec2 castleX = castle->GetMinMaxX(), castleY = castle->GetMinMaxY();
    const float x = side == PlayingSide::Player ? castleX.y + pUpOffset : castleX.x - pUpOffset;
    const float drifting = Lerp(castleY.x, castleY.y, height);
    portal->transform.SetPosition({x, Lerp(drifting, castleY.y + aboveCastle, raised)});
}
