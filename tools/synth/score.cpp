/*
 * Plays a written score into a mix. Perform checks the names, then Performance takes one player
 * after another through the form, bar by bar. PlaySection finds out when each sign begins and
 * ends, and PlaySign turns it into notes, which are added to the one shared mix. Positions are
 * counted in beats up to PlaySign, where swing and tempo make seconds of them. The chords, not the
 * parts, say how many bars a section has.
 */
#include "tools/synth/score.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <sstream>
#include <stdexcept>

#include "tools/synth/harmony.h"
#include "tools/synth/note.h"

namespace {

using Bar = std::vector<std::string>;

std::vector<Bar> BarsOf(const std::string& text) {
    std::vector<Bar> bars(1);
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        if (word == "|")
            bars.emplace_back();
        else
            bars.back().push_back(word);
    }
    // A bar line at the end closes the last bar and opens no new one: "C | G |" has two bars.
    // Empty text still gives one empty bar.
    if (bars.size() > 1 && bars.back().empty()) bars.pop_back();
    return bars;
}

// The chords of a section, found by the bar and the place in it.
class Harmony {
public:
    explicit Harmony(const std::string& text) : bars(BarsOf(text)) {
        std::vector<std::string_view> symbols;
        for (const Bar& bar : bars) {
            if (bar.empty()) throw std::runtime_error("there is a bar without a chord");
            // Lead gets the chords of the whole section in one row, so each bar notes where in
            // that row its own begin.
            firsts.push_back(symbols.size());
            symbols.insert(symbols.end(), bar.begin(), bar.end());
        }
        chords = Lead(symbols);
    }
    size_t Bars() const { return bars.size(); }
    const Chord& At(size_t bar, double part) const {
        // In a bar of two chords the second begins at part 0.5. The small addition keeps a place
        // such as 2/3 from being rounded down to the chord before. Part must stay below 1.
        return chords[firsts[bar] + size_t(part * double(bars[bar].size()) + 1e-6)];
    }

private:
    std::vector<Bar> bars;
    std::vector<size_t> firsts;
    std::vector<Chord> chords;
};

// Being 0, it takes that number away from the pitched notes.
constexpr int Drum = 0;          // rings out at the pitch that its layers give in Hz
constexpr double RingOut = 3;    // seconds after the last bar, if it is no loop
constexpr double Upbeat = 0.02;  // seconds: some play a little early

// The notes that one sign asks for.
std::vector<int> NotesOf(std::string_view sign, const Chord& chord) {
    if (sign == "*") return chord.voices;
    if (sign == "r") return {chord.bass};
    if (sign == "R") return {chord.bass + 12};
    if (sign == "f") return {chord.answer};
    if (sign == "x") return {Drum};
    if (sign.size() == 1 && std::isdigit(sign[0])) return {chord.Voice(sign[0] - '0')};
    return {NoteNamed(sign)};
}

class Performance {
public:
    // Length reads score, so score must stay declared before mix.
    explicit Performance(const Score& score)
        : score(score), mix(Length() + (score.isLoop ? 0 : RingOut), score.isLoop) {}

    Mix Play() {
        uint32_t seed = 1;
        for (auto& [name, player] : score.players) {
            Random random(seed++);  // one player's notes leave those of the others as they were
            double bar = 0;
            for (const std::string& section : score.form) bar += PlaySection(section, name, player, bar, random);
        }
        double bar = 0;
        for (const std::string& section : score.form) {
            mix.dry.parts.push_back(size_t(std::max(0.0, SecondsOfBeat(bar * score.beats) - Upbeat) * SampleRate));
            bar += double(BarsOf(score.sections.at(section).chords).size());
        }
        // The mix is given away, so a Performance can be played just once.
        return std::move(mix);
    }

private:
    double SecondsOfBeat(double beat) const {
        // Swing delays the middle of a beat most and its ends not at all. At swing 0.1 and tempo
        // 120, beat 1.5 sounds at 0.8 s instead of 0.75. Below 0.5 the order of the notes is kept.
        double half = beat - std::floor(beat);
        double late = half < 0.5 ? half * 2 * score.swing : (1 - half) * 2 * score.swing;
        return (beat + late) * 60 / score.tempo;
    }

    double Length() const {
        size_t bars = 0;
        for (const std::string& section : score.form) bars += BarsOf(score.sections.at(section).chords).size();
        return double(bars) * score.beats * 60 / score.tempo;
    }

