/*
 * Turns JSON text into instruments and recipes, and a recipe into finished sound. Objects are read
 * through Fields, which remembers the names asked for and throws on the rest once reading is over.
 * Instruments must be read first, because players and drum strokes look up their timbres among
 * them. Render then sends the effect or score through Perform, the room, the mastering and, if it
 * is no loop, the trimming.
 */
#include "tools/synth/recipe.h"

#include <nlohmann/json.hpp>
#include <set>
#include <stdexcept>

#include "tools/synth/mastering.h"
#include "tools/synth/voice.h"

namespace {

using Json = nlohmann::json;

// Broken text throws, as the third argument asks for exceptions.
Json Parse(const std::string& text) { return Json::parse(text, nullptr, true, /*ignore_comments=*/true); }

// Reads the fields of an object and knows which ones nobody asked for.
class Fields {
public:
    // Keeps a reference to the JSON, which must outlive this object. The message takes this->place
    // because the parameter of the same name has been moved from.
    Fields(const Json& json, std::string place) : json(json), place(std::move(place)) {
        if (!json.is_object()) throw std::runtime_error(this->place + " must be an object");
    }

    // Marks the name as known even if the field is missing, and then returns null. The pointer
    // leads into the JSON itself.
    const Json* Find(const char* name) {
        asked.insert(name);
        auto found = json.find(name);
        return found == json.end() ? nullptr : &*found;
    }
    template <class T>
    void Read(const char* name, T& value) {
        // A missing field leaves the value as it was, which is how defaults survive. A field of
        // the wrong type makes get throw.
        if (const Json* field = Find(name)) value = field->get<T>();
    }
    // Chosen over the template for sweeps, which may be written as one number, for a value that
    // stays put, or as a list of points.
    void Read(const char* name, Sweep& sweep) {
        if (const Json* field = Find(name))
            sweep = field->is_number() ? Sweep(field->get<float>()) : Sweep(field->get<std::vector<Sweep::Point>>());
    }
    // The inner object keeps its own list of names and is finished here, so a reader must not do
    // it again. The place grows with it: a bad field in the room is reported under "recipe room".
    // If the field is missing, the reader isn't called.
    template <class Reader>
    void Within(const char* name, Reader reader) {
        if (const Json* field = Find(name)) {
            Fields inner(*field, place + " " + name);
            reader(inner);
            inner.Finish();
        }
    }
    // Call this after the last read: a field that is read later would be reported as unknown.
    void Finish() const {
        for (auto& [name, value] : json.items())
            if (!asked.contains(name)) throw std::runtime_error(place + ": unknown field '" + name + "'");
    }

private:
    const Json& json;
    std::string place;
    std::set<std::string> asked;
};

Wave WaveNamed(const std::string& name) {
    static const std::map<std::string, Wave> waves = {{"sine", Wave::Sine},     {"triangle", Wave::Triangle},
                                                      {"square", Wave::Square}, {"saw", Wave::Saw},
                                                      {"noise", Wave::Noise},   {"pluck", Wave::Pluck}};
    auto found = waves.find(name);
    if (found == waves.end()) throw std::runtime_error("unknown wave '" + name + "'");
    return found->second;
}

// The reference points into the map and holds as long as that entry stays there.
const Timbre& InstrumentNamed(const std::string& name, const Instruments& instruments) {
    auto found = instruments.find(name);
    if (found == instruments.end()) throw std::runtime_error("there is no instrument '" + name + "'");
    return found->second;
}

void ReadWave(Fields& fields, Wave& wave) {
    if (const Json* name = fields.Find("wave")) wave = WaveNamed(name->get<std::string>());
}

void ReadVibrato(Fields& fields, Layer::Vibrato& vibrato) {
    fields.Within("vibrato", [&](Fields& inner) {
        inner.Read("rate", vibrato.rate);
        inner.Read("depth", vibrato.depth);
        inner.Read("delay", vibrato.delay);
    });
}

// Whatever isn't written keeps the default of Layer. Finishing the fields is left to ReadTimbre,
// which does it for all three kinds of layer.
Layer ReadLayer(Fields& fields) {
    Layer layer;
    ReadWave(fields, layer.wave);
    fields.Read("pitch", layer.pitch);
    fields.Within("envelope", [&](Fields& inner) {
        inner.Read("attack", layer.envelope.attack);
        inner.Read("hold", layer.envelope.hold);
        inner.Read("decay", layer.envelope.decay);
        inner.Read("sustain", layer.envelope.sustain);
        inner.Read("release", layer.envelope.release);
    });
    fields.Read("start", layer.start);
    fields.Read("length", layer.length);
    fields.Read("volume", layer.volume);
    fields.Read("pan", layer.pan);
    fields.Read("copies", layer.copies);
    fields.Read("detune", layer.detune);
    fields.Within("modulation", [&](Fields& inner) {
        inner.Read("ratio", layer.modulation.ratio);
        inner.Read("depth", layer.modulation.depth);
        inner.Read("decay", layer.modulation.decay);
    });
    ReadVibrato(fields, layer.vibrato);
    fields.Read("lowPass", layer.lowPass);
    fields.Read("highPass", layer.highPass);
    fields.Read("resonance", layer.resonance);
    fields.Read("brightness", layer.brightness);
    fields.Read("drive", layer.drive);
    fields.Within("scatter", [&](Fields& inner) {
        inner.Read("count", layer.scatter.count);
        inner.Read("over", layer.scatter.over);
        inner.Read("pitch", layer.scatter.pitch);
        inner.Read("volume", layer.scatter.volume);
    });
    return layer;
}

Syllable ReadSyllable(Fields& fields) {
    Syllable syllable;
    fields.Read("vowel", syllable.vowel);
    fields.Read("size", syllable.size);
    fields.Read("pitch", syllable.pitch);
    fields.Read("length", syllable.length);
    fields.Read("start", syllable.start);
    fields.Read("volume", syllable.volume);
    fields.Read("breath", syllable.breath);
    fields.Read("resonance", syllable.resonance);
    ReadWave(fields, syllable.wave);
    fields.Read("drive", syllable.drive);
    ReadVibrato(fields, syllable.vibrato);
    return syllable;
}

// An effect may strike a drum of the band.
std::vector<Layer> ReadDrum(Fields& fields, const Instruments& instruments) {
    std::string name;
    float start = 0, volume = 0;
    fields.Read("drum", name);
    fields.Read("start", start);
    fields.Read("volume", volume);
    // A copy, so that the shift in time and volume doesn't reach the instrument itself. Volumes
    // are in decibels and therefore add up: a layer at -6 struck with -3 plays at -9.
    auto layers = InstrumentNamed(name, instruments).layers;
    for (Layer& layer : layers) layer.start += start, layer.volume += volume;
    return layers;
}

// A layer is a tone or a noise, a syllable, or the stroke of a drum.
Timbre ReadTimbre(const Json& layers, const std::string& place, const Instruments& instruments) {
    Timbre timbre;
    int number = 0;
    for (const Json& layer : layers) {
        // Layers are counted from 1 in messages, as in "kick layer 2".
        Fields fields(layer, place + " layer " + std::to_string(++number));
        // The check with contains doesn't mark a name as asked for. A layer with both "vowel" and
        // "drum" is read as a syllable, and Finish then throws because of the drum.
        std::vector<Layer> read = layer.contains("vowel")  ? Speak(ReadSyllable(fields))
                                  : layer.contains("drum") ? ReadDrum(fields, instruments)
                                                           : std::vector{ReadLayer(fields)};
        fields.Finish();
        timbre.layers.insert(timbre.layers.end(), read.begin(), read.end());
    }
    if (timbre.layers.empty()) throw std::runtime_error(place + " has no layers");
    return timbre;
}

Score::Player ReadPlayer(const Json& json, const std::string& name, const Instruments& instruments) {
    Fields fields(json, name);
    Score::Player player;
    // A player without an "instrument" plays the one that bears his own name.
    std::string instrument = name;
    fields.Read("instrument", instrument);
    player.timbre = InstrumentNamed(instrument, instruments);
    fields.Read("volume", player.volume);
    fields.Read("pan", player.pan);
    fields.Read("room", player.room);
    fields.Read("transpose", player.transpose);
    fields.Read("touch", player.touch);
    fields.Finish();
    return player;
}

// A section may be "like" another one and say only what differs; an empty part is silent.
Score::Section ReadSection(const Json& sections, const std::string& name) {
    Fields fields(sections.at(name), name);
    Score::Section section;
    std::string like;
    fields.Read("like", like);
    // The other section is read in full first, with whatever it is like in turn, and the fields
    // below are laid over it. Chords are replaced as a whole, parts player by player.
    if (!like.empty()) section = ReadSection(sections, like);
    fields.Read("chords", section.chords);
    if (const Json* parts = fields.Find("parts"))
        for (auto& [player, part] : parts->items()) {
            // A long part is a list of lines.
            std::string text;
            // The space keeps the last sign of one line apart from the first of the next.
            if (part.is_array())
                for (const Json& line : part) text += line.get<std::string>() + " ";
            else
                text = part.get<std::string>();
            section.parts[player] = text;
            // Erasing also removes a part taken over from the other section: like "A" with an
            // empty "bass" is A without its bass.
            if (text.empty()) section.parts.erase(player);
        }
    fields.Finish();
    return section;
}

Score ReadScore(Fields& fields, const Instruments& instruments) {
    Score score;
    fields.Read("tempo", score.tempo);
    fields.Read("beats", score.beats);
    fields.Read("swing", score.swing);
    fields.Read("looseness", score.looseness);
    fields.Read("loop", score.isLoop);
    fields.Read("form", score.form);
    if (const Json* players = fields.Find("players"))
        for (auto& [name, player] : players->items()) score.players[name] = ReadPlayer(player, name, instruments);
    // Gets all the sections, not just its own, since "like" may name one that comes later.
    if (const Json* sections = fields.Find("sections"))
        for (auto& [name, section] : sections->items()) score.sections[name] = ReadSection(*sections, name);
    return score;
}

// A voice is an effect that is heard from near.
Effect ReadEffect(Fields& fields, const Instruments& instruments) {
    Effect effect;
    // With a "voice", "layers" isn't even asked for, so a recipe that has both is refused by
    // Finish.
    const Json *voice = fields.Find("voice"), *layers = voice ? voice : fields.Find("layers");
    if (layers) effect.timbre = ReadTimbre(*layers, voice ? "voice" : "effect", instruments);
    // Must come before "send" is read, which may replace it.
    if (voice) effect.room = 0.08f;
    fields.Read("strokes", effect.strokes);
    fields.Read("length", effect.length);
    fields.Read("send", effect.room);
    fields.Read("loop", effect.isLoop);
    return effect;
}

}  // namespace

