/*
 * Runs tweens and sequences on a lamp and checks what it shows after each frame and which
 * callbacks were made, in which order. A tween reads its start when it begins, writes the value as
 * frames pass, and ends by finishing, by being killed or completed, or with one of its owners.
 * Sequences lay tweens, calls and waits on a common timeline and then take over running them. Most
 * tests step in quarters of a second with linear easing, so the expected values are simple
 * fractions.
 */
#include "engine/motion/tween.h"

#include <gmock/gmock.h>

#include <stdexcept>

#include "engine/motion/sequence.h"
#include "tests/engine/object/world.h"

using testing::ElementsAre;

namespace {

// Offers a plain field, a colour and a value behind a getter and setter, the ways a tween can
// reach what it changes.
class Lamp : public Component {
public:
    float Heat() const { return heat; }
    void SetHeat(float value) { heat = value; }

    float light = 0;
    Color color = Color::Black();
    Tween tween;

private:
    float heat = 10;
};

// Frames last a quarter of a second where nothing else is said: game time is cut at 0.05,
// so tweens here run in real time.
class TweenTest : public WorldTest {
protected:
    static void Quarters(int count) { Frames(count, 0.25); }
    Tween Brighten(float seconds = 1) { return Dim(1, seconds); }
    Tween Dim(float to, float seconds = 1) {
        return Tweens::To(lamp, &Lamp::light, to, seconds).Eased(Ease::Linear).InRealTime();
    }
    std::function<void()> Note(std::string word) {
        // The word is copied into the callback, which may run long after Note has returned.
        return [this, word] { notes.push_back(word); };
    }

