#include "engine/app/application.h"
#include "engine/ui/layout.h"
#include "tests/engine/object/world.h"

namespace {

class FirstPicture : public WorldTest {
protected:
    FirstPicture() { Application::Start({.mode = Gpu::Mode::None}); }
};

// As a routine does that has waited long enough.
class Opening : public Component {
public:
    Ref<SceneObject> row;
    void OnFrame() override { row->SetActive(true); }
};

TEST_F(FirstPicture, OfARowThatOpensWithinAFrameHasAllInTheirPlaces) {
    auto row = SceneObject::Create("row");
    row->SetActive(false);
    row->Add<UiRect>()->SetSize({1000, 100});
    row->Add<LineLayout>();
    for (const char* name : {"wood", "coins"}) SceneObject::Create(name, row)->Add<UiRect>()->SetSize({100, 50});
    SceneObject::Create("opening")->Add<Opening>()->row = row;
    Frames(1);
    EXPECT_EQ(row->Child(1)->transform.Position().x - row->Child(0)->transform.Position().x, 100);
}

}  // namespace
