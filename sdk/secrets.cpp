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

std::filesystem::path File() { return Paths::UserData() / "secrets.json"; }

Secrets ReadSecrets() {
    const std::filesystem::path file = File();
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

void WriteSecrets(const Secrets& secrets) {
    CloseToOthers(File());
    WriteFile(File(), ToText(secrets));
}

}  // namespace

std::string Secret(const std::string& name, size_t length) {
    Secrets secrets = ReadSecrets();
    std::string& secret = secrets[name];
    if (!secret.empty()) return secret;
    while (secret.size() < length) secret += Sha256Hex(NewGuid() + NewGuid());
    secret.resize(length);
    WriteSecrets(secrets);
    return secret;
}

std::string KeptSecret(const std::string& name) { return ReadSecrets()[name]; }

void KeepSecret(const std::string& name, const std::string& value) {
    Secrets secrets = ReadSecrets();
    if (std::exchange(secrets[name], value) == value) return;
    if (value.empty()) secrets.erase(name);
    WriteSecrets(secrets);
}

}  // namespace Mistvale
