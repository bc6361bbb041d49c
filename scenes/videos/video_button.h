#pragma once
#include "home/store/offers/rv_button.h"
#include "scenes/kit/ui.h"

// A place in the game that gives something for a video.
struct VideoPlace {
    const char* id;  // its videos of the day are counted by it
    int dailyLimit;
    const char* report;  // how reports call it
};

namespace VideoPlaces {

constexpr VideoPlace UnitUpgrade{"RV_Upgrade_Unit", 4, "升级卡牌广告点"};
constexpr VideoPlace Training{"RV_Training_Time", 5, "训练加速广告点"};
constexpr VideoPlace Building{"RV_Building_Time", 5, "建造加速广告点"};
constexpr VideoPlace Result{"RV_End_Screen", 5, "结算倍数广告点"};

}  // namespace VideoPlaces

// Says what the video brings, and how many are left today:
//
//     auto halve = AddVideoButton(card, VideoPlaces::Training, "castle_halveTime").At(0, 40).Size(400, 150);
//     halve->onRVSuccessWatch.Add(panel, &UnitUpgradingPanel::OnReduceTimeRVButtonClicked);
//
// It stays after the video: whoever offers it knows when it has to go.
Made<RVButton> AddVideoButton(Ui parent, const VideoPlace& place, const char* words);
// The same for a button with a will of its own.
void FillVideoButton(Made<::Button> button, Ref<RVButton> video, const VideoPlace& place, const char* words);
