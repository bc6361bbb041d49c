#include "service/codes.h"

#include <algorithm>
#include <map>

#include "engine/base/device_clock.h"
#include "engine/base/log.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"
#include "player/purse/currency_type.h"
#include "service/kept.h"

struct Codes::Code {
    std::string code;
    Products products;
    DateTime until;  // its last day; none for ever

    static void Fields(auto& field) { field("code", &Code::code)("products", &Code::products)("until", &Code::until); }
    bool IsOver() const { return !until.IsNone() && DeviceClock::Now().Date() > until; }
};

namespace {

using UsedCodes = std::map<std::string, std::vector<std::string>>;        // by player
using Tries = std::map<std::string, std::map<std::string, std::string>>;  // that used them, by player and code

std::string TextOf(const Json& question, std::string_view member) {
    const Json* found = question.Find(member);
    return found && found->Is<std::string>() ? found->As<std::string>() : "";
}

// People write codes as they like: " welcome" is WELCOME.
std::string Plain(const std::string& typed) {
    std::string plain;
    for (unsigned char c : typed)
        if (!std::isspace(c)) plain += char(std::toupper(c));
    return plain;
}

const char* ReasonOf(int refusal) {
    if (refusal == Codes::Used) return "used already";
    return refusal == Codes::Expired ? "expired" : "unknown code";
}

}  // namespace

// Whoever has mistyped one learns it at the next start, and not from a player.
Codes::Codes(std::filesystem::path folder) : folder(std::move(folder)) { All(); }

std::vector<Codes::Code> Codes::All() const {
    std::vector<Code> codes;
    const auto own = ReadFile(folder / "codes.json");
    const std::string file = own ? folder / "codes.json" : "config/codes.json";
    Log::Guard("Reading the codes",
               [&] { codes = FromOwnFile<std::vector<Code>>(own ? *own : ReadResource(file).value_or(""), file); });
    if (own) return codes;
    for (const Code& code : codes)
        for (const auto& [product, amount] : code.products)
            if (!ValueCalled<CurrencyType>(product))
                Log::Error(file + ": " + code.code + ": products: nothing is called " + product);
    return codes;
}

Codes::Outcome Codes::Use(const std::string& typed, const std::string& player, const std::string& attempt) {
    std::lock_guard lock(mutex);
    const auto codes = All();
    const auto code = std::ranges::find(codes, Plain(typed), &Code::code);
    if (code == codes.end() || player.empty()) return {Unknown, {}};
    const auto file = folder / "used.json", triesFile = folder / "tries.json";
    auto used = Kept::Read<UsedCodes>(file);
    auto tries = Kept::Read<Tries>(triesFile);
    std::vector<std::string>& theirs = used[player];
    std::string& lastTry = tries[player][code->code];
    const bool isUsed = std::ranges::count(theirs, code->code) > 0;
    if (isUsed && !attempt.empty() && attempt == lastTry) return {{}, code->products};
    if (code->IsOver()) return {Expired, {}};
    if (isUsed) return {Used, {}};
    theirs.push_back(code->code);
    lastTry = attempt;
    Kept::Write(triesFile, tries);
    Kept::Write(file, used);
    return {{}, code->products};
}

Json Codes::Redeem(const Json& question) {
    Outcome outcome = Use(TextOf(question, "random"), TextOf(question, "openid"), TextOf(question, "uuid"));
    Json::Array list;
    for (const auto& [product, number] : outcome.products)
        list.push_back(Json::Object{
            {"id", product}, {"product", product}, {"number", number}, {"appid", TextOf(question, "appid")}});
    return Json::Object{{"code", outcome.refusal ? int(*outcome.refusal) : 200}, {"productList", std::move(list)}};
}

Json Codes::GiveGift(const Json& question) {
    Outcome outcome = Use(TextOf(question, "gift_code"), TextOf(question, "open_id"), TextOf(question, "uuid"));
    if (outcome.refusal)
        return Json::Object{{"errCode", int(*outcome.refusal)}, {"errMsg", ReasonOf(*outcome.refusal)}};
    Json::Array list;
    for (const auto& [product, number] : outcome.products)
        list.push_back(Json::Object{{"prop_id", product}, {"name", product}, {"count", number}, {"icon", ""}});
    return Json::Object{{"errCode", 0}, {"errMsg", ""}, {"data", Json::Object{{"prop_list", std::move(list)}}}};
}
