#pragma once

#include <jni.h>

#include <string>
#include <vector>

#include "engine/device/Shell.h"

namespace engine::java {

/// From now on the shell's calls go to this machine.
void setVM(JavaVM* vm);
JavaVM* getVM();
/// The calling thread's environment, attached when need be; null without a machine.
JNIEnv* environment();

/// Between Java's UTF-16 and our UTF-8.
std::string toString(JNIEnv* env, jstring text);
jstring fromString(JNIEnv* env, const std::string& text);

/// Frees a local reference at the end of its scope.
class LocalRef {
public:
    LocalRef(JNIEnv* env, jobject object) : m_env(env), m_object(object) {}
    ~LocalRef() { if (m_object) m_env->DeleteLocalRef(m_object); }
    LocalRef(const LocalRef&) = delete;
    LocalRef& operator=(const LocalRef&) = delete;
    jobject get() const { return m_object; }

private:
    JNIEnv* m_env;
    jobject m_object;
};

}
