#pragma once
#include <map>
#include <variant>

#include "engine/draw/shader.h"
#include "engine/draw/texture.h"
#include "engine/math/color.h"

// How a surface looks: a shader with the values of its properties. Whoever shares a
// material changes it for all; a copy (`std::make_shared<Material>(*shared)`) is one's own.
class Material {
public:
    explicit Material(std::shared_ptr<Shader> shader);
    // None when there is no such shader.
    static std::shared_ptr<Material> Of(std::string_view shaderName);
    // For plain pictures: what is drawn without a material.
    static const std::shared_ptr<Material>& Plain();
    // The same for those that are shown as they are.
    static const std::shared_ptr<Material>& Untinted();

    bool isOpaque = false;  // nothing shines through what is drawn with it, unless that has a tint which lets it
    bool isStill = false;   // it looks the same at any time, although its shader reads the time

    void SetFloat(ShaderProperty property, float value);
    void SetVector(ShaderProperty property, Vec4 value);
    void SetColor(ShaderProperty property, Color c) { SetVector(property, {c.r, c.g, c.b, c.a}); }
    void SetTexture(ShaderProperty property, std::shared_ptr<Texture> value);

    // 0, white or none where nothing was set.
    float GetFloat(ShaderProperty property) const;
    Vec4 GetVector(ShaderProperty property) const;
    Color GetColor(ShaderProperty property) const;
    std::shared_ptr<Texture> GetTexture(ShaderProperty property) const;
    bool Has(ShaderProperty property) const;
    // All that is set there; the rest stays.
    void TakeValuesOf(const Material& other);

    void SetKeyword(const std::string& keyword, bool isOn);
    // Its program begins anew, so that the driver finds what it built for it backstage.
    void Renew() const { shader->Renew(keywords); }

    // Makes the graphics processor draw with it from now on. The picture is the shader's
    // _MainTex. Values of `overrides` go before its own; what nobody has set is 0, and white
    // for a texture.
    void Apply(const float (&viewProjection)[16], float time, Texture* picture, const Material* overrides) const;
    // Another one whenever the same picture would look otherwise with it.
    Likeness LookAt(float time, const Material* overrides) const;

private:
    using Value = std::variant<float, Vec4, std::shared_ptr<Texture>>;
    template <class T>
    const T* Find(ShaderProperty property) const;
    void Set(ShaderProperty property, Value value);
    // With these at hand. White where nobody has set one.
    Texture& TextureFor(ShaderProperty property, Texture* picture, const Material* overrides) const;

    std::shared_ptr<Shader> shader;
    std::map<ShaderProperty, Value> values;
    std::set<std::string> keywords;
    Version version;
};
