#pragma once
#include "core/initialization_controller.h"

// The base of the controllers of the game scene. There is one of each, reached through
// Instance(), and InitializationController starts it when its turn has come:
//
//     class QuestController : public MonoSingleton<QuestController> {
//     protected:
//         void OnInitialized() override;
//     };
template <class T>
class MonoSingleton : public Component, public IInitializable {
public:
    // Starts the controller on the spot if its turn has not come yet.
    static Ref<T> Instance() {
        Ref<InitializationController> starter = InitializationController::Instance();
        if (!instance && !isInitialized && starter)
            starter->InitSpecificController(InitializationController::Kind::Of<T>());
        return instance;
    }

    void Init() override {
        if (isInitialized) return TesLog::LogWarning(TypeName(typeid(T)) + " is already Initilized!", *this);
        instance = static_cast<T*>(this);
        isInitialized = true;
        OnInitialized();
        TesLog::Log(TypeName(typeid(T)) + " initialization successful!", *this);
    }

    // Whoever overrides this calls it too.
    void OnDestroyed() override {
        if (instance == static_cast<T*>(this)) isInitialized = false;
    }

protected:
    virtual void OnInitialized() = 0;

private:
    static inline Ref<T> instance;
    static inline bool isInitialized = false;
};
