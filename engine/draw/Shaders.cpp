/*
 * Makes shader programs and keeps the values of their uniforms. A program here is its source texts
 * and a kind; nothing is compiled. The uniforms are in a shared map that is replaced at each
 * change and never altered, so whoever holds an earlier map keeps the values it had.
 */
#include "engine/draw/Shaders.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine {

ShaderProgram* ShaderProgram::load(std::string_view vertexFile, std::string_view fragmentFile) {
    std::string vertexText = files::readText(vertexFile);
    std::string fragmentText = files::readText(fragmentFile);
    // An empty file counts as missing. If both are, the log names the vertex file.
    if (vertexText.empty() || fragmentText.empty()) {
        log::error("The shader %s is missing",
                   std::string(vertexText.empty() ? vertexFile : fragmentFile).c_str());
        return nullptr;
    }
    return create<ProgramSource>(ProgramSource::Kind::Own, std::move(vertexText),
                                 std::move(fragmentText));
}

// Made at the first call and shared from then on, so a uniform set on it holds for all its users.
// The kind stands in for the texts.
ShaderProgram* ShaderProgram::standard() {
    static Ref<ProgramSource> program(create<ProgramSource>(ProgramSource::Kind::Standard, "", ""));
    return program;
}

ShaderProgram* ShaderProgram::grey() {
    static Ref<ProgramSource> program(create<ProgramSource>(ProgramSource::Kind::Grey, "", ""));
    return program;
}

bool ProgramSource::init(Kind kind, std::string vertexText, std::string fragmentText) {
    kind_ = kind;
    vertexText_ = std::move(vertexText);
    fragmentText_ = std::move(fragmentText);
    return true;
}

void ProgramSource::setUniform(std::string_view name, float value) {
    set(name, {{value}, 1});
}

void ProgramSource::setUniform(std::string_view name, Vec2 value) {
    set(name, {{value.x, value.y}, 2});
}

// Channels go from 0..255 to 0..1: 51 becomes 0.2. The number at the end says how many values
// count.
void ProgramSource::setUniform(std::string_view name, Color4 value) {
    set(name, {{value.r / 255.f, value.g / 255.f, value.b / 255.f, value.a / 255.f}, 4});
}

void ProgramSource::set(std::string_view name, const Uniform& value) {
    auto changed = std::make_shared<std::map<std::string, Uniform, std::less<>>>();
    if (uniforms_) {
        const auto present = uniforms_->find(name);
        // An equal value leaves the map itself in place and saves the copy.
        if (present != uniforms_->end() && present->second == value) return;
        *changed = *uniforms_;
    }
    changed->insert_or_assign(std::string(name), value);
    uniforms_ = std::move(changed);
}

}  // namespace engine
