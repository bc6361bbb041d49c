#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/shader_property.h"

// A program for the graphics processor, read from content/shaders by its name: "UI/Text" is
// ui/text.glsl. The file holds both halves, divided by `#ifdef VERTEX`, or just the colours of
// a sprite: then it is given `uv` and `tint`. Its keywords are switches that give it another form.
class Shader {
public:
    // None when there is no such shader.
    static std::shared_ptr<Shader> Find(std::string_view name);

    const std::string& Name() const { return name; }

    // One form of it, ready to run, with all the values it reads.
    struct Program {
        struct Input {
            ShaderProperty property;
            int place;
            unsigned type;
        };
        unsigned handle = 0;
        int session = 0;  // of the graphics processor
        std::vector<Input> inputs;
        int viewProjection = -1, time = -1;
    };
    // A program keeps the values it was last given, and drivers change it when they first draw with it: what they build
    // for it they only find again by how it was before. So each call from backstage gets a new one.
    const Program& With(const std::set<std::string>& keywords);
    // Whoever draws with that form next gets a new one, too.
    void Renew(const std::set<std::string>& keywords) { Drop(programs[keywords]); }

private:
    static void Drop(Program& program);

    std::string name, source;
    std::map<std::set<std::string>, Program> programs;
};
