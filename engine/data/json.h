#pragma once
#include <cstdint>
#include <map>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/known.h"

// What went wrong in a text of data, and where: "arenas.json: arenas[3].trophies: …".
class JsonError : public std::runtime_error {
public:
    explicit JsonError(std::string message, std::string path = "");
    // The same error, seen from one level further out: from a member's record, or a list.
    JsonError Within(std::string_view outer) const;
    JsonError Within(size_t index) const { return Within("[" + std::to_string(index) + "]"); }

private:
    std::string message, path;
};

// Any JSON document: for texts that are signed, hashed or looked into without a record for
// them. Members keep their order, and the same value always gives the same text.
class Json {
public:
    using Array = std::vector<Json>;
    using Object = std::vector<std::pair<std::string, Json>>;

    Json() = default;
    Json(std::nullptr_t) {}
    Json(bool value) : value(value) {}
    Json(int value) : value(int64_t(value)) {}
    Json(int64_t value) : value(value) {}
    Json(float value) : value(value) {}
    Json(double value) : value(value) {}
    Json(const char* value) : value(std::string(value)) {}
    Json(std::string value) : value(std::move(value)) {}
    Json(Array value) : value(std::move(value)) {}
    Json(Object value) : value(std::move(value)) {}

    // Throws on anything that is not one whole document.
    static Json Parse(std::string_view text);
    // Compact; letters of all languages stand as they are.
    std::string Text() const;

    template <class T>
    bool Is() const {
        return std::holds_alternative<T>(value);
    }
    bool IsNull() const { return Is<std::monostate>(); }
    bool IsNumber() const { return Is<int64_t>() || Is<float>() || Is<double>(); }
    // Throws when it is something else.
    template <class T>
    const T& As() const;
    template <class T>
    T& As() {
        return const_cast<T&>(std::as_const(*this).As<T>());
    }
    double Number() const;
    int64_t Whole() const;

    // None when this is no object or has no such member.
    const Json* Find(std::string_view member) const;
    // Adds the member at the end if there is none.
    Json& operator[](std::string_view member);

    friend bool operator==(const Json&, const Json&) = default;

private:
    std::variant<std::monostate, bool, int64_t, float, double, std::string, Array, Object> value;
};

// While one lives, this thread reads a file of our own. People write those, so a mistake costs no more than the value
// that it stands in, and a member that nobody asks for is a typing error.
class JsonReading {
public:
    explicit JsonReading(std::string file);
    ~JsonReading();
    JsonReading(const JsonReading&) = delete;

    static bool IsGoingOn();
    // Keeps the mistake to tell it later. False if no such file is read: then it is an error.
    static bool Forgives(const Json& value, const JsonError& mistake);
    // The value calls something that stands elsewhere: a list all that is in it. Empty texts and -1 call nothing.
    static void Note(const Json& value, const Known::Kind& called);
    // It is the name of such a thing: a list has them by their places, an object by its members' names.
    static void Note(const Json& value, const Known::New& begun);

    // Logs the mistakes, and where members stand that nobody asked for: "units[3].helth". What was taken as a whole,
    // such as a map, has none.
    void Tell(const Json& document, bool isPart = false) const;

private:
    friend Json;
    const std::string file;
    JsonReading* outer;
    std::vector<const Json*> asked;  // objects, each followed by the member that it gave, or none
    std::vector<std::pair<const Json*, JsonError>> mistakes;
    std::vector<std::pair<const Json*, Known::Kind>> calls;
    std::map<std::string_view, std::set<std::string>> begun;
};

template <class T>
const T& Json::As() const {
    if (const T* found = std::get_if<T>(&value)) return *found;
    const char* wanted = std::is_same_v<T, bool>          ? "true or false"
                         : std::is_same_v<T, std::string> ? "a text"
                         : std::is_same_v<T, Array>       ? "a list"
                         : std::is_same_v<T, Object>      ? "an object"
                                                          : "a number";
    throw JsonError(std::string("expected ") + wanted);
}
