#include "engine/platform/JavaVm.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace engine::java::vm {

namespace {

JavaVM* machine = nullptr;
jobject loader = nullptr;  // the app's
jmethodID loadClass = nullptr;

// An exception of the Java side ends here. Its own words, or "" if there was none.
std::string takeException(JNIEnv* env) {
    jthrowable exception = env->ExceptionOccurred();
    if (!exception) return "";
    env->ExceptionClear();
    jclass kind = env->GetObjectClass(exception);
    jmethodID toString = env->GetMethodID(kind, "toString", "()Ljava/lang/String;");
    auto* words = static_cast<jstring>(env->CallObjectMethod(exception, toString));
    const bool isMute = env->ExceptionCheck();
    env->ExceptionClear();
    const std::string text = isMute ? "" : toText(env, words);
    env->DeleteLocalRef(words);
    env->DeleteLocalRef(kind);
    env->DeleteLocalRef(exception);
    return text.empty() ? "an exception without words" : text;
}

// The call counts as unanswered.
bool threw(JNIEnv* env, const std::string& what) {
    const std::string words = takeException(env);
    if (!words.empty()) log::warning("Java threw in %s: %s", what.c_str(), words.c_str());
    return !words.empty();
}

// Threads that Java did not start find only the system's classes by themselves.
jclass find(JNIEnv* env, const std::string& name) {
    if (!loader) return env->FindClass(name.c_str());
    std::string dotted = name;
    std::replace(dotted.begin(), dotted.end(), '/', '.');
    jstring wanted = toJava(env, dotted);
    if (!wanted) return nullptr;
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

Result callInFrame(JNIEnv* env, const std::string& className, const std::string& method,
                   const std::string& signature, const std::vector<Argument>& arguments) {
    const std::string what = className + "." + method + signature;
    jclass owner = find(env, className);
    // Nothing may be asked of Java while an exception waits.
    jmethodID found = owner && !env->ExceptionCheck()
                          ? env->GetStaticMethodID(owner, method.c_str(), signature.c_str())
                          : nullptr;
    if (const std::string words = takeException(env); !words.empty() || !found) {
        log::debug("The Java method %s is missing: %s", what.c_str(), words.c_str());
        return {};
    }
    std::vector<jvalue> values;
    for (const Argument& argument : arguments) {
        values.push_back(toValue(env, argument));
        if (threw(env, what)) return {};
    }
    Result result;
    switch (signature[signature.find(')') + 1]) {
        case 'Z':
            result = env->CallStaticBooleanMethodA(owner, found, values.data()) == JNI_TRUE;
            break;
        case 'I':
            result = static_cast<int>(env->CallStaticIntMethodA(owner, found, values.data()));
            break;
        case 'L': {
            jobject text = env->CallStaticObjectMethodA(owner, found, values.data());
            if (!env->ExceptionCheck()) result = toText(env, static_cast<jstring>(text));
            break;
        }
        default:
            env->CallStaticVoidMethodA(owner, found, values.data());
    }
    return threw(env, what) ? Result() : result;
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

// The phone's own headers want a `JNIEnv**` here, a desk's a `void**`.
struct EnvironmentPlace {
    JNIEnv** place;
    operator JNIEnv**() const { return place; }
    operator void**() const { return reinterpret_cast<void**>(place); }
};

Environment::Environment() {
    if (!machine) return;
    if (machine->GetEnv(reinterpret_cast<void**>(&env_), JNI_VERSION_1_6) == JNI_EDETACHED)
        attached_ = machine->AttachCurrentThread(EnvironmentPlace{&env_}, nullptr) == JNI_OK;
}

Environment::~Environment() {
    if (attached_) machine->DetachCurrentThread();
}

Result call(const std::string& className, const std::string& method, const std::string& signature,
            const std::vector<Argument>& arguments) {
    const Environment env;
    if (!env) return {};
    // All local references of this call go with the frame.
    if (env->PushLocalFrame(static_cast<jint>(arguments.size()) + 16) != JNI_OK) {
        env->ExceptionClear();
        return {};
    }
    const Result result = callInFrame(env.get(), className, method, signature, arguments);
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
        // Longer forms than needed, halves of pairs, and what is no character at all.
        static constexpr char32_t kLeast[] = {0, 0, 0x80, 0x800, 0x10000};
        isWhole = isWhole && code >= kLeast[length] && code <= 0x10ffff &&
                  (code < 0xd800 || code > 0xdfff);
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
        else if (code >= 0xd800 && code < 0xe000)
            code = 0xfffd;  // half a character, as texts cut short end in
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
