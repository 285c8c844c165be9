#pragma once

#include <atomic>
#include <mutex>

namespace singletons {

void remember(void (*end)());
// Ends them all, the youngest first: the game can begin anew, as in a new process. The engine must
// stand still by then.
void deleteAll();

}  // namespace singletons

// One object for the whole process, made when first asked for, by any thread. It lasts until it is
// deleted, and is never freed at the end of the process, when others may still ask it. Who asks
// after `deleteInstance` begins anew.
//
// What others have to take part in stands in `onMade`: by then they find it.
template <class T>
class Singleton {
public:
    static T* getInstance() {
        T* const made = instance_.load(std::memory_order_acquire);
        return made ? made : make();
    }
    static void deleteInstance() {
        delete instance_.load();
        instance_ = nullptr;
    }
    Singleton(const Singleton&) = delete;
    Singleton& operator=(const Singleton&) = delete;

protected:
    Singleton() = default;
    ~Singleton() = default;
    void onMade() {}

private:
    static T* make() {
        const std::lock_guard guard(making_);
        if (T* const made = instance_) return made;
        T* const made = new T();
        instance_.store(made, std::memory_order_release);
        singletons::remember(deleteInstance);
        made->onMade();
        return made;
    }

    static inline std::atomic<T*> instance_ = nullptr;
    static inline std::recursive_mutex making_;  // `onMade` may ask for it
};
