#include "sdk/secrets.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <map>

#include "engine/base/log.h"
#include "engine/codec/hash.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"

namespace Mistvale {
namespace {

using Secrets = std::map<std::string, std::string>;

Secrets ReadSecrets(const std::filesystem::path& file) {
    const auto text = ReadFile(file);
    if (!text || text->empty()) return {};
    try {
        return FromText<Secrets>(*text, "secrets.json");
    } catch (const JsonError& e) {
        Log::Error(std::string("The keys are damaged, and new ones are made: ") + e.what());
        std::filesystem::rename(file, file.string() + ".damaged");
        return {};
    }
}

// Before the first secret is in it. Each later file takes over the rights of the one before.
void CloseToOthers(const std::filesystem::path& path) {
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR);
    if (file < 0) return;  // writing will say why
    fchmod(file, S_IRUSR | S_IWUSR);
    close(file);
}

}  // namespace

std::string Secret(const std::string& name, size_t length) {
    const std::filesystem::path file = Paths::UserData() / "secrets.json";
    Secrets secrets = ReadSecrets(file);
    std::string& secret = secrets[name];
    if (!secret.empty()) return secret;
    while (secret.size() < length) secret += Sha256Hex(NewGuid() + NewGuid());
    secret.resize(length);
    CloseToOthers(file);
    WriteFile(file, ToText(secrets));
    return secret;
}

}  // namespace Mistvale
