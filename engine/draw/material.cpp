#include "engine/draw/material.h"

#include <epoxy/gl.h>

#include "engine/draw/gpu.h"

std::shared_ptr<Material> Material::Of(std::string_view shaderName) {
    auto shader = Shader::Find(shaderName);
    return shader ? std::make_shared<Material>(shader) : nullptr;
}

namespace {

template <class T, class Values>
T Get(const Values& values, std::string_view property, T absent) {
    auto found = values.find(property);
    const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : absent;
}

}  // namespace

float Material::GetFloat(std::string_view property) const { return Get(values, property, 0.f); }
Vec4 Material::GetVector(std::string_view property) const { return Get(values, property, Vec4{}); }
Color Material::GetColor(std::string_view property) const {
    Vec4 v = Get(values, property, Vec4{1, 1, 1, 1});
    return {v.x, v.y, v.z, v.w};
}
std::shared_ptr<Texture> Material::GetTexture(std::string_view property) const {
    return Get(values, property, std::shared_ptr<Texture>());
}

void Material::TakeValuesOf(const Material& other) {
    for (const auto& [property, value] : other.values) values.insert_or_assign(property, value);
}

void Material::SetKeyword(const std::string& keyword, bool isOn) {
    if (isOn)
        keywords.insert(keyword);
    else
        keywords.erase(keyword);
}

void Material::Apply(const float (&viewProjection)[16], float time, const Texture& mainTexture) {
    if (!Gpu::IsThere()) return;
    Shader::Program& program = shader->With(keywords);
    glUseProgram(program.handle);
    glUniformMatrix4fv(program.PlaceOf("_ViewProjection"), 1, GL_FALSE, viewProjection);
    glUniform1f(program.PlaceOf("_Time"), time);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, mainTexture.Handle());
    int unit = 0;
    for (const auto& [name, value] : values) {
        int place = program.PlaceOf(name);
        if (place < 0) continue;
        if (auto* number = std::get_if<float>(&value)) {
            glUniform1f(place, *number);
        } else if (auto* vector = std::get_if<Vec4>(&value)) {
            glUniform4f(place, vector->x, vector->y, vector->z, vector->w);
        } else if (auto& texture = std::get<std::shared_ptr<Texture>>(value)) {
            glActiveTexture(GLenum(GL_TEXTURE0 + ++unit));
            glBindTexture(GL_TEXTURE_2D, texture->Handle());
            glUniform1i(place, unit);
        }
    }
    glActiveTexture(GL_TEXTURE0);
}
