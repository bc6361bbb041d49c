#pragma once
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Values under texts, in the order in which they came: written out and read again, such a
// map gives the same text.
template <class T>
class OrderedMap {
public:
    // None when there is nothing under this key.
    const T* Find(std::string_view key) const {
        auto place = places.find(key);
        return place == places.end() ? nullptr : &items[place->second].second;
    }
    T* Find(std::string_view key) { return const_cast<T*>(std::as_const(*this).Find(key)); }

    // Adds the key at the end if it is new.
    T& operator[](std::string_view key) {
        if (T* found = Find(key)) return *found;
        places.emplace(key, items.size());
        return items.emplace_back(key, T{}).second;
    }

    void Remove(std::string_view key) {
        auto found = places.find(key);
        if (found == places.end()) return;
        size_t removed = found->second;
        items.erase(items.begin() + std::ptrdiff_t(removed));
        places.erase(found);
        for (auto& [later, place] : places) place -= place > removed;
    }
    void Clear() { *this = {}; }

    size_t Size() const { return items.size(); }
    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }

    friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a.items == b.items; }

private:
    std::vector<std::pair<std::string, T>> items;
    std::map<std::string, size_t, std::less<>> places;
};
