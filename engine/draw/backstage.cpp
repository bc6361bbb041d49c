#include "engine/draw/backstage.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <sched.h>

#include <array>
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/base/log.h"
#include "engine/draw/gpu.h"

namespace {

using Job = std::packaged_task<void()>;

thread_local bool isBackstage = false;

// Shares all textures with the context that is current. It needs a window, which never shows anything.
class SecondContext {
public:
    SecondContext() {
        SDL_Window* stage = SDL_GL_GetCurrentWindow();
        const SDL_GLContext onStage = SDL_GL_GetCurrentContext();
        SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);
        window = SDL_CreateWindow("", 0, 0, 16, 16, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
        context = window ? SDL_GL_CreateContext(window) : nullptr;
        SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 0);
        SDL_GL_MakeCurrent(stage, onStage);
    }
    ~SecondContext() {
        if (context) SDL_GL_DeleteContext(context);
        if (window) SDL_DestroyWindow(window);
    }
    SecondContext(const SecondContext&) = delete;

    bool IsThere() const { return context; }
    void Enter() const { SDL_GL_MakeCurrent(window, context); }
    void Leave() const { SDL_GL_MakeCurrent(window, nullptr); }

private:
    SDL_Window* window;
    SDL_GLContext context;
};

class Crew {
public:
    Crew() {
        if (!IsThere()) return;
        for (size_t i = 0; i < threads.size(); ++i)
            threads[i] = std::jthread([this, i](const std::stop_token& end) { Work(contexts[i], end); });
    }

    bool IsThere() const { return contexts[0].IsThere() && contexts[1].IsThere(); }
    void Do(Job job) {
        std::lock_guard lock(door);
        jobs.push_back(std::move(job));
        news.notify_one();
    }
    int Waiting() {
        std::lock_guard lock(door);
        return int(jobs.size()) + busy;
    }

private:
    void Work(const SecondContext& context, const std::stop_token& end) {
        // Else the system may stop the frame that asks for something, to begin with it at once.
        const sched_param ordinary{};
        sched_setscheduler(0, SCHED_BATCH, &ordinary);
        context.Enter();
        isBackstage = true;
        std::unique_lock lock(door);
        while (news.wait(lock, end, [this] { return !jobs.empty(); }) && !end.stop_requested()) {
            Job job = std::move(jobs.front());
            jobs.pop_front();
            ++busy;
            lock.unlock();
            job();
            lock.lock();
            --busy;
        }
        lock.unlock();
        context.Leave();
        SDL_TLSCleanup();
    }

    std::array<SecondContext, 2> contexts;
    std::mutex door;
    std::condition_variable_any news;
    std::deque<Job> jobs;
    int busy = 0;
    std::array<std::jthread, 2> threads;  // the last member: they use the others
};

std::unique_ptr<Crew> crew;

}  // namespace

std::future<void> Backstage::Do(std::function<void()> work) {
    Job job([work = std::move(work)] {
        Log::Guard("Backstage", work);
        if (isBackstage) glFinish();  // only then the other side sees it
    });
    auto done = job.get_future();
    if (Gpu::IsThere() && !crew) crew = std::make_unique<Crew>();
    crew && crew->IsThere() ? crew->Do(std::move(job)) : job();
    return done;
}

int Backstage::Waiting() { return crew ? crew->Waiting() : 0; }

bool Backstage::IsHere() { return isBackstage; }

void Backstage::Close() { crew.reset(); }
