#pragma once
#include <map>
#include <optional>
#include <variant>

#include "engine/draw/shader.h"
#include "engine/draw/texture.h"
#include "engine/math/color.h"

// How a surface looks: a shader with the values of its properties. Whoever shares a
// material changes it for all; a copy (`std::make_shared<Material>(*shared)`) is one's own.
class Material {
public:
    explicit Material(std::shared_ptr<Shader> shader) : shader(std::move(shader)) {}
    // None when there is no such shader.
    static std::shared_ptr<Material> Of(std::string_view shaderName);

    const std::shared_ptr<Shader>& GetShader() const { return shader; }

    void SetFloat(std::string_view property, float value) { Set(property, value); }
    void SetVector(std::string_view property, Vec4 value) { Set(property, value); }
    void SetColor(std::string_view property, Color c) { Set(property, Vec4{c.r, c.g, c.b, c.a}); }
    void SetTexture(std::string_view property, std::shared_ptr<Texture> value) { Set(property, std::move(value)); }

    // 0, white or none where nothing was set.
    float GetFloat(std::string_view property) const;
    Vec4 GetVector(std::string_view property) const;
    Color GetColor(std::string_view property) const;
    std::shared_ptr<Texture> GetTexture(std::string_view property) const;
    bool Has(std::string_view property) const { return values.contains(property); }

    void TakeValuesOf(const Material& other);

    void SetKeyword(const std::string& keyword, bool isOn);
    bool HasKeyword(const std::string& keyword) const { return keywords.contains(keyword); }

    // Makes the graphics processor draw with it from now on.
    void Apply(const float (&viewProjection)[16], float time, const Texture& mainTexture);

private:
    using Value = std::variant<float, Vec4, std::shared_ptr<Texture>>;
    void Set(std::string_view property, Value value) { values.insert_or_assign(std::string(property), std::move(value)); }

    std::shared_ptr<Shader> shader;
    std::map<std::string, Value, std::less<>> values;
    std::set<std::string> keywords;
};
