/*
 * Runs movements along a timeline that can be set to any time, forwards or back. GoTo takes off
 * the delay and passes the old and new time to Move, and PlaceAt turns such a time into a round
 * and a place within it. A ValueMotion shows an eased share from that; a SequenceMotion passes the
 * time on to its items, which may be sequences themselves.
 */
#include "engine/motion/motion.h"

#include <algorithm>
#include <limits>
#include <utility>

double Motion::Length() const {
    return rounds == Forever ? std::numeric_limits<double>::infinity() : delay + duration * rounds;
}

bool Motion::IsOver() const {
    // One lost owner is enough to end it; without owners it runs until stopped.
    return isStopped || std::any_of(owners.begin(), owners.end(), [](auto& owner) { return !owner; });
}

void Motion::GoTo(double time) {
    if (IsOver()) return;
    double before = std::exchange(now, std::clamp(time, 0., Length()));
    if (!hasBegun) {
        if (now < delay) return;
        hasBegun = true;
        Begin();
    }
    // Asked again before each step, since anything called in between may stop the motion or
    // destroy an owner.
    if (!IsOver()) Move(std::max(before - delay, 0.), std::max(now - delay, 0.));
    if (!IsOver() && onUpdate) onUpdate();

    // Calls on arrival, not while resting at the end. Going back clears the mark, so a second
    // arrival calls again.
    bool wasComplete = std::exchange(isComplete, now >= Length());
    if (isComplete && !wasComplete && !IsOver() && onComplete) onComplete();
}

void Motion::Rewind() {
    now = 0;
    isComplete = false;
    if (hasBegun && !IsOver()) MoveToStart();
}

void Motion::Complete() {
    // What has no end is brought to the end of its round.
    if (rounds == Forever) rounds = PlaceAt(std::max(now - delay, 0.)).round + 1;
    // Must come before Stop, after which GoTo does nothing and onComplete would be lost.
    GoTo(Length());
    Stop();
}

Motion::Place Motion::PlaceAt(double time) const {
    int lastRound = rounds == Forever ? std::numeric_limits<int>::max() : rounds - 1;
    // The very end belongs to the last round: 3 rounds of 2 seconds at time 6 give round 2, time
    // 2, not the start of a fourth.
    int round = duration > 0 ? int(std::min<double>(time / duration, lastRound)) : rounds == Forever ? 0 : lastRound;
    double within = std::clamp(time - round * duration, 0., duration);
    bool isOnTheWayBack = loop == Loop::ThereAndBack && round % 2 == 1;
    return {round, isOnTheWayBack ? duration - within : within};
}

void ValueMotion::Move(double, double to) {
    Place place = PlaceAt(to);
    bool endsAtStart = loop == Loop::ThereAndBack && place.round % 2 == 1;
    float share = duration > 0 ? float(place.time / duration) : endsAtStart ? 0 : 1;
    // Round 2 at half its way shows 2 more than round 0 did there.
    show(ease(share) + (loop == Loop::Incremental ? place.round : 0));
}

void SequenceMotion::Add(double time, std::shared_ptr<Motion> motion) {
    // The length is read now; a delay or round added to the motion later is not noticed here.
    double end = time + motion->Length();
    Insert({time, end, std::move(motion), {}});
}

void SequenceMotion::Add(double time, std::function<void()> call) { Insert({time, time, {}, std::move(call)}); }

void SequenceMotion::Insert(Item item) {
    duration = std::max(duration, item.end);
    // Goes behind items with the same start, so they play in the order they were added.
    // PlayForwards relies on this sorting to stop early.
    auto place = std::upper_bound(items.begin(), items.end(), item.start,
                                  [](double start, const Item& other) { return start < other.start; });
    items.insert(place, std::move(item));
}

void SequenceMotion::Stop() {
    Motion::Stop();
    for (Item& item : items)
        if (item.motion) item.motion->Stop();
}

void SequenceMotion::Visit(const std::function<void(Motion&)>& visit) {
    visit(*this);
    for (Item& item : items)
        if (item.motion) item.motion->Visit(visit);
}

void SequenceMotion::Move(double from, double to) {
    Place target = PlaceAt(to);
    auto isBackwards = [&](int round) { return loop == Loop::ThereAndBack && round % 2 == 1; };
    // Rounds that end within this step are played to their end, so that none of their calls
    // is left out.
    for (int round = PlaceAt(from).round; round < target.round && duration > 0 && !IsOver(); ++round) {
        if (isBackwards(round)) {
            PlayBackwards(0);
        } else {
            PlayForwards(duration);
            // Makes the items ready for the next round; on the way there and back they are undone
            // by playing instead.
            if (loop != Loop::ThereAndBack && !IsOver()) MoveToStart();
        }
    }
    if (target.time < played)
        PlayBackwards(target.time);
    else
        PlayForwards(target.time);
}

void SequenceMotion::MoveToStart() {
    // Last item first, so where several move the same thing the earliest has the final word.
    for (auto item = items.rbegin(); item != items.rend(); ++item)
        if (item->motion) item->motion->Rewind();
    // A plain 0 would leave out a call at time 0, as PlayForwards wants an end beyond the last
    // time.
    played = BeforeStart;
}

void SequenceMotion::PlayForwards(double to) {
    double before = std::exchange(played, to);
    for (Item& item : items) {
        if (item.start > to || IsOver()) break;
        // What ended by the last step is skipped: a call at 1 plays in the step from 0.8 to 1, not
        // in the one from 1 to 1.2.
        if (item.end > before) PlayItem(item, to);
    }
}

// The mirror image, with the borders swapped: going from 1.2 to 1 plays a call at 1, going on to
// 0.8 does not repeat it.
void SequenceMotion::PlayBackwards(double to) {
    double before = std::exchange(played, to);
    for (auto item = items.rbegin(); item != items.rend() && !IsOver(); ++item)
        if (item->start < before && item->end >= to) PlayItem(*item, to);
}

void SequenceMotion::PlayItem(Item& item, double time) {
    if (item.motion)
        item.motion->GoTo(time - item.start);
    else
        item.call();
}
