#pragma once
#include <functional>
#include <string>
#include <string_view>

// What the program has to say to its developers. Lines go to standard error, and to a
// listener if there is one: tests count the errors of a run with it.
namespace Log {

enum class Level { Info, Warning, Error };

void Info(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);

// Calls `work`; an exception that escapes is logged behind `what` and ends there.
void Guard(std::string_view what, const std::function<void()>& work);

using Listener = std::function<void(Level, std::string_view)>;
// Gives the former listener back, so that it can be put in its place again.
Listener Listen(Listener listener);

}  // namespace Log
