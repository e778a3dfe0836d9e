/*
 * Checks what happens to values, objects and errors on the way between C++ and Java. Most tests
 * pass something to the Java class Probe through Shell and compare what comes back. A call tells
 * by its return value whether it worked and stores what Java returned in `result`, from which
 * get() takes the object. Several tests make another call after a failed one, because a leftover
 * Java exception would disturb it.
 */
#include <thread>

#include "engine/device/Java.h"
#include "tests/support/ErrorLines.h"

using namespace engine;

namespace {
// JNI notation for a method that takes one String and returns a String. It fits both `echo` and
// `fail`.
const char* const echoes = "(Ljava/lang/String;)Ljava/lang/String;";

struct ShellCallsTest : testing::Test {
    // No frame loop runs in these tests, so the pool of temporary objects is emptied here.
    void TearDown() override { FramePool::shared().drain(); }
    // Returns null if the value holds no object or an object of another class. The caller does not
    // own the returned object, which `value` keeps alive.
    template <class T>
    T* get(const ShellValue& value) {
        auto* object = std::get_if<Ref<Object>>(&value);
        return object ? dynamic_cast<T*>(object->get()) : nullptr;
    }
    ErrorLines errors;
    ShellValue result;
};
}

TEST_F(ShellCallsTest, TextsPassUnchanged) {
    // Covers an empty text, characters of two, three and four bytes, a zero byte inside the text
    // and a long text. JNI's own modified UTF-8 encodes zero bytes and four-byte characters
    // differently, so a plain JNI conversion would change them. The length 3 is needed because the
    // constructor would otherwise stop at the zero byte.
    for (const std::string& each : {std::string(), std::string("caf\xC3\xA9 \xE5\x9F\x8E \xF0\x9F\x90\xB4\xF0\x9F\x8F\xB0 end"),
                                    std::string("a\0b", 3), std::string(100000, 'x')})
        EXPECT_EQ(Shell::callString("Probe", "echo", echoes, {each}), each);
    EXPECT_TRUE(Shell::call("Probe", "echo", echoes, {ShellValue()}, &result));
    EXPECT_TRUE(std::holds_alternative<std::monostate>(result)) << "null comes back as null";
    // The text ends in the middle of a four-byte character. What becomes of the two stray bytes is
    // left open, so just the four characters before them are compared.
    EXPECT_EQ(Shell::callString("Probe", "echo", echoes, {std::string("cut \xF0\x9F")}).substr(0, 4), "cut ")
        << "invalid UTF-8 must not break the call";
}

TEST_F(ShellCallsTest, NumbersOfAllTypesPassUnchanged) {
    // The signature decides what a number becomes in Java: 65 is passed for C and arrives as the
    // character A. The value 2^40 = 1099511627776 does not fit into 32 bits, so it shows that a
    // long is not cut.
    EXPECT_EQ(Shell::callString("Probe", "kinds", "(ZBCSIJFD)Ljava/lang/String;",
                                {true, -5, 65, -300, -70000, std::int64_t(1) << 40, 0.5f, 0.25}),
              "true -5 A -300 -70000 1099511627776 0.5 0.25");
    EXPECT_TRUE(Shell::call("Probe", "large", "()J", {}, &result));
    EXPECT_EQ(std::get<std::int64_t>(result), std::int64_t(1) << 40);
    // callString() also accepts a method that returns a number and gives its text.
    EXPECT_EQ(Shell::callString("Probe", "half", "()D"), "0.5");
}

TEST_F(ShellCallsTest, ListsAndMapsBecomeArraysAndDictionaries) {
    auto* inner = Dictionary::create();
    inner->setInteger(std::int64_t(1) << 40, "uid");
    auto* array = Array::create();
    array->addObject(String::create("a"));
    // A null in the list must keep its place. If it were skipped, the later elements would move to
    // other positions.
    array->addObject(nullptr);
    array->addObject(Boolean::create(true));
    array->addObject(Real::create(0.5));
    array->addObject(inner);
    ASSERT_TRUE(Shell::call("Probe", "list", "(Ljava/util/ArrayList;)Ljava/util/List;", {Ref<Object>(array)}, &result));
    auto* all = get<Array>(result);
    ASSERT_TRUE(all);
    // Five elements go in and six come back, because Probe appends the number 5. This shows that
    // the list was really rebuilt from Java's answer.
    ASSERT_EQ(all->count(), 6u);
    EXPECT_EQ(all->stringAt(0), "a");
    EXPECT_EQ(all->objectAtIndex(1), nullptr);
    EXPECT_TRUE(all->at<Boolean>(2)->getValue());
    EXPECT_EQ(all->at<Real>(3)->getValue(), 0.5);
    EXPECT_EQ(all->dictAt(4)->longForKey("uid"), std::int64_t(1) << 40);
    EXPECT_EQ(all->intAt(5), 5);

    ASSERT_TRUE(Shell::call("Probe", "map", "(Ljava/util/Map;)Ljava/util/Map;", {Ref<Object>(inner)}, &result));
    // Probe returns the key with "!" appended, so the entry cannot come from the dictionary that
    // was passed in.
    EXPECT_EQ(get<Dictionary>(result)->longForKey("uid!"), std::int64_t(1) << 40);
}

