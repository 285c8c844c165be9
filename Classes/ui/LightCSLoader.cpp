#include "ui/LightCSLoader.h"

#include "engine/layout/LayoutLoader.h"
#include "ui/BasicButton.h"

namespace Torvo {

LightCSLoader* LightCSLoader::getInstance() {
    static auto* loader = new LightCSLoader();
    return loader;
}

LightCSLoader::LightCSLoader() {
    const auto makeButton = [] { return BasicButton::create(); };
    engine::layout::replaceKind("button", makeButton);
    engine::layout::registerKind("BasicButton", makeButton);
}

engine::Node* LightCSLoader::createNode(const std::string& file) {
    return engine::layout::createNode(file);
}

}  // namespace Torvo
