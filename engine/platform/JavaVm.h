#pragma once

#include <jni.h>

#include "engine/platform/JavaBridge.h"

// The bridge's calls to a real Java VM, from any thread.
namespace engine::java::vm {

void open(JavaVM* vm, const std::string& anyClass);
Result call(const std::string& className, const std::string& method, const std::string& signature,
            const std::vector<Argument>& arguments);

// The environment of the thread it is made on, which it attaches as long as it lives if Java does
// not know the thread. Null without a VM.
class Environment {
public:
    Environment();
    ~Environment();
    Environment(const Environment&) = delete;
    JNIEnv* operator->() const { return env_; }
    JNIEnv* get() const { return env_; }
    explicit operator bool() const { return env_ != nullptr; }

private:
    JNIEnv* env_ = nullptr;
    bool attached_ = false;
};

// Text both ways: Java's own form of UTF-8 is another one.
jstring toJava(JNIEnv* env, const std::string& text);  // a local reference
std::string toText(JNIEnv* env, jstring text);         // "" for null

}  // namespace engine::java::vm
