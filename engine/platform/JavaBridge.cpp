#include "engine/platform/JavaBridge.h"

#include <map>
#include <mutex>

#include "engine/base/Log.h"
#include "engine/platform/JavaVm.h"

namespace engine::java {

namespace {

struct Classes {
    std::mutex lock;
    std::map<std::string, std::map<std::string, Method>> methods;  // by class, then "name(...)..."
    void* vm = nullptr;
};

Classes& classes() {
    static auto* shared = new Classes();
    return *shared;
}

std::string signatureOf(const std::vector<Argument>& arguments, const char* result) {
    static constexpr const char* kKinds[] = {"Z", "D", "Ljava/lang/String;"};
    std::string signature = "(";
    for (const Argument& argument : arguments) signature += kKinds[argument.index()];
    return signature + ")" + result;
}

template <class T>
T callFor(const std::string& className, const std::string& method, const char* kind,
          const std::vector<Argument>& arguments) {
    const Result result = call(className, method, signatureOf(arguments, kind), arguments);
    const T* value = std::get_if<T>(&result);
    return value ? *value : T();
}

}  // namespace

Result call(const std::string& className, const std::string& method, const std::string& signature,
            const std::vector<Argument>& arguments) {
    Method found;
    {
        std::lock_guard guard(classes().lock);
        const auto owner = classes().methods.find(className);
        if (owner != classes().methods.end()) {
            const auto place = owner->second.find(method + signature);
            if (place != owner->second.end()) found = place->second;
        }
    }
    if (found) return found(arguments);
    if (virtualMachine()) return vm::call(className, method, signature, arguments);
    log::debug("The Java method %s.%s%s is missing", className.c_str(), method.c_str(),
               signature.c_str());
    return {};
}

bool callBool(const std::string& className, const std::string& method,
              const std::vector<Argument>& arguments) {
    return callFor<bool>(className, method, "Z", arguments);
}
int callInt(const std::string& className, const std::string& method,
            const std::vector<Argument>& arguments) {
    return callFor<int>(className, method, "I", arguments);
}
std::string callText(const std::string& className, const std::string& method,
                     const std::vector<Argument>& arguments) {
    return callFor<std::string>(className, method, "Ljava/lang/String;", arguments);
}
void callVoid(const std::string& className, const std::string& method,
              const std::vector<Argument>& arguments) {
    call(className, method, signatureOf(arguments, "V"), arguments);
}

void provide(const std::string& className, const std::string& method, const std::string& signature,
             Method stand_in) {
    std::lock_guard guard(classes().lock);
    classes().methods[className][method + signature] = std::move(stand_in);
}

void withdraw(const std::string& className) {
    std::lock_guard guard(classes().lock);
    classes().methods.erase(className);
}

void setVirtualMachine(void* vm, const std::string& anyClass) {
    classes().vm = vm;
    vm::open(static_cast<JavaVM*>(vm), anyClass);
}
void* virtualMachine() {
    return classes().vm;
}

}  // namespace engine::java
