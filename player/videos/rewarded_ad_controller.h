#pragma once
#include <string>
#include <vector>

#include "core/mono_singleton.h"

// How often a video was watched today for one purpose.
struct RVWatchedData {
    std::string id;
    int count = 0;

    static void Fields(auto& field) { field("id", &RVWatchedData::id)("count", &RVWatchedData::count); }
};

// Counts the rewarded videos of the day. With a new day the counts begin anew.
class RewardedAdController : public MonoSingleton<RewardedAdController> {
public:
    std::vector<RVWatchedData> rvWatchedDatas;

    void IncreaseCounter(const std::string& id);
    int GetWatchedRVCnt(const std::string& id) const;
    void ResetAllCnt();

protected:
    void OnInitialized() override;

private:
    bool IsNewDay() const;
    void Save() const;
};
