#include "engine/draw/camera.h"
#include "engine/ui/label.h"
#include "field/battlefield/camera_controller.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/cards/unit_unlock_offers.h"
#include "home/progression/training/trainers_controller.h"
#include "scenes/kit/upgrade_flash.h"
#include "scenes/kit/window.h"
#include "scenes/progression/pieces.h"
#include "scenes/progression/screens.h"
#include "scenes/videos/video_button.h"
#include "ui/button.h"

using namespace ProgressionPieces;

namespace {

// The figure itself, as its own camera sees it.
void AddFigure(Ui page, UnitPanel& panel) {
    auto plate = page.Panel("Figure", Look::Common).Hang(0, 1).At(28, -28).Size(344, 344).Untouchable();
    panel.portraitPlate = PlateOf(plate);
    auto rays = plate.Picture("battle/rays").Fill(12, 18, 12, 12).Untouchable();
    rays.Colour(Color::White().WithAlpha(0.35f));
    auto view = plate.Picture("ui/white").Fill(6, 14, 6, 6).Untouchable();
    for (const auto& camera : SceneObject::FindAll<CameraController>(SceneObject::Inactive::Included))
        if (camera->menuUnitCamera) view->SetSprite(Sprite::Of(camera->menuUnitCamera->target));
    AddUpgradeFlash(view);
}

// Whoever trains the unit stands beside it.
void AddTrainersAtWork(UnitPanel& panel, TrainersController& trainers) {
    for (const TrainerVisualData& trainer : trainers.trainersVisualData) {
        auto picture = Ui(panel.portraitPlate->Object()).Picture("icons/star").Hang(1, 0).At(-10, 18).Size(124, 124);
        picture->SetSprite(trainer.trainerIcon);
        trainers.spawnedTrainersForRawImage.push_back(picture.Untouchable().Hidden().Object());
    }
}

void AddStats(Ui page, UnitPanel& panel) {
    const auto stat = [&](const char* icon, Vec2 at, float width) {
        auto pill = page.Panel(icon, Look::Inset).Hang(0, 1).At(at.x, at.y).Size(width, 68).Untouchable();
        pill.Picture(icon).Hang(0, 0.5f).At(8, 1).Size(56, 56).Untouchable();
        return pill.Text("", 36).Fill(74, 2, 8, 4).Align(0).Shrink(16);
    };
    panel.healthField = stat("icons/heart", {28, -404}, 256);
    panel.damageField = stat("icons/bomb", {300, -404}, 256);
    panel.explosionField = stat("cards/blast", {572, -404}, 270);
    panel.accuracyField = stat("cards/target", {28, -484}, 256);
    panel.projectilesField = stat("cards/volley", {300, -484}, 256);
}

void AddWords(Ui page, UnitPanel& panel) {
    const auto line = [&](float size, float y, float height, float width = 440) {
        return page.Text("", size).Hang(0, 1).At(396, y).Size(width, height).Align(0).Shrink(22);
    };
    constexpr float besideCross = 390;
    panel.unitNameField = line(60, -30, 80, besideCross);
    panel.premiumUnitNameField = line(60, -30, 80, besideCross);
    panel.premiumUnitNameField->SetColor(Palette::Coins);
    panel.unitLevelField = line(42, -106, 56);
    panel.unitDescriptionField = line(34, -166, 120);
    panel.unitDescriptionField->Change([](TextFormat& f) { f.alignment = {0, 1}; });
    auto place = page.Box("Pieces").Hang(0, 1).At(396, -304).Size(380, 64);
    panel.piecesSlider = AddPiecesBar(place, {380, 64}, panel.piecesAmount);
    panel.upgradeArrow = page.Picture("icons/upgrade").Hang(0, 1).At(776, -296).Size(72, 72).Untouchable().Object();
}

void AddLevelUp(Ui page, UnitPanel& panel, Ref<UnitPanel> self) {
    auto button = page.Button("", Look::Primary).Hang(1, 0).At(-28, 22).Size(470, 136);
    panel.levelUpButton = button;
    const auto words = [&](const char* key, float bottom, float top, Ref<SceneObject>& text) {
        auto label = button.Text(Words(key), 56).Fill(24, bottom, 24, top).Shrink(24);
        text = label.Object();
    };
    if (panel.abVariant == UnitPanel::AbVariant::Experiment) {
        button.OnClick(self, &UnitPanel::OnABLevelUpClicked);
        words("castle_levelUp", 20, 8, panel.upgradeTextMiddleGO);
        words("unitUpgrading_title", 78, 8, panel.upgradeTextTopGO);
        auto timer = button.Text("", 46).Fill(24, 18, 24, 66).Ticking();
        panel.upgradeTimerText = timer;
        panel.upgradeTimerGO = timer.Object();
    } else {
        button.OnClick(self, &UnitPanel::LevelUp);
        words("castle_levelUp", 78, 8, panel.upgradeTextTopGO);
        panel.levelUpCostField = AddAmount(button, "icons/coin", {-70, -24}, 200);
        panel.wildCardsLevelUpCostField = AddAmount(button, "icons/wildcard", {130, -24}, 150);
        panel.wildCardGroup = panel.wildCardsLevelUpCostField->Object()->Parent();
        auto video = AddVideoButton(page, VideoPlaces::UnitUpgrade, "castle_levelUp");
        video.Hang(1, 0).At(-28, 22).Size(470, 136);
        video->onRVSuccessWatch.Add(self, &UnitPanel::LevelUpByVideo);
        panel.RVUpgradeButton = video.Object();
    }
    auto best = page.Panel("Best", Look::Legendary).Hang(1, 0).At(-28, 34).Size(470, 120).Untouchable();
    best.Text(Words("castle_maxLevel"), 56).Fill(20, 18, 20, 8).Shrink(26);
    panel.maxLevelGO = best.Hidden().Object();
    auto how = page.Text("", 48).Hang(0.5f, 0).At(0, 50).Size(780, 90).Shrink(26);
    panel.howToGetField = how;
}

// The unit at work, and beside it the way to get it.
template <class Offer>
Made<::Button> AddOffer(Ui page, const char* name, Ref<Offer>& offer, Look look) {
    auto row = page.Box(name).Hang(0.5f, 0).At(0, 22).Size(814, 136).Hidden();
    offer = row.template Add<Offer>();
    auto watch = row.Button("", Look::Secondary).Hang(0, 0.5f).Size(320, 136).OnClick(offer, &Offer::OnPreviewClicked);
    watch.Picture("icons/play").Hang(0, 0.5f).At(26, 6).Size(76, 76).Untouchable();
    watch.Text(Words("units_preview"), 48).Fill(106, 22, 20, 10).Shrink(22);
    return row.Button("", look).Hang(1, 0.5f).Size(470, 136);
}

void AddSpecialOffer(Ui page, const char* text, Ref<SpecialUnitsUnlockHandler>& offer,
                     void (SpecialUnitsUnlockHandler::*go)()) {
    auto button = AddOffer(page, text, offer, Look::Price);
    offer->buyInStoreButton = button;
    offer->usualText = text;
    offer->buttonText = button.Text("", 50).Fill(26, 22, 26, 10).Shrink(22);
    button.OnClick(offer, go);
}

void AddOffers(Ui page, UnitPanel& panel) {
    using Special = SpecialUnitsUnlockHandler;
    AddSpecialOffer(page, "units_toShop", panel.specialUnitsUnlockHandler, &Special::ShowUnitInStore);
    AddSpecialOffer(page, "units_toCalendar", panel.specialUnitsLoginUnlockHandler, &Special::ShowDailyLoginPopup);
    AddSpecialOffer(page, "首充礼包获取", panel.specialUnitsStarterPackHandler, &Special::ShowStaterPackPopup);
    auto unlock = AddOffer(page, "Gems", panel.unitGemUnlockHandler, Look::Special);
    panel.unitGemUnlockHandler->unlockWithGemsButton = unlock;
    unlock.Text(Words("generic_unlock"), 48).Fill(24, 20, 226, 10).Shrink(22);
    panel.unitGemUnlockHandler->gemsPriceText = AddAmount(unlock, "icons/gem", {126, 6}, 180);
}

Ref<UnitPanel> AddPage(Ui layer, UnitPanel::AbVariant variant) {
    auto page = layer.Panel("Unit", Look::Panel).Hang(0, 1).At(24, -160).Size(858, 722);
    auto panel = page.Add<UnitPanel>();
    page.Add<CanvasGroup>();
    panel->abVariant = variant;
    AddFigure(page, *panel);
    AddWords(page, *panel);
    AddStats(page, *panel);
    AddLevelUp(page, *panel, panel);
    AddOffers(page, *panel);
    panel->equipButton = page.Button(Words("units_equip"), Look::Secondary)
                             .Hang(0, 0)
                             .At(28, 22)
                             .Size(320, 136)
                             .OnClick(panel, &UnitPanel::OnEquipClicked)
                             .Object();
    panel->cancelEquipButton = page.Button(Words("generic_cancel"), Look::Danger)
                                   .Hang(0, 0)
                                   .At(28, 22)
                                   .Size(320, 136)
                                   .OnClick(panel, &UnitPanel::OnCancelEquipClicked)
                                   .Object();
    // Opening the page moves the cross 150 px to the right: then it is on the corner.
    auto wayOut = page.Box("Way out").Fill(0, 0, 114, 0);
    panel->backButton = AddCross(wayOut).At(0, 36).OnClick(panel, &UnitPanel::OnCloseClicked);
    page.Hidden();  // only one of the two is ever opened
    return panel;
}

}  // namespace

void AddUnitPages(Ui layer, TrainersController& trainers) {
    AddTrainersAtWork(*AddPage(layer, UnitPanel::AbVariant::Experiment), trainers);
    AddPage(layer, UnitPanel::AbVariant::Control);
}
