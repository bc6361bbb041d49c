#pragma once
#include <string>
#include <vector>

#include "core/mono_singleton.h"
#include "player/career/profile_icon.h"

// The pictures by which players know each other, and which of them are the player's own.
class ProfileInfoController : public MonoSingleton<ProfileInfoController> {
public:
    struct Catalogue {
        std::vector<ProfileIconData> icons;
        static void Fields(auto& field) { field("icons", &Catalogue::icons); }
    };

    std::vector<ProfileIconData> profileIcons;  // the game's own, unless they were set before
    std::string equippedIconId;
    std::vector<std::string> unlockedIcons, newlyUnlockedIcons;
    Event<> OnProfileIconChanged;

    // The first one stands in for those that don't exist; places begin anew behind the last.
    const ProfileIconData& GetProfileIconData(const std::string& id) const;
    const ProfileIconData& GetProfileIconData(int orderIndex) const;
    const ProfileIconData& GetRandomProfileIconData() const;
    const ProfileIconData& GetEquippedIconData() const { return GetProfileIconData(equippedIconId); }
    int GetProfileIconsCount() const { return int(profileIcons.size()); }
    const std::vector<std::string>& GetNewlyUnlockedIcons() const { return newlyUnlockedIcons; }

    bool SetEquippedIcon(const std::string& id);
    void CheckForNewProfileIconUnlocks();
    bool UnlockIcon(const std::string& id, bool saveToNewlyUnlocked);
    bool IconUnlocked(const std::string& id) const;
    void RemoveFromNewlyUnlocked(const std::string& id);
    void ClearNewlyUnlockedIconsList();

protected:
    void OnInitialized() override;
};
