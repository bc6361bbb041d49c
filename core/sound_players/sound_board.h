#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/known_things.h"
#include "core/sound_players/variety.h"
#include "engine/sound/sound_pool.h"

// One sound of the game, as content/sound/players describes it.
struct SoundEffect {
    std::string name;                // of its value in the enumeration of its player
    int type = 0;                    // that value
    std::vector<std::string> clips;  // one of them is heard, never the same twice running
    float volume = 1, pitch = 1;
    bool loops = false;
    // Seconds that must lie between two of them, however fast the game runs: the same twice at once is only louder.
    // What loops is heard for each who asked, and ended by them.
    float spacing = 0.05f;

    // What the caller may ask for instead of the usual pitch.
    float minPitch = 1, maxPitch = 1;
    std::vector<float> possiblePitches;
    float startPitch = 1, pitchDelta = 0, pitchResetAfterSecond = 0;

    // What the build has made of content/sound/effects/.
    static std::filesystem::path FileOf(const std::string& clip);

    static void Fields(auto& field) {
        field("name", &SoundEffect::name)("clips", &SoundEffect::clips, Known::Sound);
        field("volume", &SoundEffect::volume)("pitch", &SoundEffect::pitch)("loops", &SoundEffect::loops);
        field("spacing", &SoundEffect::spacing)("minPitch", &SoundEffect::minPitch)("maxPitch", &SoundEffect::maxPitch);
        field("possiblePitches", &SoundEffect::possiblePitches)("startPitch", &SoundEffect::startPitch);
        field("pitchDelta", &SoundEffect::pitchDelta)("pitchResetAfterSecond", &SoundEffect::pitchResetAfterSecond);
    }
};

// All of a player: content/sound/players/game.json. `types` are the names of its enumeration.
std::vector<SoundEffect> ReadSoundEffects(const std::string& player, const std::vector<std::string_view>& types);

// How one sound is to be played. A pitch of its own goes before all others.
struct SoundOptions {
    bool randomPitch = false;             // anywhere between the lowest and the highest
    bool progressivePitch = false;        // higher each time, until a pause
    bool randomPitchFixedValues = false;  // one of the possible ones
    float pitch = 0;
    bool ignoreIfMatchStarted = false;  // a unit's voice is heard outside of battles too
};

// A list of sounds and the voices that play them.
class SoundBoard {
public:
    explicit SoundBoard(int voices);
    ~SoundBoard();
    void SetEffects(std::vector<SoundEffect> effects);

    // Gives the voice that plays it, or -1: all are busy, or the same was heard just now.
    int Play(int type, const SoundOptions& options);
    int Play(std::shared_ptr<const SoundClip> clip, float volume, float pitch, bool loops = false);

    // Voices that don't exist are passed over.
    void Stop(int voice);
    void FadeOut(int voice, float seconds);
    void StopAll() { voices.StopAll(); }
    void StopAllOf(int type);
    // Wind and beams stand still with the game. What has an end comes to it.
    void RestLoops(bool areResting);
    // The first pitch of a progressive series. One that runs is not changed.
    void BeginSeriesAt(int type, float pitch);

    // Sounds are loaded when they are first heard. Whoever can't wait has them before.
    void Preload(int type);
    void Release(int type);
    std::shared_ptr<const SoundClip> LoadedClip(int type) const;
    std::vector<int> Types() const;

    Voice& operator[](int voice) { return voices[voice]; }

private:
    struct Row {
        SoundEffect effect;
        std::vector<std::shared_ptr<const SoundClip>> clips;  // as many as were loaded yet
        Variety variety, pitchVariety;
        double nextTime = 0;
        float nextPitch = 0;  // of a progressive series; 0 before it begins
        double seriesEnd = 0;
    };

    bool Exists(int voice) const { return voice >= 0 && voice < voices.Size(); }
    static std::shared_ptr<const SoundClip> ClipFor(Row& row);
    static std::shared_ptr<const SoundClip> Take(Row& row, size_t clip);
    static float PitchFor(Row& row, const SoundOptions& options);

    std::map<int, Row> rows;
    bool areLoopsResting = false;
    SoundPool voices;
};
