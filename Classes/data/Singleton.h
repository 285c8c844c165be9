#pragma once

// One object for the whole process, made when first asked for.
template <class T>
class Singleton {
public:
    static T* getInstance() {
        static T instance;
        return &instance;
    }
    Singleton(const Singleton&) = delete;
    Singleton& operator=(const Singleton&) = delete;

protected:
    Singleton() = default;
    ~Singleton() = default;
};
