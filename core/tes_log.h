#pragma once
#include <string_view>

#include "engine/object/ref.h"

// The game's own log: each line names the object that speaks, and lines below the current
// level are dropped.
namespace TesLog {

enum class LogLevel { INFO = 1, WARNING = 2, ERROR = 3, OFF = 4 };

inline LogLevel currentLogLevel = LogLevel::INFO;
void SetLogLevel(LogLevel level);

void Log(std::string_view message);
void Log(std::string_view message, const Referable& context);
void LogWarning(std::string_view message, const Referable& context);
void LogError(std::string_view message, const Referable& context);

}  // namespace TesLog
