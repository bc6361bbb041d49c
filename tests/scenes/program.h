#pragma once
#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <functional>
#include <optional>
#include <string>
#include <thread>
#include <vector>

inline bool WaitUntil(double seconds, const std::function<bool()>& condition) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (!condition() && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    return condition();
}

// Runs beside the test, and not longer than it. What it has to say may be kept in a file.
class Program {
public:
    explicit Program(std::vector<std::string> words, const std::string& log = "") {
        std::vector<char*> pointers;
        for (std::string& word : words) pointers.push_back(word.data());
        pointers.push_back(nullptr);
        process = fork();
        if (process != 0) return;
        if (!log.empty()) dup2(open(log.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600), STDERR_FILENO);
        execvp(pointers[0], pointers.data());
        _exit(127);
    }
    ~Program() {
        Tell(SIGKILL);
        Result();
    }
    Program(const Program&) = delete;

    void Tell(int signal) const {
        if (!result) kill(process, signal);
    }
    // What it ends with, or none if it goes on and on.
    std::optional<int> Result() {
        int status = 0;
        WaitUntil(120, [&] {
            if (!result && waitpid(process, &status, WNOHANG) == process)
                result = WIFEXITED(status) ? WEXITSTATUS(status) : -WTERMSIG(status);
            return result.has_value();
        });
        return result;
    }

private:
    pid_t process;
    std::optional<int> result;
};
