#pragma once
#include <compare>
#include <concepts>
#include <string>
#include <string_view>

// The name of a value that shaders read, such as "_Factor". Finding it takes a moment, so
// what is set every frame keeps it: `static const ShaderProperty factor("_Factor");`
class ShaderProperty {
public:
    template <class Name>
        requires std::convertible_to<Name, std::string_view>
    ShaderProperty(const Name& name) : id(IdOf(name)) {}

    const std::string& Name() const;

    friend auto operator<=>(ShaderProperty, ShaderProperty) = default;

private:
    static int IdOf(std::string_view name);

    int id;
};
