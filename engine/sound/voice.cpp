/*
 * Controls a PlayingSound that the voice shares with its mixer while it plays. Everything that
 * touches it takes the mixer's mutex, because mixing may run on another thread. Play, Stop and a
 * new clip don't reuse the old sound: Renew leaves it to the mixer and goes on with a silent copy
 * that has the same settings. The mixer must outlive its voices.
 */
#include "engine/sound/voice.h"

#include <algorithm>
#include <stdexcept>

namespace {

std::shared_ptr<PlayingSound> SilentCopy(const PlayingSound& original) {
    auto copy = std::make_shared<PlayingSound>(original);
    copy->Silence();
    return copy;
}

}  // namespace

// The action must not call a method that locks, since the mutex can't be taken twice by one
// thread. Results are returned by value, so none refers to the sound after the lock is gone.
template <class Action>
auto Voice::Locked(Action action) const {
    std::lock_guard lock(mixer.mutex);
    return action(*sound);
}

Voice::Voice(SoundMixer& mixer) : mixer(mixer), sound(std::make_shared<PlayingSound>()) {}

Voice::Voice(const Voice& other) : mixer(other.mixer), sound(other.Locked(SilentCopy)) {}

Voice& Voice::operator=(const Voice& other) {
    // The copy comes first, which also makes self-assignment work. Its lock is released before
    // Stop takes one, as both voices may have the same mixer. The voice keeps its own mixer.
    auto copy = other.Locked(SilentCopy);
    Stop();
    sound = std::move(copy);
    return *this;
}

Voice::~Voice() { Stop(); }

// What was heard so far goes out by itself in the mixer, and the voice is free for the next
// sound. Only under the lock.
void Voice::Renew() {
    auto next = SilentCopy(*sound);
    sound->Stop();
    sound = std::move(next);
}

std::shared_ptr<const SoundClip> Voice::Clip() const {
    return Locked([](auto& sound) { return sound.clip; });
}

void Voice::SetClip(std::shared_ptr<const SoundClip> clip) {
    std::lock_guard lock(mixer.mutex);
    // The same clip again lets the sound play on.
    if (clip == sound->clip) return;
    Renew();
    sound->clip = std::move(clip);
    sound->place = 0;
}

void Voice::Play() {
    std::lock_guard lock(mixer.mutex);
    // Without a fresh sound, playing twice would put the same one into the mixer's list twice.
    Renew();
    if (!sound->clip) return;
    sound->Start();
    mixer.sounds.push_back(sound);
}

void Voice::Stop() {
    std::lock_guard lock(mixer.mutex);
    Renew();
}

bool Voice::IsPlaying() const {
    return Locked([](auto& sound) { return sound.IsPlaying(); });
}

double Voice::Position() const {
    return Locked([](auto& sound) { return sound.clip ? sound.place / sound.clip->Rate() : 0; });
}

void Voice::SetPosition(double seconds) {
    Locked([&](auto& sound) {
        // place counts the clip's frames: 3 seconds in a clip of 2 at 44100 become 88200. Without
        // a clip the call does nothing.
        if (sound.clip) sound.place = std::clamp(seconds, 0.0, sound.clip->Length()) * sound.clip->Rate();
    });
}

float Voice::Volume() const {
    return Locked([](auto& sound) { return sound.volume; });
}

void Voice::SetVolume(float volume) {
    Locked([&](auto& sound) {
        sound.EndFade();
        sound.volume = std::max(0.0f, volume);
    });
}

float Voice::Pitch() const {
    return Locked([](auto& sound) { return sound.pitch; });
}

void Voice::SetPitch(float pitch) {
    // Written this way round, it refuses NaN too. Zero is allowed.
    if (!(pitch >= 0)) throw std::invalid_argument("Sounds can't run backwards");
    Locked([&](auto& sound) { sound.pitch = pitch; });
}

bool Voice::IsLooping() const {
    return Locked([](auto& sound) { return sound.isLooping; });
}

void Voice::SetLooping(bool isLooping) {
    Locked([&](auto& sound) { sound.isLooping = isLooping; });
}

void Voice::Rest(bool isResting) {
    Locked([&](auto& sound) { sound.isResting = isResting; });
}

SoundFilter Voice::LowPass() const {
    return Locked([](auto& sound) { return sound.lowPass; });
}

void Voice::SetLowPass(SoundFilter filter) {
    Locked([&](auto& sound) { sound.lowPass = filter; });
}

SoundFilter Voice::HighPass() const {
    return Locked([](auto& sound) { return sound.highPass; });
}

void Voice::SetHighPass(SoundFilter filter) {
    Locked([&](auto& sound) { sound.highPass = filter; });
}

void Voice::FadeTo(float volume, float seconds) {
    Locked([&](auto& sound) { sound.Fade(volume, seconds, false); });
}

void Voice::FadeOut(float seconds) {
    Locked([&](auto& sound) {
        if (sound.IsPlaying()) sound.Fade(0, seconds, true);
    });
}
