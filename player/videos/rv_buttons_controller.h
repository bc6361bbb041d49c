#pragma once
#include <vector>

#include "core/mono_singleton.h"

// A button that offers a video, as far as its controller knows it.
class ListedVideoButton : public Component {
public:
    virtual void Show() = 0;
    // It hears no more of new days, or of a time without videos.
    virtual void Unsubscribe() = 0;
};

// Tells all buttons that offer a video when something has changed for each of them.
class RVButtonsController : public MonoSingleton<RVButtonsController> {
public:
    // Set by a scene that wants to reach its buttons together. The first one stands at the end of a chest.
    std::vector<Ref<ListedVideoButton>> rvButtons;

    Event<> UpdateNoRvBought, ResetRvCount;

    // The time without videos has begun, or is over.
    void UpdateNoRVBought() { UpdateNoRvBought(); }
    // A new day.
    void ResetAllRVButtons() { ResetRvCount(); }

    void ShowAllRVButtons() {
        for (const auto& button : rvButtons) button->Show();
    }
    void UnsubscribeAllButtons() {
        for (const auto& button : rvButtons) button->Unsubscribe();
    }
    Ref<ListedVideoButton> GetEndOfChestRVButton() const { return rvButtons.empty() ? nullptr : rvButtons.front(); }
    void ShowEndOfChestRewardRVButton() {
        if (auto button = GetEndOfChestRVButton()) button->Show();
    }

protected:
    void OnInitialized() override {}
};
