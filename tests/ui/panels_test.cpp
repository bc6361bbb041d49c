#include "tests/engine/object/world.h"
#include "ui/game_async_load_controller.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

namespace {

class Hub : public UIPanel::Panel {};
class Quests : public UIPanel::Panel {
public:
    int opened = 0;
    void Open(float animTime, bool animateFade) override {
        ++opened;
        Panel::Open(animTime, animateFade);
    }
};
class Bar : public UIPanel::Panel {};
class OldForm : public UIPanel::Panel {
public:
    bool IsInPlay() const override { return false; }
};

}  // namespace

class Panels : public WorldTest {
protected:
    Panels() {
        canvas = SceneObject::Create("Canvas");
        hub = Make<Hub>(), quests = Make<Quests>(), bar = Make<Bar>(), oldForm = Make<OldForm>();
        bar->alwaysOpen = true;
        controller = SceneObject::Create("Panels")->Add<PanelController>();
        controller->canvas = canvas;
        controller->firstPanel = hub;
        controller->Init();
    }
    ~Panels() override { Time::SetScale(1); }

    template <class T>
    Ref<T> Make() {
        auto object = SceneObject::Create("Panel", canvas);
        object->Add<CanvasGroup>();
        return object->Add<T>();
    }
    static void Pass(double seconds) { Frames(int(seconds * 100 + 0.5), 0.01); }
    static bool IsShown(const UIPanel::Panel& panel) {
        return panel.Object()->IsActive() && panel.Get<CanvasGroup>()->opacity == 1;
    }

    Ref<SceneObject> canvas;
    Ref<PanelController> controller;
    Ref<Hub> hub;
    Ref<Quests> quests;
    Ref<Bar> bar;
    Ref<OldForm> oldForm;
};

TEST_F(Panels, TheGameBeginsWithTheFirstPanelAlone) {
    Pass(0.3);
    EXPECT_TRUE(hub->isOpen && IsShown(*hub));
    EXPECT_FALSE(quests->Object()->IsActive());
    EXPECT_TRUE(IsShown(*bar));
    EXPECT_TRUE(IsShown(*oldForm));
    EXPECT_FALSE(controller->GetPanel<OldForm>());
}

TEST_F(Panels, AnotherScreenTakesTheOldOnesPlace) {
    Pass(0.3);
    controller->SetActivePanels({typeid(Quests)});
    controller->SetActivePanels({typeid(Quests)});
    Pass(0.3);
    EXPECT_EQ(quests->opened, 1);
    EXPECT_TRUE(IsShown(*quests));
    EXPECT_FALSE(hub->Object()->IsActive());

    // What opened by itself is not the controller's to close.
    hub->Open();
    controller->SetActivePanels({});
    Pass(0.3);
    EXPECT_TRUE(hub->isOpen && !quests->isOpen && IsShown(*bar));
}

TEST_F(Panels, WhateverOpensIsSeen) {
    const auto open = [](Ref<SceneObject> parent) {
        auto window = SceneObject::Create("Window", parent)->Add<PopUp>();
        window->Open();
        return window;
    };
    const auto behind = open(canvas), own = open(quests->Object()), before = open(canvas);
    behind->Object()->SetSiblingIndex(0);
    controller->SetActivePanels({typeid(Quests)});
    EXPECT_TRUE(behind->isOpen && own->isOpen && !before->isOpen);

    // Also what is asked for again.
    before->Open();
    controller->SetActivePanels({typeid(Quests)});
    EXPECT_FALSE(before->isOpen);
}

TEST_F(Panels, CanBeWaitedFor) {
    Pass(0.3);
    const Task<> change = controller->SetActivePanelsAsync({typeid(Quests)});
    EXPECT_TRUE(quests->isOpen);
    EXPECT_FALSE(change.IsDone());
    Pass(0.25);
    EXPECT_TRUE(change.IsDone());
    EXPECT_FALSE(hub->Object()->IsActive());
    EXPECT_TRUE(controller->SetActivePanelsAsync({typeid(Quests)}).IsDone()) << "nothing closes";
    EXPECT_TRUE(controller->OpenSinglePanelAsync(hub).IsDone());
    const Task<> closing = controller->CloseSinglePanelAsync(hub, 0.5f);
    Pass(0.4);
    EXPECT_FALSE(closing.IsDone());
    Pass(0.2);
    EXPECT_TRUE(closing.IsDone());
}

TEST_F(Panels, OpenedAgainWhileItClosesItStays) {
    Pass(0.3);
    hub->Close();
    Pass(0.1);
    hub->Open();
    Pass(0.3);
    EXPECT_TRUE(IsShown(*hub));
}

