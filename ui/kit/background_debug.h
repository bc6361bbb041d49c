#pragma once
#include "ui/kit/background.h"

namespace Tessaro {

// For developers: the log names the plate's style and what makes it dear to draw, and F12 shows its parts one after
// another, as its shader sees them.
class BackgroundDebug : public Component {
public:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override { Show(0); }

private:
    void Tell() const;
    void Show(int mode);

    Ref<Background> background;
    int currentDebugMode = 0;
};

}  // namespace Tessaro
