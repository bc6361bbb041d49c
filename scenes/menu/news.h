#pragma once
#include "scenes/kit/ui.h"
#include "ui/pop_up.h"

// The window with the makers' news.
Ref<PopUp> AddNews(Ui canvas);
