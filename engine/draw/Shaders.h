#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/draw/Pixels.h"

namespace engine {

// What every program is here: its two texts and the values set on it. The canvas builds it.
class ProgramSource final : public ShaderProgram {
public:
    enum class Kind { Standard, Grey, Own };
    struct Uniform {
        float values[4];
        int count;
        bool operator==(const Uniform&) const = default;
    };
    // Shared, so that what was drawn keeps the values that held then.
    using Uniforms = std::shared_ptr<const std::map<std::string, Uniform, std::less<>>>;

    bool init(Kind kind, std::string vertexText, std::string fragmentText);

    void setUniform(std::string_view name, float value) override;
    void setUniform(std::string_view name, Vec2 value) override;
    void setUniform(std::string_view name, Color4 value) override;

    Kind kind() const { return kind_; }
    const std::string& vertexText() const { return vertexText_; }
    const std::string& fragmentText() const { return fragmentText_; }
    const Uniforms& uniforms() const { return uniforms_; }

    std::unique_ptr<DeviceCopy> device;

private:
    void set(std::string_view name, const Uniform& value);

    Kind kind_ = Kind::Own;
    std::string vertexText_, fragmentText_;
    Uniforms uniforms_;
};

}  // namespace engine
