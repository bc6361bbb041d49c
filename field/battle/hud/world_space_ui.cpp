#include "field/battle/hud/world_space_ui.h"

#include <cmath>
#include <limits>

#include "engine/draw/camera.h"
#include "engine/math/direction.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_rect.h"
#include "field/battle/battle_controller.h"
#include "field/battle/hud/damage_text.h"
#include "field/battle/hud/health_bar.h"
#include "field/castle/castle_manager.h"
#include "field/combat/shots_in_air.h"

namespace {

constexpr int madeBeforehand = 20;
constexpr float arrowsApart = 280;  // a row of them says no more than one

bool AreSideBySide(Vec2 a, Vec2 b) { return Distance(a, b) < arrowsApart * Canvas::PixelsPerUnit(); }

Rect ScreenRect(const UiRect& rect) {
    auto corners = rect.WorldCorners();
    return Rect::FromCorners(corners[0].XY(), corners[2].XY());
}

// A bar more, in the middle.
bool IsOpponentAnnounced() {
    auto battle = BattleController::Instance();
    return battle && battle->CurrentSide() == PlayingSide::Enemy;
}

// How far the way goes on until it meets the border; a way along the border never does.
float UntilBorder(float half, float way) { return way == 0 ? std::numeric_limits<float>::max() : std::abs(half / way); }

}  // namespace

void WorldSpaceUI::OnInitialized() {
    if (!holder) return;  // nothing to be seen: a battle without a screen
    for (int i = 0; i < madeBeforehand; ++i) MakeHealthBar();
    for (int i = 0; i < madeBeforehand; ++i) MakeDamageText();
    indicator->SetActive(false);
    for (int i = 0; i < madeBeforehand; ++i) MakeIndicator();
}

Ref<HealthBar> WorldSpaceUI::MakeHealthBar() {
    auto bar = Instantiate(health, healthHolder)->Get<HealthBar>();
    bar->Hide();
    healthBars.push_back(bar);
    return bar;
}

Ref<DamageText> WorldSpaceUI::MakeDamageText() {
    auto text = Instantiate(damageTextPrefab, damageTextParent);
    text->Hide();
    damageTexts.push_back(text);
    return text;
}

Ref<SceneObject> WorldSpaceUI::MakeIndicator() {
    auto arrow = Instantiate(indicator, Ref<SceneObject>(outOfBoundsProjectilesHolder->Object()));
    arrow->SetActive(false);
    indicatorPool.push_back(arrow);
    return arrow;
}

Ref<HealthBar> WorldSpaceUI::GetHealthBar(PlayingSide playingSide, bool autoDestroy, bool bind) {
    if (!holder) return nullptr;
    auto isFree = [](const auto& bar) { return !bar->Object()->IsActive() && !bar->isBinded; };
    auto free = std::find_if(healthBars.begin(), healthBars.end(), isFree);
    auto bar = free != healthBars.end() ? *free : MakeHealthBar();
    bar->SetColor(playingSide == PlayingSide::Player ? playerColor : enemyColor);
    bar->autoHideEnabled = autoDestroy;
    if (bind) bar->Bind();
    return bar;
}

void WorldSpaceUI::PlayDamageText(float damage, Ref<SceneObject> position) {
    if (!holder || !position || std::abs(damage) < 1e-6f) return;
    auto isFree = [](const auto& text) { return !text->Object()->IsActive(); };
    auto free = std::find_if(damageTexts.begin(), damageTexts.end(), isFree);
    auto text = free != damageTexts.end() ? *free : MakeDamageText();
    text->SetColor(damage >= 0 ? playerColor : damageTextColor);
    text->Show(damage, position);
}

const Gradient& WorldSpaceUI::GetCastleHealthBarColor(PlayingSide playingSide) const {
    return playingSide == PlayingSide::Player ? playerCastleColor : enemyColor;
}

void WorldSpaceUI::TriggerHolderCanvasGroup(bool trigger) {
    if (holder) holder->opacity = trigger ? 1 : 0;
}

Ref<Camera> WorldSpaceUI::Cam() const { return cam ? cam : Camera::Main(); }

void WorldSpaceUI::PlaceOver(SceneObject& element, Vec2 worldPoint) {
    auto markers = Instance();
    auto camera = markers ? markers->Cam() : Camera::Main();
    if (camera) element.transform.SetPosition(camera->WorldToScreen(worldPoint));
}

bool WorldSpaceUI::IsBelowBars(Vec2 worldPoint) {
    auto markers = Instance();
    if (!markers || !markers->holder || !markers->Cam()) return true;
    const UiRect& readable = IsOpponentAnnounced() ? *markers->readableBelowBar : *markers->readable;
    return markers->Cam()->WorldToScreen(worldPoint).y < ScreenRect(readable).Max().y;
}

