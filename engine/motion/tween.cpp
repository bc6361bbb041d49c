#include "engine/motion/tween.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/log.h"
#include "engine/motion/tween_list.h"
#include "engine/object/frame.h"
#include "engine/object/time.h"

std::vector<TweenList::Entry> TweenList::entries;

Tween TweenList::Add(std::shared_ptr<Motion> motion) {
    static bool isInFrame = (Frame::At(Frame::Stage::Tweens, Advance), true);
    (void)isInFrame;
    entries.push_back({motion, Time::Frame()});
    return Tween(motion);
}

std::shared_ptr<Motion> TweenList::Take(const Tween& tween) {
    auto motion = tween.motion.lock();
    auto entry = std::find_if(entries.begin(), entries.end(), [&](Entry& e) { return e.motion && e.motion == motion; });
    if (entry == entries.end()) return nullptr;
    return std::exchange(entry->motion, nullptr);
}

void TweenList::Advance() {
    // Tweens that are made meanwhile begin with the next frame, and so do those of this one.
    size_t count = entries.size();
    for (size_t i = 0; i < count; ++i) {
        auto motion = entries[i].motion;
        if (!motion || entries[i].firstFrame == Time::Frame()) continue;
        double step = motion->isInRealTime ? Time::UnscaledDelta() : Time::Delta();
        try {
            motion->GoTo(motion->Now() + step);
            if (motion->Now() >= motion->Length()) motion->Stop();
        } catch (...) {
            motion->Stop();
            Log::Guard("Tween", [] { throw; });
        }
    }
    std::erase_if(entries, [](Entry& entry) { return !entry.motion || entry.motion->IsOver(); });
}

std::vector<std::shared_ptr<Motion>> TweenList::All() {
    std::vector<std::shared_ptr<Motion>> all;
    for (Entry& entry : entries)
        if (entry.motion) all.push_back(entry.motion);
    return all;
}

Tween& Tween::operator=(const Tween& other) {
    if (Copies::InProgress())
        motion.reset();
    else
        motion = other.motion;
    return *this;
}

namespace {

// Options of a tween that is over have no effect.
Tween With(const Tween& tween, const std::weak_ptr<Motion>& motion, auto change) {
    if (auto running = motion.lock()) change(*running);
    return tween;
}

}  // namespace

Tween Tween::Eased(Ease ease, float overshoot) const {
    return With(*this, motion, [=](Motion& m) { m.ease = [=](float t) { return ::Eased(ease, t, overshoot); }; });
}
Tween Tween::Eased(Curve curve) const {
    return With(*this, motion, [&](Motion& m) { m.ease = [curve](float t) { return curve.At(t); }; });
}
Tween Tween::Delayed(float seconds) const {
    return With(*this, motion, [=](Motion& m) { m.delay = seconds; });
}
Tween Tween::Repeated(int rounds, Loop loop) const {
    return With(*this, motion, [=](Motion& m) { m.rounds = rounds, m.loop = loop; });
}
Tween Tween::InRealTime() const {
    return With(*this, motion, [](Motion& m) { m.isInRealTime = true; });
}
Tween Tween::Named(std::string name) const {
    return With(*this, motion, [&](Motion& m) { m.name = std::move(name); });
}
Tween Tween::OwnedBy(Ref<const Referable> owner) const {
    return With(*this, motion, [&](Motion& m) { m.owners.push_back(owner); });
}
Tween Tween::OnUpdate(std::function<void()> call) const {
    return With(*this, motion, [&](Motion& m) { m.onUpdate = std::move(call); });
}
Tween Tween::OnComplete(std::function<void()> call) const {
    return With(*this, motion, [&](Motion& m) { m.onComplete = std::move(call); });
}

bool Tween::IsRunning() const {
    auto running = motion.lock();
    return running && !running->IsOver();
}

void Tween::Kill() {
    if (auto running = motion.lock()) running->Stop();
    motion.reset();
}

void Tween::Complete() {
    if (auto running = motion.lock()) running->Complete();
    motion.reset();
}

namespace {

// Found first and then dealt with, since each of them may end or begin others.
void ForEach(auto matches, auto act) {
    for (auto& root : TweenList::All()) {
        std::vector<Motion*> found;
        root->Visit([&](Motion& motion) {
            if (!motion.IsOver() && matches(motion)) found.push_back(&motion);
        });
        for (Motion* motion : found)
            if (!motion->IsOver()) act(*motion);
    }
}

auto OwnedBy(Ref<const Referable> owner) {
    return [owner](const Motion& m) { return std::find(m.owners.begin(), m.owners.end(), owner) != m.owners.end(); };
}
auto Named(const std::string& name) {
    return [&name](const Motion& m) { return m.name == name; };
}

}  // namespace

Tween Tweens::Play(Ref<const Referable> owner, float seconds, std::function<std::function<void(float)>()> begin) {
    auto motion = std::make_shared<ValueMotion>();
    motion->owners = {owner};
    motion->duration = std::max(seconds, 0.f);
    motion->ease = [](float t) { return Eased(Ease::OutQuad, t); };
    motion->begin = std::move(begin);
    return TweenList::Add(motion);
}

Tween Tweens::Call(Ref<const Referable> owner, float seconds, std::function<void()> call) {
    return Play(owner, 0, [] { return [](float) {}; }).Delayed(seconds).OnComplete(std::move(call));
}

void Tweens::Kill(Ref<const Referable> owner) {
    ForEach(OwnedBy(owner), [](Motion& m) { m.Stop(); });
}
void Tweens::Kill(const std::string& name) {
    ForEach(Named(name), [](Motion& m) { m.Stop(); });
}
void Tweens::Complete(Ref<const Referable> owner) {
    ForEach(OwnedBy(owner), [](Motion& m) { m.Complete(); });
}
void Tweens::Complete(const std::string& name) {
    ForEach(Named(name), [](Motion& m) { m.Complete(); });
}
