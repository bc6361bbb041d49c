#include "core/initialization_controller.h"

Ref<InitializationController> InitializationController::instance;
Event<> InitializationController::OnInitializationComplete;

void InitializationController::OnWoken() {
    instance = this;
    TesLog::currentLogLevel = logLevel;
}

void InitializationController::OnEnabled() {
    hasError = false;
    for (const Step& step : order)
        if (!step.isWanted || step.isWanted()) Init(step.kind, false);
    OnInitFinished();
}

void InitializationController::Init(const Kind& kind, bool isEarly) {
    try {
        Ref<Component> found = kind.find(Object());
        if (isEarly)
            TesLog::LogWarning(kind.name + " has been initialized from another Script! Check Initialization order!",
                               *this);
        if (!found) found = kind.find(nullptr);
        if (!found) {
            TesLog::LogError(kind.name + " is missing in the scene!", *this);
        } else if (auto* initializable = dynamic_cast<IInitializable*>(found.Get())) {
            initializable->Init();
        } else {
            TesLog::LogError(kind.name + " does not implement IInitializable", *this);
        }
    } catch (const std::exception& e) {
        hasError = true;
        TesLog::LogError(kind.name + ": " + e.what(), *this);
    }
}

void InitializationController::OnInitFinished() {
    if (hasError)
        TesLog::LogWarning("Initialization finished with some errors!", *this);
    else
        TesLog::Log("Initialization finished!", *this);
    *isInitialized = true;
    OnInitializationComplete();
}
