#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "core/known_things.h"
#include "engine/math/numbers.h"

namespace PiggyBank {

// From this share of its capacity on, a bank looks like this.
struct FillArtOverride {
    float fillPercent = 0;
    std::string sprite;

    static void Fields(auto& field) {
        field("fillPercent", &FillArtOverride::fillPercent)("sprite", &FillArtOverride::sprite, Known::Picture);
    }
};

// One bank: how much it holds, what it costs, and its pictures.
struct PiggyBankTierData {
    std::string tierName = "Piggy Bank";  // where there is no translation
    std::string tierNameLocalizationKey;
    int capacity = 1500;
    int gemsPerWin = 50;
    std::string productID;  // what must be bought to break it
    std::string piggyBankSprite, fullBankSprite, claimedSprite;
    std::string menuButtonIcon;  // without one, the menu shows piggyBankSprite, however full it is
    std::vector<FillArtOverride> fillArtOverrides;
    float claimParticleRate = 20;  // gems a second that fly out of it

    // From 0 to 1.
    float FillShare(int gems) const { return capacity > 0 ? Clamp01(float(gems) / float(capacity)) : 0; }
    const std::string& GetSpriteForFill(int gems) const;

    static void Fields(auto& field) {
        using D = PiggyBankTierData;
        field("tierName", &D::tierName)("tierNameLocalizationKey", &D::tierNameLocalizationKey, Known::Text);
        field("capacity", &D::capacity)("gemsPerWin", &D::gemsPerWin)("productID", &D::productID, Known::Product);
        field("piggyBankSprite", &D::piggyBankSprite, Known::Picture);
        field("fullBankSprite", &D::fullBankSprite, Known::Picture);
        field("claimedSprite", &D::claimedSprite, Known::Picture)("menuButtonIcon", &D::menuButtonIcon, Known::Picture);
        field("fillArtOverrides", &D::fillArtOverrides)("claimParticleRate", &D::claimParticleRate);
    }
};

// config/piggy_bank: the banks in their order. Who has bought the last one gets it again.
struct PiggyBankConfigSO {
    std::string descriptionLocalizationKey = "piggy_bank_description";
    std::string fullBankDescriptionLocalizationKey = "piggy_bank_full_description";
    bool showClaimedArt = true;
    std::vector<PiggyBankTierData> tiers;

    // None beyond either end.
    const PiggyBankTierData* GetTier(int tierIndex) const;
    int TierCount() const { return int(tiers.size()); }
    bool IsValidTierIndex(int tierIndex) const { return tierIndex >= 0 && tierIndex < TierCount(); }
    int MaxTierIndex() const { return std::max(TierCount() - 1, 0); }

    static void Fields(auto& field) {
        using D = PiggyBankConfigSO;
        field("descriptionLocalizationKey", &D::descriptionLocalizationKey, Known::Text);
        field("fullBankDescriptionLocalizationKey", &D::fullBankDescriptionLocalizationKey, Known::Text);
        field("showClaimedArt", &D::showClaimedArt)("tiers", &D::tiers);
    }
};

// The player's bank, as the save document keeps it.
struct PiggyBankData {
    int storedGems = 0;
    int currentTierIndex = 0;
    int totalPurchases = 0;
    int lastSeenTierIndex = -1;  // the last bank whose arrival the player has noticed
    bool hasSeenFull = false;    // one was full, and was bought
    int lastWinGemsAdded = 0;    // still to be shown flying into it
    int lastDisplayedGems = 0;   // where the pop-up's count goes on
    int lastOpenedPopupTierIndex = -1;
    bool hasBeenIntroduced = false;  // it has got its first gems

    static void Fields(auto& field) {
        using D = PiggyBankData;
        field("storedGems", &D::storedGems)("currentTierIndex", &D::currentTierIndex);
        field("totalPurchases", &D::totalPurchases)("lastSeenTierIndex", &D::lastSeenTierIndex);
        field("hasSeenFull", &D::hasSeenFull)("lastWinGemsAdded", &D::lastWinGemsAdded);
        field("lastDisplayedGems", &D::lastDisplayedGems);
        field("lastOpenedPopupTierIndex", &D::lastOpenedPopupTierIndex);
        field("hasBeenIntroduced", &D::hasBeenIntroduced);
    }
};

}  // namespace PiggyBank
