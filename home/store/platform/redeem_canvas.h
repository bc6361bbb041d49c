#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/object/task.h"

class Button;
class InputField;

namespace Mistvale::Redeem {

// Something that a code brings.
struct RedeemProduct {
    std::string id, product;
    int number = 0;

    static void Fields(auto& field) {
        using P = RedeemProduct;
        field("id", &P::id)("product", &P::product)("number", &P::number);
    }
};

// A line for a code, with a button: it asks the service what the code brings. What becomes of
// it is up to whoever set the callback. The player hears how it went.
class RedeemCanvas : public Component {
public:
    using SubmitCallback = std::function<void(const std::vector<RedeemProduct>&)>;

    // Set by the scene.
    Ref<InputField> RedeemInputField;
    Ref<Button> confirmButton;

    void SetSubmitCallback(SubmitCallback callback) { submitCallback = std::move(callback); }
    void ClickConfirm();
    // What the player types from now on is a code.
    void AwaitCode();

    void OnEnabled() override;

private:
    // Goes on when the window closes: the service gives each code once.
    static Task<> Submit(Ref<RedeemCanvas> canvas, std::string code, SubmitCallback callback);

    SubmitCallback submitCallback;
};

}  // namespace Mistvale::Redeem
