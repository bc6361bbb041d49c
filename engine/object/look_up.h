#pragma once
// The templates behind the look-ups of SceneObject and Component.
#include "engine/object/scene_object.h"

// The component as a T, or none. Whether a class of components is a T, and where the T lies
// in it, is found out once for each pair of classes.
template <class T>
T* As(Component* component, const ComponentType& type) {
    constexpr std::ptrdiff_t unknown = PTRDIFF_MAX, isNone = PTRDIFF_MIN;
    static std::vector<std::ptrdiff_t> shifts;
    if (type.index >= shifts.size()) shifts.resize(type.index + 1, unknown);
    std::ptrdiff_t& shift = shifts[type.index];
    if (shift == unknown) {
        T* found = dynamic_cast<T*>(component);
        shift = found ? reinterpret_cast<char*>(found) - reinterpret_cast<char*>(component) : isNone;
    }
    return shift == isNone ? nullptr : reinterpret_cast<T*>(reinterpret_cast<char*>(component) + shift);
}

template <class T>
Ref<T> SceneObject::Add() {
    static_assert(std::derived_from<T, Component>);
    T* component = new T();
    Adopt(*component, ComponentType::Of<T>());
    return component;
}

template <class T>
Ref<T> SceneObject::Get() const {
    for (Component* component : components)
        if (T* found = As<T>(component, *component->type)) return found;
    return nullptr;
}

template <class T>
std::vector<Ref<T>> SceneObject::GetAll() const {
    std::vector<Ref<T>> all;
    for (Component* component : components)
        if (T* found = As<T>(component, *component->type)) all.push_back(found);
    return all;
}

template <class T>
Ref<T> SceneObject::GetInParents() const {
    for (const SceneObject* object = this; object; object = object->parent)
        if (Ref<T> found = object->Get<T>()) return found;
    return nullptr;
}

// Visits every T below, itself included, until a visit says true.
template <class T, class Visit>
bool SceneObject::VisitInChildren(Inactive inactive, Visit visit) const {
    if (inactive == Inactive::Skipped && !isActiveInHierarchy) return false;
    for (Component* component : components)
        if (T* found = As<T>(component, *component->type))
            if (visit(found)) return true;
    for (SceneObject* child : children)
        if (child->VisitInChildren<T>(inactive, visit)) return true;
    return false;
}

template <class T>
Ref<T> SceneObject::GetInChildren(Inactive inactive) const {
    Ref<T> first;
    VisitInChildren<T>(inactive, [&](T* found) {
        first = found;
        return true;
    });
    return first;
}

template <class T>
std::vector<Ref<T>> SceneObject::GetAllInChildren(Inactive inactive) const {
    std::vector<Ref<T>> all;
    VisitInChildren<T>(inactive, [&](T* found) {
        all.push_back(found);
        return false;
    });
    return all;
}

template <class T>
std::vector<Ref<T>> SceneObject::FindAll(Inactive inactive) {
    std::vector<Ref<T>> all;
    for (ComponentType* type : ComponentType::All()) {
        for (Component* component : type->living) {
            if (!component) continue;
            T* found = As<T>(component, *type);
            if (!found) break;
            bool isWanted =
                component->object->isActiveInHierarchy || (inactive == Inactive::Included && component->object->scene);
            if (isWanted) all.push_back(found);
        }
    }
    return all;
}

template <class T>
Ref<T> SceneObject::Find() {
    for (ComponentType* type : ComponentType::All()) {
        for (Component* component : type->living) {
            if (!component) continue;
            T* found = As<T>(component, *type);
            if (!found) break;
            if (component->object->isActiveInHierarchy) return found;
        }
    }
    return nullptr;
}

template <class T>
Ref<T> Component::Get() const {
    return object->Get<T>();
}
template <class T>
Ref<T> Component::GetInParents() const {
    return object->GetInParents<T>();
}
template <class T>
Ref<T> Component::GetInChildren() const {
    return object->GetInChildren<T>();
}
