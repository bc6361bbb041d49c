#include "home/workshop/works/engineer_card.h"

#include "core/localization/localization.h"
#include "core/sound_players/sound_controller.h"
#include "engine/base/format.h"
#include "engine/object/show.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/retention/forge/forge_exp_particle_panel.h"
#include "home/workshop/editor/castle_panel.h"
#include "home/workshop/editor/price_text.h"
#include "home/workshop/works/engineers_controller.h"
#include "player/catalogue/rarity_design.h"
#include "player/catalogue/so_holder.h"
#include "player/purse/currency_controller.h"
#include "player/reports/analytics_controller.h"
#include "ui/format_number.h"
#include "ui/kit/background.h"
#include "ui/vibrations_controller.h"

std::string EngineerCard::LevelText(int level) {
    return Format("{0} {1}", Quillon::Distribution::Localization::GetTranslation("generic_lvl_sup"), level + 1);
}

std::string EngineerCard::SpeedText(float speed, bool canLearn) {
    constexpr float perLevel = 0.25f;
    const std::string now = FormatNumber::Decimal(speed);
    return canLearn ? now + "<color=green> +" + FormatNumber::Decimal(perLevel) : now;
}

void EngineerCard::Show(const EngineerData& engineer, const std::shared_ptr<const Sprite>& portrait) const {
    Write(nameText, engineer.engineerNameCN);
    Write(levelText, LevelText(engineer.level));
    const float speed = EngineersController::Instance()->GetBuildSpeed(engineer.level);
    Write(speedText, SpeedText(speed, engineer.level < HighestLevel));
    if (engineerImage) engineerImage->SetSprite(portrait);
    Tint(engineerBg, engineer.level);
    ::Show(gemsLevelUpHolder, engineer.level < HighestLevel);
    ::Show(maxLevelHolder, engineer.level >= HighestLevel);
    const int price = EngineersController::Instance()->GetGemsNeededToUpgrade(engineer.level);
    Write(gemsToUpgradeText, std::to_string(price));
    PriceText::Recolour(gemsToUpgradeText, price, CurrencyType::Gems);
}

bool EngineerCard::LevelUp(int engineerIndex, const std::string& reason) const {
    auto engineers = EngineersController::Instance();
    const int level = engineers->GetEngineerData(engineerIndex).level;
    if (level >= HighestLevel) return false;
    const int price = engineers->GetGemsNeededToUpgrade(level);
    if (!CurrencyController::Instance()->Pay({.gems = price}, PlacementType::Engineer_Upgrading)) return false;
    engineers->LevelUpEngineer(engineerIndex, price);
    if (auto analytics = AnalyticsController::Instance()) analytics->TrackGemCostEvent(price, reason);
    VibrationsController::VibrateSoft();
    SoundController::Play(SoundType::Upgrade);
    ForgeExpParticlePanel::Reward(levelUpButton);
    if (auto panel = CastlePanel::Instance()) panel->UpdateEngineersData();
    return true;
}

void EngineerCard::Tint(const Ref<ImageView>& background, int level) {
    auto designs = SOHolder::Instance();
    if (!background || !designs) return;
    const auto design = designs->GetRarityDesign(level);
    if (auto plate = background->Get<Tessaro::Background>())
        plate->Change([&](auto& look) {
            look.fillColor = look.gradientFrom = design->bgColor;
            look.gradientTo = design->patternColor;
        });
}
