#include "core/tes_log.h"

#include <string>

#include "engine/base/log.h"
#include "engine/base/type_name.h"

namespace TesLog {
namespace {

// Behind the colour of its kind, "[PanelController] Warning:", then the message in a lighter one.
std::string Line(const Referable* context, std::string_view kind, std::string_view strong, std::string_view light,
                 std::string_view message) {
    std::string line = "<color=" + std::string(strong) + ">";
    if (context) line += "[" + TypeName(typeid(*context)) + "] ";
    line.append(kind).append(":</color><color=").append(light).append("> ").append(message).append("</color>");
    return line;
}

}  // namespace

void SetLogLevel(LogLevel level) { currentLogLevel = level; }

void Log(std::string_view message) {
    if (currentLogLevel < LogLevel::WARNING) ::Log::Info(Line(nullptr, "Info", "#62e621", "#a1ea8b", message));
}

void Log(std::string_view message, const Referable& context) {
    if (currentLogLevel < LogLevel::WARNING) ::Log::Info(Line(&context, "Info", "#62e621", "#a1ea8b", message));
}

void LogWarning(std::string_view message, const Referable& context) {
    if (currentLogLevel < LogLevel::ERROR) ::Log::Warning(Line(&context, "Warning", "yellow", "#eae78b", message));
}

void LogError(std::string_view message, const Referable& context) {
    if (currentLogLevel < LogLevel::OFF) ::Log::Error(Line(&context, "Error", "#e22a2a", "#df6d6d", message));
}

}  // namespace TesLog
