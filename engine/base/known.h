#pragma once
#include <functional>
#include <string>
#include <string_view>

// What the game's files call by name, or by its place in a list: pictures, units, arenas. A record says of its members
// which of them begin such a thing, and which call one that stands elsewhere:
//
//     field("cardID", &Row::cardID, Known::New(Known::Unit));  // units.json
//     field("unitID", &BuySpecialUnit::unitID, Known::Unit);   // store.json
//
// Who is called and isn't there is told by file, record and field, as soon as both files have been read.
namespace Known {

// A kind of thing is known by the words that tell that one is missing; the name follows them.
struct Kind {
    std::string_view missing;
    std::string_view folder = "";

    // Of things whose files leave out how all their names begin.
    constexpr Kind In(std::string_view folder) const { return {missing, folder}; }
};
struct New {
    Kind kind;
    constexpr explicit New(Kind kind) : kind(kind) {}
};

inline constexpr Kind Picture{"no picture is called"};

// From now on all of a kind can be asked for.
void Add(const Kind& kind, std::function<bool(const std::string& name)> isThere);
// An error tells it, now or once they are known, if there is none. The place is where the name stands.
void Expect(const Kind& kind, const std::string& name, const std::string& place);

}  // namespace Known
