#pragma once
#include <vector>

#include "engine/object/component.h"
#include "player/purse/reward.h"

// Pays for quests that were finished and not fetched in their time. The player owns it at once, and sees it as soon as
// the menu is there: it flies to the counters out of the way to the quests.
class LateQuestPay : public Component {
public:
    void Hand(const std::vector<Reward>& rewards);

private:
    Routine Show();

    RoutineHandle showing;
};
