#pragma once
#include <memory>
#include <vector>

#include "engine/object/scene_object.h"
#include "ui/panel.h"

struct CardData;

// A card, and how many pieces of it the player has got.
struct CardValuePair {
    std::shared_ptr<CardData> card;
    int count = 0;
};

// Shows pieces of cards that did not come out of a chest, and the wild cards that came for those without room. They are
// the player's already. A tap anywhere closes it.
class CardRewardsPanel : public UIPanel::Panel {
public:
    static inline Ref<CardRewardsPanel> Instance;

    // Set by the scene.
    Ref<SceneObject> pressDetector, menuCardPrefab, cardHolder;

    bool hasAnyCards = false;
    std::vector<CardValuePair> lastCards;
    int lastWildCards = 0;

    void Init() override;
    void SetData(const std::vector<CardValuePair>& cardValuePairs, int wildCards = 0);
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void ClosePanel();

private:
    void LayOut(int cards) const;

    bool shouldPlaySound = false;
};