void WorldSpaceUI::UpdateProjectileIndicators() {
    if (!holder || !ShotsInAir::instance || !Cam()) return;
    const UiRect& track = IsOpponentAnnounced() ? *indicatorBoundsBelowBar : *indicatorBounds;
    std::unordered_map<Ref<SceneObject>, Ref<SceneObject>> lent;
    std::vector<Vec2> places;
    for (const auto& projectile : ShotsInAir::instance->projectiles) {
        if (!projectile) continue;
        Vec2 at = projectile->transform.Position().XY();
        if (IsOnScreen(at)) continue;
        // Those that are out of sight side by side share the arrow of the first.
        const Vec2 place = OnBorder(track, at);
        if (std::ranges::any_of(places, [&](Vec2 other) { return AreSideBySide(place, other); })) continue;
        places.push_back(place);
        auto arrow = TakeIndicator(projectile, place);
        ShowIndicator(arrow);
        Point(*arrow, place, at, DistanceToTarget(at));
        lent[projectile] = arrow;
    }
    // Whoever came back into view, or has ended, gives its arrow back.
    for (const auto& [projectile, arrow] : projectileToIndicator) HideIndicator(arrow);
    projectileToIndicator = std::move(lent);
}

void WorldSpaceUI::UpdateCastleIndicator() {
    auto battle = BattleController::Instance();
    if (!castleIndicator || !battle || !battle->offScreenTarget || !Cam()) return;
    const Vec2 castle = battle->offScreenTarget->transform.Position().XY();
    const bool isPlayersTurn = battle->canSelectPlayerUnit && !battle->shotInProgress;
    const bool wasPointingAtCastle = std::exchange(isPointingAtCastle, isPlayersTurn && !IsOnScreen(castle));
    if (isPointingAtCastle) {
        ShowIndicator(castleIndicator);
        // As near as it gets: on the line from the middle, it would hang in the sky above a castle that lies far below.
        const Vec2 place = ScreenRect(*castleIndicatorBounds).Nearest(Cam()->WorldToScreen(castle));
        Point(*castleIndicator, place, castle, battle->Gap());
    } else if (wasPointingAtCastle) {
        HideIndicator(castleIndicator);
    }
}

bool WorldSpaceUI::IsOnScreen(Vec2 worldPoint) const {
    const Rect visible = ScreenRect(*outOfBoundsProjectilesHolder);
    const Vec2 pixel = Cam()->WorldToScreen(worldPoint);
    return pixel.x >= visible.x && pixel.x <= visible.Max().x && pixel.y >= visible.y && pixel.y <= visible.Max().y;
}

void WorldSpaceUI::ShowIndicator(const Ref<SceneObject>& arrow) {
    if (arrow->IsActive()) return;
    arrow->transform.SetLocalScale(Vec3::Zero());
    arrow->SetActive(true);
    Tweens::Scale(arrow, 1, 0.1f).Eased(Ease::OutBack);
}

// Its own, or that of one beside it which has just ended.
Ref<SceneObject> WorldSpaceUI::TakeIndicator(const Ref<SceneObject>& projectile, Vec2 place) {
    auto lent = projectileToIndicator.find(projectile);
    if (lent == projectileToIndicator.end())
        lent = std::ranges::find_if(projectileToIndicator, [&](const auto& each) {
            return AreSideBySide(place, each.second->transform.Position().XY());
        });
    if (lent == projectileToIndicator.end()) return FreeIndicator();
    Ref<SceneObject> arrow = lent->second;
    projectileToIndicator.erase(lent);
    return arrow;
}

Ref<SceneObject> WorldSpaceUI::FreeIndicator() {
    for (const auto& arrow : indicatorPool)
        if (!arrow->IsActive()) return arrow;
    return MakeIndicator();
}

// In the direction of what can't be seen.
Vec2 WorldSpaceUI::OnBorder(const UiRect& track, Vec2 worldPoint) const {
    const Rect bounds = ScreenRect(track);
    const Vec2 way = (Cam()->WorldToScreen(worldPoint) - bounds.Centre()).Normalized();
    if (way == Vec2::Zero()) return bounds.Centre();
    return bounds.Centre() +
           way * std::min(UntilBorder(bounds.width / 2, way.x), UntilBorder(bounds.height / 2, way.y));
}

// However near or far the camera is.
float WorldSpaceUI::DistanceToTarget(Vec2 projectile) {
    auto battle = BattleController::Instance();
    auto castle = battle ? battle->castles[size_t(OpponentOf(battle->CurrentSide()))] : nullptr;
    return castle ? Distance(castle->Place().Position().XY(), projectile) : 0;
}

void WorldSpaceUI::Point(SceneObject& arrow, Vec2 place, Vec2 target, float metres) const {
    arrow.transform.SetPosition(place);
    if (arrow.ChildCount() > 0 && arrow.Child(0)->ChildCount() > 0)
        arrow.Child(0)->Child(0)->transform.SetLocalAngle(AngleOf(Cam()->WorldToScreen(target) - place) - 90);
    if (auto text = arrow.GetInChildren<Label>()) text->SetText(std::to_string(RoundToInt(double(metres))) + "m");
}

void WorldSpaceUI::HideIndicator(Ref<SceneObject> arrow) {
    if (!arrow || !arrow->IsActive()) return;
    Tweens::Kill(arrow);
    Tweens::Scale(arrow, 0, 0.15f).OnComplete([arrow] {
        arrow->SetActive(false);
        arrow->transform.SetLocalScale(Vec3::One());
    });
}
