#include <cmath>

#include "core/sound_players/sound_controller.h"
#include "core/sound_players/sound_controller_secondary.h"
#include "core/sound_players/sound_controller_units.h"
#include "engine/base/log.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"
#include "engine/math/smooth_damp.h"
#include "engine/object/time.h"
#include "engine/object/waits.h"

namespace {

// The first one belongs to the menu, the others to battles.
constexpr const char* pieces[] = {"menu", "march", "skirmish", "siege", "shanty", "holiday"};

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
    for (const char* piece : pieces) playlist.push_back(Clip(std::string("music/") + piece));
    winJingle = Clip("music/won");
    loseJingle = Clip("music/lost");
    magicLoop = Clip("music/magic");
    ToggleMusic(SoundSwitches::IsMusicOn());
    PlayMusic();
}

void SoundController::PlayBattleMusic() {
    auto piece = playlist[1 + battlePieces.Next(playlist.size() - 1)];
    const auto parts = piece ? piece->Parts() : std::vector<double>();
    music.Play(piece, 1, parts.empty() ? 0 : parts[sections.Next(parts.size())]);
}

void SoundController::SwitchMusicFilter(bool activateFilter, MusicFilter filter) {
    if (filter == MusicFilter::None || filter == MusicFilter::Both)
        return Log::Warning("Music Filter: None or Both is selected");
    RoutineHandle& sweep = filter == MusicFilter::LowPass ? lowPassSweep : highPassSweep;
    sweep.Stop();
    sweep = Start(Sweep(activateFilter, filter));
}

Routine SoundController::Sweep(bool activateFilter, MusicFilter filter) {
    const bool isLow = filter == MusicFilter::LowPass;
    const auto set = isLow ? &MusicPlayer::SetLowPass : &MusicPlayer::SetHighPass;
    const float open = isLow ? 10000 : 10, closed = isLow ? 300 : 2000;
    // It goes on from where it is: half closed, if the last change of mind was just now.
    const SoundFilter now = isLow ? music.Current().LowPass() : music.Current().HighPass();
    float cutoff = now.isEnabled ? now.cutoff : open, velocity = 0;
    const float target = activateFilter ? closed : open;
    while (std::abs(target - cutoff) > 1) {
        (music.*set)({true, cutoff});
        co_await NextFrame();
        cutoff = SmoothDamp(cutoff, target, velocity, 0.3f, Time::Delta());
    }
    (music.*set)({activateFilter, target});
}

void SoundControllerUnits::OnSingletonInit() {
    SoundControllerBase::OnSingletonInit();
    board.SetEffects(ReadSoundEffects("units"));
}

void SoundControllerSecondary::OnSingletonInit() {
    SoundControllerBase::OnSingletonInit();
    board.SetEffects(ReadSoundEffects("secondary"));
}
