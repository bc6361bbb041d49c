#pragma once
#include <memory>
#include <string>
#include <vector>

class SoundMixer;

// The sound device of the machine, the one that the player has chosen for everything.
class SoundDevice {
public:
    SoundDevice();
    ~SoundDevice();

    // Of all that the machine has now.
    static std::vector<std::string> Names();

    // False if there is none.
    bool Open();
    bool IsOpen() const { return stream != nullptr; }
    // Takes as much from the mixer as the device will need before the next call, which must
    // come within some 30 ms. A device that has been unplugged closes.
    void Feed(SoundMixer& mixer);

private:
    class Stream;
    std::unique_ptr<Stream> stream;
};
