#include "scenes/items/utilities_screen.h"

#include "engine/ui/layout.h"
#include "home/progression/cards/main_stat_star_handler.h"
#include "home/progression/utilities/helper_item_info_panel.h"
#include "home/progression/utilities/menu_helper_item.h"
#include "home/progression/utilities/menu_wheels_item.h"
#include "home/progression/utilities/utilities_panel.h"
#include "home/progression/utilities/utilities_tab_switcher.h"
#include "home/progression/utilities/wheel_info_panel.h"
#include "scenes/kit/stat.h"
#include "scenes/kit/upgrade_flash.h"

namespace {

constexpr float width = 1150, margin = 36;
constexpr float infoHeight = 480, rowHeight = 236, tabHeight = 112;
constexpr float cardSize = 186;
constexpr float pictureSize = 262, wordsFrom = 330;  // what is said stands to the right of the picture

// On the right half of the screen, so far above its lower edge.
Made<UiRect> AddPlace(Ui parent, const char* name, float above, float height) {
    return parent.Box(name).Hang(1, 0).At(-margin, above).Size(width, height);
}

Ref<SceneObject> AddDot(Ui parent) {
    auto dot = parent.Panel("Notice", Look::Danger).Hang(1, 1).At(10, 10).Size(48, 48).Untouchable();
    dot.Picture("icons/upgrade").Size(30, 30).Untouchable();
    return dot.Hidden().Object();
}

// ---- Cards and tabs

template <class Card>
Ref<SceneObject> MakeCard(Ui parent) {
    auto plate = parent.Panel("Card", Look::TabOff).Size(cardSize, cardSize);
    auto card = plate.template Add<Card>();
    Made<::Button>(plate.template Add<::Button>()).OnClick(card, &Card::ShowCardInfo);
    card->selected = plate.Panel("Chosen", Look::Glowing).Fill(-8, -8, -8, -8).Untouchable().Hidden().Object();
    auto face = plate.Panel("Face", Look::Card).Fill(4, 4, 4, 4).Untouchable();
    auto picture = face.Picture("items/cannon").Fill(16, 22, 16, 14).Untouchable();
    picture->SetAspect(ImageView::Aspect::Whole);
    card->picture = picture;
    auto shade = face.Picture("ui/white").Fill(8, 12, 8, 8).Untouchable().Colour(Palette::Ink.WithAlpha(0.5f));
    card->lockedGO = shade.Object();
    card->lockGO = face.Picture("icons/lock").Hang(1, 0).At(-10, 16).Size(62, 62).Untouchable().Object();
    card->equippedGO = face.Picture("icons/tick").Hang(0, 1).At(-6, 6).Size(62, 62).Untouchable().Object();
    card->notifyDot = AddDot(plate);
    return plate.Hidden().Object();
}

void AddTabs(Ui screen, const Ref<UtilitiesTabSwitcher>& tabs) {
    constexpr const char* names[] = {"utilities_wheels", "utilities_offensive", "utilities_defensive"};
    constexpr const char* icons[] = {"locomotion/icon_wheel", "icons/sword", "icons/shield"};
    auto row = AddPlace(screen, "Tabs", margin + infoHeight + rowHeight + 28, tabHeight);
    const float step = width / 3;
    for (int i = 0; i < 3; ++i) {
        auto place = row.Box("Tab").At(step * float(i - 1), 0).Size(step - 16, tabHeight);
        auto tab = place.Add<UtilityTabItem>();
        tab->index = i;
        place.Panel("On", Look::TabOn).Fill().Untouchable();
        tab->notSelectedGO = place.Panel("Off", Look::TabOff).Fill().Untouchable().Object();
        place.Picture(icons[i]).Hang(0, 0.5f).At(20, 6).Size(78, 78).Untouchable();
        place.Text(Words(names[i]), 44).Fill(106, 18, 20, 8).Shrink(22);
        place.Picture("ui/white").Fill().Colour(Color::Clear());  // catches the finger
        place.As<::Button>().OnClick(tab, &UtilityTabItem::OnTabSelected);
        tab->notifyDot = AddDot(place);
        tabs->tabs.push_back(tab);
    }
}

void AddCollection(Ui screen, UtilitiesPanel& panel) {
    auto place = AddPlace(screen, "Collection", margin + infoHeight + 14, rowHeight);
    auto list = place.List({width, rowHeight});
    list->isHorizontal = true;
    list->isVertical = false;
    panel.scrollRect = list;
    UiRect& content = *list->content;
    content.SetPivot({0, 0.5f});
    content.SetAnchors({0, 0}, {0, 1});
    content.SetSizeDelta({0, 0});
    auto row = content.Get<LineLayout>();
    row->direction = LineLayout::Direction::Row;
    row->fitsHeight = false;
    row->fitsWidth = true;
    row->spacing = 20;
    row->margins = {24, 20, 24, 24};
    row->alignment = {0, 0.5f};
    panel.collectionParent = content.Object();
}

// ---- What is said about the chosen one

Ref<Label> AddPrice(Ui button, const char* icon, float x) {
    button.Picture(icon).Hang(0.5f, 0).At(x - 62, 26).Size(56, 56).Untouchable();
    return button.Text("0", 42).Hang(0.5f, 0).At(x + 34, 26).Size(120, 56).Shrink(20);
}

// The plate with everything that both kinds tell.
template <class Info>
Made<ImageView> AddInfo(Ui canvas, const char* name, Ref<Info>& info) {
    auto place = AddPlace(canvas, name, margin, infoHeight);
    info = place.template Add<Info>();
    info->canvasGroup = place.template Add<CanvasGroup>();
    auto plate = place.Panel("Plate").Fill();
    auto frame = plate.Panel("Frame", Look::Inset).Hang(0, 1).At(34, -34).Size(pictureSize, pictureSize).Untouchable();
    auto picture = frame.Picture("items/cannon").Fill(14, 14, 14, 14).Untouchable();
    picture->SetAspect(ImageView::Aspect::Whole);
    info->picture = picture;
    info->_uiUpgradeFlash = AddUpgradeFlash(picture);
    info->nameField = plate.Text("", 60).Hang(0, 1).At(wordsFrom, -30).Size(540, 76).Align(0).Shrink(30);
    info->levelField = plate.Text("", 44).Hang(1, 1).At(-40, -36).Size(230, 64).Align(1).Shrink(24);
    info->descriptionField = plate.Text("", 36).Hang(0, 1).At(wordsFrom, -104).Size(780, 52).Align(0).Shrink(20);

    Ref<Info> self = info;
    auto unlock = plate.Button("", Look::Primary).Hang(1, 0).At(-34, 34).Size(430, 150).OnClick(self, &Info::Unlock);
    info->levelUpButton = unlock;
    info->coinCostField = AddPrice(unlock, "icons/coin", -92);
    info->woodCostField = AddPrice(unlock, "icons/wood", 98);
    auto grow = plate.Button("", Look::Special).Hang(1, 0).At(-34, 34).Size(430, 150).OnClick(self, &Info::LevelUp);
    info->levelUpButtonGems = grow;
    info->gemsCostField = AddPrice(grow, "icons/gem", 0);
    info->levelUpTitleField = plate.Text("", 42).Hang(1, 0).At(-54, 118).Size(390, 56).Shrink(22);

    auto notice = plate.Panel("Notice", Look::TabOff).Hang(1, 0).At(-34, 34).Size(430, 150).Untouchable();
    info->noBtnDescField = notice.Text("", 36).Fill(20, 20, 20, 10).Shrink(20);
    info->noBtnGO = notice.Object();
    return plate;
}

Ref<Label> AddStat(Ui plate, const char* words, const char* icon, float x, float y) {
    return AddStat(plate.Box(words).Hang(0, 0).At(x, y).Size(320, 84), icon, Words(words));
}

void AddStars(Ui plate, HelperItemInfoPanel& info) {
    constexpr int count = 5;
    constexpr float size = 56;
    auto box = plate.Box("Stars").Hang(0, 1).At(wordsFrom, -168).Size(780, 64);
    info.mainStatTitle = box.Text("", 36).Hang(0, 0.5f).Size(230, 56).Align(0).Shrink(20);
    info.mainStatStarHandler = box.Add<MainStatStarHandler>();
    for (int i = 0; i < count; ++i) {
        auto empty = box.Picture("icons/star").Hang(0, 0.5f).At(240 + float(i) * (size + 8), 0).Size(size, size);
        empty.Untouchable().Colour(Palette::Ink.WithAlpha(0.55f));
        auto star = empty.Add<MainStatStarItem>();
        auto fill = empty.Picture("icons/star").Fill().Untouchable();
        fill->SetMode(ImageView::Mode::FilledRight);
        star->starImageFill = fill;
        info.mainStatStarHandler->starItems.push_back(star);
    }
}

void AddHelperInfo(Ui canvas) {
    Ref<HelperItemInfoPanel> info;
    auto plate = AddInfo(canvas, "HelperInfo", info);
    info->windowRect = plate->Get<UiRect>();
    AddStars(plate, *info);
    info->ammoField = AddStat(plate, "utilityInfo_ammo", "icons/bomb", 40, 52);
    info->cooldownField = AddStat(plate, "utilityInfo_cooldown", "icons/clock", wordsFrom, 52);
}

void AddWheelInfo(Ui canvas) {
    Ref<WheelInfoPanel> info;
    auto plate = AddInfo(canvas, "WheelInfo", info);
    info->speedField = AddStat(plate, "utilityInfo_speed", "effects/wind", wordsFrom, 196);
    info->fuelField = AddStat(plate, "utilityInfo_fuel", "locomotion/fuel", 40, 52);
    info->powerField = AddStat(plate, "utilityInfo_power", "locomotion/cog", wordsFrom, 52);
}

}  // namespace

void AddUtilitiesScreen(Ui layer) {
    // They open with the screen, which comes after them.
    AddHelperInfo(layer);
    AddWheelInfo(layer);
    auto screen = layer.Box("Utilities").Fill();
    auto panel = screen.Add<UtilitiesPanel>();
    panel->canvasGroup = screen.Add<CanvasGroup>();
    AddTabs(screen, screen.Add<UtilitiesTabSwitcher>());
    AddCollection(screen, *panel);
    panel->menuHelperItemPrefab = MakeCard<MenuHelperItem>(screen);
    panel->menuWheelsItemPrefab = MakeCard<MenuWheelsItem>(screen);
}
