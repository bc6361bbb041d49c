#include "service/experiments.h"

#include <map>
#include <sstream>

#include "engine/base/log.h"
#include "engine/codec/hash.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"

Json Experiments::GroupsOf(const std::string& player, const std::string& keys) {
    using Groups = std::map<std::string, std::vector<int>>;
    const std::string file = "config/experiments.json";
    Groups running;
    Log::Guard("Reading the experiments",
               [&] { running = FromOwnFile<Groups>(ReadResource(file).value_or(""), file); });
    Json::Array groups;
    std::istringstream list(keys);
    for (std::string key; std::getline(list, key, ',');) {
        auto found = running.find(key);
        if (found == running.end() || found->second.empty()) continue;
        const size_t luck = uint8_t(Sha256(key + player)[0]);
        groups.push_back(Json::Object{{"key", key}, {"abTest", found->second[luck % found->second.size()]}});
    }
    return groups;
}
