#include "ui/recycling_list.h"

#include "tests/engine/object/world.h"

namespace {

struct Number : Component {
    int value = -1;
};

// A thousand rows in a window with room for five.
class LongList : public WorldTest, public RecyclingList::Source {
protected:
    LongList() {
        list->Add<UiRect>()->SetSize({300, 500});
        auto content = SceneObject::Create("Content", list)->Add<UiRect>();
        content->SetPivot({0.5f, 1});
        content->SetAnchors({0, 1}, {1, 1});
        content->SetSizeDelta({});
        content->SetAnchoredPosition({});
        numbers->view = list->Add<ScrollView>();
        numbers->view->content = content;
        numbers->source = this;
        cell->Add<UiRect>();
        cell->Add<Number>();
        numbers->ReloadData();
    }

    int GetNumberOfCells(const RecyclingList&) const override { return count; }
    float GetCellViewSize(const RecyclingList&, int) const override { return 100; }
    Ref<SceneObject> GetCellView(RecyclingList& scroller, int dataIndex, int) override {
        auto shown = scroller.TakeCell(cell);
        shown->Get<Number>()->value = dataIndex;
        return shown;
    }
    // From the top down; each stands where its number belongs.
    std::vector<int> Shown() const {
        std::vector<int> values;
        for (const auto& number : list->GetAllInChildren<Number>()) {
            values.push_back(number->value);
            EXPECT_EQ(number->Get<UiRect>()->AnchoredPosition().y, -100.f * float(number->value));
        }
        std::ranges::sort(values);
        return values;
    }

    int count = 1000;
    Ref<SceneObject> cell = SceneObject::CreateTemplate("Cell");
    Ref<SceneObject> list = SceneObject::Create("List");
    Ref<RecyclingList> numbers = list->Add<RecyclingList>();
};

TEST_F(LongList, MakesOnlyWhatIsInSight) {
    EXPECT_EQ(Shown().front(), 0);
    for (float place : {0.8f, 0.35f, 0.f, 1.f}) {
        numbers->view->SetNormalizedPosition({0, place});
        Frames(1);
        EXPECT_LE(Shown().size(), 6u);
    }
    EXPECT_EQ(Shown().front(), 0);
    EXPECT_LE(numbers->view->content->Object()->ChildCount(), 7);
}

TEST_F(LongList, BringsARowToItsMiddle) {
    numbers->JumpToDataIndex(500);
    EXPECT_EQ(Shown()[2], 500);
    numbers->JumpToDataIndex(999);
    EXPECT_EQ(Shown().back(), 999);
    count = 3;
    numbers->ReloadData();
    EXPECT_EQ(Shown(), (std::vector{0, 1, 2}));
}

}  // namespace