    Ref<Lamp> lamp = SceneObject::Create("lamp")->Add<Lamp>();
    std::vector<std::string> notes;
};

TEST_F(TweenTest, BringsFieldsAndPropertiesToTheirGoal) {
    Brighten();
    Tweens::To(lamp, &Lamp::Heat, &Lamp::SetHeat, 20, 1).InRealTime();
    Tweens::To(lamp, &Lamp::color, Color::White(), 0.5f).Eased(Ease::Linear).InRealTime();
    Quarters(1);
    EXPECT_FLOAT_EQ(lamp->light, 0.25f);
    EXPECT_FLOAT_EQ(lamp->Heat(), 10 + 10 * 0.4375f);  // out-quad, unless told otherwise
    EXPECT_EQ(lamp->color, Color(0.5f, 0.5f, 0.5f));
    // Runs well past the end to show that the goal is kept.
    Quarters(9);
    EXPECT_EQ(lamp->light, 1);
    EXPECT_EQ(lamp->Heat(), 20);
}

TEST_F(TweenTest, ReadsItsStartWhenItsDelayIsOver) {
    Brighten().Delayed(0.5f);
    Quarters(1);
    // Changed during the delay of half a second, so the tween must start from 3. Of the three
    // quarters passed in all, only one belongs to the tween itself: 3 - 2 * 0.25 = 2.5.
    lamp->light = 3;
    Quarters(2);
    EXPECT_FLOAT_EQ(lamp->light, 3 - 2 * 0.25f);
}

TEST_F(TweenTest, FollowsItsOwnClock) {
    Tweens::To(lamp, &Lamp::light, 1, 1).Eased(Ease::Linear);
    Time::SetScale(2);
    // Ten frames of 0.02 s are 0.2 s of real time and, at double speed, 0.4 s of game time.
    Frames(10, 0.02);
    EXPECT_NEAR(lamp->light, 0.4f, 1e-5f);
    // With game time standing still the first tween holds its value, while the one in real time
    // still arrives.
    Time::SetScale(0);
    Tweens::To(lamp, &Lamp::Heat, &Lamp::SetHeat, 0, 0.2f).InRealTime();
    Frames(10, 0.02);
    EXPECT_NEAR(lamp->light, 0.4f, 1e-5f);
    EXPECT_EQ(lamp->Heat(), 0);
}

TEST_F(TweenTest, Loops) {
    // Each round takes two samples. Restart shows the start of the next round where one ends,
    // except after the last, which stays at its goal. Incremental starts each round where the
    // previous one stopped, so three rounds reach 3.
    const struct {
        Loop loop;
        std::vector<float> seen;
    } cases[] = {{Loop::Restart, {0.5f, 0, 0.5f, 0, 0.5f, 1, 1}},
                 {Loop::ThereAndBack, {0.5f, 1, 0.5f, 0, 0.5f, 1, 1}},
                 {Loop::Incremental, {0.5f, 1, 1.5f, 2, 2.5f, 3, 3}}};
    for (auto& c : cases) {
        lamp->light = 0;
        int completions = 0;
        Brighten(0.5f).Repeated(3, c.loop).OnComplete([&] { ++completions; });
        std::vector<float> seen;
        for (int i = 0; i < 7; ++i) {
            Quarters(1);
            seen.push_back(lamp->light);
        }
        EXPECT_EQ(seen, c.seen);
        EXPECT_EQ(completions, 1);
    }
}

TEST_F(TweenTest, KillStopsAndCompleteFinishes) {
    // A tween can be ended through its handle, its owner or its name. Killing leaves the light
    // where it was after a quarter and makes no call; completing jumps to the goal and calls
    // OnComplete.
    const struct {
        std::function<void(Tween&)> end;
        float light;
        bool completes;
    } cases[] = {
        {[](Tween& t) { t.Kill(); }, 0.25f, false},           {[&](Tween&) { Tweens::Kill(lamp); }, 0.25f, false},
        {[](Tween&) { Tweens::Kill("glow"); }, 0.25f, false}, {[](Tween& t) { t.Complete(); }, 1, true},
        {[&](Tween&) { Tweens::Complete(lamp); }, 1, true},   {[](Tween&) { Tweens::Complete("glow"); }, 1, true},
    };
    for (auto& c : cases) {
        lamp->light = 0;
        notes.clear();
        Tween tween = Brighten().Named("glow").OnComplete(Note("done"));
        Quarters(1);
        c.end(tween);
        EXPECT_FALSE(tween.IsRunning());
        // Enough time for a tween that had not really ended to move the light or call again.
        Quarters(8);
        EXPECT_EQ(lamp->light, c.light);
        EXPECT_EQ(notes.size(), c.completes);
    }
}

TEST_F(TweenTest, AnEndlessOneCompletesAtTheEndOfItsRound) {
    Tween tween = Brighten().Repeated(Forever);
    Quarters(5);
    EXPECT_FLOAT_EQ(lamp->light, 0.25f);
    // There is no last round to jump to, so completing goes to the end of the current one.
    tween.Complete();
    EXPECT_EQ(lamp->light, 1);
}

TEST_F(TweenTest, EndsWithAnyOfItsOwners) {
    auto other = SceneObject::Create("other");
    Tween ofLamp = Brighten().OnComplete(Note("lamp"));
    Tween ofBoth = Tweens::Call(lamp, 0.2f, Note("both")).OwnedBy(other).InRealTime();
    // One of two owners is enough to end the tween, and its handle shows it at once.
    Destroy(other);
    EXPECT_FALSE(ofBoth.IsRunning());
    EXPECT_TRUE(ofLamp.IsRunning());
    lamp->Object()->SetActive(false);
    Quarters(1);
    EXPECT_FLOAT_EQ(lamp->light, 0.25f);  // hidden things go on
    Destroy(Ref(lamp->Object()));
    Quarters(5);
    // Neither call was made: losing an owner ends a tween as Kill does, not as Complete does.
    EXPECT_TRUE(notes.empty());
}

TEST_F(TweenTest, ACopyHoldsNoTween) {
    lamp->tween = Brighten();
    auto copy = Instantiate(lamp);
    EXPECT_FALSE(copy->tween.IsRunning());
    EXPECT_TRUE(lamp->tween.IsRunning());
    // The copy's handle is empty, so killing it must not reach the original's tween.
    copy->tween.Kill();
    Quarters(4);
    EXPECT_EQ(lamp->light, 1);
    EXPECT_EQ(copy->light, 0);
}

TEST_F(TweenTest, AFaultyCallEndsOnlyItsOwnTween) {
    // The exception is caught and logged, so the tween started after it still runs to its end.
    Tweens::Call(lamp, 0, [] { throw std::runtime_error("oops"); });
    Brighten();
    Quarters(4);
    EXPECT_EQ(lamp->light, 1);
    EXPECT_THAT(TakeErrors(), ElementsAre("Tween: oops"));
}

TEST_F(TweenTest, ASequencePlaysItsPartsInOrder) {
    // Join starts together with the last appended part and may lengthen the sequence. The call
    // comes at 0.5 s and what joins it ends at 0.75, so the wait lasts until 1 and the dimming
    // until 1.5. CallAt counts from the start of the sequence, wherever it stands in the chain.
    Sequence(lamp)
        .Append(Brighten(0.5f).OnComplete(Note("bright")))
        .Call(Note("call"))
        .Join(Tweens::Call(lamp, 0.25f, Note("joined the call")))
        .Wait(0.25f)
        .Append(Dim(0.5f, 0.5f))
        .Join(Tweens::Call(lamp, 0, Note("dim")))
        .Join(Tweens::Call(lamp, 0.25f, Note("joined the dimming")))
        .CallAt(0.25, Note("inserted"))
        .InRealTime()
        .OnComplete(Note("done"));
    std::vector<float> seen;
    for (int i = 0; i < 7; ++i) {
        Quarters(1);
        seen.push_back(lamp->light);
        // Marks the end of a frame, so the list also shows in which frame each call came.
        notes.push_back("|");
    }
    EXPECT_THAT(seen, ElementsAre(0.5f, 1, 1, 1, 0.75f, 0.5f, 0.5f));
    EXPECT_THAT(notes, ElementsAre("inserted", "|", "bright", "call", "|", "joined the call", "|", "dim", "|",
                                   "joined the dimming", "|", "done", "|", "|"));
}

TEST_F(TweenTest, OneLongFrameLeavesNothingOut) {
    Sequence(lamp)
        .Call(Note("first"))
        .Append(Brighten(0.1f))
        .Call(Note("second"))
        .Append(Dim(0.5f, 0.1f))
        .InRealTime()
        .Repeated(2)
        .OnComplete(Note("done"));
    // Three seconds in one frame cover both rounds of 0.2 s, and the calls passed on the way must
    // still come in order.
    Frames(1, 3);
    EXPECT_EQ(lamp->light, 0.5f);
    EXPECT_THAT(notes, ElementsAre("first", "second", "first", "second", "done"));
}

TEST_F(TweenTest, ACompletedSequenceMakesAllItsCalls) {
    Sequence sequence(lamp);
    sequence.Append(Brighten()).Call(Note("middle")).Append(Dim(0.5f).OnComplete(Note("dim"))).Wait(9);
    sequence.OnComplete(Note("done"));
    Frames(2);
    // Parts that have not begun are finished too, in order, and the wait of 9 s is skipped.
    Tweens::Complete(lamp);
    EXPECT_EQ(lamp->light, 0.5f);
    EXPECT_THAT(notes, ElementsAre("middle", "dim", "done"));
    Quarters(1);
    EXPECT_EQ(notes.size(), 3u);
}

TEST_F(TweenTest, ASequenceLoopsFromItsFirstState) {
    Sequence sequence(lamp);
    sequence.Append(Brighten(0.5f)).Append(Dim(3, 0.5f)).Call(Note("round"));
    sequence.InRealTime().Repeated(Forever).Delayed(0.25f);
    // The delay, one full round and a quarter of the next. The second round brightens from the 0
    // of the beginning, not from the 3 where the first ended, and so shows 0.5.
    Quarters(1 + 4 + 1);
    EXPECT_FLOAT_EQ(lamp->light, 0.5f);
    Quarters(2);
    EXPECT_FLOAT_EQ(lamp->light, 2);
    Quarters(4);
    EXPECT_FLOAT_EQ(lamp->light, 2);
    EXPECT_EQ(notes.size(), 2u);
    sequence.Kill();
    Quarters(1);
    EXPECT_FLOAT_EQ(lamp->light, 2);
}

TEST_F(TweenTest, ASequenceRunsBackTheWayItCame) {
    Sequence(lamp)
        .Append(Brighten(0.5f))
        .Call(Note("middle"))
        .Append(Dim(3, 0.5f))
        .InRealTime()
        .Repeated(2, Loop::ThereAndBack);
    std::vector<float> seen;
    for (int i = 0; i < 8; ++i) {
        Quarters(1);
        seen.push_back(lamp->light);
    }
    EXPECT_THAT(seen, ElementsAre(0.5f, 1, 2, 3, 2, 1, 0.5f, 0));
    // The call in the middle is passed once on the way there and once on the way back.
    EXPECT_EQ(notes.size(), 2u);
}

TEST_F(TweenTest, SequencesStandWithinSequences) {
    Sequence blink(lamp);
    // The delay counts once, not for each round, so the blink takes 0.25 + 2 * 0.5 = 1.25 s within
    // the outer sequence.
    blink.Append(Brighten(0.25f)).Append(Dim(0, 0.25f)).Call(Note("blink")).Repeated(2).Delayed(0.25f);
    Sequence(lamp).Wait(0.25f).Append(blink).Append(Dim(5, 0.25f)).InRealTime().Repeated(2);
    std::vector<float> seen;
    for (int i = 0; i < 13; ++i) {
        Quarters(1);
        seen.push_back(lamp->light);
    }
    // An outer round lasts 0.25 + 1.25 + 0.25 = 1.75 s, seven samples. The seventh already shows
    // the restart at 0, so the 5 is seen only after the last round.
    EXPECT_THAT(seen, ElementsAre(0, 0, 1, 0, 1, 0, 0, 0, 0, 1, 0, 1, 0));
    EXPECT_EQ(notes.size(), 4u);
    Quarters(1);
    EXPECT_EQ(lamp->light, 5);
}

TEST_F(TweenTest, AKilledPartStaysOutAndACallMayKillTheWhole) {
    auto other = SceneObject::Create("other")->Add<Lamp>();
    Sequence sequence(other);
    sequence.Append(Brighten()).Join(Tweens::To(other, &Lamp::light, 1, 1).Eased(Ease::Linear));
    // The call kills the sequence while it is being played, so the sequence must bear ending from
    // within its own callback.
    sequence.CallAt(0.75, [&] { sequence.Kill(); }).Append(Tweens::Call(other, 0, Note("never")));
    sequence.InRealTime();
    Quarters(1);
    // Removes only the part owned by the lamp; the joined part goes on until the call at 0.75 s.
    Tweens::Kill(lamp);
    Quarters(8);
    EXPECT_FLOAT_EQ(lamp->light, 0.25f);
    EXPECT_FLOAT_EQ(other->light, 0.75f);
    EXPECT_TRUE(notes.empty());
}

TEST_F(TweenTest, RefusesWhatCannotBePartOfASequence) {
    Tween part = Brighten();
    Sequence sequence(lamp);
    sequence.Append(part);
    // A part belongs to one place in one sequence. An endless part is refused as well, since
    // nothing could follow it, and so is any addition once the sequence has started.
    EXPECT_THROW(sequence.Append(part), std::logic_error);
    EXPECT_THROW(sequence.Append(Brighten().Repeated(Forever)), std::logic_error);
    Quarters(1);
    EXPECT_THROW(sequence.Wait(1), std::logic_error);
}

}  // namespace
