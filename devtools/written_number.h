#pragma once
#include <charconv>
#include <optional>

#include "engine/ui/input_field.h"

// What a developer has written into a field; none when it is no number, or when there is no such field.
template <class Number>
std::optional<Number> WrittenNumber(const Ref<InputField>& field) {
    if (!field) return {};
    const std::string& text = field->Text();
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}
