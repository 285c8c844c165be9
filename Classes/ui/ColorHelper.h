#pragma once

#include "engine/scene/Node.h"

namespace Color {

// The grey look of what is disabled or locked. It changes the given node only, not its children.
class ColorHelper {
public:
    static engine::ShaderProgram* getGrayScale();
    static void setGrayScaleShaderProgram(engine::Node* node);
    static void releaseShaderProgram(engine::Node* node);
};

}  // namespace Color
