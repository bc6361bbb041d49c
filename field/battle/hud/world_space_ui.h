#pragma once
#include <unordered_map>
#include <vector>

#include "core/global_events.h"
#include "core/mono_singleton.h"
#include "engine/math/gradient.h"

class Camera;
class CanvasGroup;
class DamageText;
class HealthBar;
class UiRect;

// Everything on the screen that follows something in the battlefield: small health bars, numbers that jump off the
// wounded, and arrows that point at projectiles beyond the edge. All of it is made beforehand and lent out. One more
// arrow shows the player who aims where the enemy's castle is.
class WorldSpaceUI : public MonoSingleton<WorldSpaceUI> {
public:
    // Set by the scene.
    Ref<CanvasGroup> holder;
    Ref<SceneObject> health, healthHolder;  // the template of a bar, and where bars go
    Ref<DamageText> damageTextPrefab;
    Ref<SceneObject> damageTextParent;
    Ref<Camera> cam;  // none: the main one
    Gradient playerCastleColor, playerColor, enemyColor, damageTextColor;
    Ref<UiRect> outOfBoundsProjectilesHolder;  // what counts as visible
    Ref<UiRect> indicatorBounds;               // on whose edge the arrows stand
    Ref<UiRect> indicatorBoundsBelowBar;       // the same while a bar tells that the opponent plays
    Ref<UiRect> readable, readableBelowBar;    // where the bars leave words in the battlefield free
    Ref<SceneObject> indicator;
    Ref<SceneObject> castleIndicator;
    Ref<UiRect> castleIndicatorBounds;  // the player may drive while it is shown

    std::vector<Ref<HealthBar>> healthBars;
    std::vector<Ref<DamageText>> damageTexts;
    std::vector<Ref<SceneObject>> indicatorPool;

    // A hidden bar in the colours of the side. A bound one belongs to its owner until he unbinds it.
    Ref<HealthBar> GetHealthBar(PlayingSide playingSide, bool autoDestroy, bool bind);
    // Below 0 is damage, above it healing.
    void PlayDamageText(float damage, Ref<SceneObject> position);
    const Gradient& GetCastleHealthBarColor(PlayingSide playingSide) const;
    void TriggerHolderCanvasGroup(bool trigger);

    Ref<Camera> Cam() const;
    // Puts an element of the screen over a place in the battlefield.
    static void PlaceOver(SceneObject& element, Vec2 worldPoint);
    // Whether what is written there can be read: no bar lies over it.
    static bool IsBelowBars(Vec2 worldPoint);

    void OnLateFrame() override {
        UpdateProjectileIndicators();
        UpdateCastleIndicator();
    }

protected:
    void OnInitialized() override;

private:
    Ref<HealthBar> MakeHealthBar();
    Ref<DamageText> MakeDamageText();
    Ref<SceneObject> MakeIndicator();
    Ref<SceneObject> FreeIndicator();
    Ref<SceneObject> TakeIndicator(const Ref<SceneObject>& projectile, Vec2 place);
    void UpdateProjectileIndicators();
    void UpdateCastleIndicator();
    bool IsOnScreen(Vec2 worldPoint) const;
    static void ShowIndicator(const Ref<SceneObject>& arrow);
    Vec2 OnBorder(const UiRect& track, Vec2 worldPoint) const;
    static float DistanceToTarget(Vec2 projectile);
    void Point(SceneObject& arrow, Vec2 place, Vec2 target, float metres) const;
    void HideIndicator(Ref<SceneObject> arrow);

    std::unordered_map<Ref<SceneObject>, Ref<SceneObject>> projectileToIndicator;
    bool isPointingAtCastle = false;
};
