#include "scenes/shots/aim.h"

#include <cmath>

#include "scenes/kit/ui.h"
#include "ui/motion/pulling_hand.h"

namespace {

constexpr int inFrontOfShots = 60;
constexpr int behindUnits = -4;
constexpr int dots = 18;

void AddDots(ProjectileController& controller, Ref<SceneObject> parent) {
    for (int i = 0; i < dots; ++i) {
        auto dot = SceneObject::Create("Dot", parent);
        auto picture = SceneObject::Create("Picture", dot)->Add<SpriteRenderer>();
        picture->SetSprite(Sprite::Find("projectiles/aim_dot"));
        picture->order = i == 0 ? behindUnits : inFrontOfShots;
        controller.points.push_back(dot);
    }
}

Ref<LineRenderer> AddEdge(const char* name, Ref<SceneObject> parent) {
    auto line = SceneObject::Create(name, parent)->Add<LineRenderer>();
    line->width = 0.05f;
    line->order = inFrontOfShots - 1;
    line->colors = Gradient(Color::White().WithAlpha(0.8f), Color::White().WithAlpha(0));
    line->sprite = Sprite::Find("ui/white");
    return line;
}

Ref<Label> AddNumber(Ui parent, float x, float size, Color color) {
    auto number = parent.Text("", size).At(x, 0).Size(180, 80).Untouchable().Colour(color);
    number->SetOutline(5, Palette::Ink);
    return number;
}

// The marks stand where the finger is, and the numbers below the clock: there they hide neither castle.
void AddMarks(ProjectileController& controller) {
    Ui screen = Ui::Screen("Aim", Sheet::Aim);
    auto marks = screen.Box("Marks").Fill();
    controller.pointerFollowHolder = marks.Add<CanvasGroup>();
    controller.pointerFollowHolder->opacity = 0;
    controller.pointerFollowHolder->blocksInput = false;

    auto start = marks.Picture("projectiles/aim_start").Size(170, 170).Untouchable();
    start.Add<CanvasGroup>()->blocksInput = false;
    controller.pointerStartPos = start->Get<UiRect>();
    auto finger = marks.Picture("projectiles/aim_finger").Size(110, 110).Untouchable();
    controller.pointerFollower = finger->Get<UiRect>();

    auto plate = screen.Box("Numbers").Hang(0.5f, 1).At(0, -196).Size(330, 86).Hidden();
    controller.powerAngleIndicator = plate.Object();
    plate.Add<CanvasGroup>()->blocksInput = false;
    controller.powerText = AddNumber(plate, -76, 64, Palette::Coins);
    controller.angleText = AddNumber(plate, 88, 52, Color::White());
}

// The first shot is taught without words: a hand that pulls, and an arrow that fills with its force and turns green
// when the aim is right.
void AddLesson(ProjectileController& controller, Ref<SceneObject> aim) {
    controller.tutorialAimDirection = SceneObject::Create("Wanted aim", aim);
    controller.tutorialAimFill = SceneObject::Create("Force", controller.tutorialAimDirection);
    for (auto [holder, picture] : {std::pair(controller.tutorialAimDirection, "projectiles/aim_arrow_empty"),
                                   std::pair(controller.tutorialAimFill, "projectiles/aim_arrow")}) {
        auto arrow = SceneObject::Create("Arrow", holder)->Add<SpriteRenderer>();
        arrow->SetSprite(Sprite::Find(picture));
        arrow->order = behindUnits;
        arrow->Place().SetLocalPosition({2.4f, 0});
    }

    constexpr float pull = 300;
    const float angle = controller.tutorialTargetAngle * float(M_PI) / 180;
    auto place = Ui::Screen("Aiming lesson", Sheet::Aim).Box("Place").At(430, -150);
    auto lesson = place.Add<PullingHand>();
    lesson->way = Vec2(std::cos(angle), std::sin(angle)) * -pull;
    lesson->group = place.Add<CanvasGroup>();
    lesson->group->blocksInput = false;
    place.Picture("projectiles/aim_start").Size(170, 170).Untouchable();
    auto finger = place.Box("Finger").Size(10, 10);
    finger.Picture("projectiles/aim_finger").Size(110, 110).Untouchable();
    finger.Picture("projectiles/aim_hand").At(22, -66).Size(150, 180).Untouchable();
    lesson->hand = finger->Get<UiRect>();
    controller.tutorialAimPointer = place.Hidden().Object();
}

}  // namespace

void AddAim(ProjectileController& controller) {
    auto aim = SceneObject::Create("Aim", controller.Object());
    AddDots(controller, aim);
    controller.upTrajectoryLine = AddEdge("UpperEdge", aim);
    controller.downTrajectoryLine = AddEdge("LowerEdge", aim);
    controller.backgroundTrajectory = SceneObject::Create("Cone", aim)->Add<MeshRenderer>();
    controller.backgroundTrajectory->order = inFrontOfShots - 2;
    AddMarks(controller);
    AddLesson(controller, aim);
}
