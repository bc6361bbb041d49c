// The ground below the castle in the menu, and the way from one arena to the next.
#include "engine/base/format.h"
#include "engine/draw/camera.h"
#include "engine/motion/transform_tweens.h"
#include "field/battlefield/map_controller.h"
#include "field/battlefield/parallax_background_controller.h"
#include "field/battlefield/parallax_background_material_driver.h"
#include "field/castle/drive/castle_movement.h"

Event<bool> MapController::onCastleStartStopFakeMoveToNewArena;

namespace {

constexpr float switchSeconds = 4;
constexpr float farAway = 100000;  // no bound for what is drawn

std::vector<Ref<SpriteRenderer>> PicturesBelow(Ref<SceneObject> parent, bool includeParent) {
    auto pictures = parent->GetAllInChildren<SpriteRenderer>(SceneObject::Inactive::Included);
    if (!includeParent) std::erase_if(pictures, [&](const auto& picture) { return parent == picture->Object(); });
    return pictures;
}

void SetAlpha(SpriteRenderer& picture, float alpha) { picture.SetColor(picture.GetColor().WithAlpha(alpha)); }

Tween Fade(Ref<SpriteRenderer> picture, float alpha, float seconds) {
    auto get = [](const SpriteRenderer& of) { return of.GetColor().a; };
    return Tweens::To(picture, get, SetAlpha, alpha, seconds);
}

void ShowTransition(ParallaxBackgroundController& background, float offset) {
    background.SetTransitionOffsetX(offset);
    background.SetClipRangeX(-farAway, farAway);
}

}  // namespace

void MapController::OnInitialized() {
    for (const auto& background : {currentArenaBackground, transitionArenaBackground})
        if (background) background->Init();
    if (!maps.empty()) menuMapHome = maps[Menu]->transform.Position();
}

void MapController::OnFrame() {
    if (wheelMoving && castleMovement) castleMovement->ShowWheelsMoving(-0.5f);
}

void MapController::SetMainMenuMapForArena(int arenaIndex) {
    int index = std::min(arenaIndex, int(arenaMapProps.size()) - 1);
    const ArenaMapsData& dressing = arenaMapProps.at(size_t(index));
    Ref<SceneObject> map = maps.at(Menu);
    if (!wheelMoving) {
        // It may have rolled away for the ground of a new arena.
        map->transform.SetPosition(menuMapHome);
        if (arenaSwitchMap) arenaSwitchMap->SetActive(false);
    }
    if (auto weather = EnviromentalEffectsController::Instance())
        weather->PlayEnviromentalEffect(dressing.enviromentalEffect);
    Dress(map, dressing);
    Vec3 place = map->Child(map->ChildCount() - 1)->transform.Position();
    ShowBackground(index, false, place.y);
    ShowBackdrop(index, place);
}

// The castle stays where it is, and all else goes by.
void MapController::SwitchArena(int from, int to) {
    Ref<Camera> camera = Camera::Main();
    int last = int(arenaMapProps.size()) - 1;
    from = std::min(from, last);
    to = std::min(to, last);
    const ArenaMapsData& next = arenaMapProps.at(size_t(to));
    float width = camera->View().width, distance = width + 18;

    Ref<SceneObject> map = maps.at(Menu);
    map->transform.SetPosition(menuMapHome);
    Dress(map, arenaMapProps.at(size_t(from)));
    if (auto weather = EnviromentalEffectsController::Instance())
        weather->PlayEnviromentalEffect(next.enviromentalEffect);
    if (currentArenaBackground && transitionArenaBackground && HasBackground(to)) FadeBackgrounds(to, distance);

    Vec3 start{camera->Place().Position().x + width / 2 + 10, 0.1f, arenaSwitchMap->transform.Position().z};
    arenaSwitchMap->transform.SetPosition(start);
    Dress(arenaSwitchMap, next);
    arenaSwitchMap->SetActive(true);
    wheelMoving = true;
    onCastleStartStopFakeMoveToNewArena(true);
    Tweens::Move(map, {menuMapHome.x - distance, 0}, switchSeconds).Eased(Ease::InOutSine);
    Tweens::Move(arenaSwitchMap, start - Vec3(distance, 0), switchSeconds)
        .Eased(Ease::InOutSine)
        .OwnedBy(Ref<const Referable>(this))
        .OnComplete([this] { StopMovingWheel(); });
    // Beyond the last arena nothing changes.
    if (from != to) FadeBackdrops(from, to, distance);
}

