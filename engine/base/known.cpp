/*
 * Checks that names used in the game's files belong to something, whichever file is read first.
 * Expect asks at once if Add has brought a test for the kind, and otherwise keeps the name until
 * Add does.
 */
#include "engine/base/known.h"

#include <map>
#include <utility>
#include <vector>

#include "engine/base/class_state.h"
#include "engine/base/format.h"
#include "engine/base/log.h"

namespace Known {
namespace {

struct Things {
    std::function<bool(const std::string&)> isThere;
    std::vector<std::pair<std::string, std::string>> expected;  // names with their places, as long as nobody knows
};

// The keys are views: the words of a kind must live as long as its entry.
ClassState<std::map<std::string_view, Things>> all;

}  // namespace

void Add(const Kind& kind, std::function<bool(const std::string&)> isThere) {
    Things& things = (*all)[kind.missing];
    things.isThere = std::move(isThere);
    // The kept names have their folder in front already, so the kind is passed without it.
    for (const auto& [name, place] : std::exchange(things.expected, {})) Expect({kind.missing}, name, place);
}

void Expect(const Kind& kind, const std::string& name, const std::string& place) {
    Things& things = (*all)[kind.missing];
    const std::string whole = std::string(kind.folder) + name;
    if (!things.isThere)
        things.expected.emplace_back(whole, place);
    else if (!things.isThere(whole))
        Log::Error(Format("{0}: {1} {2}", place, kind.missing, whole));
}

}  // namespace Known
