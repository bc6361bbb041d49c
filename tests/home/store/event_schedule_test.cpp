// The calendar of events: which one is on when.
#include <gtest/gtest.h>

#include "home/store/chain_offer/chain_offer_config_so.h"
#include "home/store/events/monetization_event_scheduler.h"

using namespace MonetizationEvents;

namespace {

EventConfig Event(const char* id) {
    auto event = std::make_shared<MonetizationEventConfigBase>();
    event->eventId = id;
    return event;
}

// "C 02-02 06:00 > 02-09 06:00"
std::string Live(const MonetizationEventSchedulerConfig& calendar, DateTime now) {
    const auto config = std::make_shared<MonetizationEventSchedulerConfig>(calendar);
    const auto event = GlobalScheduleCalculator(config).CalculateActiveEvent(now);
    if (!event) return "none";
    return event->eventConfig->eventId + event->startTime.Text(" MM-dd HH:mm") + event->endTime.Text(" > MM-dd HH:mm");
}

TEST(EventSchedule, KnowsTheEventOfEachDay) {
    MonetizationEventSchedulerConfig plain, once, holidays;
    plain.rotatingEvents = {Event("A"), nullptr, Event("B"), Event("C")};
    once = holidays = plain;
    once.loopRotation = false;
    holidays.timedEvents = {{Event("H"), 2, 5, 3},
                            {Event("New year"), 12, 28, 7},
                            {Event("Once"), 3, 2, 7, false, 2026},
                            {Event("Leap"), 2, 29, 1}};
    const struct {
        const MonetizationEventSchedulerConfig& calendar;
        DateTime now;
        const char* live;
    } cases[] = {
        {plain, {2026, 1, 19, 5, 59, 59}, "none"},
        {plain, {2026, 1, 19, 6}, "A 01-19 06:00 > 01-26 06:00"},
        {plain, {2026, 2, 3, 10}, "C 02-02 06:00 > 02-09 06:00"},
        {plain, {2026, 2, 9, 5, 59, 59, 999}, "C 02-02 06:00 > 02-09 06:00"},
        {plain, {2026, 2, 10, 6}, "A 02-09 06:00 > 02-16 06:00"},
        {once, {2026, 2, 9, 5}, "C 02-02 06:00 > 02-09 06:00"},
        {once, {2026, 2, 9, 6}, "none"},
        // A holiday cuts the event short; what is left of it comes afterwards.
        {holidays, {2026, 2, 3, 10}, "C 02-02 06:00 > 02-05 06:00"},
        {holidays, {2026, 2, 5, 6}, "H 02-05 06:00 > 02-08 06:00"},
        {holidays, {2026, 2, 8, 7}, "C 02-02 06:00 > 02-09 06:00"},
        {holidays, {2027, 2, 6}, "H 02-05 06:00 > 02-08 06:00"},
        {holidays, {2027, 1, 2}, "New year 12-28 06:00 > 01-04 06:00"},
        {holidays, {2026, 3, 2, 6}, "Once 03-02 06:00 > 03-09 06:00"},
        {holidays, {2027, 3, 2, 6}, "B 03-01 06:00 > 03-08 06:00"},
        {holidays, {2027, 2, 28, 12}, "Leap 02-28 06:00 > 03-01 06:00"},
        {holidays, {2028, 2, 29, 12}, "Leap 02-29 06:00 > 03-01 06:00"},
    };
    for (const auto& c : cases) EXPECT_EQ(Live(c.calendar, c.now), c.live) << c.now.ToIso();
}

TEST(EventSchedule, TellsWhatComesNext) {
    auto calendar = std::make_shared<MonetizationEventSchedulerConfig>();
    calendar->rotatingEvents = {Event("A"), Event("B"), Event("C")};
    calendar->timedEvents = {{Event("H"), 2, 5, 3}};
    const auto preview = [&](int count) {
        std::string ids;
        DateTime last;
        for (const auto& next : GlobalScheduleCalculator(calendar).GetSchedulePreview({2026, 1, 27}, count)) {
            ids += next.eventConfig->eventId;
            EXPECT_GT(next.endTime, std::exchange(last, next.endTime));
        }
        return ids;
    };
    EXPECT_EQ(preview(6), "BCHCAB");
    EXPECT_EQ(preview(0), "");
    EXPECT_EQ(preview(500).size(), 100u);
    MonetizationEventScheduler scheduler;
    scheduler.config = calendar;
    for (auto [now, days] : {std::pair{DateTime(2026, 1, 17), 2}, {{2026, 2, 1, 23}, 1}, {{2026, 2, 2, 5}, 0}})
        EXPECT_EQ(scheduler.GetCalendarDaysUntilNextEventStartUTC(now), days) << now.ToIso();
    scheduler.DetermineActiveEvent({2026, 2, 6});
    EXPECT_EQ(scheduler.GetCurrentEventStartTime(), DateTime(2026, 2, 5, 6));
    EXPECT_EQ(scheduler.GetEventConfig("C"), calendar->rotatingEvents[2]);
    EXPECT_EQ(scheduler.GetEventConfig("H"), calendar->timedEvents[0].eventConfig);
    for (const char* unknown : {"", "X"}) EXPECT_EQ(scheduler.GetEventConfig(unknown), nullptr);
    for (auto [hour, isOn] : {std::pair{5, false}, {6, true}})
        EXPECT_EQ(calendar->timedEvents[0].IsActiveAt({2026, 2, 5, hour}, 6), isOn) << hour;
    calendar->loopRotation = false;
    EXPECT_EQ(preview(500), "BCHC");
}

TEST(EventSchedule, KeepsAnEventAwayForATime) {
    MonetizationEventScheduler scheduler;
    auto& saved = scheduler.saveData;
    const DateTime end(2026, 3, 1);
    const auto isAway = [&](int hours) { return scheduler.IsEventOnCooldown("A", end + TimeSpan::FromHours(hours)); };
    EXPECT_FALSE(isAway(-1));
    saved.SetEventCooldown("A", end - TimeSpan::FromDays(9));
    saved.SetEventCooldown("A", end);
    EXPECT_EQ(std::pair(isAway(-1), isAway(0)), std::pair(true, false));
    EXPECT_EQ(saved.eventCooldowns.at(0).GetRemainingCooldown(end - TimeSpan::FromHours(5)).Hours(), 5);
    saved.ClearEventCooldown("A");
    EXPECT_FALSE(isAway(-1));
    saved.globalCooldownEndTicks = end.Ticks();
    EXPECT_TRUE(scheduler.IsInGlobalCooldown(end - TimeSpan::FromHours(1)));
}

// The game's own calendar.
TEST(EventSchedule, LeavesNoDayWithoutAnEvent) {
    const auto chains = ChainOffer::LoadChainOffers();
    ASSERT_EQ(chains.size(), 4u);
    const auto calendar = LoadEventSchedule({chains.begin(), chains.end()}).schedule;
    ASSERT_TRUE(calendar);
    int holidays = 0;
    DateTime now = calendar->GetScheduleStartDateTime();
    while (now < DateTime(2030, 1, 1)) {
        const auto event = GlobalScheduleCalculator(calendar).CalculateActiveEvent(now);
        ASSERT_TRUE(event) << now.ToIso();
        ASSERT_GT(event->endTime, now);
        // An event of a few hours would be over before anybody has seen it.
        EXPECT_GE((event->endTime - now).TotalDays(), 1) << now.ToIso();
        holidays += event->isTimedEvent;
        EXPECT_EQ(event->rotationIndex < 0, event->isTimedEvent);
        now = event->endTime;
    }
    EXPECT_GE(holidays, 12);
}

TEST(ChainOffers, AreCompleteAndPayMoreAndMore) {
    for (const auto& chain : ChainOffer::LoadChainOffers()) {
        SCOPED_TRACE(chain->eventId);
        EXPECT_GE(chain->TotalSteps(), 6);
        EXPECT_LE(chain->TotalSteps(), 12);
        EXPECT_TRUE(chain->steps.front().IsFree());
        int tokens = 0, needed = 0;
        for (const auto& step : chain->steps) {
            EXPECT_EQ(step.IsPaid(), step.iapItemData != nullptr);
            EXPECT_TRUE(step.rewards.size() == 1 || step.rewards.size() == 2);
            tokens += step.tokenRewardAmount;
        }
        // Whoever takes all steps reaches the last milestone.
        for (const auto& milestone : chain->tokenMilestones) needed += milestone.tokensRequired;
        EXPECT_EQ(tokens, needed);
    }
}

}  // namespace
