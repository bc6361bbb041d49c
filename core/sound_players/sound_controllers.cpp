#include "core/sound_players/sound_controller.h"
#include "core/sound_players/sound_controller_secondary.h"
#include "core/sound_players/sound_controller_units.h"
#include "engine/base/log.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"

namespace {

constexpr const char* playlist[] = {"menu", "march", "skirmish"};

std::shared_ptr<const SoundClip> Clip(const std::string& name) {
    return SoundClip::Load(Paths::Built() / "sound" / (name + ".wav"));
}

}  // namespace

std::vector<SoundEffect> ReadSoundEffects(const std::string& player) {
    std::vector<SoundEffect> effects;
    std::string file = "sound/players/" + player + ".json";
    Log::Guard("Reading " + file, [&] {
        effects = FromText<std::vector<SoundEffect>>(ReadFile(Paths::Content() / file).value_or(""), file);
    });
    return effects;
}

void SoundController::OnSingletonInit() {
    SoundControllerBase::OnSingletonInit();
    board.SetEffects(ReadSoundEffects("game"));
    winJingle = Clip("effects/win");
    loseJingle = Clip("effects/lose");
    magicLoop = Clip("music/magic");
    ToggleMusic(SoundSwitches::IsMusicOn());
    PlayMusic();
}

int SoundController::MusicCount() const { return int(std::size(playlist)); }

std::shared_ptr<const SoundClip> SoundController::Music(int track) const {
    return Clip(std::string("music/") + playlist[track]);
}

void SoundControllerUnits::OnSingletonInit() {
    SoundControllerBase::OnSingletonInit();
    board.SetEffects(ReadSoundEffects("units"));
}

void SoundControllerSecondary::OnSingletonInit() {
    SoundControllerBase::OnSingletonInit();
    board.SetEffects(ReadSoundEffects("secondary"));
}
