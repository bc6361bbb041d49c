#pragma once
#include <string>
#include <vector>

#include "core/known_things.h"
#include "engine/base/enum_names.h"
#include "engine/data/json.h"
#include "player/cards/chest_type.h"

// What a day of coming back pays. Saves know the numbers.
enum class LoginStreakRewardType {
    Coins_Small,
    Coins_Medium,
    Coins_Large,
    Wood_Small,
    Wood_Medium,
    Wood_Large,
    Gems_Small,
    Gems_Medium,
    Gems_Large,
    WildCards,
    Chest,
    Unit
};
constexpr LoginStreakRewardType LastNamed(LoginStreakRewardType) { return LoginStreakRewardType::Unit; }

// Saves know the numbers.
enum class LoginStreakRewardStatus {
    Unlocked,  // waits to be fetched; on a day that has passed: missed
    Claimed,
    Locked,
    Frozen  // bought back after a day away
};
constexpr LoginStreakRewardStatus LastNamed(LoginStreakRewardStatus) { return LoginStreakRewardStatus::Frozen; }

struct LoginStreakRewardData {
    int amount = 0;  // of a chest: its kind
    LoginStreakRewardType type = LoginStreakRewardType::Coins_Small;

    void Check() const {
        if (type == LoginStreakRewardType::Chest && NameOf(Chests::ChestType(amount)).empty())
            throw JsonError("no chest has this number", "amount");
    }
    static void Fields(auto& field) {
        field("amount", &LoginStreakRewardData::amount)("type", &LoginStreakRewardData::type);
    }
};

// One day of the calendar.
struct LoginStreakItemData {
    LoginStreakRewardStatus status = LoginStreakRewardStatus::Locked;
    std::vector<LoginStreakRewardData> _loginRewardItems;  // only the first one counts

    bool IsFetched() const {
        return status == LoginStreakRewardStatus::Claimed || status == LoginStreakRewardStatus::Frozen;
    }

    static void Fields(auto& field) {
        field("status", &LoginStreakItemData::status)("_loginRewardItems", &LoginStreakItemData::_loginRewardItems);
    }
};

// A calendar: a reward a day, and the great one at its end.
struct LoginStreakAllDaysCollection {
    std::string name;  // for developers
    std::vector<LoginStreakRewardData> loginStreakItemData;
    std::string idUnitFinalReward;

    static void Fields(auto& field) {
        using C = LoginStreakAllDaysCollection;
        field("name", &C::name)("loginStreakItemData", &C::loginStreakItemData);
        field("idUnitFinalReward", &C::idUnitFinalReward, Known::Unit);
    }
};
