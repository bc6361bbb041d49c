/*
 * Adds the sound of one note, sample by sample, to the dry and room tracks of a mix. Play goes
 * through the layers of a timbre, throws each as often as its scatter says, and makes a
 * short-lived Tone for each copy. A Tone draws its samples from an oscillator or a plucked string,
 * then filters, drives and fades them. One Random runs through it all, so a change in the number
 * or order of draws changes all that is drawn after it.
 */
#include "tools/synth/note.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>

#include "engine/sound/state_filter.h"

namespace {

constexpr float Turn = 2 * std::numbers::pi_v<float>;
// A third of a millisecond. Pitch, modulation depth and filters stand still that long, while the
// envelope is drawn as a straight line between two looks.
constexpr int Stride = 16;  // frames between two looks at envelopes and sweeps

float FromDecibels(float decibels) { return std::pow(10.0f, decibels / 20); }
float FromSemitones(float semitones) { return std::exp2(semitones / 12); }

// Rounds the corners of saw and square, which would else sound harsh and out of tune.
float Corner(float phase, float step) {
    // Just after the jump this climbs from -1 to 0, just before it from 0 to 1. Taken from a saw,
    // it brings both sides of the jump to 0.
    if (phase < step) {
        float t = phase / step;
        return t + t - t * t - 1;
    }
    if (phase > 1 - step) {
        float t = (phase - 1) / step;
        return t * t + t + t + 1;
    }
    return 0;
}

// A string: a burst of noise that runs round a delay line and loses its treble on the way.
class PluckedString {
public:
    PluckedString(float hertz, float brightness, float decay, Random& random) {
        // The line holds whole samples; what is missing to a period is made up by the filter
        // that damps, and by one that only delays.
        float period = SampleRate / hertz;
        damping = 0.5f * (1 - brightness);
        // Line, damping filter and tuning filter together delay by one period. At 440 Hz and
        // brightness 0.5 the period is 109.09 samples: the line takes 108, the damping 0.25 and
        // the tuning the remaining 0.84.
        line.resize(std::max(2, int(period - damping - 0.3f)));
        float rest = period - damping - float(line.size());
        tuning = (1 - rest) / (1 + rest);
        // Lost on one trip round the line, so that after decay seconds a thousandth is left (-60
        // dB). At 100 Hz and a decay of 1 s that is 0.933 a trip.
        loss = std::exp(-6.9078f / hertz / decay);
        float soft = 0, sum = 0;
        for (float& sample : line) sum += sample = soft += (random.Signed() - soft) * (0.2f + 0.8f * brightness);
        // Without its mean taken out, the burst would leave an offset in the line, which the
        // damping doesn't touch.
        for (float& sample : line) sample -= sum / float(line.size());
    }
    float Next() {
        float out = line[place];
        float damped = loss * ((1 - damping) * out + damping * last);
        last = out;
        float tuned = tuning * (damped - lastTuned) + lastDamped;
        lastDamped = damped;
        lastTuned = tuned;
        line[place] = tuned;
        place = (place + 1) % line.size();
        return out;
    }

private:
    std::vector<float> line;
    size_t place = 0;
    float damping, tuning, loss, last = 0, lastDamped = 0, lastTuned = 0;
};

// One copy of a layer while it sounds.
class Tone {
public:
    // Several copies start at random phases, lest they begin as one loud wave. A single copy
    // starts at 0 and draws no number.
    Tone(const Layer& layer, const Note& note, float ratio, Random& random)
        : layer(layer), note(note), ratio(ratio), random(random), phase(layer.copies > 1 ? random.Between(0, 1) : 0) {}

    void PlayInto(Mix& mix, double at, float volume, float pan) {
        float gate = layer.length > 0 ? layer.length : note.gate;
        float end = layer.envelope.End(gate);
        // From 0 at the far left to a quarter turn at the far right. In the middle both sides get
        // 0.707, so the power stays the same wherever the sound is.
        float angle = (std::clamp(pan, -1.0f, 1.0f) + 1) * Turn / 8;
        float left = std::cos(angle) * volume, right = std::sin(angle) * volume;
        std::optional<PluckedString> string;
        if (layer.wave == Wave::Pluck) string.emplace(StartHertz(), layer.brightness, layer.envelope.decay, random);

        size_t size = mix.dry.Frames(), frame = size_t(std::max(0.0, at) * SampleRate);
        float level = layer.envelope.LevelAt(0, gate);
        for (float time = 0; time < end; time += float(Stride) / SampleRate) {
            float nextLevel = layer.envelope.LevelAt(time + float(Stride) / SampleRate, gate);
            LookAt(time);
            for (int i = 0; i < Stride; i++, frame++) {
                if (frame >= size) {
                    if (!mix.isLoop) return;
                    frame -= size;
                }
                float sample = string ? string->Next() : Oscillate();
                // The envelope comes after filter and drive, so a fading tone gets softer but
                // keeps its distortion.
                sample = Shape(sample) * (level + (nextLevel - level) * float(i) / Stride);
                mix.dry.left[frame] += left * sample;
                mix.dry.right[frame] += right * sample;
                mix.room.left[frame] += left * sample * note.room;
                mix.room.right[frame] += right * sample * note.room;
            }
            level = nextLevel;
        }
    }

private:
    // A plucked string keeps the pitch that it was tuned to.
    float StartHertz() const { return std::clamp(note.hertz * ratio * layer.pitch.At(0), 20.0f, 10000.0f); }

