#pragma once
#include <type_traits>

#include "engine/data/record.h"

// What can still be read of a damaged value: the sound members of a record, the sound items of a
// list. Numbers and rows keep their places, so that a plan stays a plan with a hole in it.
namespace Salvage {

template <class T>
constexpr bool isList = false;
template <class Item>
constexpr bool isList<std::vector<Item>> = true;

template <class T>
void Read(const Json& json, T& value);

// False if nothing of it can be read; it is what it was then.
template <class T>
bool TryRead(const Json& json, T& value) {
    try {
        T read = value;
        Read(json, read);
        value = std::move(read);
        return true;
    } catch (const JsonError&) {
        return false;
    }
}

template <class Item>
void ReadList(const Json& json, std::vector<Item>& list) {
    list.clear();
    for (const Json& stored : json.As<Json::Array>()) {
        Item item{};
        bool isSound = true;
        if constexpr (isList<Item>) {
            TryRead(stored, item);
        } else {
            // Half an item is none: a quest without its goal would never end.
            try {
                FromJson(stored, item);
            } catch (const JsonError&) {
                isSound = std::is_arithmetic_v<Item>;
            }
        }
        if (isSound) list.push_back(std::move(item));
    }
}

template <class T>
struct Members {
    T& record;
    const Json& json;

    template <class Member, class Class>
    Members& operator()(const char* name, Member Class::*member, const auto&...) {
        if constexpr (!std::is_member_function_pointer_v<Member Class::*>)
            if (const Json* found = json.Find(name)) TryRead(*found, record.*member);
        return *this;
    }
};

template <class T>
void Read(const Json& json, T& value) {
    if constexpr (isList<T>) {
        ReadList(json, value);
    } else if constexpr (records::Record<T>) {
        json.As<Json::Object>();
        Members<T> members{value, json};
        T::Fields(members);
    } else {
        FromJson(json, value);
    }
}

}  // namespace Salvage
