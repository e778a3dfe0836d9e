#include "engine/device/Shell.h"

#include "engine/base/Values.h"

using namespace engine;

namespace {
struct ShellTest : testing::Test {
    void TearDown() override {
        Shell::clearFunctions();
        Shell::setWatcher(nullptr);
    }
};
}

TEST_F(ShellTest, MissingMethodsReturnEmptyValues) {
    // Starts with a value of its own, so that an overwritten result would show.
    ShellValue result = 5;
    EXPECT_FALSE(Shell::call("org/dro/VEK/ZD", "getVersionName", "()Ljava/lang/String;", {}, &result));
    EXPECT_FALSE(Shell::has("org/dro/VEK/ZD", "getVersionName", "()Ljava/lang/String;"));
    EXPECT_EQ(Shell::callString("a", "b", "()Ljava/lang/String;"), "");
    EXPECT_EQ(Shell::callInt("a", "b", "()I"), 0);
    EXPECT_FALSE(Shell::callBool("a", "b", "()Z"));
    EXPECT_EQ(Shell::create("a"), nullptr);
    EXPECT_EQ(std::get<int>(result), 5) << "a missing method must leave the result unchanged";
}

TEST_F(ShellTest, TestsCanReplaceAndObserveMethods) {
    std::vector<std::string> heard;
    Shell::setWatcher([&](const std::string& type, const std::string& method, const std::vector<ShellValue>& arguments) {
        heard.push_back(type + "." + method + "/" + std::to_string(arguments.size()));
    });
    Shell::setFunction("Device", "add", [](const std::vector<ShellValue>& a) { return std::get<int>(a[0]) + std::get<int>(a[1]); });
    EXPECT_EQ(Shell::callInt("Device", "add", "(II)I", {2, 3}), 5);
    EXPECT_EQ(Shell::callString("Device", "add", "(II)I", {2, 3}), "5") << "results convert to every type";
    // The watcher hears calls to unregistered methods too.
    Shell::callBool("Device", "unknown", "(I)Z", {1});
    EXPECT_EQ(heard, (std::vector<std::string>{"Device.add/2", "Device.add/2", "Device.unknown/1"}));
}

TEST_F(ShellTest, MethodsCanBeCalledOnObjects) {
    // Shell::create finds a constructor under its JNI name.
    Shell::setFunction("Friend", "<init>", [](const std::vector<ShellValue>&) { return Ref<Object>(String::create("")); });
    Shell::setFunction("Friend", "setUserid", [](const std::vector<ShellValue>& a) {
        // callOn passes the object itself as the first argument, so the given arguments start at
        // index 1.
        dynamic_cast<String*>(std::get<Ref<Object>>(a[0]).get())->setString(std::get<std::string>(a[1]));
        return ShellValue();
    });
    Ref<Object> person = Shell::create("Friend");
    EXPECT_TRUE(Shell::callOn(person, "Friend", "setUserid", "(Ljava/lang/String;)V", {std::string("77")}));
    EXPECT_EQ(dynamic_cast<String*>(person.get())->text(), "77");
    EXPECT_FALSE(Shell::callOn(nullptr, "Friend", "setUserid", "(Ljava/lang/String;)V", {std::string("77")}));
    person = nullptr;
    FramePool::shared().drain();
}
