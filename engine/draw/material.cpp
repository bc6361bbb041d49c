#include "engine/draw/material.h"

#include <epoxy/gl.h>

#include "engine/draw/gpu.h"

Material::Material(std::shared_ptr<Shader> shader) : shader(std::move(shader)) {}

std::shared_ptr<Material> Material::Of(std::string_view shaderName) {
    auto shader = Shader::Find(shaderName);
    return shader ? std::make_shared<Material>(shader) : nullptr;
}

const std::shared_ptr<Material>& Material::Plain() {
    static const auto& plain = *new std::shared_ptr<Material>(Of("Sprite"));
    return plain;
}

const std::shared_ptr<Material>& Material::Untinted() {
    static const auto& untinted = *new std::shared_ptr<Material>([] {
        auto material = Of("Sprite");
        material->SetKeyword("UNTINTED", true);
        return material;
    }());
    return untinted;
}

void Material::SetFloat(ShaderProperty property, float value) { Set(property, value); }
void Material::SetVector(ShaderProperty property, Vec4 value) { Set(property, value); }
void Material::SetTexture(ShaderProperty property, std::shared_ptr<Texture> value) { Set(property, std::move(value)); }

void Material::Set(ShaderProperty property, Value value) {
    const auto [place, isNew] = values.try_emplace(property);
    if (!isNew && place->second == value) return;
    place->second = std::move(value);
    version.Change();
}

bool Material::Has(ShaderProperty property) const { return values.contains(property); }

void Material::TakeValuesOf(const Material& other) {
    for (const auto& [property, value] : other.values) Set(property, value);
}

template <class T>
const T* Material::Find(ShaderProperty property) const {
    auto found = values.find(property);
    return found == values.end() ? nullptr : std::get_if<T>(&found->second);
}

float Material::GetFloat(ShaderProperty property) const {
    const float* value = Find<float>(property);
    return value ? *value : 0;
}

Vec4 Material::GetVector(ShaderProperty property) const {
    const Vec4* value = Find<Vec4>(property);
    return value ? *value : Vec4{};
}

Color Material::GetColor(ShaderProperty property) const {
    const Vec4* value = Find<Vec4>(property);
    return value ? Color{value->x, value->y, value->z, value->w} : Color::White();
}

std::shared_ptr<Texture> Material::GetTexture(ShaderProperty property) const {
    auto* value = Find<std::shared_ptr<Texture>>(property);
    return value ? *value : nullptr;
}

void Material::SetKeyword(const std::string& keyword, bool isOn) {
    if (keywords.contains(keyword) == isOn) return;
    version.Change();
    if (isOn)
        keywords.insert(keyword);
    else
        keywords.erase(keyword);
}

Texture& Material::TextureFor(ShaderProperty property, Texture* picture, const Material* overrides) const {
    static const ShaderProperty mainTexture("_MainTex");
    const std::shared_ptr<Texture>* set = overrides ? overrides->Find<std::shared_ptr<Texture>>(property) : nullptr;
    if (!set) set = Find<std::shared_ptr<Texture>>(property);
    Texture* texture = picture && property == mainTexture ? picture : set ? set->get() : nullptr;
    return texture && texture->IsUsable() ? *texture : *Texture::White();
}

Likeness Material::LookAt(float time, const Material* overrides) const {
    Likeness look;
    look.Add(version.Number());
    if (overrides) look.Add(overrides->version.Number());
    const Shader::Program& program = shader->With(keywords);
    if (program.time >= 0 && !isStill) look.Add(&time, sizeof(time));
    for (const Shader::Program::Input& input : program.inputs)
        if (input.type == GL_SAMPLER_2D) look.Add(TextureFor(input.property, nullptr, overrides).CurrentVersion());
    return look;
}

void Material::Apply(const float (&viewProjection)[16], float time, Texture* picture, const Material* overrides) const {
    if (!Gpu::IsThere()) return;
    const Shader::Program& program = shader->With(keywords);
    glUseProgram(program.handle);
    glUniformMatrix4fv(program.viewProjection, 1, GL_FALSE, viewProjection);
    glUniform1f(program.time, time);

    auto find = [&]<class T>(ShaderProperty property, T absent) {
        const T* value = overrides ? overrides->Find<T>(property) : nullptr;
        if (!value) value = Find<T>(property);
        return value ? *value : absent;
    };
    int unit = 0;
    // Programs remember the values of the material before, so every input is set anew.
    for (const Shader::Program::Input& input : program.inputs) {
        if (input.type == GL_FLOAT) {
            glUniform1f(input.place, find(input.property, 0.f));
        } else if (input.type == GL_FLOAT_VEC4) {
            Vec4 v = find(input.property, Vec4{});
            glUniform4f(input.place, v.x, v.y, v.z, v.w);
        } else if (input.type == GL_SAMPLER_2D) {
            glActiveTexture(GLenum(GL_TEXTURE0 + unit));
            glBindTexture(GL_TEXTURE_2D, TextureFor(input.property, picture, overrides).Handle());
            glUniform1i(input.place, unit++);
        }
    }
    glActiveTexture(GL_TEXTURE0);
}
