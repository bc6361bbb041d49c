#include "home/workshop/works/ui_engineers_handler.h"

#include "home/workshop/works/engineers_controller.h"
#include "home/workshop/works/ui_engineer_item.h"

void UIEngineersHandler::Init() {
    engineerItems = Object()->GetAllInChildren<UIEngineerItem>(SceneObject::Inactive::Included);
}

void UIEngineersHandler::UpdateEngineersData() {
    auto engineers = EngineersController::Instance();
    if (!engineers || engineers->engineersData.empty()) return HideEngineers();
    for (size_t i = 0; i < engineerItems.size(); ++i) {
        const EngineerData& engineer = engineers->GetEngineerData(int(i));
        engineerItems[i]->Object()->SetActive(true);
        engineerItems[i]->SetData(int(i), engineer, engineer.unlocked);
    }
}

void UIEngineersHandler::HideEngineers() {
    for (const auto& item : engineerItems) item->Object()->SetActive(false);
}
