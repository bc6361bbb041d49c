#pragma once
#include "ui/kit/background.h"

namespace Tessaro {

// For developers: F12 shows the parts of a plate one after another, as its shader sees them.
class BackgroundDebug : public Component {
public:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override { Show(0); }

private:
    void Show(int mode);

    Ref<Background> background;
    int currentDebugMode = 0;
};

}  // namespace Tessaro
