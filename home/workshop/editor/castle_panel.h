#pragma once
#include "engine/math/vector.h"
#include "ui/panel.h"

class IAP_OffersController;
class PopUp;
class UIEngineersHandler;
class UiParticles;
class UiRect;

// The menu's screen for building the castle: the engineers, the ways to build and to improve, and an offer when the
// player has run out of everything.
class CastlePanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<UIEngineersHandler> engineersHandler;
    Ref<PopUp> popUpResources;
    Ref<SceneObject> popUpOutOfResources;
    Ref<IAP_OffersController> IAPOffersController;
    Ref<UiParticles> spentWood;  // flies from the purse to what was bought
    Ref<UiRect> spentWoodTarget;
    Ref<CanvasGroup> tabs;  // step aside for a card

    static Ref<CastlePanel> Instance();  // of the scene that runs
    bool showingTutorial = false;        // a hand points at one of the works

    bool ShowsCastle() const override { return true; }
    void Init() override;
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;
    // At once and with all its cards, without asking the panel manager.
    void ForceClose();

    bool ShouldShowPopUpDetermine() const;
    // A moment after a purchase. The offer comes up by itself only once.
    void ShowPanelIfOutOfResources();
    void OpenOffer();  // with the button that says so
    void ClosePopUpOutOfResources();

    // Something was bought at this place of the world.
    void SetPositionAndPlay(Vec3 position);
    void UpdateEngineersData();

    void OnFrame() override;

private:
    Routine OfferResources();

    bool wasShownAlready = false;
};
