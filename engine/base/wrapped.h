#pragma once
#include <algorithm>
#include <iterator>
#include <stdexcept>

// The item of this number: behind the last one the list begins anew, and below 0 there is the first one. An empty list
// is an error.
template <class List>
auto& Wrapped(List& list, int index) {
    if (std::empty(list)) throw std::out_of_range("List is empty");
    return list[size_t(std::max(index, 0)) % std::size(list)];
}
