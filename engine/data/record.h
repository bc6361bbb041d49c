#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <concepts>
#include <limits>
#include <map>
#include <optional>

#include "engine/base/date_time.h"
#include "engine/base/enum_names.h"
#include "engine/data/json.h"
#include "engine/data/ordered_map.h"
#include "engine/math/color.h"
#include "engine/math/quaternion.h"
#include "engine/math/vector.h"

// Records of the game as JSON and back. A record names its members once:
//
//     struct CardUsage {
//         std::string id;
//         int numOfUses = 0;
//         static void Fields(auto& field) { field("id", &CardUsage::id)("numOfUses", &CardUsage::numOfUses); }
//     };
//
// They are written in this order. A method in the list is a value that follows from the
// others: it is written, and passed over when the record is read. Unknown members are
// ignored, missing ones and nulls leave the default. Enumerations are written as numbers, and read by name as well
// (engine/base/enum_names.h).
// An optional that is empty is written as null, and null empties it. A std::variant of
// records carries the name of its kind ("$type", each record's `static constexpr const char* Kind`).
//
// Files of our own are looked at more closely. For them a member may have a third word: what it calls by name
// (engine/base/known.h), or which values are nothing for it: field("type", &Prize::type, Except(PrizeType::None)). And
// where members depend on each other, a method Check() throws a JsonError.

template <class T>
Json ToJson(const T& value);
template <class T>
void FromJson(const Json& json, T& value);

template <class T>
std::string ToText(const T& value) {
    return ToJson(value).Text();
}
// `source` names the file or key in errors.
template <class T>
T FromText(std::string_view text, std::string_view source = "") {
    try {
        T value{};
        FromJson(Json::Parse(text), value);
        return value;
    } catch (const JsonError& error) {
        if (source.empty()) throw;
        throw JsonError(error.what(), std::string(source));
    }
}

// The same for a file of our own: the log tells what is wrong, and that keeps its default. Of whoever wants only a part
// of the file, the log doesn't tell what he leaves.
template <class T>
T FromOwnFile(std::string_view text, const std::string& file, bool isPart = false);

template <class Enum, size_t count>
struct Except {
    Enum values[count];
    constexpr Except(auto... values) : values{values...} {}
};
template <class Enum, class... More>
Except(Enum, More...) -> Except<Enum, 1 + sizeof...(More)>;

namespace records {

template <class T>
struct Writer {
    const T& record;
    Json::Object members;

    template <class Member, class Class>
    Writer& operator()(const char* name, Member Class::*member, const auto&...) {
        if constexpr (std::is_member_function_pointer_v<Member Class::*>)
            members.emplace_back(name, ToJson((record.*member)()));
        else
            members.emplace_back(name, ToJson(record.*member));
        return *this;
    }
};

// The place is that within what is being read: a member's name, or an index. False if nothing could be read.
template <class T>
bool ReadPart(const Json& json, T& value, auto place) {
    try {
        FromJson(json, value);
        return true;
    } catch (const JsonError& mistake) {
        if (!JsonReading::Forgives(json, mistake)) throw mistake.Within(place);
        return false;
    }
}

void Check(const Json& json, const auto&, const auto& name) { JsonReading::Note(json, name); }
template <class Enum, size_t count>
void Check(const Json& json, const Enum& value, const Except<Enum, count>& useless) {
    if (std::ranges::count(useless.values, value))
        JsonReading::Forgives(json, JsonError(std::string(NameOf(value)) + " is nothing for here"));
}

template <class T>
struct Reader {
    T& record;
    const Json& json;

