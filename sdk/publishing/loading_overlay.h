#pragma once
#include <functional>

#include "engine/object/component.h"

namespace Mistvale {

// Covers the screen while the SDK waits for one of its services. There is one for the whole
// game, made when it is first needed.
class LoadingUI : public Component {
public:
    // Makes the overlay with this component on it. Set by the scene.
    static inline std::function<Ref<LoadingUI>()> make;

    static void ShowLoading();
    static void HideLoading();

private:
    static inline Ref<LoadingUI> instance;
};

}  // namespace Mistvale
