/*
 * Turns chord symbols into a bass, its answer and a hand of voices. The tones of a symbol are
 * folded into one octave and laid out in every inversion at three heights, and the laying that
 * costs least is kept. The cost adds the distance from the centre to the movement from the chord
 * before, so each choice depends on the last one and the row has to be walked in order.
 */
#include "tools/synth/harmony.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <map>
#include <stdexcept>
#include <string>

namespace {

constexpr int LowestBass = 33;  // A1; small speakers hardly give what lies below
constexpr float Centre = 62;    // around which the voices lie

const std::map<std::string_view, std::vector<int>> qualities = {
    {"", {0, 4, 7}},        {"m", {0, 3, 7}},        {"5", {0, 7, 12}},       {"sus4", {0, 5, 7}},
    {"sus2", {0, 2, 7}},    {"dim", {0, 3, 6}},      {"6", {0, 4, 7, 9}},     {"m6", {0, 3, 7, 9}},
    {"7", {0, 4, 7, 10}},   {"m7", {0, 3, 7, 10}},   {"maj7", {0, 4, 7, 11}}, {"7sus4", {0, 5, 7, 10}},
    {"add9", {0, 2, 4, 7}}, {"madd9", {0, 2, 3, 7}}, {"m7b5", {0, 3, 6, 10}}, {"dim7", {0, 3, 6, 9}},
};

// Reads the letter and its signs off the front.
int TakePitch(std::string_view& text) {
    // Semitones above C for the letters a to g, so a is 9 and c is 0.
    static constexpr int steps[] = {9, 11, 0, 2, 4, 5, 7};
    int letter = text.empty() ? -1 : (text[0] | 32) - 'a';
    if (letter < 0 || letter > 6) throw std::runtime_error("no note begins like '" + std::string(text) + "'");
    text.remove_prefix(1);
    int pitch = steps[letter];
    // Signs may lead out of 0 to 11: "Cb" gives -1. NoteNamed relies on this, as cb4 has to be 59,
    // just below c4.
    for (; !text.empty() && (text[0] == '#' || text[0] == 'b'); text.remove_prefix(1)) pitch += text[0] == '#' ? 1 : -1;
    return pitch;
}

struct Symbol {
    int bass, answer;
    std::vector<int> pitches;
};

// The next note of this pitch from here upwards.
int UpFrom(int note, int pitch) { return note + ((pitch - note) % 12 + 12) % 12; }

Symbol Read(std::string_view text) {
    std::string_view rest = text;
    int root = TakePitch(rest);
    size_t slash = rest.find('/');
    // Without a slash substr takes all that is left. An empty quality is the major chord.
    auto quality = qualities.find(rest.substr(0, slash));
    if (quality == qualities.end()) throw std::runtime_error("unknown chord '" + std::string(text) + "'");
    Symbol symbol{root, root + 7, {}};
    // The 12 is added so that a root of -1 doesn't leave a negative remainder.
    for (int step : quality->second) symbol.pitches.push_back((root + step + 12) % 12);
    if (slash != rest.npos) {
        rest.remove_prefix(slash + 1);
        symbol.bass = TakePitch(rest);
        symbol.answer = root;
    }
    return symbol;
}

// All ways to lay the chord close together around the centre.
std::vector<std::vector<int>> Layings(std::vector<int> pitches) {
    std::sort(pitches.begin(), pitches.end());
    std::vector<std::vector<int>> layings;
    for (size_t turn = 0; turn < pitches.size(); turn++) {
        for (int octave : {36, 48, 60}) {
            auto laying = pitches;
            for (int& note : laying) note += octave;
            layings.push_back(laying);
        }
        // The lowest note goes up an octave and becomes the highest: 0 4 7 turns into 4 7 12, then
        // into 7 12 16.
        pitches.push_back(pitches.front() + 12);
        pitches.erase(pitches.begin());
    }
    return layings;
}

float Middle(const std::vector<int>& voices) {
    float sum = 0;
    for (int voice : voices) sum += float(voice);
    return sum / float(voices.size());
}

// Each new voice counts its way from the nearest former one, so the chords may differ in size.
// From 60 64 67 to 59 62 67 that is 1 + 2 + 0, and the middle falls by 1, which counts double: 5
// in all.
float Movement(const std::vector<int>& from, const std::vector<int>& to) {
    float sum = 0;
    for (int voice : to) {
        int nearest = 99;
        for (int former : from) nearest = std::min(nearest, std::abs(voice - former));
        sum += float(nearest);
    }
    return sum + 2 * std::abs(Middle(to) - Middle(from));
}

}  // namespace

float HertzOf(int note) { return 440 * std::exp2(float(note - 69) / 12); }

int NoteNamed(std::string_view name) {
    std::string_view octave = name;
    int pitch = TakePitch(octave);
    if (octave.size() != 1 || octave[0] < '0' || octave[0] > '8')
        throw std::runtime_error("note without octave: '" + std::string(name) + "'");
    // The octaves begin at C, and c4 is 0 + 12 * 5 = 60.
    return pitch + 12 * (octave[0] - '0' + 1);
}

// Needs a number of at least 1 and a chord that has voices, since it divides by their count.
int Chord::Voice(int number) const {
    int size = int(voices.size());
    return voices[(number - 1) % size] + 12 * ((number - 1) / size);
}

std::vector<Chord> Lead(const std::vector<std::string_view>& symbols) {
    std::vector<Chord> chords;
    std::vector<int> former;
    // The second time round begins where the first one ended.
    for (int round = 0; round < 2; round++) {
        // Only the chords are dropped; former stays, and so the first chord is now chosen to
        // follow the last.
        chords.clear();
        for (std::string_view text : symbols) {
            Symbol symbol = Read(text);
            auto effort = [&](const std::vector<int>& laying) {
                // Squared, so that straying a little is cheap and straying far is not: 2 semitones
                // cost 0.67, 12 cost 24.
                float drift = std::abs(Middle(laying) - Centre);
                return drift * drift / 6 + (former.empty() ? 0 : Movement(former, laying));
            };
            auto layings = Layings(symbol.pitches);
            former = *std::min_element(layings.begin(), layings.end(),
                                       [&](auto& a, auto& b) { return effort(a) < effort(b); });
            // For "F/A" the bass is 33 and the answer is the next F above it, 41.
            int bass = UpFrom(LowestBass, symbol.bass);
            chords.push_back({bass, UpFrom(bass, symbol.answer), former});
        }
    }
    return chords;
}
