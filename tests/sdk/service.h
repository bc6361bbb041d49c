#pragma once
#include <unistd.h>

#include <thread>

#include "engine/base/class_state.h"
#include "engine/base/device_clock.h"
#include "sdk/endpoints.h"
#include "service/stand_in.h"
#include "tests/engine/object/world.h"

// The SDK with a service of its own, which can be told to fail, and an empty player's folder.
class ServiceTest : public WorldTest {
protected:
    ServiceTest() {
        setenv("CASTLES_DATA", folder.c_str(), 1);
        Mistvale::Endpoints::SetBase("http://127.0.0.1:" + std::to_string(service.Start()));
    }
    ~ServiceTest() override {
        service.Stop();
        std::filesystem::remove_all(folder);
        RestartProcess();
        DeviceClock::LetGo();
    }

    // Lets the frames go on until the task has its result.
    template <class T>
    static T Await(Task<T> asked) {
        T response{};
        auto take = [](Task<T> task, T& result) -> Task<> { result = co_await task; };
        Task<> taken = take(asked, response);
        while (!taken.IsDone()) {
            Frames(1, 0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return response;
    }

    std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("castles-service-" + std::to_string(getpid()));
    StandIn service{folder / "service"};
};