void MapController::FadeBackgrounds(int to, float distance) {
    Ref<ParallaxBackgroundController> old = currentArenaBackground, fresh = transitionArenaBackground;
    fresh->ApplyBackground(arenaBackgrounds[size_t(to)], false);
    fresh->Object()->SetActive(true);
    fresh->SetBaseY(old->GetBaseY());
    ShowTransition(*old, 0);
    ShowTransition(*fresh, 0);
    // Only the one in front fades: through two half-faded ones nothing but darkness would be seen.
    bool isFreshInFront = fresh->spriteRenderer->order > old->spriteRenderer->order;
    SetAlpha(*fresh->spriteRenderer, isFreshInFront ? 0 : 1);
    Fade((isFreshInFront ? fresh : old)->spriteRenderer, isFreshInFront ? 1 : 0, switchSeconds).Eased(Ease::InOutSine);
    Tweens::Between(Ref<const Referable>(this), 0.f, distance * switchArenaScrollSpeedMultiplier, switchSeconds,
                    [old, fresh](float offset) {
                        old->SetTransitionOffsetX(offset);
                        fresh->SetTransitionOffsetX(offset);
                    })
        .Eased(Ease::InOutSine);
}

// What stands beside the way goes by with the ground.
void MapController::FadeBackdrops(int from, int to, float distance) {
    Ref<SceneObject> old = arenaMapProps[size_t(from)].background, fresh = arenaMapProps[size_t(to)].background;
    constexpr float seconds = 5;
    auto roll = [](const Ref<SceneObject>& backdrop, Vec3 until) {
        Tweens::Move(backdrop, until, switchSeconds).Eased(Ease::InOutSine);
    };
    Ref<SceneObject> map = maps.at(Menu);
    const Vec3 place = (old ? old : map->Child(map->ChildCount() - 1))->transform.Position();
    if (old) {
        roll(old, place - Vec3(distance, 0));
        SetChildrenAlpha(old, 1, false);
        for (const auto& picture : PicturesBelow(old, false)) Fade(picture, 0, seconds);
    }
    if (!fresh) return;
    fresh->transform.SetPosition(place + Vec3(distance, 0));
    roll(fresh, place);
    fresh->SetActive(true);
    SetChildrenAlpha(fresh, 0, false);
    for (const auto& picture : PicturesBelow(fresh, false)) {
        picture->order += 10;
        Fade(picture, 1, seconds);
    }
}

void MapController::StopMovingWheel() {
    wheelMoving = false;
    if (castleMovement) castleMovement->ShowWheelsMoving(0);
    onCastleStartStopFakeMoveToNewArena(false);
    if (!currentArenaBackground || !transitionArenaBackground) return;
    // The way gone by becomes part of where each background began.
    float offset = transitionArenaBackground->GetTransitionOffsetX();
    if (offset != 0)
        for (const auto& background : {currentArenaBackground, transitionArenaBackground})
            BakeTransitionOffsetIntoReference(background, offset);
    std::swap(currentArenaBackground, transitionArenaBackground);
    for (const auto& background : {currentArenaBackground, transitionArenaBackground}) {
        ShowTransition(*background, 0);
        Tweens::Kill(background->spriteRenderer);
        SetAlpha(*background->spriteRenderer, 1);
    }
    transitionArenaBackground->Object()->SetActive(false);
}

void MapController::BakeTransitionOffsetIntoReference(Ref<ParallaxBackgroundController> bg, float transitionOffsetX) {
    auto driver = bg ? bg->Get<ParallaxBackgroundMaterialDriver>() : nullptr;
    if (driver) driver->SetReferenceX(driver->GetReferenceX() - transitionOffsetX);
}

void MapController::SetChildrenAlpha(Ref<SceneObject> parent, float a, bool includeParent) {
    for (const auto& picture : PicturesBelow(parent, includeParent)) SetAlpha(*picture, a);
}

Sequence MapController::FadeChildrenAlpha(Ref<SceneObject> parent, float toAlpha, float duration, bool includeParent) {
    std::string name = Format("FadeChildrenAlpha_{0}", parent->Life().slot);
    Tweens::Kill(name);
    Sequence all(parent);
    all.Named(name).InRealTime();
    for (const auto& picture : PicturesBelow(parent, includeParent))
        all.Join(Fade(picture, toAlpha, std::max(duration, 0.01f)).Eased(Ease::Linear));
    return all;
}
