#include "home/store/offers/prize_display_element.h"

#include "engine/ui/label.h"
#include "home/progression/cards/menu_unit_item.h"
#include "ui/kit/background.h"
#include "ui/motion/infinite_rotate_image.h"

void PrizeDisplayElement::Init(bool isPurchased) {
    if (unitData) menuUnitItem->SetPrizeDisplayDataForShop(unitData, isPurchased);
}

void PrizeDisplayElement::ShowAmount(const std::string& amount) {
    if (amountText) amountText->SetText(amount);
}

Undo PrizeDisplayElement::TurnToGrayscale() {
    const Undo giveBack = OfferGreying::TurnGrey(imagesToTurnGray, backgroundsToTurnGray);
    const auto rays = Object()->GetAllInChildren<InfiniteRotateImage>(SceneObject::Inactive::Included);
    for (const auto& ray : rays) {
        ray->SetEnabled(false);
        ray->StopRotation(0);
    }
    if (patternToTurnGray)
        patternToTurnGray->Change([](Tessaro::BackgroundLook& look) {
            look.patternColor = {0.5f, 0.5f, 0.5f, 0.5f};
            look.fillColor = {0.3f, 0.3f, 0.3f, 1};
            look.highlightColor = {0.5f, 0.5f, 0.5f, 1};
            look.shadowColor = {0.2f, 0.2f, 0.2f, 1};
            look.enableGradient = false;
        });
    return [=] {
        giveBack();
        for (const auto& ray : rays) ray->SetEnabled(true);
    };
}
