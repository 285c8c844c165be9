#include "data/Singleton.h"

#include <vector>

namespace singletons {

namespace {

struct Made {
    std::mutex lock;
    std::vector<void (*)()> ends;
};

Made& made() {
    static auto* all = new Made();
    return *all;
}

}  // namespace

void remember(void (*end)()) {
    const std::lock_guard guard(made().lock);
    made().ends.push_back(end);
}

void deleteAll() {
    // What goes may ask for another one, which then goes too.
    for (;;) {
        void (*end)() = nullptr;
        {
            const std::lock_guard guard(made().lock);
            if (made().ends.empty()) return;
            end = made().ends.back();
            made().ends.pop_back();
        }
        end();
    }
}

}  // namespace singletons
