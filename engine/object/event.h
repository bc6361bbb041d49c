#pragma once
#include <algorithm>
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "engine/object/ref.h"

// A list of listeners, called in the order in which they were added. Every listener
// belongs to an owner and ends with it. A call goes to those who were listening when it
// began: listeners may add, remove and call again meanwhile.
//
// The list is copied with its object, and the copy's listeners are the copy's own
// members: a button in a template stays wired to the panel around it.
template <class... Args>
class Wiring {
public:
    template <class Owner, class Class, class Result>
    void Add(Ref<Owner> owner, Result (Class::*method)(Args...)) {
        Ref<Class> target = owner;
        Add(Listener{owner, KeyOf(method), [target, method](Args... args) { (*target.*method)(args...); }});
    }
    template <class Owner, class Class, class Result>
    void Add(Owner* owner, Result (Class::*method)(Args...)) {
        Add(Ref<Owner>(owner), method);
    }
    template <class Owner>
    void Add(Ref<Owner> owner, std::function<void(Args...)> call) {
        Add(Listener{owner, {}, std::move(call)});
    }
    template <class Owner>
    void Add(Owner* owner, std::function<void(Args...)> call) {
        Add(Ref<Owner>(owner), std::move(call));
    }

    // Takes the last listener away that was added with these words.
    template <class Owner, class Class, class Result>
    void Remove(Owner* owner, Result (Class::*method)(Args...)) {
        auto key = KeyOf(method);
        auto& list = Changeable();
        auto found = std::find_if(list.rbegin(), list.rend(), [&](const Listener& listener) {
            return listener.owner.Life() == owner->Life() && listener.key == key;
        });
        if (found != list.rend()) list.erase(std::next(found).base());
    }
    void RemoveAllOf(const Referable* owner) {
        std::erase_if(Changeable(), [&](const Listener& listener) { return listener.owner.Life() == owner->Life(); });
    }
    void Clear() { listeners = nullptr; }

    bool IsEmpty() const {
        return !listeners || std::none_of(listeners->begin(), listeners->end(), [](auto& l) { return bool(l.owner); });
    }

    void operator()(Args... args) const {
        auto snapshot = listeners;
        if (!snapshot) return;
        for (const Listener& listener : *snapshot)
            if (listener.owner) listener.call(args...);
    }

    Wiring() = default;
    Wiring(const Wiring& other) : listeners(other.listeners ? std::make_shared<List>(*other.listeners) : nullptr) {}
    Wiring& operator=(const Wiring& other) {
        listeners = other.listeners ? std::make_shared<List>(*other.listeners) : nullptr;
        return *this;
    }

private:
    using Key = std::array<char, 2 * sizeof(void*)>;  // a method pointer, to find it again

    struct Listener {
        Ref<const Referable> owner;
        Key key;
        std::function<void(Args...)> call;
    };
    using List = std::vector<Listener>;

    template <class Method>
    static Key KeyOf(Method method) {
        static_assert(sizeof(method) == sizeof(Key));
        Key key;
        std::memcpy(&key, &method, sizeof(key));
        return key;
    }

    void Add(Listener listener) {
        List& list = Changeable();
        std::erase_if(list, [](const Listener& old) { return !old.owner; });
        list.push_back(std::move(listener));
    }

    // A call in progress keeps the list it began with.
    List& Changeable() {
        if (!listeners) listeners = std::make_shared<List>();
        if (listeners.use_count() > 1) listeners = std::make_shared<List>(*listeners);
        return *listeners;
    }

    std::shared_ptr<List> listeners;
};

// Something that happens to one object, or to the whole game. Who listens is a matter of
// that one life: the copy of an object begins without listeners.
template <class... Args>
class Event : public Wiring<Args...> {
public:
    Event() = default;
    Event(const Event&) : Wiring<Args...>() {}
    Event& operator=(const Event&) { return *this; }
};
