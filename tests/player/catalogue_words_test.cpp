// What players can own has its words in the translations. The same stand in the catalogues, for reports and developers.
#include <gtest/gtest.h>

#include "core/localization/localization.h"
#include "player/catalogue/helper_item_so.h"
#include "player/catalogue/wheel_data.h"

namespace {

std::string English(const std::string& key) { return Quillon::Distribution::Localization::GetTranslation(key, "EN"); }

TEST(CatalogueWords, AreThoseThatPlayersRead) {
    for (const auto& item : HelperItemSO::All()) {
        EXPECT_EQ(item->displayName, English(item->displayName_LOC)) << item->ID;
        EXPECT_EQ(item->description, English(item->description_LOC)) << item->ID;
        EXPECT_EQ(item->statName, English(item->statName_LOC)) << item->ID;
    }
    for (const auto& wheel : WheelData::All()) {
        EXPECT_EQ(wheel->wheelName, English(wheel->wheelName_LOC)) << wheel->ID;
        EXPECT_EQ(wheel->wheelDescription, English(wheel->wheelDescription_LOC)) << wheel->ID;
    }
}

}  // namespace