TEST_F(Panels, PanelsFadeInGameTimeAndPopUpsInRealTime) {
    Pass(0.3);
    auto popUp = SceneObject::Create("Pop-up", canvas)->Add<PopUp>();
    popUp->Object()->SetActive(false);
    Time::SetScale(0);
    controller->OpenSinglePanel<Quests>();
    popUp->Open();
    Pass(0.1);
    EXPECT_FALSE(popUp->Get<CanvasGroup>()->isInteractable);
    Pass(0.12);
    EXPECT_EQ(popUp->Get<CanvasGroup>()->opacity, 1);
    EXPECT_TRUE(popUp->Get<CanvasGroup>()->isInteractable);
    EXPECT_EQ(quests->canvasGroup->opacity, 0);

    Time::SetScale(7);
    Pass(0.04);
    EXPECT_EQ(quests->canvasGroup->opacity, 1);
}

TEST_F(Panels, APopUpTellsWhatBecameOfIt) {
    struct Listener : Component {
        std::string heard;
        void Opened() { heard += "opened "; }
        void ToShop() { heard += "shop "; }
        void Closed() { heard += "closed "; }
    };
    auto listener = SceneObject::Create("Listener")->Add<Listener>();
    auto popUp = SceneObject::Create("Pop-up", canvas)->Add<PopUp>();
    popUp->openDuration = 0;
    popUp->OnOpened.Add(listener, &Listener::Opened);
    popUp->OnShopPressed.Add(listener, &Listener::ToShop);
    popUp->OnClosed.Add(listener, &Listener::Closed);
    popUp->Open();
    Pass(0.02);
    popUp->Shop();
    EXPECT_FALSE(popUp->isOpen);
    Pass(0.25);
    popUp->Close();
    EXPECT_EQ(listener->heard, "opened shop closed ");
    EXPECT_FALSE(popUp->Object()->IsActive());
}

class LargePopUps : public WorldTest {
protected:
    LargePopUps() {
        auto object = SceneObject::Create("Loader");
        object->SetActive(false);
        loader = object->Add<GameAsyncLoadController>();
        loader->defaultUIRoot = SceneObject::Create("Waiting");
        auto make = [] { return SceneObject::CreateTemplate("Pop-up"); };
        auto fail = []() -> Ref<SceneObject> { throw std::runtime_error("no picture"); };
        loader->uiReferenceList = {{AsyncUIType::ConclusionPanel, fail},
                                   {AsyncUIType::ConclusionPanel, make},
                                   {AsyncUIType::SharePopupPanel, make, true},
                                   {AsyncUIType::PlayerInfoPanel, fail}};
        object->SetActive(true);
    }
    Task<> Show(AsyncUIType type) { answers.push_back(co_await loader->ShowUI(type, root)); }

    Ref<GameAsyncLoadController> loader;
    Ref<SceneObject> root = SceneObject::Create("Root");
    std::vector<Ref<SceneObject>> answers;
};

TEST_F(LargePopUps, ASecondTapGetsNone) {
    Show(AsyncUIType::SharePopupPanel);
    Show(AsyncUIType::SharePopupPanel);
    Frames(2);
    ASSERT_EQ(answers.size(), 2u);
    EXPECT_FALSE(answers[0]);
    EXPECT_TRUE(answers[1] && answers[1]->Parent() == root.Get());
}

TEST_F(LargePopUps, AreReleasedOrPutAway) {
    for (AsyncUIType type : {AsyncUIType::SharePopupPanel, AsyncUIType::ConclusionPanel}) {
        loader->HideUI(type);
        Show(type);
        Frames(2);
        loader->HideUI(type);
    }
    EXPECT_FALSE(answers[0]);
    EXPECT_FALSE(loader->GetUI(AsyncUIType::SharePopupPanel));
    Show(AsyncUIType::ConclusionPanel);
    EXPECT_EQ(answers[1], answers[2]);
    EXPECT_EQ(answers[1]->Parent(), loader->defaultUIRoot.Get());
}

TEST_F(LargePopUps, AreKnownToThePanels) {
    auto panels = SceneObject::Create("Panels")->Add<PanelController>();
    constexpr AsyncUIType share = AsyncUIType::SharePopupPanel, result = AsyncUIType::ConclusionPanel;
    panels->PreloadAsyncPanel(result);
    panels->OpenSingleAsyncPanelAsync(share, root);
    Frames(2);
    EXPECT_TRUE(panels->IsAsyncPanelActive(share));
    EXPECT_EQ(panels->GetActiveAsyncPanel(share), loader->GetUI(share));
    loader->HideUI(result);
    EXPECT_TRUE(loader->GetUI(result));
    EXPECT_FALSE(panels->IsAsyncPanelActive(result)) << "it only waits";
    panels->SetActiveAsyncPanelsAsync({share});
    EXPECT_TRUE(panels->IsAsyncPanelActive(share));
    panels->SetActiveAsyncPanelsAsync({});
    EXPECT_FALSE(panels->IsAsyncPanelActive(share));
}

TEST_F(LargePopUps, AFailedOneGivesNoneAndMayBeTriedAgain) {
    for (int i = 0; i < 2; ++i) {
        Show(AsyncUIType::PlayerInfoPanel);
        Frames(2);
    }
    EXPECT_EQ(answers.size(), 2u);
    EXPECT_FALSE(answers[0] || answers[1]);
    EXPECT_EQ(TakeErrors().size(), 2u);
}
