#include "core/sound_players/sound_board.h"

#include <algorithm>
#include <utility>

#include "engine/data/paths.h"
#include "engine/math/random.h"
#include "engine/object/time.h"

std::filesystem::path SoundEffect::FileOf(const std::string& clip) {
    return Paths::Built() / "sound/effects" / (clip + ".wav");
}

SoundBoard::SoundBoard(int voices) : voices(voices) {}
SoundBoard::~SoundBoard() = default;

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
    if (found == rows.end() || Time::UnscaledNow() < found->second.nextTime) return -1;
    Row& row = found->second;
    if (!row.effect.loops) row.nextTime = Time::UnscaledNow() + row.effect.spacing;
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
    // A wind that always rises in the same way would soon be known by heart.
    if (loops) voice.SetPosition(Random::ForTheEye().Range(0.0f, float(voice.Clip()->Length())));
    voice.Play();
    return idle;
}

void SoundBoard::RestLoops(bool areResting) {
    if (std::exchange(areLoopsResting, areResting) == areResting) return;
    for (int i = 0; i < voices.Size(); ++i)
        if (voices[i].IsLooping()) voices[i].Rest(areResting);
}

std::shared_ptr<const SoundClip> SoundBoard::ClipFor(Row& row) {
    return row.clips.empty() ? nullptr : Take(row, row.variety.Next(row.clips.size()));
}

// Loaded when it is first heard, and kept from then on.
std::shared_ptr<const SoundClip> SoundBoard::Take(Row& row, size_t clip) {
    if (!row.clips[clip]) row.clips[clip] = SoundClip::Load(SoundEffect::FileOf(row.effect.clips[clip]));
    return row.clips[clip];
}

void SoundBoard::Preload(int type) {
    if (auto row = rows.find(type); row != rows.end())
        for (size_t clip = 0; clip < row->second.clips.size(); ++clip) Take(row->second, clip);
}

void SoundBoard::Release(int type) {
    if (auto row = rows.find(type); row != rows.end())
        for (auto& clip : row->second.clips) clip = nullptr;
}

std::vector<int> SoundBoard::Types() const {
    std::vector<int> types;
    for (auto& [type, row] : rows) types.push_back(type);
    return types;
}

std::shared_ptr<const SoundClip> SoundBoard::LoadedClip(int type) const {
    auto row = rows.find(type);
    if (row == rows.end()) return nullptr;
    const auto& clips = row->second.clips;
    auto loaded = std::find_if(clips.begin(), clips.end(), [](auto& clip) { return clip != nullptr; });
    return loaded == clips.end() ? nullptr : *loaded;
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
        return effect.possiblePitches[row.pitchVariety.Next(effect.possiblePitches.size())];
    return effect.pitch;
}

void SoundBoard::Stop(int voice) {
    if (Exists(voice)) voices[voice].Stop();
}

void SoundBoard::FadeOut(int voice, float seconds) {
    if (Exists(voice)) voices[voice].FadeOut(seconds);
}

void SoundBoard::BeginSeriesAt(int type, float pitch) {
    if (auto row = rows.find(type); row != rows.end()) row->second.effect.startPitch = pitch;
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
