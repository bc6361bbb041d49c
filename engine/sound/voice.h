#pragma once
#include <memory>

#include "engine/sound/loudspeaker.h"
#include "engine/sound/playing_sound.h"

// Plays one sound at a time. Everything about it may change while it plays. A copy has the
// same settings, but is silent; a voice that is destroyed falls silent.
class Voice {
public:
    explicit Voice(SoundMixer& mixer = Loudspeaker::Mixer());
    Voice(const Voice& other);
    Voice& operator=(const Voice& other);
    ~Voice();

    std::shared_ptr<const SoundClip> Clip() const;
    // Another clip ends the one that plays.
    void SetClip(std::shared_ptr<const SoundClip> clip);

    // Begins anew if it plays already. Without a clip nothing happens.
    void Play();
    void Stop();
    bool IsPlaying() const;

    // In seconds of the clip, whatever the pitch. Set in silence, it is where the next sound
    // begins.
    double Position() const;
    void SetPosition(double seconds);

    float Volume() const;
    void SetVolume(float volume);  // ends a fade
    float Pitch() const;           // 2 is an octave higher, and twice as fast
    void SetPitch(float pitch);
    bool IsLooping() const;
    void SetLooping(bool isLooping);
    // Stands still where it is, unheard, and goes on from there.
    void Rest(bool isResting);

    SoundFilter LowPass() const;
    void SetLowPass(SoundFilter filter);
    SoundFilter HighPass() const;
    void SetHighPass(SoundFilter filter);

    // Fades run in real time, whatever the game's clock does.
    void FadeTo(float volume, float seconds);
    // Stops in silence; the next sound has the old volume again.
    void FadeOut(float seconds);

private:
    template <class Action>
    auto Locked(Action action) const;
    void Renew();

    SoundMixer& mixer;
    std::shared_ptr<PlayingSound> sound;
};
