#pragma once
#include "sdk/payments/iap.h"
#include "ui/on_demand_pop_up.h"

class Label;
class MinigameFixProductInfo;
struct ProductInfo;

// Lists what was paid for and never arrived, and lets the player collect it.
class MinigameFixProductPanel : public OnDemandPopUp {
public:
    // Set by the scene.
    Ref<MinigameFixProductInfo> productInfoPrefab;  // the first row, and the pattern of the others
    Ref<Label> fixOrderText;
    Ref<SceneObject> fixProductContent;
    Ref<Label> noOrdersText;

    static bool HasAnythingToGive();

    void OnEnabled() override;
    void Init(const std::vector<Mistvale::IAP::Order>& orders);

private:
    friend MinigameFixProductInfo;
    void Count();  // what is left, and tells it
};

// One order of the list.
class MinigameFixProductInfo : public Component {
public:
    Ref<Label> productName;  // set by the scene

    void Init(const ProductInfo& info, const Mistvale::IAP::Order& paidOrder, Ref<MinigameFixProductPanel> owner);
    void FixProduct();

private:
    Ref<MinigameFixProductPanel> panel;
    std::string productId;
    Mistvale::IAP::Order order;
};
