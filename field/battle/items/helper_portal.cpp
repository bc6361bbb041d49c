/*
 * Opens a portal in front of the castle when a turn ends or, if the opponent begins the match, at
 * its start. GeneratePortal picks the place, spends the shot and sets isPortalUp; Open creates the
 * object a moment later and hands it this helper. PortalSpawnable clears isPortalUp as it closes,
 * and until then no further portal is opened.
 */
#include "field/battle/items/helper_portal.h"

#include "engine/math/random.h"
#include "field/battle/battle_controller.h"
#include "field/battle/items/general_castle_helper_item.h"
#include "field/battle/items/portal_spawnable.h"
#include "field/battlefield/particles_controller.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"

void HelperPortal::Init(PlayingSide _playingSide, int _level) {
    HelperItem::Init(_playingSide, _level);
    GlobalEvents::OnMatchStarted.Add(this, &HelperPortal::OnMatchStarted);
}

void HelperPortal::OnMatchStarted() {
    auto battle = BattleController::Instance();
    if (battle && IsArmed() && battle->CurrentSide() != playingSide) GeneratePortal();
}

void HelperPortal::OnTurnEnded() {
    if (IsArmed()) GeneratePortal();
}

void HelperPortal::GeneratePortal() {
    auto castle = Blasts::CastleOf(playingSide);
    if (isPortalUp || !castle) return;
    const CastleMaker& maker = *castle->castleMaker;
    const Transform& place = castle->Place();
    const float down = maker.GetWorldHeight() * Random::Range(0.1f, 0.2f);
    if (auto particles = ParticlesController::Instance(); particles && portalMakerParticlePosition)
        particles->PlayParticle(ParticleEnums::magicBuffPurple, portalMakerParticlePosition->transform.Position(),
                                Vec3::One() * 2);
    // With a world width of 4 the portal stands 2.5 from the castle's middle, on the side that
    // Forward gives.
    Start(Open(maker.GetMidPosition() + place.Right() * (Forward(playingSide) * (maker.GetWorldWidth() / 2 + 0.5f)) -
               place.Up() * down));
    SpendShot();
    // Set before Open has made anything, so a second call within its 0.3 seconds starts no second
    // portal.
    isPortalUp = true;
}

Routine HelperPortal::Open(Vec3 at) {
    co_await Seconds(0.3f);
    auto castle = Blasts::CastleOf(playingSide);
    auto portal = Instantiate(helperGeneratedShieldPrefab, at, castle->Place().Rotation(), castle->Object());
    portal->Get<PortalSpawnable>()->Init(playingSide, level, this);
}
