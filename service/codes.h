#pragma once
#include <filesystem>
#include <mutex>
#include <optional>

#include "engine/data/json.h"
#include "engine/data/ordered_map.h"

// The part of the service that gives presents for codes. The codes and what they bring stand in
// content/config/codes.json, or in a codes.json of its own folder. Each player can use each once;
// the same try, asked again by its "uuid", gets the same answer.
class Codes {
public:
    enum Refusal { Unknown = 404, Used = 409, Expired = 410 };

    explicit Codes(std::filesystem::path folder);

    // Two ways to ask for the same; the words of the question and of the answer differ.
    Json Redeem(const Json& question);
    Json GiveGift(const Json& question);

private:
    using Products = OrderedMap<int>;  // how much of what
    struct Code;
    struct Outcome {
        std::optional<Refusal> refusal;
        Products products;
    };

    Outcome Use(const std::string& typed, const std::string& player, const std::string& attempt);
    // The log tells what is wrong with them.
    std::vector<Code> All() const;

    std::filesystem::path folder;
    std::mutex mutex;  // questions come on several threads
};
