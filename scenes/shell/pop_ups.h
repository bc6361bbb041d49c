#pragma once
#include "ui/game_async_load_controller.h"

// The windows that are built only when somebody asks for them: for redeem codes, and for
// telling friends about the game.
std::vector<GameAsyncLoadController::AsyncUIConfig> PopUpsOnDemand();
