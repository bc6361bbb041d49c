#include "home/store/iap/offer_greying.h"

#include <regex>

#include "engine/object/scene_object.h"
#include "engine/ui/label.h"
#include "home/store/offers/prize_display_element.h"
#include "ui/kit/background.h"
#include "ui/kit/background_style.h"
#include "ui/kit/icon.h"
#include "ui/motion/infinite_rotate_image.h"

std::string OfferGreying::StripColorTags(const std::string& text) {
    static const std::regex tags("<color=.*?>|</color>");
    return std::regex_replace(text, tags, "");
}

void OfferGreying::TurnToGrayscale() const {
    for (const auto& image : imagesToTurnGrayscale) {
        image->SetGrey(0.6f);
        if (auto turning = image->Get<InfiniteRotateImage>()) {
            turning->SetEnabled(false);
            turning->StopRotation(0);
        }
    }
    for (const auto& plate : backgroundsToTurnGrayscale) plate->SetStyle(Tessaro::BackgroundStyle::Find("owned"));
    for (const auto& prize : prizesToTurnGrayscale) prize->TurnToGrayscale();
    for (const auto& label : textsToTurnGray) {
        label->SetColor(Color::White());
        label->SetText(StripColorTags(label->Text()));
    }
    for (const auto& object : gameObjectsToDisableOncePurchased) object->SetActive(false);
}
