#include "engine/data/json.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>
#include <unordered_map>
#include <unordered_set>

#include "engine/base/log.h"
#include "engine/data/own_files.h"

JsonError::JsonError(std::string message, std::string path)
    : std::runtime_error(path.empty() ? message : path + ": " + message),
      message(std::move(message)),
      path(std::move(path)) {}

JsonError JsonError::Within(std::string_view outer) const {
    std::string whole(outer);
    if (!path.empty() && path[0] != '[') whole += '.';
    return JsonError(message, whole + path);
}

namespace {

constexpr size_t deepestNesting = 200;

thread_local JsonReading* reading = nullptr;

// Builds our own values while the library reads.
class Builder : public nlohmann::json_sax<nlohmann::json> {
public:
    bool null() override { return Put({}); }
    bool boolean(bool value) override { return Put(value); }
    bool number_integer(int64_t value) override { return Put(value); }
    bool number_unsigned(uint64_t value) override {
        return value > INT64_MAX ? Put(double(value)) : Put(int64_t(value));
    }
    bool number_float(double value, const std::string&) override { return Put(value); }
    bool string(std::string& value) override { return Put(std::move(value)); }
    bool binary(binary_t&) override { return false; }
    bool start_object(size_t) override { return Open(Json::Object()); }
    bool start_array(size_t) override { return Open(Json::Array()); }
    bool end_object() override { return Close(); }
    bool end_array() override { return Close(); }
    bool key(std::string& name) override {
        keys.back() = std::move(name);
        return true;
    }
    bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& problem) override {
        const std::string_view words = problem.what();  // "[json.exception…] parse error at line 3, column 4: …"
        throw JsonError("no JSON: " + std::string(words.substr(words.find(']') + 2)));
    }

    Json root;

private:
    bool Put(Json value) {
        Place(std::move(value));
        return true;
    }
    Json& Place(Json value) {
        if (open.empty()) return root = std::move(value);
        Json& outer = *open.back();
        if (outer.Is<Json::Array>()) return outer.As<Json::Array>().emplace_back(std::move(value));
        return outer.As<Json::Object>().emplace_back(std::move(keys.back()), std::move(value)).second;
    }
    bool Open(Json value) {
        if (open.size() >= deepestNesting) throw JsonError("nested too deeply");
        open.push_back(&Place(std::move(value)));
        keys.emplace_back();
        return true;
    }
    bool Close() {
        open.pop_back();
        keys.pop_back();
        return true;
    }

    std::vector<Json*> open;  // an open value's place is fixed until it is closed
    std::vector<std::string> keys;
};

// Bytes that are no letters, as a name cut off in the middle has them, become the sign for
// an unknown letter: nobody could read the whole document again otherwise. On ARM a plain char has no sign.
void WriteText(std::string& out, const std::string& text) {
    bool isPlain = std::ranges::all_of(text, [](signed char c) { return c >= ' ' && c != '"' && c != '\\'; });
    if (isPlain)
        out.append("\"").append(text) += '"';
    else
        out += nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

// The shortest digits that give the value again; a whole one keeps its ".0". Only the very
// large and the very small have an exponent.
template <class Real>
void WriteReal(std::string& out, Real value) {
    if (!std::isfinite(value)) throw JsonError("a number without a value can't be written");
    char digits[40];
    Real size = std::abs(value);
    bool isPlain = size == 0 || (size >= Real(1e-5) && size < Real(1e15));
    auto format = isPlain ? std::chars_format::fixed : std::chars_format::scientific;
    auto end = std::to_chars(digits, digits + sizeof(digits), value, format).ptr;
    std::string_view text(digits, size_t(end - digits));
    out += text;
    if (text.find_first_of(".e") == std::string_view::npos) out += ".0";
}

void Write(std::string& out, const Json& json) {
    if (json.IsNull()) {
        out += "null";
    } else if (json.Is<bool>()) {
        out += json.As<bool>() ? "true" : "false";
    } else if (json.Is<int64_t>()) {
        out += std::to_string(json.As<int64_t>());
    } else if (json.Is<float>()) {
        WriteReal(out, json.As<float>());
    } else if (json.Is<double>()) {
        WriteReal(out, json.As<double>());
    } else if (json.Is<std::string>()) {
        WriteText(out, json.As<std::string>());
    } else if (json.Is<Json::Array>()) {
        const char* before = "[";
        for (const Json& item : json.As<Json::Array>()) {
            out += std::exchange(before, ",");
            Write(out, item);
        }
        out += json.As<Json::Array>().empty() ? "[]" : "]";
    } else {
        const char* before = "{";
        for (const auto& [name, member] : json.As<Json::Object>()) {
            out += std::exchange(before, ",");
            WriteText(out, name);
            out += ':';
            Write(out, member);
        }
        out += json.As<Json::Object>().empty() ? "{}" : "}";
    }
}

// By which something is called, or none.
std::string NameIn(const Json& value) {
    if (value.Is<std::string>()) return value.As<std::string>();
    return value.Is<int64_t>() ? std::to_string(value.As<int64_t>()) : "";
}

}  // namespace

