#pragma once

#include "data/BigInteger.h"
#include "engine/ui/Widgets.h"

// A strength that is shown. When it changes, the number flashes and the difference rises from it;
// the first one just stands there.
class PowerLabel {
public:
    enum class Tells { Changes, Records };  // records: only what is higher than ever before

    PowerLabel() = default;
    // Both are parts of a layout: the number, and the text that rises. 0: most of its height.
    PowerLabel(engine::Text* value, engine::Text* effect, Tells tells = Tells::Changes,
               float rise = 0);
    void show(const BigInteger& power);

private:
    void tell(const std::string& difference);

    engine::Text* value_ = nullptr;
    engine::Text* effect_ = nullptr;
    Tells tells_ = Tells::Changes;
    float rise_ = 0;
    BigInteger last_;
};
