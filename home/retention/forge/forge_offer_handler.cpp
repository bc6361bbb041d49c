#include "home/retention/forge/forge_offer_handler.h"

#include "engine/motion/animator.h"
#include "engine/motion/sequence.h"
#include "home/retention/forge/forge_shop.h"

namespace {
void Turn(const Ref<SceneObject>& face, float degrees) {
    face->transform.SetLocalRotation(Quaternion::Euler({0, degrees, 0}));
}
}  // namespace

void ForgeOfferHandler::OnEnabled() {
    flips.Kill();
    icon->SetActive(true);
    bestOffer->SetActive(false);
    Turn(icon, 0);
    Turn(bestOffer, 90);

    Sequence steps(this);
    const auto turn = [&](Ref<SceneObject> face, float from, float to) {
        steps.Append(Tweens::Between(face, from, to, rotateDuration, [face](float angle) {
                         Turn(face, angle);
                     }).Eased(rotateEase));
    };
    const auto flip = [&](Ref<SceneObject> from, Ref<SceneObject> to) {
        steps.Wait(popupDuration / 3);
        turn(from, 0, 90);
        steps.Call([=] {
            from->SetActive(false);
            to->SetActive(true);
        });
        turn(to, 90, 0);
    };
    steps.Wait(startDelay);
    flip(icon, bestOffer);
    flip(bestOffer, icon);
    steps.Wait(popupDuration / 3);
    if (!animator) turn(icon, 0, 90);
    steps.Call([this] { animator ? animator->Trigger("Hide") : Hide(); });
    flips = steps.InRealTime();
}

void ForgeOfferHandler::NavigateToForgeSectionInShop() { ForgeShop::Open(); }