Json Json::Parse(std::string_view text) {
    Builder builder;
    nlohmann::json::sax_parse(text.begin(), text.end(), &builder);
    return std::move(builder.root);
}

std::string Json::Text() const {
    std::string out;
    Write(out, *this);
    return out;
}

double Json::Number() const {
    if (Is<int64_t>()) return double(As<int64_t>());
    if (Is<float>()) return As<float>();
    return As<double>();
}

int64_t Json::Whole() const {
    if (Is<int64_t>()) return As<int64_t>();
    double number = Number();
    if (number != std::floor(number) || std::abs(number) > 9e15) throw JsonError("expected a whole number");
    return int64_t(number);
}

const Json* Json::Find(std::string_view member) const {
    if (!Is<Object>()) return nullptr;
    const Object& members = As<Object>();
    // Of two with the same name the last one holds.
    auto found = std::find_if(members.rbegin(), members.rend(), [&](const auto& m) { return m.first == member; });
    const Json* value = found == members.rend() ? nullptr : &found->second;
    if (reading) reading->asked.insert(reading->asked.end(), {this, value});
    return value;
}

Json& Json::operator[](std::string_view member) {
    if (IsNull()) value = Object();
    if (const Json* found = Find(member)) return const_cast<Json&>(*found);
    return As<Object>().emplace_back(std::string(member), Json()).second;
}

JsonReading::JsonReading(std::string file) : file(std::move(file)), outer(std::exchange(reading, this)) {}
JsonReading::~JsonReading() { reading = outer; }
bool JsonReading::IsGoingOn() { return reading; }

bool JsonReading::Forgives(const Json& value, const JsonError& mistake) {
    if (reading) reading->mistakes.emplace_back(&value, mistake);
    return reading;
}

void JsonReading::Note(const Json& value, const Known::Kind& called) {
    if (!reading) return;
    if (value.Is<Json::Array>()) {
        for (const Json& item : value.As<Json::Array>()) Note(item, called);
    } else if (value.Is<Json::Object>()) {
        for (const auto& [name, member] : value.As<Json::Object>()) Note(member, called);
    } else if (const std::string name = NameIn(value); !name.empty() && name != "-1") {
        reading->calls.emplace_back(&value, called);
    }
}

void JsonReading::Note(const Json& value, const Known::New& begun) {
    if (!reading) return;
    auto& names = reading->begun[begun.kind.missing];
    if (value.Is<Json::Array>()) {
        for (size_t i = 0; i < value.As<Json::Array>().size(); ++i) names.insert(std::to_string(i));
    } else if (value.Is<Json::Object>()) {
        for (const auto& [name, member] : value.As<Json::Object>()) names.insert(name);
    } else if (const std::string name = NameIn(value); !name.empty() && !names.insert(name).second) {
        Forgives(value, JsonError("another one is called " + name));
    }
}

void JsonReading::Tell(const Json& document, bool isPart) const {
    for (const auto& [kind, names] : begun)
        Known::Add({kind}, [names = names](const std::string& name) { return names.contains(name); });
    const std::unordered_map<const Json*, Known::Kind> called(calls.begin(), calls.end());
    std::unordered_set<const Json*> records, wanted;
    for (size_t i = 0; i < asked.size(); i += 2) {
        records.insert(asked[i]);
        wanted.insert(asked[i + 1]);
    }
    auto look = [&](auto& look, const Json& value, const std::string& place) -> void {
        for (const auto& [wrong, mistake] : mistakes)
            if (wrong == &value) Log::Error(file + ": " + (place.empty() ? mistake : mistake.Within(place)).what());
        if (const auto call = called.find(&value); call != called.end())
            Known::Expect(call->second, NameIn(value), file + ": " + place);
        if (value.Is<Json::Array>()) {
            const auto& items = value.As<Json::Array>();
            for (size_t i = 0; i < items.size(); ++i) look(look, items[i], place + "[" + std::to_string(i) + "]");
        } else if (value.Is<Json::Object>()) {
            for (const auto& [name, member] : value.As<Json::Object>()) {
                const std::string inner = place.empty() ? name : place + "." + name;
                if (!records.contains(&value) || wanted.contains(&member))
                    look(look, member, inner);
                else if (!isPart)
                    Log::Error(file + ": " + inner + ": nobody asks for this");
            }
        }
    };
    look(look, document, "");
    if (std::ranges::count(mistakes, &document, [](const auto& mistake) { return mistake.first; }))
        OwnFiles::onUnreadable();
}
