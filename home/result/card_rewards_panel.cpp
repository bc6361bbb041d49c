#include "home/result/card_rewards_panel.h"

#include <algorithm>

#include "core/sound_players/sound_controller.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/layout.h"
#include "field/battlefield/camera_controller.h"
#include "home/progression/cards/menu_unit_item.h"
#include "home/store/iap/store_controller.h"
#include "ui/panel_controller.h"

namespace {

constexpr Vec2 room{2060, 860};  // for all of them, on a screen 2160 wide
constexpr float largestScale = 1.5f;

}  // namespace

void CardRewardsPanel::Init() {
    Panel::Init();
    Instance = this;
}

void CardRewardsPanel::SetData(const std::vector<CardValuePair>& cardValuePairs, int wildCards) {
    hasAnyCards = !cardValuePairs.empty() || wildCards > 0;
    lastCards = cardValuePairs;
    lastWildCards = wildCards;
    shouldPlaySound = true;
    for (const auto& old : cardHolder->Children()) Destroy(old);
    for (const auto& [card, count] : cardValuePairs)
        Instantiate(menuCardPrefab, cardHolder)->Get<MenuUnitItem>()->SetRewardPanelData(card, count);
    if (wildCards > 0) Instantiate(menuCardPrefab, cardHolder)->Get<MenuUnitItem>()->SetWildCards(wildCards);
    LayOut(int(cardValuePairs.size()) + (wildCards > 0));
}

// Many stand in several rows, and a little smaller.
void CardRewardsPanel::LayOut(int cards) const {
    auto grid = cardHolder->Get<GridLayout>();
    if (!grid || cards == 0) return;
    const int rows = cards <= 5 ? 1 : cards <= 16 ? 2 : 3;
    grid->columns = (cards + rows - 1) / rows;
    const Vec2 wanted = (grid->cell + grid->spacing) * Vec2(float(grid->columns), float(rows));
    const float scale = std::min({largestScale, room.x / wanted.x, room.y / wanted.y});
    cardHolder->transform.SetLocalScale(Vec3::One() * scale);
    grid->LayOutSoon();
}

// The cards turn over, one after another.
void CardRewardsPanel::Open(float animTime, bool animateFade) {
    Panel::Open(animTime, animateFade);
    pressDetector->SetActive(false);
    After(0.5, [this] { pressDetector->SetActive(true); });
    if (auto camera = CameraController::Instance()) camera->ToggleMenuUnitCamera(false);
    if (auto sounds = SoundController::Instance(); sounds && shouldPlaySound)
        sounds->PlaySoundEffect(SoundType::GiftOpen);
    float delay = 0.1f;
    for (const auto& card : cardHolder->Children()) {
        card->transform.SetLocalScale({0, 1, 1});
        Tweens::Scale(card, 1, 0.35f).Eased(Ease::OutBack).Delayed(delay);
        delay += 0.12f;
    }
}

void CardRewardsPanel::ClosePanel() {
    auto store = Tessaro::Internal::IAP::StoreController::Instance();
    if (store && store->blocker) store->blocker->SetActive(false);
    PanelController::Instance()->CloseSinglePanel(this);
}
