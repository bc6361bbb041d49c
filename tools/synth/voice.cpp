#include "tools/synth/voice.h"

#include <array>
#include <map>
#include <stdexcept>

namespace {

// The three tones in which a mouth of usual size rings, in Hz: the first two tell the vowel, the third brings
// it near. A narrow one lets less of the upper two out.
struct Mouth {
    std::array<float, 3> tones;
    float brightness;  // dB
};
const std::map<char, Mouth> vowels = {
    {'a', {{780, 1250, 2600}, 0}}, {'e', {{500, 1850, 2550}, 2}}, {'i', {{310, 2300, 3000}, 5}},
    {'o', {{520, 900, 2450}, -3}}, {'u', {{340, 780, 2350}, -4}}, {'@', {{450, 1450, 2500}, 0}},
    {'m', {{260, 420, 2200}, -4}},
};

const Mouth& MouthFor(char vowel) {
    auto found = vowels.find(vowel);
    if (found == vowels.end()) throw std::runtime_error(std::string("unknown vowel '") + vowel + "'");
    return found->second;
}

constexpr float Onset = 0.02f;  // seconds of air before the vowel

Sweep Spread(const std::vector<float>& values, float length) {
    if (values.size() == 1) return values[0];
    std::vector<Sweep::Point> points;
    for (float value : values) points.push_back({length * float(points.size()) / float(values.size() - 1), value});
    return Sweep(points);
}

// How one of the tones moves while the mouth does.
Sweep Formant(const Syllable& syllable, size_t number, float factor = 1) {
    std::vector<float> values;
    for (char vowel : syllable.vowel) values.push_back(MouthFor(vowel).tones[number] / syllable.size * factor);
    return Spread(values, syllable.length);
}

Layer Air(const Syllable& syllable, float volume, float attack, float decay) {
    return {.wave = Wave::Noise,
            .envelope = {.attack = attack, .decay = decay},
            .start = syllable.start,
            .volume = syllable.volume + syllable.breath + volume};
}

}  // namespace

std::vector<Layer> Speak(const Syllable& syllable) {
    if (syllable.vowel.empty() || syllable.pitch.empty()) throw std::runtime_error("a syllable needs vowel and pitch");
    float length = syllable.length;
    Layer tone{.wave = syllable.wave,
               .pitch = Spread(syllable.pitch, length),
               .envelope = {.attack = 0.012f, .hold = 0.55f * length, .decay = 0.9f * length},
               .start = syllable.start + Onset,
               .vibrato = syllable.vibrato,
               .drive = syllable.drive};
    std::vector<Layer> layers(3, tone);
    float brightness = 0;
    for (char vowel : syllable.vowel) brightness += MouthFor(vowel).brightness / float(syllable.vowel.size());
    const float volumes[] = {0, brightness - 2, brightness + 2};
    for (size_t i = 0; i < layers.size(); i++) {
        layers[i].volume = syllable.volume + volumes[i];
        layers[i].lowPass = Formant(syllable, i);
        layers[i].resonance = syllable.resonance + (i > 0 ? 3 : 0);
    }
    layers[1].highPass = Formant(syllable, 0, 1.1f);
    layers[2].highPass = Formant(syllable, 2, 0.72f);

    Layer before = Air(syllable, 0, 0.002f, 0.05f), within = Air(syllable, -7, 0.008f, 0.8f * length);
    before.lowPass = Formant(syllable, 2, 1.7f);
    before.highPass = 1400 / syllable.size;
    within.lowPass = Formant(syllable, 1, 1.6f);
    within.highPass = Formant(syllable, 1, 0.7f);
    layers.insert(layers.end(), {before, within});
    return layers;
}
