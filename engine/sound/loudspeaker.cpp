#include "engine/sound/loudspeaker.h"

#include <atomic>
#include <chrono>
#include <memory>
#include <thread>

#include "engine/base/log.h"
#include "engine/object/frame.h"
#include "engine/object/time.h"
#include "engine/sound/sound_device.h"

namespace {

using Clock = std::chrono::steady_clock;
constexpr auto Nap = std::chrono::milliseconds(5);
constexpr auto SearchPause = std::chrono::seconds(2);
constexpr auto LongPause = std::chrono::minutes(5);

// Keeps the device fed, and looks for another one when it is gone.
class Feeder {
public:
    explicit Feeder(SoundMixer& mixer) : mixer(mixer), thread([this](std::stop_token stop) { Run(stop); }) {}

    enum class News { None, NewDevice, NoDevice };
    News TakeNews() { return news.exchange(News::None); }

private:
    void Run(std::stop_token stop) {
        Open();
        if (!device.IsOpen()) news = News::NoDevice;
        for (auto last = Clock::now(); !stop.stop_requested(); std::this_thread::sleep_for(Nap)) {
            auto now = Clock::now();
            if (device.IsOpen()) {
                device.Feed(mixer);
                if (!device.IsOpen()) known.clear();
            } else {
                mixer.Skip(std::chrono::duration<double>(now - last).count());
                if (now - searched > SearchPause) Search();
            }
            last = now;
        }
    }

    void Open() {
        device.Open();
        known = SoundDevice::Names();
        searched = opened = Clock::now();
    }

    // The system's sound library complains at length each time that it can't open a device. So it is
    // asked again when there is another one, and else rarely: one may only have been busy.
    void Search() {
        searched = Clock::now();
        if (SoundDevice::Names() == known && searched - opened < LongPause) return;
        Open();
        if (device.IsOpen()) news = News::NewDevice;
    }

    SoundMixer& mixer;
    SoundDevice device;
    std::vector<std::string> known;  // devices that there were when one was last opened
    Clock::time_point searched, opened;
    std::atomic<News> news = News::None;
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
    if (!feeder) return Mixer().Skip(Time::UnscaledDelta());
    switch (feeder->TakeNews()) {
        case Feeder::News::NewDevice:
            return onDeviceChanged();
        case Feeder::News::NoDevice:
            return Log::Warning("There is no sound device. The game is silent until one is found.");
        case Feeder::News::None:
            break;
    }
}
