// synth instruments.json recipe.json sound.wav
//
// Renders one recipe of the game's sounds.

#include <exception>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "engine/base/log.h"
#include "tools/synth/recipe.h"
#include "tools/synth/wav.h"

namespace {

std::string TextOf(const char* path) {
    std::ifstream file(path);
    // The path is left out here because main puts it in front of the message.
    if (!file) throw std::runtime_error("can't read it");
    return {std::istreambuf_iterator<char>(file), {}};
}

}  // namespace

int main(int count, char** words) {
    if (count != 4) {
        Log::Error("synth needs three files: the instruments, a recipe, and the sound to write");
        return 2;
    }
    // Names the file in hand for the error message, so it has to move on before each next step.
    // What goes wrong while rendering is reported under the recipe.
    const char* at = words[1];
    try {
        // The instruments come first, as the recipe is read against them.
        Instruments instruments = ReadInstruments(TextOf(words[1]));
        at = words[2];
        Stereo sound = Render(ReadRecipe(TextOf(words[2]), instruments));
        at = words[3];
        std::filesystem::create_directories(std::filesystem::path(words[3]).parent_path());
        WriteWav(sound, words[3]);
    } catch (const std::exception& problem) {
        Log::Error(std::string(at) + ": " + problem.what());
        return 1;
    }
}