Instruments ReadInstruments(const std::string& text) {
    Instruments instruments;
    // Needs a name of its own: items() refers to the JSON and would be left dangling by a
    // temporary.
    const Json json = Parse(text);
    // The map is handed over while it fills. The JSON library goes through the names in sorted
    // order, so an instrument can strike a drum whose name sorts before its own, but not one after
    // it.
    for (auto& [name, layers] : json.items()) instruments[name] = ReadTimbre(layers, name, instruments);
    return instruments;
}

Recipe ReadRecipe(const std::string& text, const Instruments& instruments) {
    const Json json = Parse(text);
    Fields fields(json, "recipe");
    Recipe recipe;
    // "form" makes it music, and then "voice" isn't read and ends up as an unknown field.
    bool isMusic = json.contains("form"), isVoice = json.contains("voice");
    if (isMusic)
        recipe.sound = ReadScore(fields, instruments);
    else
        recipe.sound = ReadEffect(fields, instruments);
    // A voice gets a shorter room. This has to precede the "room" block, which changes single
    // fields and leaves the others as they are here.
    if (isVoice) recipe.room = {.decay = 0.4f, .lowPass = 5000};
    // Loudness has no default in Recipe, so it is set here in any case before the field may
    // replace it.
    recipe.loudness = isMusic ? -22 : isVoice ? -18 : -14;
    fields.Read("loudness", recipe.loudness);
    fields.Within("room", [&](Fields& inner) {
        inner.Read("decay", recipe.room.decay);
        inner.Read("volume", recipe.room.volume);
        inner.Read("lowPass", recipe.room.lowPass);
        inner.Read("echo", recipe.room.echo);
        inner.Read("echoVolume", recipe.room.echoVolume);
    });
    fields.Finish();
    return recipe;
}

Stereo Render(const Recipe& recipe) {
    Mix mix = std::visit([](auto& sound) { return Perform(sound); }, recipe.sound);
    // Noted before the mix is moved away.
    bool isLoop = mix.isLoop;
    Stereo sound = AddRoom(std::move(mix), recipe.room);
    Master(sound, recipe.loudness, isLoop);
    // A loop keeps its length, for that is the time after which it repeats; cutting it would shift
    // the seam.
    if (!isLoop) Trim(sound);
    return sound;
}
