/*
 * Checks that JSON text can be read leniently by type but strictly by syntax. Parsed items convert
 * to text and numbers with fallbacks, and whole trees convert to engine objects and back. Damaged
 * text gives an empty Json that can still be queried and logs a single error.
 */
#include "engine/device/Json.h"

#include "engine/base/Array.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Values.h"
#include "tests/support/ErrorLines.h"

using namespace engine;

TEST(Json, EveryKindConvertsToEveryType) {
    Json json = Json::parse(R"({"id": 42, "Name": "7 up", "rate": 2.5, "open": true, "none": null, "big": 1e300,
                               "list": [1, "two", {"three": 3}], "uid": 9007199254740991})");
    EXPECT_EQ(json.getString("id"), "42");
    // The number at the start of "7 up" is used and the rest is ignored.
    EXPECT_EQ(json.getInt("name"), 7) << "names match without regard to case";
    EXPECT_EQ(json.getString("rate"), "2.5");
    EXPECT_EQ(json.item("open").text(), "true");
    EXPECT_EQ(json.item("open").number(), 1);
    // A null value counts as missing, so the fallback is returned.
    EXPECT_EQ(json.getString("none", "otherwise"), "otherwise");
    // Numbers beyond the range of the integer type are clamped to its limit.
    EXPECT_EQ(json.getInt("big"), std::numeric_limits<std::int64_t>::max());
    EXPECT_EQ(json.item("list").item(2).getInt("three"), 3);
    EXPECT_EQ(json.item("list").text(), R"([1,"two",{"three":3}])");
    EXPECT_EQ(json.item("list").item(9).item("x").item(0).number(5), 5) << "calls on missing items can be chained";
    EXPECT_EQ(json.item("list").item(-1).text("none"), "none");
    EXPECT_EQ(json.getInt("uid"), 9007199254740991) << "account numbers keep all digits";
    EXPECT_EQ(json.getString("uid"), "9007199254740991");
}

TEST(Json, IterationFollowsTheOrderOfTheText) {
    const auto walk = [](const Json& json) {
        std::string seen;
        for (const Json& item : json) seen += item.name() + "=" + item.text() + " ";
        return seen;
    };
    // The names are not sorted: b comes first because the text has it first.
    EXPECT_EQ(walk(Json::parse(R"({"b": 1, "a": [2, 3]})")), "b=1 a=[2,3] ");
    EXPECT_EQ(walk(Json::parse(R"([4, "5"])")), "=4 =5 ");
    for (const char* none : {"{}", "7", ""}) EXPECT_EQ(walk(Json::parse(none)), "");
}

TEST(Json, DictionariesConvertBackToTheSameText) {
    const std::string text = R"({"b":[1,2.5,true,null,"\"\\\n\u0001é"],"a":{},"uid":-9007199254740991})";
    Object* object = Json::parse(text).toObject();
    auto* dictionary = dynamic_cast<Dictionary*>(object);
    ASSERT_TRUE(dictionary);
    // The null keeps its place in the array, which therefore has five items.
    EXPECT_EQ(dictionary->arrayForKey("b")->count(), 5u);
    EXPECT_EQ(Json::fromObject(dictionary), text);
    // No frames run in this test, so it empties the pool itself. The pointers above must not be
    // used afterwards.
    FramePool::shared().drain();
}

TEST(Json, DamagedTextIsEmptyAndLogsOneError) {
    ErrorLines errors;
    const std::string sound = R"({"list":[1,{"a":"\u00e9"}],"flag":true})";
    std::vector<std::string> texts = {"{\"a\":1} x",
                                      "{'a':1}",
                                      "nul",
                                      "\"\\ud800\"",
                                      std::string("{\"a\":1}\0{}", 10),
                                      std::string(501, '[') + std::string(501, ']'),
                                      std::string(1000000, '[')};
    // Each shorter beginning lacks at least the last brace and is damaged. Length 0 is left out
    // because empty text is no error.
    for (std::size_t length = 1; length < sound.size(); ++length) texts.push_back(sound.substr(0, length));
    for (auto& text : texts) {
        Json json = Json::parse(text);
        EXPECT_FALSE(json) << text.substr(0, 80);
        EXPECT_EQ(json.item("a").text("none"), "none");
        EXPECT_EQ(json.toObject(), nullptr);
        // Taking the lines also clears them, so each text is counted alone. The queries on the
        // empty Json must not log anything.
        EXPECT_EQ(errors.take().size(), 1u) << text.substr(0, 80);
    }
    // 500 nested arrays are the deepest accepted, while 501 were rejected above.
    EXPECT_TRUE(Json::parse(std::string(500, '[') + std::string(500, ']')));
    EXPECT_FALSE(Json::parse(" \n")) << "blank text is not an error";
    EXPECT_TRUE(errors.take().empty());
}
