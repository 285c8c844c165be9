#pragma once

#ifdef ORRIN_SANITIZED
#include <sanitizer/lsan_interface.h>
#endif

namespace engine {

// Graphics drivers keep memory of their own to the end: what they take while one of these lives is
// no leak of ours.
struct [[maybe_unused]] WithoutLeakCheck {
#ifdef ORRIN_SANITIZED
    WithoutLeakCheck() {
        __lsan_disable();
    }
    ~WithoutLeakCheck() {
        __lsan_enable();
    }
    WithoutLeakCheck(const WithoutLeakCheck&) = delete;
    WithoutLeakCheck& operator=(const WithoutLeakCheck&) = delete;
#endif
};

}  // namespace engine
