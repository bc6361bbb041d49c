#include "sdk/secrets.h"

#include <map>

#include "engine/codec/hash.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"

namespace Mistvale {

std::string Secret(const std::string& name, size_t length) {
    using Secrets = std::map<std::string, std::string>;
    std::filesystem::path file = Paths::UserData() / "secrets.json";
    auto text = ReadFile(file);
    Secrets secrets = text ? FromText<Secrets>(*text, file.string()) : Secrets();
    std::string& secret = secrets[name];
    if (!secret.empty()) return secret;
    while (secret.size() < length) secret += Sha256Hex(NewGuid() + NewGuid());
    secret.resize(length);
    // The file is closed to others before the first secret is in it.
    if (!text) WriteFile(file, "{}");
    std::filesystem::permissions(file, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    WriteFile(file, ToText(secrets));
    std::filesystem::permissions(file, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    return secret;
}

}  // namespace Mistvale
