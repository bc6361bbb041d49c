#pragma once
#include <string>

#include "engine/motion/tween.h"
#include "engine/object/component.h"

class CanvasGroup;
class Label;

// Tells how a purchase has ended, or any other news of two lines.
class PurchaseInfoPanel : public Component {
public:
    // Set by the scene.
    Ref<Label> title, info;
    Ref<CanvasGroup> group;

    void ShowSuccess() { ShowTip("<color=#8EE21B>支付成功!", "购买成功，祝您玩的开心！"); }
    void ShowFail() { ShowTip("<color=#DD181B>抱歉!", "支付失败，请重试！"); }
    // Both are keys of texts.
    void ShowTip(const std::string& t, const std::string& i);
    void Hide();
};
