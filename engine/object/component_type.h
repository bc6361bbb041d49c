#pragma once
#include <cstddef>
#include <new>
#include <type_traits>
#include <typeinfo>
#include <vector>

class Component;

// What the core knows of a component's class: how to copy it, which hooks it really has,
// and all its living members in the order of their creation.
struct ComponentType {
    const std::type_info& info;
    size_t size, alignment;
    void (*copyTo)(void* storage, const Component& original);  // none if it can't be copied
    bool hasFrame, hasLateFrame, hasPhysicsStep;
    int lateFrameOrder;
    size_t index;
    std::vector<Component*> living;  // with gaps where one has gone
    size_t gaps = 0;

    void Join(Component& component);
    void Leave(Component& component);

    static std::vector<ComponentType*>& All();
    template <class T>
    static ComponentType& Of();
};

// A component that must run its late frame before or after others says so:
//     static constexpr int LateFrameOrder = 10;
template <class T>
constexpr int LateFrameOrderOf() {
    if constexpr (requires { T::LateFrameOrder; })
        return T::LateFrameOrder;
    else
        return 0;
}

template <class T>
ComponentType& ComponentType::Of() {
    // A hook that the class or one of its bases overrides has another type than the empty one.
    using Hook = void (Component::*)();
    static ComponentType& type = *new ComponentType{typeid(T),
                                                    sizeof(T),
                                                    alignof(T),
                                                    nullptr,
                                                    !std::is_same_v<decltype(&T::OnFrame), Hook>,
                                                    !std::is_same_v<decltype(&T::OnLateFrame), Hook>,
                                                    !std::is_same_v<decltype(&T::OnPhysicsStep), Hook>,
                                                    LateFrameOrderOf<T>(),
                                                    All().size()};
    static bool isKnown = [] {
        if constexpr (std::is_copy_constructible_v<T>)
            type.copyTo = [](void* storage, const Component& original) {
                new (storage) T(static_cast<const T&>(original));
            };
        All().push_back(&type);
        return true;
    }();
    (void)isKnown;
    return type;
}
