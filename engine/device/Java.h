#pragma once

#include <jni.h>

#include <functional>
#include <string>
#include <vector>

#include "engine/device/Shell.h"

namespace engine::java {

/// Sets the JVM that contains the shell; null for none. Must be called on a thread of the shell: native threads need that thread's class
/// loader to find the shell's classes.
void setVM(JavaVM* vm);
JavaVM* getVM();
/// Returns the JNI environment of the calling thread, which is attached if necessary; null without a JVM.
JNIEnv* environment();

/// `call`, `has` and `create` implement the functions of `Shell` on devices with a JVM. `object` is null for a static method.
bool call(Object* object, const std::string& className, const std::string& method, const std::string& signature,
          const std::vector<ShellValue>& arguments, ShellValue* result);
bool has(const std::string& className, const std::string& method, const std::string& signature);
Ref<Object> create(const std::string& className, const std::string& signature, const std::vector<ShellValue>& arguments);

/// `toString` converts Java's UTF-16 to UTF-8, and `fromString` converts UTF-8 to a Java string.
std::string toString(JNIEnv* env, jstring text);
jstring fromString(JNIEnv* env, const std::string& text);
/// Converts collections, maps, strings, numbers and Booleans to Array, Dictionary and Value objects. Any other object becomes a handle for
/// `Shell::callOn`.
Ref<Object> toObject(JNIEnv* env, jobject object);
/// Converts an object to a Java object, and returns a new local reference to it. This is the reverse of `toObject`.
jobject fromObject(JNIEnv* env, const Object* object);

/// Returns a function that reads packed files through the shell's asset manager, for `Files::setAssetReader`.
std::function<bool(const std::string& name, std::string* contents)> assetReader(Object* assetManager);

/// Owner of a local JNI reference, which it frees at the end of its scope.
class LocalRef {
public:
    LocalRef(JNIEnv* env, jobject object) : m_env(env), m_object(object) {}
    ~LocalRef() {
        if (m_object) m_env->DeleteLocalRef(m_object);
    }
    LocalRef(const LocalRef&) = delete;
    LocalRef& operator=(const LocalRef&) = delete;
    jobject get() const { return m_object; }

private:
    JNIEnv* m_env;
    jobject m_object;
};

}
