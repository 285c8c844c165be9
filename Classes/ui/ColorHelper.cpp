/*
 * Gives a node one shared grey shader, loaded on first use and kept in a static reference, or
 * takes it off again by setting null; a null node is skipped.
 */
#include "ui/ColorHelper.h"

#include "engine/draw/Textures.h"

namespace Color {

engine::ShaderProgram* ColorHelper::getGrayScale() {
    static engine::Ref<engine::ShaderProgram> grey;
    if (!grey) grey = engine::ShaderProgram::load("shader/gray.vsh", "shader/gray.fsh");
    return grey;
}

void ColorHelper::setGrayScaleShaderProgram(engine::Node* node) {
    if (node) node->setShader(getGrayScale());
}

void ColorHelper::releaseShaderProgram(engine::Node* node) {
    if (node) node->setShader(nullptr);
}

}  // namespace Color