TEST_F(ShellCallsTest, JavaObjectsCanBeKeptAndCalled) {
    Ref<Object> probe = Shell::create("Probe");
    ASSERT_TRUE(probe);
    EXPECT_TRUE(Shell::callOn(probe, "Probe", "setName", "(Ljava/lang/String;)V", {std::string("Anna")}));
    // `find` returns a type that has no counterpart in C++. The result is kept as a plain Object
    // and can be passed back to Java inside a list.
    ASSERT_TRUE(Shell::call("Probe", "find", "(Ljava/lang/String;)LProbe;", {std::string("Ben")}, &result));
    auto* array = Array::create();
    array->addObject(probe);
    array->addObject(get<Object>(result));
    EXPECT_EQ(Shell::callString("Probe", "names", "(Ljava/util/ArrayList;)Ljava/lang/String;", {Ref<Object>(array)}), "Anna;Ben;");
    // A String of the engine is an Object too, but has no Java object behind it, so the call has
    // to be refused.
    EXPECT_FALSE(Shell::callOn(String::create("no"), "Probe", "getName", "()Ljava/lang/String;")) << "not an object of the shell";
}

TEST_F(ShellCallsTest, MissingMethodsReturnFalseWithoutAnError) {
    EXPECT_TRUE(Shell::has("Probe", "echo", echoes));
    EXPECT_FALSE(Shell::has("Probe", "echo", "(I)I"));
    EXPECT_FALSE(Shell::has("Probe", "getName", "()Ljava/lang/String;")) << "not static";
    EXPECT_FALSE(Shell::call("Probe", "other", "()V"));
    EXPECT_FALSE(Shell::call("no/such/Type", "echo", echoes, {std::string()}));
    EXPECT_EQ(Shell::create("no/such/Type"), nullptr);
    // A failed lookup in JNI leaves an exception pending, and further calls are not allowed until
    // it is cleared. This call shows that the failed lookups above cleared theirs.
    EXPECT_EQ(Shell::callString("Probe", "echo", echoes, {std::string("next")}), "next") << "no Java exception may stay pending";
    EXPECT_TRUE(errors.take().empty());
    // A missing method is reported by the return value alone, but a wrong number of arguments also
    // writes one error line.
    EXPECT_FALSE(Shell::call("Probe", "echo", echoes)) << "too few arguments";
    EXPECT_EQ(errors.take().size(), 1u);
}

TEST_F(ShellCallsTest, JavaExceptionsOnlyEndTheCall) {
    // The known value shows that a failed call leaves the result untouched.
    result = 7;
    EXPECT_FALSE(Shell::call("Probe", "fail", echoes, {std::string("on purpose")}, &result));
    EXPECT_EQ(std::get<int>(result), 7);
    EXPECT_EQ(Shell::callString("Probe", "echo", echoes, {std::string("next")}), "next");
}

TEST_F(ShellCallsTest, CallsWorkInLongLoopsAndOnOtherThreads) {
    std::string last;
    // The JVM did not start this thread, so the thread must be attached before it can use JNI. It
    // also never returns to Java during the loop, so local references that are not released would
    // pile up over the 20000 calls. join() comes before `last` is read.
    std::thread([&] {
        for (int i = 0; i < 20000; ++i) last = Shell::callString("Probe", "echo", echoes, {std::to_string(i)});
    }).join();
    EXPECT_EQ(last, "19999");
    auto array = adopt(new Array);
    // The same for a single call with many elements: 2000 texts are converted in each of the 20
    // rounds, and Probe adds one element to the list it returns.
    for (int i = 0; i < 2000; ++i) array->addObject(adopt(new String(std::to_string(i))));
    for (int i = 0; i < 20; ++i)
        ASSERT_TRUE(Shell::call("Probe", "list", "(Ljava/util/ArrayList;)Ljava/util/List;", {Ref<Object>(array)}, &result));
    EXPECT_EQ(get<Array>(result)->count(), 2001u);
}
