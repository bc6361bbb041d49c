#pragma once
#include <functional>
#include <vector>

#include "core/tes_log.h"
#include "engine/base/class_state.h"
#include "engine/base/type_name.h"
#include "engine/object/component.h"

// What can be started once, when its turn has come.
class IInitializable {
public:
    virtual ~IInitializable() = default;
    virtual void Init() = 0;
};

// Starts all controllers of the game scene, one after another in one fixed order: they need
// each other while they start. Who is asked for before its turn starts on the spot, with a
// warning; one that fails is logged, and the others go on.
class InitializationController : public Component {
public:
    // A kind of controller: how it is called, and how it is found below an object or,
    // without one, in the whole scene.
    struct Kind {
        std::string name;
        std::function<Ref<Component>(SceneObject* below)> find;

        template <class T>
        static Kind Of();
    };

    // The order, set by the scene that holds the controllers. A step may depend on a
    // setting, which is read when its turn comes.
    struct Step {
        Kind kind;
        bool (*isWanted)() = nullptr;
    };
    std::vector<Step> order;
    TesLog::LogLevel logLevel = TesLog::LogLevel::INFO;

    static Ref<InitializationController> Instance() { return instance; }
    static bool IsInitialized() { return *isInitialized; }
    static Event<> OnInitializationComplete;

    void InitSpecificController(const Kind& kind) { Init(kind, true); }

    void OnWoken() override;
    void OnEnabled() override;

private:
    void Init(const Kind& kind, bool isEarly);
    void OnInitFinished();

    static Ref<InitializationController> instance;
    static inline ClassState<bool> isInitialized;
    bool hasError = false;
};

template <class T>
InitializationController::Kind InitializationController::Kind::Of() {
    return {TypeName(typeid(T)), [](SceneObject* below) -> Ref<Component> {
                return below ? below->GetInChildren<T>() : SceneObject::Find<T>();
            }};
}
