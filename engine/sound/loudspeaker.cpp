#include "engine/sound/loudspeaker.h"

#include <atomic>
#include <chrono>
#include <memory>
#include <thread>

#include "engine/object/frame.h"
#include "engine/object/time.h"
#include "engine/sound/sound_device.h"

namespace {

using Clock = std::chrono::steady_clock;
constexpr auto Nap = std::chrono::milliseconds(5);
constexpr auto SearchPause = std::chrono::seconds(2);

// Keeps the device fed, and looks for another one when it is gone.
class Feeder {
public:
    explicit Feeder(SoundMixer& mixer) : mixer(mixer), thread([this](std::stop_token stop) { Run(stop); }) {}

    bool TakeDeviceChange() { return hasNewDevice.exchange(false); }

private:
    void Run(std::stop_token stop) {
        SoundDevice device;
        device.Open();
        auto searched = Clock::now(), last = searched;
        while (!stop.stop_requested()) {
            auto now = Clock::now();
            if (device.IsOpen()) {
                device.Feed(mixer);
            } else {
                mixer.Skip(std::chrono::duration<double>(now - last).count());
                if (now - searched > SearchPause) {
                    hasNewDevice = device.Open();
                    searched = now;
                }
            }
            last = now;
            std::this_thread::sleep_for(Nap);
        }
    }

    SoundMixer& mixer;
    std::atomic<bool> hasNewDevice = false;
    std::jthread thread;  // the last member: it uses the others
};

std::unique_ptr<Feeder> feeder;

}  // namespace

Event<> Loudspeaker::onDeviceChanged;

SoundMixer& Loudspeaker::Mixer() {
    static SoundMixer& mixer = []() -> SoundMixer& {
        Frame::At(Frame::Stage::End, OnFrame);
        // Never destroyed: voices may live to the very end of the program.
        return *new SoundMixer;
    }();
    return mixer;
}

void Loudspeaker::TurnOn() {
    if (!feeder) feeder = std::make_unique<Feeder>(Mixer());
}

void Loudspeaker::TurnOff() { feeder = nullptr; }

void Loudspeaker::OnFrame() {
    if (!feeder)
        Mixer().Skip(Time::UnscaledDelta());
    else if (feeder->TakeDeviceChange())
        onDeviceChanged();
}
