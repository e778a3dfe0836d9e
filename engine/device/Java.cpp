/*
 * Connects the engine's objects with a Java virtual machine through JNI. `setVM` comes first: it
 * stores the JVM and a class loader, and `environment` then attaches each native thread on demand.
 * `call` and `create` look up the class and the method, convert the arguments to Java, invoke, and
 * convert the answer back; `toObject` and `fromObject` do the conversion and recurse into
 * collections. Java objects without a counterpart travel as a `Handle`. Lookups share a class
 * cache and the loader behind one mutex. After each Java call that can throw, the exception must
 * be cleared before most other JNI calls.
 */
#include "engine/device/Java.h"

#include <atomic>
#include <cstdlib>
#include <limits>
#include <map>
#include <mutex>

#include "engine/base/Array.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Utf8.h"
#include "engine/base/Values.h"
#include "engine/device/Log.h"

namespace engine::java {

namespace {
// Atomic, because threads read it without the mutex, also while they end or the process exits.
std::atomic<JavaVM*> s_vm{nullptr};
std::mutex s_mutex;
jobject s_loader = nullptr;
// Never destroyed, so that threads which still run during exit find a valid map.
auto& s_classes = *new std::map<std::string, jclass>;

/// Java object, kept alive by a global reference.
class Handle : public Object {
public:
    // A local reference is valid only on its thread and until its frame ends. The global one can
    // be kept and used on any thread.
    Handle(JNIEnv* env, jobject object) : m_object(env->NewGlobalRef(object)) {}
    ~Handle() override {
        // Without a JVM, there is nothing left to release, so the reference is just dropped.
        if (JNIEnv* env = environment()) env->DeleteGlobalRef(m_object);
    }
    jobject get() const { return m_object; }

private:
    jobject m_object;
};

/// Frees all local references that are created in its scope.
class Frame {
public:
    // The 16 is the capacity that the JVM guarantees, not a limit. If the frame cannot be opened,
    // it must not be popped either, since that would close the caller's frame.
    explicit Frame(JNIEnv* env) : m_env(env), m_open(env->PushLocalFrame(16) == 0) {}
    ~Frame() {
        if (m_open) m_env->PopLocalFrame(nullptr);
    }

private:
    JNIEnv* m_env;
    bool m_open;
};

/// Clears a pending Java exception, and logs its text if `where` is given. Returns false if there was no exception.
bool clearThrown(JNIEnv* env, const std::string& where = "") {
    jthrowable thrown = env->ExceptionOccurred();
    if (!thrown) return false;
    // Clear the exception before asking it for its text, because JNI forbids such calls while one
    // is pending.
    env->ExceptionClear();
    if (!where.empty()) {
        LocalRef type(env, env->GetObjectClass(thrown));
        jmethodID describe = env->GetMethodID(static_cast<jclass>(type.get()), "toString", "()Ljava/lang/String;");
        LocalRef text(env, env->CallObjectMethod(thrown, describe));
        bool described = !env->ExceptionCheck();
        // `toString` is Java code and may throw as well; its exception must not reach the caller.
        env->ExceptionClear();
        log::warning("%s threw %s", where.c_str(), described ? toString(env, static_cast<jstring>(text.get())).c_str() : "something");
    }
    env->DeleteLocalRef(thrown);
    return true;
}

// Loads a class through the stored class loader. On a thread attached from native code,
// `FindClass` sees only the system's classes, not those of the game. An exception stays pending,
// so the caller has to clear it.
jobject loadWithShell(JNIEnv* env, const std::string& name) {
    if (!s_loader) return nullptr;
    std::string dotted = name;
    // `loadClass` expects "java.lang.String" where JNI writes "java/lang/String".
    for (char& c : dotted)
        if (c == '/') c = '.';
    LocalRef loaderClass(env, env->GetObjectClass(s_loader)), text(env, fromString(env, dotted));
    jmethodID load = env->GetMethodID(static_cast<jclass>(loaderClass.get()), "loadClass", "(Ljava/lang/String;)Ljava/lang/Class;");
    return env->CallObjectMethod(s_loader, load, text.get());
}

/// Returns a class, which is cached until the JVM changes; null if the class does not exist.
jclass findClass(JNIEnv* env, const std::string& name) {
    std::lock_guard<std::mutex> lock(s_mutex);
    auto known = s_classes.find(name);
    if (known != s_classes.end()) return known->second;
    jobject found = loadWithShell(env, name);
    // `clearThrown` has to be evaluated first: a class unknown to the loader leaves an exception
    // pending, and `FindClass` must not run with it.
    if (clearThrown(env) || !found) found = env->FindClass(name.c_str());
    if (clearThrown(env) || !found) return nullptr;
    LocalRef local(env, found);
    // The cache needs a global reference, as the local one is freed on return. A failed lookup is
    // not stored, so the next call tries again.
    return s_classes[name] = static_cast<jclass>(env->NewGlobalRef(found));
}

jmethodID findMethod(JNIEnv* env, jclass type, bool isStatic, const std::string& name, const std::string& signature) {
    // Accepting null lets callers pass on the result of `findClass` unchecked.
    if (!type) return nullptr;
    jmethodID method =
        isStatic ? env->GetStaticMethodID(type, name.c_str(), signature.c_str()) : env->GetMethodID(type, name.c_str(), signature.c_str());
    return clearThrown(env) ? nullptr : method;
}

/// Splits a method signature: "(ILjava/lang/String;)V" → "I", "Ljava/lang/String;", and "V" last.
std::vector<std::string> splitSignature(const std::string& signature) {
    std::vector<std::string> types;
    // In "([ILjava/lang/String;)V", the parentheses are stepped over, the bracket is joined with
    // its "I" to "[I", the class name runs up to its semicolon, and "V" comes last. If the
    // semicolon is absent, the type ends with the string, so the loop cannot run past it.
    for (std::size_t i = 0; i < signature.size();) {
        std::size_t start = i;
        while (i < signature.size() && signature[i] == '[') ++i;
        i = i < signature.size() && signature[i] == 'L' ? std::min(signature.find(';', i), signature.size() - 1) + 1 : i + 1;
        if (signature[start] != '(' && signature[start] != ')') types.push_back(signature.substr(start, i - start));
    }
    return types;
}

// Converts one argument to the type in the signature. Local references created here belong to the
// caller's frame, which must stay open until the Java call is done.
jvalue toArgument(JNIEnv* env, const std::string& type, const ShellValue& given) {
    jvalue argument{};
    Ref<Object> object = Shell::box(given);
    // Null for an object that is no plain value, and for no object at all. Numbers then become 0,
    // flags false and strings null.
    auto* value = dynamic_cast<Value*>(object.get());
    std::int64_t number = value ? value->longValue() : 0;
    double real = value ? value->doubleValue() : 0;
    switch (type[0]) {
        case 'Z': argument.z = value && value->boolValue(); break;
        case 'B': argument.b = static_cast<jbyte>(number); break;
        case 'C': argument.c = static_cast<jchar>(number); break;
        case 'S': argument.s = static_cast<jshort>(number); break;
        case 'I': argument.i = value ? value->intValue() : 0; break;
        case 'J': argument.j = number; break;
        case 'F': argument.f = static_cast<jfloat>(real); break;
        case 'D': argument.d = real; break;
        default:
            if (type == "Ljava/lang/String;")
                argument.l = value ? fromString(env, value->stringValue()) : nullptr;
            else
                argument.l = fromObject(env, object);
    }
    return argument;
}

// Calls the method that fits the first letter of the return type. Without an object, the call is
// static and uses `type`. An exception stays pending for the caller, which knows the names to log.
ShellValue invoke(JNIEnv* env, jobject object, jclass type, jmethodID method, char kind, const jvalue* arguments) {
#define CALL(KIND) (object ? env->Call##KIND##MethodA(object, method, arguments) : env->CallStatic##KIND##MethodA(type, method, arguments))
    switch (kind) {
        case 'V': CALL(Void); return {};
        case 'Z': return CALL(Boolean) != 0;
        // Byte, char and short are widened, so scripts and callers see only one small integer
        // type.
        case 'B': return std::int32_t{CALL(Byte)};
        case 'C': return std::int32_t{CALL(Char)};
        case 'S': return std::int32_t{CALL(Short)};
        case 'I': return std::int32_t{CALL(Int)};
        case 'J': return std::int64_t{CALL(Long)};
        case 'F': return CALL(Float);
        case 'D': return CALL(Double);
        // "L" and "[" both end up here: class instances and arrays are references alike.
        default: break;
    }
    jobject answer = CALL(Object);
#undef CALL
    // Converting makes further JNI calls, which are not allowed while an exception is pending.
    if (env->ExceptionCheck() || !answer) return {};
    Ref<Object> converted = toObject(env, answer);
    // Text is returned as a plain string instead of a boxed object.
    if (auto* text = dynamic_cast<String*>(converted.get())) return text->text();
    return converted;
}

// JNI counts null as an instance of every class, so check for null before.
bool isA(JNIEnv* env, jobject object, const char* type) { return env->IsInstanceOf(object, findClass(env, type)); }

/// Returns the result of a Java call. If the call has thrown an exception, clears the exception and returns a default value.
template <class T>
T cleared(JNIEnv* env, T answer) {
    return clearThrown(env) ? T() : answer;
}

/// Calls a Java method that returns an object. Use this only for classes of Java and Android, because a missing method is not detected.
template <class... Arguments>
jobject callObject(JNIEnv* env, jobject object, const char* type, const char* method, const char* signature, Arguments... arguments) {
    return cleared(env, env->CallObjectMethod(object, env->GetMethodID(findClass(env, type), method, signature), arguments...));
}

Ref<Object> toArray(JNIEnv* env, jobject collection) {
    Ref<Array> array = adopt(new Array);
    LocalRef items(env, callObject(env, collection, "java/util/Collection", "toArray", "()[Ljava/lang/Object;"));
    if (!items.get()) return array;
    jsize count = env->GetArrayLength(static_cast<jobjectArray>(items.get()));
    for (jsize i = 0; i < count; ++i) {
        // Freed in each pass, so that a long collection does not fill the table of local
        // references.
        LocalRef item(env, env->GetObjectArrayElement(static_cast<jobjectArray>(items.get()), i));
        array->addObject(toObject(env, item.get()));
    }
    return array;
}

Ref<Object> toDictionary(JNIEnv* env, jobject map) {
    Ref<Dictionary> dictionary = adopt(new Dictionary);
    LocalRef keys(env, callObject(env, map, "java/util/Map", "keySet", "()Ljava/util/Set;"));
    LocalRef items(env, callObject(env, keys.get(), "java/util/Collection", "toArray", "()[Ljava/lang/Object;"));
    if (!items.get()) return dictionary;
    jsize count = env->GetArrayLength(static_cast<jobjectArray>(items.get()));
    for (jsize i = 0; i < count; ++i) {
        LocalRef key(env, env->GetObjectArrayElement(static_cast<jobjectArray>(items.get()), i));
        LocalRef value(env, callObject(env, map, "java/util/Map", "get", "(Ljava/lang/Object;)Ljava/lang/Object;", key.get()));
        Ref<Object> name = toObject(env, key.get());
        // Dictionary keys are text, so a number as key is stored under its string value. An entry
        // whose key is no plain value is left out.
        if (auto* text = dynamic_cast<Value*>(name.get())) dictionary->setObject(toObject(env, value.get()), text->stringValue());
    }
    return dictionary;
}

template <class... Arguments>
jobject make(JNIEnv* env, const char* type, const char* signature, Arguments... arguments) {
    jclass found = findClass(env, type);
    return cleared(env, env->NewObject(found, env->GetMethodID(found, "<init>", signature), arguments...));
}
}

void setVM(JavaVM* vm) {
    // Fetch the old environment before the JVM is replaced: the cached references can only be
    // deleted in the JVM that created them.
    JNIEnv* old = environment();
    std::lock_guard<std::mutex> lock(s_mutex);
    if (old) {
        for (auto& entry : s_classes) old->DeleteGlobalRef(entry.second);
        if (s_loader) old->DeleteGlobalRef(s_loader);
    }
    // References of one JVM mean nothing in another, so cache and loader are emptied even if the
    // old JVM is gone.
    s_classes.clear();
    s_loader = nullptr;
    s_vm = vm;
    JNIEnv* env = environment();
    if (!env) return;
    Frame frame(env);
    jclass thread = env->FindClass("java/lang/Thread");
    jmethodID currentThread = env->GetStaticMethodID(thread, "currentThread", "()Ljava/lang/Thread;");
    jobject current = cleared(env, env->CallStaticObjectMethod(thread, currentThread));
    jmethodID getLoader = env->GetMethodID(thread, "getContextClassLoader", "()Ljava/lang/ClassLoader;");
    // This is the loader of the calling thread. Call `setVM` on a thread whose context loader
    // knows the game's classes, or `findClass` will not find them.
    if (jobject loader = cleared(env, env->CallObjectMethod(current, getLoader))) s_loader = env->NewGlobalRef(loader);
}

JavaVM* getVM() { return s_vm; }

JNIEnv* environment() {
    JavaVM* vm = s_vm;
    if (!vm) return nullptr;
    void* env = nullptr;
    // Threads that Java started, or that are attached already, return here. They get no attachment
    // record, so this code never detaches them.
    if (vm->GetEnv(&env, JNI_VERSION_1_6) == JNI_OK) return static_cast<JNIEnv*>(env);
    // Detach the thread from the JVM before it ends, or the JVM would wait for it forever.
    struct Attachment {
        JavaVM* vm = nullptr;
        ~Attachment() {
            // Skipped if the JVM has been replaced or the process is exiting, since the stored
            // pointer must not be used then.
            if (vm && vm == s_vm) vm->DetachCurrentThread();
        }
    };
    // Its destructor runs when this thread ends, which is the moment to detach.
    thread_local Attachment attachment;
#ifdef __ANDROID__
    // Android's JNI header declares this parameter with another type than the desktop one.
    JNIEnv** target = reinterpret_cast<JNIEnv**>(&env);
#else
    void** target = &env;
#endif
    // Attach as a daemon thread: workers run until the process ends, and the JVM must not wait for them.
    if (vm->AttachCurrentThreadAsDaemon(target, nullptr) != JNI_OK) return nullptr;
    // Set only after success, so a thread that could not attach is not detached later.
    attachment.vm = vm;
    // Make no calls into the JVM while the process exits. Such a call would never return, and a thread that joins the calling thread would
    // hang as well.
    std::atexit([] { s_vm = nullptr; });
    return static_cast<JNIEnv*>(env);
}

// Calls a static method if `object` is null, otherwise a method of that object. Returns false if
// the class or method is unknown, the number of arguments is wrong, or Java throws; `result` is
// then left unchanged.
bool call(Object* object, const std::string& className, const std::string& method, const std::string& signature,
          const std::vector<ShellValue>& arguments, ShellValue* result) {
    JNIEnv* env = environment();
    auto* handle = dynamic_cast<Handle*>(object);
    // An object that is no Java handle is refused. Going on would treat the call as static.
    if (!env || (object && !handle)) return false;
    // Covers the converted arguments and the answer; all of their local references are freed on
    // every return below.
    Frame frame(env);
    jclass type = findClass(env, className);
    jmethodID found = findMethod(env, type, !object, method, signature);
    if (!found) return false;
    std::vector<std::string> types = splitSignature(signature);
    // The list ends with the return type, so "(I)V" has two types for one argument. The check also
    // keeps `types[i]` in range.
    if (types.size() != arguments.size() + 1) {
        log::error("%s.%s%s called with %zu arguments", className.c_str(), method.c_str(), signature.c_str(), arguments.size());
        return false;
    }
    std::vector<jvalue> values;
    for (std::size_t i = 0; i < arguments.size(); ++i) values.push_back(toArgument(env, types[i], arguments[i]));
    ShellValue answer = invoke(env, handle ? handle->get() : nullptr, type, found, types.back()[0], values.data());
    // Check before the answer is stored, because after an exception it is only a default value.
    if (clearThrown(env, className + "." + method)) return false;
    if (result) *result = std::move(answer);
    return true;
}

bool has(const std::string& className, const std::string& method, const std::string& signature) {
    JNIEnv* env = environment();
    // Looks for static methods only; a missing class gives null and so false.
    return env && findMethod(env, findClass(env, className), true, method, signature);
}

Ref<Object> create(const std::string& className, const std::string& signature, const std::vector<ShellValue>& arguments) {
    JNIEnv* env = environment();
    if (!env) return nullptr;
    Frame frame(env);
    jclass type = findClass(env, className);
    jmethodID constructor = findMethod(env, type, false, "<init>", signature);
    std::vector<std::string> types = splitSignature(signature);
    // A constructor's signature ends in "V", which accounts for the extra type here too.
    if (!constructor || types.size() != arguments.size() + 1) return nullptr;
    std::vector<jvalue> values;
    for (std::size_t i = 0; i < arguments.size(); ++i) values.push_back(toArgument(env, types[i], arguments[i]));
    jobject object = env->NewObjectA(type, constructor, values.data());
    if (clearThrown(env, className) || !object) return nullptr;
    // The handle takes its global reference before the frame closes and frees the local one.
    return adopt<Object>(new Handle(env, object));
}

std::string toString(JNIEnv* env, jstring text) {
    if (!text) return "";
    // Read as UTF-16, because JNI's own UTF functions use a modified UTF-8 that encodes characters
    // such as emoji differently.
    const jchar* characters = env->GetStringChars(text, nullptr);
    if (!characters) return "";
    static_assert(sizeof(jchar) == sizeof(char16_t));
    std::string converted =
        utf8::fromUtf16(reinterpret_cast<const char16_t*>(characters), static_cast<std::size_t>(env->GetStringLength(text)));
    env->ReleaseStringChars(text, characters);
    return converted;
}

jstring fromString(JNIEnv* env, const std::string& text) {
    std::u16string wide = utf8::toUtf16(text);
    // The length is passed along, so text with a zero character inside is not cut.
    return env->NewString(reinterpret_cast<const jchar*>(wide.data()), static_cast<jsize>(wide.size()));
}

// Converts a Java object, including the contents of collections and maps, to an engine object. The
// order of the checks matters, since a Java object can match several of these types. The caller
// keeps ownership of the reference it passes.
Ref<Object> toObject(JNIEnv* env, jobject object) {
    if (!object) return nullptr;
    if (isA(env, object, "java/lang/String")) return adopt<Object>(new String(toString(env, static_cast<jstring>(object))));
    if (isA(env, object, "java/util/Collection")) return toArray(env, object);
    if (isA(env, object, "java/util/Map")) return toDictionary(env, object);
    auto method = [&](const char* type, const char* name, const char* signature) {
        return env->GetMethodID(findClass(env, type), name, signature);
    };
    if (isA(env, object, "java/lang/Boolean"))
        return adopt<Object>(
            new Boolean(cleared(env, env->CallBooleanMethod(object, method("java/lang/Boolean", "booleanValue", "()Z"))) != 0));
    // Must come before the check for `Number`, of which both are subclasses: 2.5 would otherwise
    // go through `longValue` and become 2.
    if (isA(env, object, "java/lang/Double") || isA(env, object, "java/lang/Float"))
        return adopt<Object>(new Real(cleared(env, env->CallDoubleMethod(object, method("java/lang/Number", "doubleValue", "()D")))));
    if (isA(env, object, "java/lang/Number"))
        return adopt<Object>(new Integer(cleared(env, env->CallLongMethod(object, method("java/lang/Number", "longValue", "()J")))));
    return adopt<Object>(new Handle(env, object));
}

// Converts an engine object to a new local reference, which the caller's frame or a `LocalRef` has
// to free. Null, and types without a Java counterpart, give null.
jobject fromObject(JNIEnv* env, const Object* object) {
    // A new reference, so that the caller may free the result as in the other cases without
    // touching the handle's own.
    if (auto* handle = dynamic_cast<const Handle*>(object)) return env->NewLocalRef(handle->get());
    if (auto* text = dynamic_cast<const String*>(object)) return fromString(env, text->text());
    if (auto* flag = dynamic_cast<const Boolean*>(object)) return make(env, "java/lang/Boolean", "(Z)V", jboolean{flag->getValue()});
    if (auto* real = dynamic_cast<const Real*>(object)) return make(env, "java/lang/Double", "(D)V", jdouble{real->getValue()});
    if (auto* integer = dynamic_cast<const Integer*>(object)) {
        std::int64_t value = integer->getValue();
        // 5 survives the cast to 32 bits and becomes an `Integer`; 3000000000 does not and becomes
        // a `Long`.
        bool small = value == static_cast<jint>(value);
        return small ? make(env, "java/lang/Integer", "(I)V", static_cast<jint>(value)) : make(env, "java/lang/Long", "(J)V", jlong{value});
    }
    if (auto* array = dynamic_cast<const Array*>(object)) {
        jobject list = make(env, "java/util/ArrayList", "()V");
        jmethodID add = env->GetMethodID(findClass(env, "java/util/ArrayList"), "add", "(Ljava/lang/Object;)Z");
        for (auto& item : *array) {
            LocalRef converted(env, fromObject(env, item));
            cleared(env, env->CallBooleanMethod(list, add, converted.get()));
        }
        return list;
    }
    if (auto* dictionary = dynamic_cast<const Dictionary*>(object)) {
        // This map keeps the order in which the keys are put in.
        jobject map = make(env, "java/util/LinkedHashMap", "()V");
        for (auto& key : dictionary->keys()) {
            LocalRef name(env, fromString(env, key)), value(env, fromObject(env, dictionary->objectForKey(key)));
            // `put` returns the previous value, which is a local reference too. Holding it here
            // frees it in each pass.
            LocalRef old(env, callObject(env, map, "java/util/HashMap", "put", "(Ljava/lang/Object;Ljava/lang/Object;)Ljava/lang/Object;",
                                         name.get(), value.get()));
        }
        return map;
    }
    return nullptr;
}

// Returns a function in the form that `Files::setAssetReader` takes. It keeps the asset manager
// alive and works on any thread, because it fetches the environment with each call.
std::function<bool(const std::string&, std::string*)> assetReader(Object* assetManager) {
    return [manager = Ref<Object>(assetManager)](const std::string& name, std::string* contents) {
        JNIEnv* env = environment();
        if (!env) return false;
        Frame frame(env);
        jobject stream = callObject(env, fromObject(env, manager), "android/content/res/AssetManager", "open",
                                    "(Ljava/lang/String;)Ljava/io/InputStream;", fromString(env, name));
        // For a missing file, `open` throws; `callObject` has cleared that and returned null.
        if (!stream) return false;
        jclass type = findClass(env, "java/io/InputStream");
        jmethodID read = env->GetMethodID(type, "read", "([B)I"), close = env->GetMethodID(type, "close", "()V");
        jbyteArray block = env->NewByteArray(1 << 16);
        if (contents) contents->clear();
        jint count = 0;
        // `read` returns how many bytes it put into the block, which may be fewer than 65536, and
        // -1 at the end. The loop appends just that count. Without `contents`, nothing is read,
        // since opening the file has already proved that it exists.
        while (contents && (count = env->CallIntMethod(stream, read, block)) > 0 && !env->ExceptionCheck()) {
            std::size_t size = contents->size();
            contents->resize(size + static_cast<std::size_t>(count));
            env->GetByteArrayRegion(block, 0, count, reinterpret_cast<jbyte*>(&(*contents)[size]));
        }
        // Clear a read error before `close` is called; the stream is closed after a failure as
        // well.
        bool failed = clearThrown(env, "reading " + name);
        env->CallVoidMethod(stream, close);
        // `clearThrown` stands first so that an exception from `close` is cleared even if reading
        // has failed.
        return !clearThrown(env) && !failed;
    };
}

}
