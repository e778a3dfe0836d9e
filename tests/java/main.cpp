/*
 * Lets a Java program run the GoogleTest tests: it converts the Java arguments to C strings, gives
 * the game a temporary writable folder and returns the result of the run, or 1 if the folder
 * cannot be created.
 */
#include <gmock/gmock.h>

#include "engine/device/Files.h"
#include "engine/device/Java.h"

/// Runs all tests of this library on the JVM's main thread.
extern "C" JNIEXPORT jint JNICALL Java_Main_runTests(JNIEnv* env, jclass, jobjectArray arguments) {
    // The first entry takes the place of the program's name, which GoogleTest does not read as an
    // option.
    std::vector<std::string> texts{"java_tests"};
    for (jsize i = 0; i < env->GetArrayLength(arguments); ++i) {
        engine::java::LocalRef text(env, env->GetObjectArrayElement(arguments, i));
        texts.push_back(engine::java::toString(env, static_cast<jstring>(text.get())));
    }
    // The pointers refer to the strings in `texts`, which must not change from here on. The
    // closing null is not counted.
    std::vector<char*> pointers;
    for (auto& text : texts) pointers.push_back(text.data());
    int count = static_cast<int>(pointers.size());
    pointers.push_back(nullptr);

    std::string folder = testing::TempDir() + "walled-city-java-XXXXXX";
    // mkdtemp() replaces the six X in place, so `folder` then holds the real path.
    if (!mkdtemp(folder.data())) return 1;
    engine::Files::shared()->setWritablePath(folder);
    testing::InitGoogleMock(&count, pointers.data());
    int result = RUN_ALL_TESTS();
    engine::Files::shared()->removeDirectory(folder);
    return result;
}
