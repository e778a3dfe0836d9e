#pragma once

#include <jni.h>

#include <functional>
#include <string>
#include <vector>

#include "engine/device/Shell.h"

namespace engine::java {

/// From now on the shell's calls go to this machine; null ends that. Called on a thread of the shell's own, since
/// threads made here don't find the shell's classes by themselves.
void setVM(JavaVM* vm);
JavaVM* getVM();
/// The calling thread's environment, attached when need be; null without a machine.
JNIEnv* environment();

/// What `Shell` calls when there is a machine. `object` is null for static methods.
bool call(Object* object, const std::string& className, const std::string& method, const std::string& signature,
          const std::vector<ShellValue>& arguments, ShellValue* result);
bool has(const std::string& className, const std::string& method, const std::string& signature);
Ref<Object> create(const std::string& className, const std::string& signature, const std::vector<ShellValue>& arguments);

/// Between Java's UTF-16 and our UTF-8.
std::string toString(JNIEnv* env, jstring text);
jstring fromString(JNIEnv* env, const std::string& text);
/// Lists, maps, texts, numbers and flags become Array, Dictionary and values; anything else a handle for `Shell::callOn`.
Ref<Object> toObject(JNIEnv* env, jobject object);
/// A new local reference, or null.
jobject fromObject(JNIEnv* env, const Object* object);

/// Reads packed files through the shell's asset manager; for `Files::setAssetReader`.
std::function<bool(const std::string& name, std::string* contents)> assetReader(Object* assetManager);

/// Frees a local reference at the end of its scope.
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