    template <class Member, class Class>
    Reader& operator()(const char* name, Member Class::*member, const auto&... words) {
        if constexpr (!std::is_member_function_pointer_v<Member Class::*>) {
            if (const Json* found = json.Find(name))
                if (ReadPart(*found, record.*member, name)) (Check(*found, record.*member, words), ...);
        }
        return *this;
    }
};

struct AnyField {
    AnyField& operator()(const char*, auto, const auto&...) { return *this; }
};
template <class T>
concept Record = requires(AnyField& field) { T::Fields(field); };

// By its name or its number. One that no value has would be taken for a place in some list.
template <NamedEnum Enum>
Enum ReadEnum(const Json& json) {
    if (json.Is<std::string>()) {
        if (const auto found = ValueCalled<Enum>(json.As<std::string>())) return *found;
        throw JsonError("no value is called " + json.As<std::string>());
    }
    int number = 0;
    FromJson(json, number);
    if (NameOf(Enum(number)).empty()) throw JsonError("no value has this number");
    return Enum(number);
}

// How a type is written and read; a type of its own kind is added by another specialization.
template <class T>
struct Form {
    static Json Write(const T& value) {
        if constexpr (std::is_same_v<T, bool> || std::floating_point<T>) {
            return value;
        } else if constexpr (std::integral<T> || std::is_enum_v<T>) {
            return int64_t(value);
        } else {
            static_assert(Record<T>, "This type needs a Fields function");
            Writer<T> writer{value, {}};
            T::Fields(writer);
            return std::move(writer.members);
        }
    }
    static void Read(const Json& json, T& value) {
        if constexpr (std::is_same_v<T, bool>) {
            value = json.As<bool>();
        } else if constexpr (std::floating_point<T>) {
            double number = json.Number();
            if (std::abs(number) > std::numeric_limits<T>::max()) throw JsonError("the number is too large");
            value = T(number);
        } else if constexpr (std::is_enum_v<T>) {
            static_assert(NamedEnum<T>, "LastNamed must tell the last value: no other number is read");
            value = ReadEnum<T>(json);
        } else if constexpr (std::integral<T>) {
            int64_t whole = json.Whole();
            if (!std::in_range<T>(whole)) throw JsonError("the number is too large");
            value = T(whole);
        } else {
            static_assert(Record<T>, "This type needs a Fields function");
            json.As<Json::Object>();
            Reader<T> reader{value, json};
            T::Fields(reader);
            if constexpr (requires { value.Check(); })
                if (JsonReading::IsGoingOn()) value.Check();
        }
    }
};

template <>
struct Form<Json> {
    static constexpr bool KnowsNull = true;
    static Json Write(const Json& value) { return value; }
    static void Read(const Json& json, Json& value) { value = json; }
};

template <>
struct Form<std::string> {
    static Json Write(const std::string& value) { return value; }
    static void Read(const Json& json, std::string& value) { value = json.As<std::string>(); }
};

template <>
struct Form<DateTime> {
    static Json Write(DateTime value) { return value.ToIso(); }
    static void Read(const Json& json, DateTime& value) {
        try {
            value = DateTime::FromIso(json.As<std::string>());
        } catch (const JsonError&) {
            throw;
        } catch (const std::exception&) {
            throw JsonError("expected a date");
        }
    }
};

template <class T>
struct Form<std::optional<T>> {
    static constexpr bool KnowsNull = true;
    static Json Write(const std::optional<T>& value) { return value ? ToJson(*value) : Json(); }
    static void Read(const Json& json, std::optional<T>& value) {
        std::optional<T> read;
        if (!json.IsNull()) FromJson(json, read.emplace());
        value = std::move(read);
    }
};

template <class T>
struct Form<std::vector<T>> {
    static Json Write(const std::vector<T>& value) {
        Json::Array items;
        for (const T& item : value) items.push_back(ToJson(item));
        return items;
    }
    static void Read(const Json& json, std::vector<T>& value) {
        std::vector<T> items;
        for (const Json& item : json.As<Json::Array>()) {
            T read{};
            ReadPart(item, read, items.size());
            items.push_back(std::move(read));
        }
        value = std::move(items);
    }
};

template <class T, size_t count>
struct Form<std::array<T, count>> {
    static Json Write(const std::array<T, count>& value) {
        return Form<std::vector<T>>::Write({value.begin(), value.end()});
    }
    static void Read(const Json& json, std::array<T, count>& value) {
        const auto& items = json.As<Json::Array>();
        if (items.size() != count) throw JsonError("expected " + std::to_string(count) + " items");
        for (size_t i = 0; i < count; ++i) ReadPart(items[i], value[i], i);
    }
};

template <class Map>
struct FormOfMap {
    static Json Write(const Map& value) {
        Json::Object members;
        for (const auto& [name, item] : value) members.emplace_back(name, ToJson(item));
        return members;
    }
    static void Read(const Json& json, Map& value) {
        const auto& members = json.As<Json::Object>();
        value = {};
        for (const auto& [name, item] : members) ReadPart(item, value[name], std::string_view(name));
    }
};
template <class T>
struct Form<std::map<std::string, T>> : FormOfMap<std::map<std::string, T>> {};
template <class T>
struct Form<OrderedMap<T>> : FormOfMap<OrderedMap<T>> {};

template <class... Kinds>
struct Form<std::variant<Kinds...>> {
    static Json Write(const std::variant<Kinds...>& value) {
        return std::visit(
            [](const auto& record) {
                Json::Object members{{"$type", Json(record.Kind)}};
                Json written = ToJson(record);
                for (auto& member : written.As<Json::Object>()) members.push_back(std::move(member));
                return Json(std::move(members));
            },
            value);
    }
    static void Read(const Json& json, std::variant<Kinds...>& value) {
        const Json* kind = json.Find("$type");
        if (!kind) throw JsonError("a \"$type\" is missing");
        bool isKnown =
            ((kind->As<std::string>() == Kinds::Kind && (FromJson(json, value.template emplace<Kinds>()), true)) ||
             ...);
        if (!isKnown) throw JsonError("no kind is called " + kind->As<std::string>());
    }
};

// Small values with public members and no room for a Fields function of their own.
template <class T, auto... members>
struct FormOfParts {
    static constexpr const char* names[] = {"x", "y", "z", "w"};
    static Json Write(const T& value) {
        Json::Object object;
        int i = 0;
        (object.emplace_back(names[i++], Json(value.*members)), ...);
        return object;
    }
    static void Read(const Json& json, T& value) {
        json.As<Json::Object>();
        Reader<T> reader{value, json};
        int i = 0;
        (reader(names[i++], members), ...);
    }
};
template <>
struct Form<Vec2> : FormOfParts<Vec2, &Vec2::x, &Vec2::y> {};
template <>
struct Form<Vec3> : FormOfParts<Vec3, &Vec3::x, &Vec3::y, &Vec3::z> {};
template <>
struct Form<Vec4> : FormOfParts<Vec4, &Vec4::x, &Vec4::y, &Vec4::z, &Vec4::w> {};
template <>
struct Form<Quaternion> : FormOfParts<Quaternion, &Quaternion::x, &Quaternion::y, &Quaternion::z, &Quaternion::w> {};

// Colours stand in our files as designers write them: "#FFC93C", or "#FFC93C80" with opacity.
template <>
struct Form<Color> {
    static Json Write(const Color& color);
    static void Read(const Json& json, Color& color);
};

}  // namespace records

template <class T>
Json ToJson(const T& value) {
    return records::Form<T>::Write(value);
}

template <class T>
void FromJson(const Json& json, T& value) {
    if (!json.IsNull() || requires { records::Form<T>::KnowsNull; }) records::Form<T>::Read(json, value);
}

template <class T>
T FromOwnFile(std::string_view text, const std::string& file, bool isPart) {
    const Json json = FromText<Json>(text, file);
    const JsonReading reading(file);
    T value{};
    records::ReadPart(json, value, "");
    reading.Tell(json, isPart);
    return value;
}
