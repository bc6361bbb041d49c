#include <new>
#include <stdexcept>

#include "engine/base/type_name.h"
#include "engine/object/scene.h"
#include "engine/object/scene_object.h"

// Copies an object tree in three strokes: all objects and the storage of all components
// first, then the components by their copy constructors, while every reference among them
// can already be turned to its copy; the hooks run last, when the tree is whole.
class TreeCopy {
public:
    TreeCopy(const SceneObject& original, SceneObject* parent) {
        root = CopyObject(original, parent, parent ? parent->scene : Scene::ForNewObjects());
        try {
            for (; constructed < planned.size(); ++constructed) Construct(planned[constructed]);
        } catch (...) {
            Abandon();
            throw;
        }
    }

    SceneObject* Root() const { return root; }

private:
    struct Planned {
        const Component* original;
        SceneObject* object;
        void* storage;
        LifeId life;
    };

    SceneObject* CopyObject(const SceneObject& original, SceneObject* parent, Scene* scene) {
        auto* copy = new SceneObject(original.name, parent, scene);
        copy->tag = original.tag;
        copy->layer = original.layer;
        copy->isActive = original.isActive;
        copy->transform.localPosition = original.transform.localPosition;
        copy->transform.localRotation = original.transform.localRotation;
        copy->transform.localScale = original.transform.localScale;
        Copies::Note(original.Life(), {Distance(&original, copy), copy->Life()});

        copy->components.reserve(original.components.size());
        for (const Component* component : original.components) Plan(*component, copy);
        copy->children.reserve(original.children.size());
        for (const SceneObject* child : original.children) CopyObject(*child, copy, scene);
        return copy;
    }

    void Plan(const Component& original, SceneObject* copy) {
        const ComponentType& type = *original.type;
        void* storage = type.alignment > __STDCPP_DEFAULT_NEW_ALIGNMENT__
                            ? ::operator new(type.size, std::align_val_t(type.alignment))
                            : ::operator new(type.size);
        LifeId life = Lives::Begin();
        Copies::Note(original.Life(), {Distance(dynamic_cast<const void*>(&original), storage), life});
        planned.push_back({&original, copy, storage, life});
    }

    void Construct(const Planned& plan) {
        ComponentType& type = *plan.original->type;
        if (!type.copyTo) throw std::logic_error("No copies can be made of " + TypeName(type.info));
        type.copyTo(plan.storage, *plan.original);
        std::ptrdiff_t shift = Distance(dynamic_cast<const void*>(plan.original), plan.storage);
        auto* copy =
            reinterpret_cast<Component*>(reinterpret_cast<char*>(const_cast<Component*>(plan.original)) + shift);
        copy->type = &type;
        type.Join(*copy);
        plan.object->components.push_back(copy);
    }

    // What was begun is taken down again when a copy constructor throws.
    void Abandon() {
        for (size_t i = constructed; i < planned.size(); ++i) {
            Lives::End(planned[i].life);
            const ComponentType& type = *planned[i].original->type;
            if (type.alignment > __STDCPP_DEFAULT_NEW_ALIGNMENT__)
                ::operator delete(planned[i].storage, std::align_val_t(type.alignment));
            else
                ::operator delete(planned[i].storage);
        }
        Destroy(Ref<SceneObject>(root));
    }

    static std::ptrdiff_t Distance(const void* from, const void* to) {
        return static_cast<const char*>(to) - static_cast<const char*>(from);
    }

    Copies::Session session;
    SceneObject* root = nullptr;
    std::vector<Planned> planned;
    size_t constructed = 0;

public:
    static SceneObject* Make(const SceneObject& original, SceneObject* parent) {
        return TreeCopy(original, parent).Root();
    }
    static void Wake(SceneObject& copy) { copy.RefreshActivity(); }
};

Ref<SceneObject> Instantiate(Ref<SceneObject> original, Ref<SceneObject> parent, SceneObject::Keep keep) {
    SceneObject* copy = TreeCopy::Make(*original, parent.Get());
    if (keep == SceneObject::Keep::WorldPlace) copy->transform.SetWorld(original->transform.World());
    TreeCopy::Wake(*copy);
    return copy;
}

Ref<SceneObject> Instantiate(Ref<SceneObject> original, Vec3 position, Quaternion rotation, Ref<SceneObject> parent) {
    SceneObject* copy = TreeCopy::Make(*original, parent.Get());
    copy->transform.SetPosition(position);
    copy->transform.SetRotation(rotation);
    TreeCopy::Wake(*copy);
    return copy;
}
