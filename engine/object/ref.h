#pragma once
#include <concepts>
#include <functional>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>

#include "engine/base/type_name.h"
#include "engine/object/life.h"

// The base of everything that a Ref can point to: scene objects, components, assets.
class Referable {
public:
    Referable() : life(Lives::Begin()) {}
    Referable(const Referable& other) : life(LifeOfCopy(other)) {}
    Referable& operator=(const Referable&) { return *this; }
    virtual ~Referable() { EndLife(); }

    LifeId Life() const { return life; }

protected:
    // From now on every reference to this reads as none.
    void EndLife() { Lives::End(life); }

private:
    static LifeId LifeOfCopy(const Referable& original) {
        const Copies::Entry* copy = Copies::InProgress() ? Copies::Find(original.life) : nullptr;
        return copy ? copy->life : Lives::Begin();
    }

    LifeId life;
};

// Thrown when code reaches through a reference whose target is gone or was never set.
class NoneError : public std::logic_error {
public:
    explicit NoneError(const std::type_info& type) : std::logic_error("Reference to none: " + TypeName(type)) {}
};

// A weak reference. It reads as none as soon as its target is destroyed, and two of them
// are equal when both read the same, none included. When an object tree is copied, the
// references between its members point to the copies by themselves.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : target(target), life(LifeOf(target)) {}
    Ref(const Ref& other) : target(other.target), life(other.life) { FollowCopy(); }
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) : target(other.Get()), life(target ? other.life : LifeId{}) {
        FollowCopy();
    }
    Ref& operator=(const Ref&) = default;

    T* Get() const { return Lives::IsAlive(life) ? target : nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (T* alive = Get()) return *alive;
        throw NoneError(typeid(T));
    }
    explicit operator bool() const { return Lives::IsAlive(life); }

    LifeId Life() const { return life; }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

private:
    template <class U>
    friend class Ref;

    static LifeId LifeOf(const T* target) {
        if (!target) return {};
        if constexpr (std::derived_from<T, Referable>) {
            return target->Life();
        } else {
            auto* referable = dynamic_cast<const Referable*>(target);
            return referable ? referable->Life() : LifeId{};
        }
    }

    void FollowCopy() {
        if (!Copies::InProgress()) [[likely]]
            return;
        if (const Copies::Entry* copy = Copies::Find(life)) {
            using Byte = std::conditional_t<std::is_const_v<T>, const char, char>;
            target = reinterpret_cast<T*>(reinterpret_cast<Byte*>(target) + copy->shift);
            life = copy->life;
        }
    }

    T* target = nullptr;
    LifeId life;
};

template <class T>
struct std::hash<Ref<T>> {
    size_t operator()(const Ref<T>& ref) const noexcept {
        return (size_t(ref.Life().slot) << 32) ^ ref.Life().generation;
    }
};
