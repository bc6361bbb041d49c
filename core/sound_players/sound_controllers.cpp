#include <algorithm>

#include "core/sound_players/sound_controller.h"
#include "core/sound_players/sound_controller_secondary.h"
#include "core/sound_players/sound_controller_units.h"
#include "engine/app/application.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"

namespace {

// The first one belongs to the menu, the others to battles.
constexpr const char* pieces[] = {"menu", "march", "skirmish", "siege", "shanty", "holiday"};

std::shared_ptr<const SoundClip> Clip(const std::string& name) {
    return SoundClip::Load(Paths::Built() / "sound" / (name + ".wav"));
}

}  // namespace

std::vector<SoundEffect> ReadSoundEffects(const std::string& player, const std::vector<std::string_view>& types) {
    std::vector<SoundEffect> effects;
    std::string file = "sound/players/" + player + ".json";
    Log::Guard("Reading " + file, [&] {
        effects = FromOwnFile<std::vector<SoundEffect>>(ReadFile(Paths::Content() / file).value_or(""), file);
        for (SoundEffect& effect : effects) {
            effect.type = enum_names::Find(types, effect.name);
            if (effect.type < 0) Log::Error(file + ": no sound is called " + effect.name);
        }
        for (std::string_view type : types)
            if (!type.empty() && std::ranges::find(effects, type, &SoundEffect::name) == effects.end())
                Log::Error(Format("{0}: {1} is missing, and silent", file, type));
    });
    return effects;
}

void SoundController::OnSingletonInit() {
    SoundControllerBase::OnSingletonInit();
    Known::Add(Known::Sound,
               [](const std::string& name) { return std::filesystem::exists(SoundEffect::FileOf(name)); });
    ReadSounds("game");
    for (const char* piece : pieces) playlist.push_back(Clip(std::string("music/") + piece));
    winJingle = Clip("music/won");
    loseJingle = Clip("music/lost");
    magicLoop = Clip("music/magic");
    PlayMusic();
    Application::onPaused.Add(this, [](bool isAway) { Loudspeaker::Mixer().Rest(isAway); });
}

void SoundController::PlayBattleMusic() {
    auto piece = playlist[1 + battlePieces.Next(playlist.size() - 1)];
    music.Play(piece, 1, AnySection(piece));
}

void SoundController::ChangeToMenuMusic(float seconds) {
    const auto piece = Music(0);
    music.ChangeTo(piece, seconds, 1, AnySection(piece));
}

double SoundController::AnySection(const std::shared_ptr<const SoundClip>& piece) {
    const auto parts = piece ? piece->Parts() : std::vector<double>();
    return parts.empty() ? 0 : parts[sections.Next(parts.size())];
}

void SoundControllerUnits::OnSingletonInit() {
    SoundControllerBase::OnSingletonInit();
    ReadSounds("units");
}

void SoundControllerSecondary::OnSingletonInit() {
    SoundControllerBase::OnSingletonInit();
    ReadSounds("secondary");
}
