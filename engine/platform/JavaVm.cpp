#include "engine/platform/JavaVm.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace engine::java::vm {

namespace {

JavaVM* machine = nullptr;
jobject loader = nullptr;  // the app's
jmethodID loadClass = nullptr;

// An exception of the Java side ends there; the call counts as unanswered.
bool threw(JNIEnv* env, const std::string& what) {
    if (!env->ExceptionCheck()) return false;
    env->ExceptionClear();
    log::warning("Java threw an exception in %s", what.c_str());
    return true;
}

// Threads that Java did not start find only the system's classes by themselves.
jclass find(JNIEnv* env, const std::string& name) {
    if (!loader) return env->FindClass(name.c_str());
    std::string dotted = name;
    std::replace(dotted.begin(), dotted.end(), '/', '.');
    jstring wanted = toJava(env, dotted);
    return static_cast<jclass>(env->CallObjectMethod(loader, loadClass, wanted));
}

jvalue toValue(JNIEnv* env, const Argument& argument) {
    jvalue value{};
    if (const auto* flag = std::get_if<bool>(&argument))
        value.z = *flag;
    else if (const auto* number = std::get_if<double>(&argument))
        value.d = *number;
    else
        value.l = toJava(env, std::get<std::string>(argument));
    return value;
}

}  // namespace

void open(JavaVM* vm, const std::string& anyClass) {
    machine = vm;
    loader = nullptr;
    const Environment env;
    if (!env || anyClass.empty()) return;
    jclass known = env->FindClass(anyClass.c_str());
    if (threw(env.get(), "the search for " + anyClass) || !known) return;
    jclass classOfClasses = env->GetObjectClass(known);
    jmethodID getLoader =
        env->GetMethodID(classOfClasses, "getClassLoader", "()Ljava/lang/ClassLoader;");
    jobject found = env->CallObjectMethod(known, getLoader);
    if (threw(env.get(), "getClassLoader") || !found) return;
    loadClass = env->GetMethodID(env->FindClass("java/lang/ClassLoader"), "loadClass",
                                 "(Ljava/lang/String;)Ljava/lang/Class;");
    loader = env->NewGlobalRef(found);
}

Environment::Environment() {
    if (!machine) return;
    void* env = nullptr;
    if (machine->GetEnv(&env, JNI_VERSION_1_6) == JNI_EDETACHED)
        attached_ = machine->AttachCurrentThread(&env, nullptr) == JNI_OK;
    env_ = static_cast<JNIEnv*>(env);
}

Environment::~Environment() {
    if (attached_) machine->DetachCurrentThread();
}

Result call(const std::string& className, const std::string& method, const std::string& signature,
            const std::vector<Argument>& arguments) {
    const Environment env;
    // All local references of this call go with the frame.
    if (!env || env->PushLocalFrame(static_cast<jint>(arguments.size()) + 16) != JNI_OK) return {};
    const std::string what = className + "." + method + signature;
    Result result;
    jclass owner = find(env.get(), className);
    jmethodID found = nullptr;
    if (!threw(env.get(), "the search for " + className) && owner)
        found = env->GetStaticMethodID(owner, method.c_str(), signature.c_str());
    if (env->ExceptionCheck()) env->ExceptionClear();
    if (!found) {
        log::debug("The Java method %s is missing", what.c_str());
    } else {
        std::vector<jvalue> values;
        for (const Argument& argument : arguments) values.push_back(toValue(env.get(), argument));
        switch (signature[signature.find(')') + 1]) {
            case 'Z':
                result = env->CallStaticBooleanMethodA(owner, found, values.data()) == JNI_TRUE;
                break;
            case 'I':
                result = static_cast<int>(env->CallStaticIntMethodA(owner, found, values.data()));
                break;
            case 'L':
                result = toText(env.get(), static_cast<jstring>(env->CallStaticObjectMethodA(
                                               owner, found, values.data())));
                break;
            default:
                env->CallStaticVoidMethodA(owner, found, values.data());
        }
        if (threw(env.get(), what)) result = {};
    }
    env->PopLocalFrame(nullptr);
    return result;
}

jstring toJava(JNIEnv* env, const std::string& text) {
    std::u16string units;
    for (std::size_t i = 0; i < text.size();) {
        const auto byte = static_cast<unsigned char>(text[i]);
        const int length = byte < 0x80 ? 1 : byte < 0xe0 ? 2 : byte < 0xf0 ? 3 : 4;
        char32_t code = length == 1 ? byte : byte & (0xff >> (length + 1));
        bool isWhole = i + static_cast<std::size_t>(length) <= text.size() && byte < 0xf8 &&
                       (byte < 0x80 || byte >= 0xc0);
        for (int k = 1; isWhole && k < length; ++k) {
            const auto next = static_cast<unsigned char>(text[i + static_cast<std::size_t>(k)]);
            isWhole = (next & 0xc0) == 0x80;
            code = code << 6 | (next & 0x3f);
        }
        if (!isWhole) code = 0xfffd;
        if (code >= 0x10000) {
            units += static_cast<char16_t>(0xd7c0 + (code >> 10));
            units += static_cast<char16_t>(0xdc00 + (code & 0x3ff));
        } else {
            units += static_cast<char16_t>(code);
        }
        i += isWhole ? static_cast<std::size_t>(length) : 1;
    }
    return env->NewString(reinterpret_cast<const jchar*>(units.data()),
                          static_cast<jsize>(units.size()));
}

std::string toText(JNIEnv* env, jstring text) {
    if (!text) return "";
    const jsize length = env->GetStringLength(text);
    const jchar* units = env->GetStringChars(text, nullptr);
    if (!units) return "";
    std::string out;
    for (jsize i = 0; i < length; ++i) {
        char32_t code = units[i];
        if (code >= 0xd800 && code < 0xdc00 && i + 1 < length && units[i + 1] >= 0xdc00 &&
            units[i + 1] < 0xe000)
            code = 0x10000 + ((code - 0xd800) << 10) + (units[++i] - 0xdc00);
        if (code < 0x80) {
            out += static_cast<char>(code);
            continue;
        }
        const int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
        out += static_cast<char>((0xf0 << (3 - more) & 0xff) | code >> (6 * more));
        for (int k = more - 1; k >= 0; --k)
            out += static_cast<char>(0x80 | (code >> (6 * k) & 0x3f));
    }
    env->ReleaseStringChars(text, units);
    return out;
}

}  // namespace engine::java::vm