    double PlaySection(const std::string& name, const std::string& playerName, const Score::Player& player,
                       double first, Random& random) {
        const Score::Section& section = score.sections.at(name);
        Harmony harmony(section.chords);
        auto part = section.parts.find(playerName);
        // Even a silent player needs the count, or his next section would start too early.
        if (part == section.parts.end()) return double(harmony.Bars());

        // A sign that says "go on" makes the notes before it longer, so these wait for their end.
        struct Waiting {
            std::string sign;
            // Points into harmony, so the last sign must be finished before PlaySection returns.
            // The notes keep the chord under which they began.
            const Chord* chord;
            double from;
        };
        Waiting waiting;
        auto finish = [&](double to) {
            if (!waiting.sign.empty()) PlaySign(waiting.sign, *waiting.chord, player, waiting.from, to, random);
            waiting.sign.clear();
        };

        auto bars = BarsOf(part->second);
        for (size_t bar = 0; bar < harmony.Bars(); bar++) {
            // A part shorter than the chords starts over: two bars under eight are played four
            // times. A longer one is cut off.
            const Bar& signs = bars[bar % bars.size()];
            for (size_t i = 0; i < signs.size(); i++) {
                // Whatever is waiting goes on, over bar lines too, but not past the end of the
                // section.
                if (signs[i] == "-") continue;
                double place = double(i) / double(signs.size());
                // With 4 beats to the bar and 2 bars gone, the fourth of eight signs in the first
                // bar falls on beat (2 + 0.375) * 4 = 9.5.
                double beat = (first + double(bar) + place) * score.beats;
                finish(beat);
                if (signs[i] != ".") waiting = {signs[i], &harmony.At(bar, place), beat};
            }
        }
        finish((first + double(harmony.Bars())) * score.beats);
        return double(harmony.Bars());
    }

    void PlaySign(std::string_view sign, const Chord& chord, const Score::Player& player, double from, double to,
                  Random& random) {
        double start = SecondsOfBeat(from), length = SecondsOfBeat(to) - start;
        bool isOnBeat = from - std::floor(from) < 0.01;
        int strummed = 0;
        while (!sign.empty()) {
            // Signs joined by "+" sound together, and each has its own accent: in "r+5!" just the
            // 5 is louder.
            std::string_view one = sign.substr(0, sign.find('+'));
            sign.remove_prefix(std::min(sign.size(), one.size() + 1));
            float force = isOnBeat ? 1 : 0.88f;
            if (one.ends_with('!')) force *= 1.35f;
            if (one.ends_with('?')) force *= 0.55f;
            if (one.ends_with('!') || one.ends_with('?')) one.remove_suffix(1);
            for (int number : NotesOf(one, chord)) {
                // In milliseconds. Besides the random part, each further note comes 5 ms after the
                // last, so four notes are spread over 15 ms, like a strum.
                double late = (score.looseness * random.Signed() + 5.0f * float(strummed++)) / 1000;
                Note note{.at = Wrapped(start + late),
                          .volume = std::pow(10.0f, player.volume / 20) * force * random.Between(0.88f, 1.0f),
                          .pan = player.pan,
                          .room = player.room};
                // A drum keeps the pitch of 1 and the open gate of Note, so neither transposing
                // nor touch changes it.
                if (number != Drum) {
                    note.hertz = HertzOf(number + player.transpose);
                    note.gate = float(length) * player.touch;
                }
                ::Play(player.timbre, note, random, mix);
            }
        }
    }

    // A note that is early at the very beginning belongs to the end of the loop.
    double Wrapped(double seconds) const {
        if (seconds >= 0) return seconds;
        // In a loop of 10 s, -0.01 becomes 9.99. Without a loop the note starts at 0.
        return score.isLoop ? seconds + Length() : 0;
    }

    const Score& score;
    Mix mix;
};

}  // namespace

Mix Perform(const Score& score) {
    for (const std::string& name : score.form)
        if (!score.sections.contains(name)) throw std::runtime_error("there is no section '" + name + "'");
    // PlaySection looks up parts by player, so a part under a wrong name would just stay silent.
    // Here it throws instead.
    for (auto& [name, section] : score.sections)
        for (auto& [player, part] : section.parts)
            if (!score.players.contains(player)) throw std::runtime_error(name + ": nobody plays '" + player + "'");
    return Performance(score).Play();
}