    void LookAt(float time) {
        float hertz = note.hertz * ratio * layer.pitch.At(time);
        auto& vibrato = layer.vibrato;
        if (vibrato.depth > 0) {
            float grown = std::clamp((time - vibrato.delay) / 0.3f, 0.0f, 1.0f);
            hertz *= FromSemitones(vibrato.depth * grown * std::sin(Turn * vibrato.rate * time));
        }
        // Stays below half the sample rate, and keeps the two rounded zones in Corner from
        // overlapping.
        step = std::min(hertz / SampleRate, 0.45f);
        depth = layer.modulation.depth * std::exp(-6.9078f * time / layer.modulation.decay);
        if (layer.lowPass.IsSet()) lowPass.Set(layer.lowPass.At(time), layer.resonance, SampleRate);
        if (layer.highPass.IsSet()) highPass.Set(layer.highPass.At(time), 0.7f, SampleRate);
    }

    float Oscillate() {
        phase += step;
        phase -= std::floor(phase);
        switch (layer.wave) {
            case Wave::Triangle:
                return 4 * std::abs(phase - 0.5f) - 1;
            case Wave::Saw:
                return 2 * phase - 1 - Corner(phase, step);
            case Wave::Square: {
                // A square also jumps down at half a turn. Seen from there, phase 0.6 is 0.1, and
                // Corner can round that jump too.
                float opposite = phase < 0.5f ? phase + 0.5f : phase - 0.5f;
                return (phase < 0.5f ? 1.0f : -1.0f) + Corner(phase, step) - Corner(opposite, step);
            }
            case Wave::Noise:
                return random.Signed();
            default:
                break;
        }
        if (depth < 0.001f) return std::sin(Turn * phase);
        modulator += step * layer.modulation.ratio;
        modulator -= std::floor(modulator);
        return std::sin(Turn * phase + depth * std::sin(Turn * modulator));
    }

    float Shape(float sample) {
        if (layer.lowPass.IsSet()) sample = lowPass.LowPass(sample);
        if (layer.highPass.IsSet()) sample = highPass.HighPass(sample);
        return layer.drive > 0 ? std::tanh(sample * drive) : sample;
    }

    const Layer& layer;
    const Note& note;
    float ratio;
    Random& random;
    StateFilter lowPass, highPass;
    float phase, modulator = 0, step = 0, depth = 0;
    // Reads layer, which must therefore stay declared before it.
    float drive = FromDecibels(layer.drive);
};

}  // namespace

void Play(const Timbre& timbre, const Note& note, Random& random, Mix& mix) {
    for (const Layer& layer : timbre.layers) {
        auto& scatter = layer.scatter;
        for (int thrown = 0; thrown < scatter.count; thrown++) {
            // With a count of 4 over 1 s, the third throw has progress 0.5 and falls between 0.5
            // and 0.675 s, still ahead of the fourth at 0.75.
            float progress = float(thrown) / float(scatter.count);
            // Never quite even: nothing that falls is.
            double at =
                note.at + layer.start + scatter.over * (progress + random.Between(0, 0.7f / float(scatter.count)));
            float pitch = scatter.count > 1 ? FromSemitones(scatter.pitch * random.Signed()) : 1;
            float volume = note.volume * FromDecibels(layer.volume - scatter.volume * progress);
            for (int copy = 0; copy < layer.copies; copy++) {
                // Spreads the copies evenly from -1 to 1: three stand at -1, 0 and 1. Detune is in
                // hundredths of a semitone to either side.
                float place = layer.copies > 1 ? 2 * float(copy) / float(layer.copies - 1) - 1 : 0;
                float ratio = pitch * FromSemitones(place * layer.detune / 100);
                float pan = note.pan + layer.pan + 0.7f * place + (scatter.count > 1 ? 0.5f * random.Signed() : 0);
                Tone(layer, note, ratio, random).PlayInto(mix, at, volume / std::sqrt(float(layer.copies)), pan);
            }
        }
    }
}
