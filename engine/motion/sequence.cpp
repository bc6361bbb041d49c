#include "engine/motion/sequence.h"

#include <stdexcept>
#include <utility>

#include "engine/motion/tween_list.h"

Sequence::Sequence(Ref<const Referable> owner) {
    auto parts = std::make_shared<SequenceMotion>();
    parts->owners = {owner};
    motion = parts;
    TweenList::Add(parts);
}

SequenceMotion& Sequence::Parts() const {
    auto parts = motion.lock();
    if (!parts || parts->HasBegun()) throw std::logic_error("A sequence that has begun can't grow");
    return static_cast<SequenceMotion&>(*parts);
}

Sequence& Sequence::Append(const Tween& tween) { return Insert(Parts().duration, tween); }
Sequence& Sequence::Join(const Tween& tween) { return Insert(lastStart, tween); }

Sequence& Sequence::Insert(double time, const Tween& tween) {
    SequenceMotion& parts = Parts();
    auto part = TweenList::Take(tween);
    if (!part) throw std::logic_error("Only a tween of its own can become part of a sequence");
    if (part->rounds == Forever) throw std::logic_error("An endless tween can't be part of a sequence");
    parts.Add(time, std::move(part));
    lastStart = time;
    return *this;
}

Sequence& Sequence::Wait(double seconds) {
    SequenceMotion& parts = Parts();
    lastStart = parts.duration;
    parts.duration += seconds;
    return *this;
}

Sequence& Sequence::Call(std::function<void()> call) { return CallAt(Parts().duration, std::move(call)); }

Sequence& Sequence::CallAt(double time, std::function<void()> call) {
    Parts().Add(time, std::move(call));
    lastStart = time;
    return *this;
}
