#include "core/sound_players/sound_board.h"

#include <algorithm>
#include <utility>

#include "engine/data/paths.h"
#include "engine/math/random.h"
#include "engine/object/time.h"

namespace {

template <class T>
size_t AnyOf(const std::vector<T>& list) {
    return size_t(Random::ForTheEye().Range(0, int(list.size())));
}

}  // namespace

void SoundBoard::SetEffects(std::vector<SoundEffect> effects) {
    rows.clear();
    for (SoundEffect& effect : effects) {
        size_t clips = effect.clips.size();
        int type = effect.type;
        rows.try_emplace(type, Row{std::move(effect), std::vector<std::shared_ptr<const SoundClip>>(clips)});
    }
}

int SoundBoard::Play(int type, const SoundOptions& options) {
    auto found = rows.find(type);
    if (found == rows.end() || Time::Now() < found->second.nextTime) return -1;
    Row& row = found->second;
    row.nextTime = Time::Now() + row.effect.spacing;
    if (voices.FindIdle() < 0) return -1;
    return Play(ClipFor(row), row.effect.volume, PitchFor(row, options), row.effect.loops);
}

int SoundBoard::Play(std::shared_ptr<const SoundClip> clip, float volume, float pitch, bool loops) {
    int idle = voices.FindIdle();
    if (idle < 0 || !clip) return -1;
    Voice& voice = voices[idle];
    voice.SetClip(std::move(clip));
    voice.SetVolume(volume);
    voice.SetPitch(pitch);
    voice.SetLooping(loops);
    voice.Play();
    return idle;
}

// Read when it is first heard, and kept from then on.
std::shared_ptr<const SoundClip> SoundBoard::ClipFor(Row& row) {
    if (row.clips.empty()) return nullptr;
    size_t chosen = AnyOf(row.clips);
    if (!row.clips[chosen])
        row.clips[chosen] = SoundClip::Load(Paths::Built() / "sound/effects" / (row.effect.clips[chosen] + ".wav"));
    return row.clips[chosen];
}

float SoundBoard::PitchFor(Row& row, const SoundOptions& options) {
    const SoundEffect& effect = row.effect;
    if (options.pitch != 0) return options.pitch;
    if (options.progressivePitch) {
        bool isOver = effect.pitchResetAfterSecond > 0 && Time::Now() >= row.seriesEnd;
        if (row.nextPitch == 0 || isOver) row.nextPitch = effect.startPitch;
        row.seriesEnd = Time::Now() + effect.pitchResetAfterSecond;
        return std::exchange(row.nextPitch, row.nextPitch + effect.pitchDelta);
    }
    if (options.randomPitch) return Random::ForTheEye().Range(effect.minPitch, effect.maxPitch);
    if (options.randomPitchFixedValues && !effect.possiblePitches.empty())
        return effect.possiblePitches[AnyOf(effect.possiblePitches)];
    return effect.pitch;
}

void SoundBoard::Stop(int voice) {
    if (Exists(voice)) voices[voice].Stop();
}

void SoundBoard::FadeOut(int voice, float seconds) {
    if (Exists(voice)) voices[voice].FadeOut(seconds);
}

void SoundBoard::StopAllOf(int type) {
    auto row = rows.find(type);
    if (row == rows.end()) return;
    const auto& clips = row->second.clips;
    for (int i = 0; i < voices.Size(); ++i) {
        auto clip = voices[i].Clip();
        if (clip && std::find(clips.begin(), clips.end(), clip) != clips.end()) voices[i].Stop();
    }
}
