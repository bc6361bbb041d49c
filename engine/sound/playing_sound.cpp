#include "engine/sound/playing_sound.h"

#include <cmath>

void PlayingSound::Start() {
    isPlaying = true;
    // The first moment of a sound is its strongest; only in its middle it must be led in.
    heardVolume = place == 0 ? volume : 0;
}

void PlayingSound::Stop() {
    EndFade();
    isPlaying = false;
}

void PlayingSound::Silence() {
    if (isPlaying) place = 0;
    Stop();
    isResting = false;
    heardVolume = 0;
    for (int ear : {0, 1}) lowPasses[ear] = highPasses[ear] = {};
}

void PlayingSound::Fade(float target, float seconds, bool stopsThen) {
    EndFade();
    fade = {.from = volume, .to = target, .seconds = seconds, .isRunning = true, .stopsThen = stopsThen};
    // Time passes only for those who play.
    AdvanceFade(isPlaying ? 0 : seconds);
}

// A fade that was to end in silence leaves the volume for the next sound as it found it.
void PlayingSound::EndFade() {
    if (fade.isRunning && fade.stopsThen) volume = fade.from;
    fade.isRunning = false;
}

void PlayingSound::AdvanceFade(double seconds) {
    if (!fade.isRunning) return;
    fade.passed += seconds;
    if (fade.passed < fade.seconds) {
        volume = fade.from + (fade.to - fade.from) * float(fade.passed / fade.seconds);
    } else if (fade.stopsThen) {
        Stop();
    } else {
        volume = fade.to;
        fade.isRunning = false;
    }
}

void PlayingSound::Advance(double frames) {
    place += frames;
    double end = double(clip->Frames());
    if (place < end) return;
    if (isLooping)
        place = std::fmod(place, end);
    else
        Silence();
}

void PlayingSound::Skip(double seconds) {
    heardVolume = 0;
    AdvanceFade(seconds);
    GoOn(seconds * pitch * clip->Rate());
}

void PlayingSound::GoOn(double frames) {
    if (!isPlaying)
        place = 0;
    else if (!isResting)
        Advance(frames);
}

void PlayingSound::MixInto(std::span<float> stereo, int rate) {
    size_t frames = stereo.size() / 2;
    AdvanceFade(double(frames) / rate);
    float target = isPlaying && !isResting ? volume : 0, change = (target - heardVolume) / float(frames);
    for (int ear : {0, 1}) {
        if (lowPass.isEnabled) lowPasses[ear].Set(lowPass.cutoff, 0.707f, float(rate));
        if (highPass.isEnabled) highPasses[ear].Set(highPass.cutoff, 0.707f, float(rate));
    }

    double step = double(pitch) * clip->Rate() / rate, at = place, end = double(clip->Frames());
    for (size_t i = 0; i < frames; i++, at += step) {
        if (at >= end) {
            if (!isLooping) break;
            at = std::fmod(at, end);
        }
        auto [left, right] = Between(at);
        if (lowPass.isEnabled) left = lowPasses[0].LowPass(left), right = lowPasses[1].LowPass(right);
        if (highPass.isEnabled) left = highPasses[0].HighPass(left), right = highPasses[1].HighPass(right);
        heardVolume += change;
        stereo[2 * i] += left * heardVolume;
        stereo[2 * i + 1] += right * heardVolume;
    }
    heardVolume = target;
    GoOn(step * double(frames));
}

// A smooth curve through four frames: pitched sounds would else rattle.
SoundClip::Frame PlayingSound::Between(double at) const {
    int64_t frame = int64_t(at);
    float t = float(at - double(frame));
    if (t == 0) return clip->At(frame);
    bool isInside = frame > 0 && frame + 2 < clip->Frames();
    auto near = [&](int64_t i) { return isInside ? clip->At(i) : FrameAt(i); };
    auto a = near(frame - 1), b = clip->At(frame), c = near(frame + 1), d = near(frame + 2);
    auto curve = [t](float a, float b, float c, float d) {
        return b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
    };
    return {curve(a.left, b.left, c.left, d.left), curve(a.right, b.right, c.right, d.right)};
}

// Around a loop the end leads into the beginning; else there is silence before and behind.
SoundClip::Frame PlayingSound::FrameAt(int64_t frame) const {
    int64_t size = clip->Frames();
    if (frame >= 0 && frame < size) return clip->At(frame);
    return isLooping ? clip->At((frame + size) % size) : SoundClip::Frame{0, 0};
}
