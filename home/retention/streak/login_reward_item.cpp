#include "home/retention/streak/login_reward_item.h"

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/object/show.h"
#include "engine/ui/label.h"
#include "ui/format_number.h"
#include "ui/kit/background.h"
#include "ui/kit/background_style.h"
#include "ui/kit/icon.h"

using Quillon::Distribution::Localization;
using Status = LoginStreakRewardStatus;

void LoginRewardItem::Init(const LoginStreakItemData& item, std::shared_ptr<const Sprite> rewardIcon, int day,
                           Look look) {
    const LoginStreakRewardData reward =
        item._loginRewardItems.empty() ? LoginStreakRewardData() : item._loginRewardItems[0];
    const bool isStillToCome = item.status == Status::Locked && !look.isHighlighted;
    type = reward.type;
    Show(frozenImage, item.status == Status::Frozen);
    Show(claimedImage, item.status == Status::Claimed);
    Show(unclaimedImage, item.status == Status::Unlocked && !look.isHighlighted);
    Show(lockItem, isStillToCome);
    if (item.status != Status::Unlocked) SetNextRewardText();

    Object()->transform.SetLocalScale(Vec3::One() * (look.isHighlighted ? 1.2f : 1.f));
    Show(highlightedDayText, look.isHighlighted && !look.keepDayTextWhenHighlighted);
    Show(dayText, !look.isHighlighted);
    if (dayText) dayText->SetText(Format(Localization::GetTranslation("popups_saveStreak_day"), day));

    // A unit is one, and what is in a chest shows when it opens.
    const bool hasAmount = type != LoginStreakRewardType::Unit && type != LoginStreakRewardType::Chest;
    Show(amountText, hasAmount);
    if (amountText) amountText->SetText(hasAmount ? FormatNumber::Format(reward.amount) : "");

    const bool isGrey = isStillToCome && look.allowLockedGrayscale;
    const bool showsWildCard = type == LoginStreakRewardType::WildCards && wildCard && !isStillToCome;
    Show(wildCard, showsWildCard);
    Show(iconImage, !showsWildCard);
    if (iconImage) {
        iconImage->SetSprite(std::move(rewardIcon));
        iconImage->SetGrey(isGrey ? 0.6f : 0);
    }
    if (background)
        background->SetStyle(
            Tessaro::BackgroundStyle::Find(look.isHighlighted || look.forceGlow ? glowingStyle : plainStyle));
}

void LoginRewardItem::Announce(const char* key) {
    Show(dayText, false);
    if (!highlightedDayText) return;
    Show(highlightedDayText, true);
    highlightedDayText->SetText(Localization::GetTranslation(key));
}
