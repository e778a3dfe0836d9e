#include <jni.h>

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/shell/FrameThread.h"
#include "Classes/engine.h"
#include "Classes/model/GlobalData.h"
#include "engine/device/Java.h"

// JNI functions with which the Android shell creates dictionaries and arrays of the game. The shell identifies each object by its address,
// and owns one reference to it. This reference ends when the shell adds the object to a container or passes it to `nativeOnResponse`.

using namespace game;
using java::toString;

namespace {
template <class T>
T* fromHandle(jlong handle) {
    return dynamic_cast<T*>(reinterpret_cast<Object*>(handle));
}

jlong toHandle(Object* object) { return reinterpret_cast<jlong>(object); }

void giveUp(jlong handle) {
    if (auto* object = fromHandle<Object>(handle)) object->release();
}
}

#define NET(TYPE, NAME) extern "C" JNIEXPORT TYPE JNICALL Java_org_dro_VEK_Net_##NAME

NET(jlong, nativeCCDictionary)(JNIEnv*, jclass) { return toHandle(new Dictionary); }
NET(jlong, nativeCCArray)(JNIEnv*, jclass) { return toHandle(new Array); }

NET(void, nativeAddStringToCCDictionary)(JNIEnv* env, jclass, jlong dictionary, jstring key, jstring value) {
    if (auto* target = fromHandle<Dictionary>(dictionary)) target->setString(toString(env, value), toString(env, key));
}

NET(void, nativeAddCCObjectToCCDictionary)(JNIEnv* env, jclass, jlong dictionary, jstring key, jlong object) {
    if (auto* target = fromHandle<Dictionary>(dictionary)) target->setObject(fromHandle<Object>(object), toString(env, key));
    giveUp(object);
}

NET(void, nativeAddStringToCCArray)(JNIEnv* env, jclass, jlong array, jstring value) {
    if (auto* target = fromHandle<Array>(array)) target->addObject(adopt(new String(toString(env, value))));
}

NET(void, nativeAddCCObjectToCCArray)(JNIEnv*, jclass, jlong array, jlong object) {
    if (auto* target = fromHandle<Array>(array)) target->addObject(fromHandle<Object>(object));
    giveUp(object);
}

NET(void, nativeOnResponse)(JNIEnv*, jclass, jlong object) { giveUp(object); }
NET(void, nativeConnectMode)(JNIEnv* env, jclass, jstring mode) {
    game::frameThread::run([mode = toString(env, mode)] { data()->connectMode = mode; });
}

extern "C" JNIEXPORT jint JNICALL Java_org_dro_VEK_Jni_nativeGetAppId(JNIEnv*, jclass) { return 0; }
