#include "home/store/iap/offer_greying.h"

#include <algorithm>
#include <utility>

#include "engine/object/scene_object.h"
#include "engine/ui/label.h"
#include "home/store/offers/prize_display_element.h"
#include "ui/kit/background.h"
#include "ui/kit/background_style.h"
#include "ui/kit/icon.h"

std::string OfferGreying::StripColorTags(std::string text) {
    const auto nextTag = [&] { return std::min(text.find("<color="), text.find("</color>")); };
    for (size_t tag = nextTag(); tag != std::string::npos; tag = nextTag()) {
        const size_t end = text.find('>', tag);
        if (end == std::string::npos) break;  // no tag after all
        text.erase(tag, end + 1 - tag);
    }
    return text;
}

Undo OfferGreying::TurnGrey(const std::vector<Ref<Tessaro::Icon>>& pictures,
                            const std::vector<Ref<Tessaro::Background>>& plates) {
    std::vector<Tessaro::BackgroundLook> looks;
    for (const auto& picture : pictures) picture->SetGrey(0.6f);
    for (const auto& plate : plates) {
        looks.push_back(plate->Wish());
        plate->SetStyle(Tessaro::BackgroundStyle::Find("owned"));
    }
    return [=] {
        for (const auto& picture : pictures) picture->SetGrey(0);
        for (size_t i = 0; i < plates.size(); ++i) plates[i]->SetLook(looks[i]);
    };
}

void OfferGreying::TurnToGrayscale() {
    if (!waysBack.empty()) return;
    waysBack.push_back(TurnGrey(imagesToTurnGrayscale, backgroundsToTurnGrayscale));
    for (const auto& prize : prizesToTurnGrayscale) waysBack.push_back(prize->TurnToGrayscale());
    for (const auto& label : textsToTurnGray) {
        waysBack.push_back([label, colour = label->GetColor(), text = label->Text()] {
            label->SetColor(colour);
            label->SetText(text);
        });
        label->SetColor(Color::White());
        label->SetText(StripColorTags(label->Text()));
    }
    for (const auto& object : gameObjectsToDisableOncePurchased) object->SetActive(false);
}

void OfferGreying::GiveColoursBack() {
    if (waysBack.empty()) return;
    for (const Undo& giveBack : std::exchange(waysBack, {})) giveBack();
    for (const auto& object : gameObjectsToDisableOncePurchased) object->SetActive(true);
}
