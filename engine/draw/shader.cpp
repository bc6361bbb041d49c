#include "engine/draw/shader.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <vector>

#include "engine/base/log.h"
#include "engine/data/paths.h"
#include "engine/draw/backstage.h"
#include "engine/draw/gpu.h"

namespace {

// What every shader may rely on.
constexpr const char* common = R"(
precision highp float;
#ifdef UNTINTED  // or a processor wouldn't simply copy it
precision highp sampler2D;
#endif
uniform mat4 _ViewProjection;
uniform float _Time;
uniform sampler2D _MainTex;
#ifdef VERTEX
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 color;
layout(location = 2) in vec4 uv0;
layout(location = 3) in vec4 uv1;
layout(location = 4) in vec4 uv2;
layout(location = 5) in vec4 uv3;
layout(location = 6) in vec3 normal;
layout(location = 7) in vec4 tangent;
#else
out vec4 result;
#endif
#line 1
)";

// What stands before a file that only says which colours a sprite has.
constexpr const char* spriteStage = R"(#ifdef VERTEX
out vec2 uv;
out vec4 tint;
void main() {
    uv = uv0.xy;
    tint = color;
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
in vec2 uv;
in vec4 tint;
#line 1
)";

std::string WithBothHalves(std::string source) {
    return source.find("#ifdef VERTEX") == std::string::npos ? spriteStage + source + "#endif\n" : source;
}

unsigned Compile(GLenum kind, const std::string& name, const std::string& switches, const std::string& source) {
    std::string whole = "#version 300 es\n" + switches + common + source;
    const char* text = whole.c_str();
    unsigned shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    int isFine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isFine);
    if (!isFine) {
        char report[2000];
        glGetShaderInfoLog(shader, sizeof(report), nullptr, report);
        Log::Error("Shader " + name + ": " + report);
    }
    return shader;
}

unsigned Link(const std::string& name, const std::string& switches, const std::string& source) {
    unsigned program = glCreateProgram();
    unsigned halves[] = {Compile(GL_VERTEX_SHADER, name, "#define VERTEX\n" + switches, source),
                         Compile(GL_FRAGMENT_SHADER, name, switches, source)};
    for (unsigned half : halves) glAttachShader(program, half);
    glLinkProgram(program);
    for (unsigned half : halves) glDeleteShader(half);
    int isFine = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isFine);
    if (!isFine) Log::Error("Shader " + name + " does not link");
    return program;
}

// Each element of an array is an input of its own: "_Drops[3]".
std::vector<Shader::Program::Input> InputsOf(unsigned program) {
    std::vector<Shader::Program::Input> inputs;
    int count = 0;
    glGetProgramiv(program, GL_ACTIVE_UNIFORMS, &count);
    for (int i = 0; i < count; ++i) {
        char text[200];
        int size = 0;
        GLenum type = 0;
        glGetActiveUniform(program, GLuint(i), sizeof(text), nullptr, &size, &type, text);
        std::string name = text;
        if (name == "_ViewProjection" || name == "_Time") continue;
        std::string array = name.substr(0, name.find('['));
        for (int element = 0; element < size; ++element) {
            if (size > 1) name = array + "[" + std::to_string(element) + "]";
            inputs.push_back({name, glGetUniformLocation(program, name.c_str()), type});
        }
    }
    return inputs;
}

}  // namespace

std::shared_ptr<Shader> Shader::Find(std::string_view name) {
    // Kept while the process lives: there are few, and making them is slow.
    static auto& known = *new std::map<std::string, std::shared_ptr<Shader>, std::less<>>;
    if (auto found = known.find(name); found != known.end()) return found->second;
    std::string file(name);
    std::transform(file.begin(), file.end(), file.begin(), [](unsigned char c) { return std::tolower(c); });
    auto source = ReadFile(Paths::Content() / "shaders" / (file + ".glsl"));
    std::shared_ptr<Shader> shader;
    if (source) {
        shader = std::make_shared<Shader>();
        shader->name = name;
        shader->source = WithBothHalves(std::move(*source));
    }
    return known.emplace(std::string(name), shader).first->second;
}

const Shader::Program& Shader::With(const std::set<std::string>& keywords) {
    static thread_local Program rehearsed;
    if (Backstage::IsHere()) Drop(rehearsed);
    Program& program = Backstage::IsHere() ? rehearsed : programs[keywords];
    if (program.session != Gpu::Session() && Gpu::IsThere()) {
        std::string switches;
        for (const std::string& keyword : keywords) switches += "#define " + keyword + "\n";
        unsigned handle = Link(name, switches, source);
        program = {handle, Gpu::Session(), InputsOf(handle), glGetUniformLocation(handle, "_ViewProjection"),
                   glGetUniformLocation(handle, "_Time")};
    }
    return program;
}

void Shader::Drop(Program& program) {
    if (program.handle && Gpu::IsThere() && program.session == Gpu::Session()) glDeleteProgram(program.handle);
    program = {};
}
