/*
 * Checks the containers and the value classes: the order of keys, conversion between types, and
 * the answers for absent or unsuitable entries. The rule behind most checks is that a lookup that
 * finds nothing gives null, zero or an empty text instead of failing. Order is checked through one
 * text that lists the entries as keys() returns them.
 */
#include "engine/base/Dictionary.h"

#include <climits>

#include "engine/base/Array.h"
#include "engine/base/Values.h"

namespace engine {

namespace {

// Writes "key=value " for each entry, with a space after the last one too, so one comparison
// covers order, keys and values.
std::string joined(const Dictionary* dictionary) {
    std::string text;
    for (const std::string& key : dictionary->keys()) text += key + "=" + dictionary->stringForKey(key) + " ";
    return text;
}

}

TEST(Dictionary, IterationFollowsTheOrderOfInsertion) {
    auto* dictionary = Dictionary::create();
    dictionary->setString("1", "z");
    dictionary->setString("2", "a");
    // A number as key becomes text: 7 is listed as "7" among the others.
    dictionary->setObject(Integer::create(3), 7);
    EXPECT_EQ(joined(dictionary), "z=1 a=2 7=3 ");
    // Setting a key again counts as a new insertion, so "z" moves from the front to the end.
    dictionary->setString("4", "z");
    EXPECT_EQ(joined(dictionary), "a=2 7=3 z=4 ");
    // Storing null removes the entry. The copy made below must keep the order of what remains.
    dictionary->setObject(nullptr, "a");
    EXPECT_EQ(joined(Dictionary::createWithDictionary(dictionary)), "7=3 z=4 ");
    EXPECT_EQ(dictionary->count(), 2u);
}

TEST(Dictionary, OrderSurvivesManyInsertionsAndRemovals) {
    auto* dictionary = Dictionary::create();
    for (int i = 0; i < 1000; ++i) {
        dictionary->setInteger(i, std::to_string(i));
        // Keeps the latest ten entries: at i = 10 the key "0" goes, and at i = 999 the key "989",
        // which leaves 990 to 999.
        if (i >= 10) dictionary->removeObjectForKey(std::to_string(i - 10));
    }
    EXPECT_EQ(joined(dictionary), "990=990 991=991 992=992 993=993 994=994 995=995 996=996 997=997 998=998 999=999 ");
    // Looks up a key directly, since removals must leave both the order and the lookup by key
    // correct.
    EXPECT_EQ(dictionary->intForKey("995"), 995);
}

TEST(Dictionary, MissingKeysGiveEmptyValues) {
    auto* dictionary = Dictionary::create();
    // The value comes first and the key second, so this creates an entry under the key "empty".
    dictionary->setString("", "empty");
    EXPECT_TRUE(dictionary->has("empty"));
    EXPECT_FALSE(dictionary->has("missing"));
    EXPECT_EQ(dictionary->objectForKey("missing"), nullptr);
    EXPECT_EQ(dictionary->stringForKey("missing"), "");
    EXPECT_EQ(dictionary->intForKey("missing"), 0);
    EXPECT_FALSE(dictionary->boolForKey("missing"));
    // The entry exists but is a text, so asking for a dictionary gives null.
    EXPECT_EQ(dictionary->dictForKey("empty"), nullptr);
    EXPECT_EQ(dictionary->arrayForKey("missing"), nullptr);
}

TEST(Values, EveryKindOfValueConvertsToEveryType) {
    struct Case {
        Value* value;
        std::string text;
        std::int64_t whole;
        double real;
        bool flag;
    };
    // Texts are read up to the first character that does not fit. A whole number stops at the "e"
    // of "1e3" and gives 1, while a real number gives 1000. Whole numbers that are too large end
    // at INT64_MAX. A text counts as true unless it is empty, "0" or "false", so "abc" is true
    // although its number is 0.
    const Case cases[] = {
        {String::create("12abc"), "12abc", 12, 12, true},
        {String::create(" -7.5x"), " -7.5x", -7, -7.5, true},
        {String::create("1e3"), "1e3", 1, 1000, true},
        {String::create("abc"), "abc", 0, 0, true},
        {String::create("inf"), "inf", 0, 0, true},
        {String::create(""), "", 0, 0, false},
        {String::create("0"), "0", 0, 0, false},
        {String::create("false"), "false", 0, 0, false},
        {String::create("99999999999999999999"), "99999999999999999999", INT64_MAX, 1e20, true},
        {Integer::create(-5), "-5", -5, -5, true},
        {Integer::create(0), "0", 0, 0, false},
        {Real::create(2.75), "2.75", 2, 2.75, true},
        {Real::create(1404110400000.0), "1404110400000", 1404110400000, 1404110400000.0, true},
        {Real::create(1e300), Real::create(1e300)->stringValue(), INT64_MAX, 1e300, true},
        {Boolean::create(true), "1", 1, 1, true},
        {Boolean::create(false), "0", 0, 0, false},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(c.value->stringValue(), c.text);
        EXPECT_EQ(c.value->longValue(), c.whole) << c.text;
        EXPECT_DOUBLE_EQ(c.value->doubleValue(), c.real) << c.text;
        EXPECT_EQ(c.value->boolValue(), c.flag) << c.text;
    }
    // Two to the power of 40 does not fit an int, so it is limited to INT_MAX instead of losing
    // its upper bits.
    EXPECT_EQ(Integer::create(1LL << 40)->intValue(), INT_MAX);
    // Four letters, a space and 500 digits make 505 characters, so long results are not cut off.
    EXPECT_EQ(String::createWithFormat("%s %0500d", "long", 1)->length(), 505u);
}

TEST(Array, ArraysAcceptNullAndReturnNullPastTheirEnds) {
    auto* array = Array::create();
    Object* text = String::create("5");
    // Null takes up a place like any object, which is why the count below is 3.
    array->addObject(nullptr);
    array->addObject(text);
    // An index past the end appends, which gives null, "5", 1.
    array->insertObject(Integer::create(1), 99);
    EXPECT_EQ(array->count(), 3u);
    EXPECT_EQ(array->objectAtIndex(3), nullptr);
    EXPECT_EQ(array->objectAtIndex(-1), nullptr);
    // The text "5" is converted, so the sum is 5 + 1.
    EXPECT_EQ(array->intAt(1) + array->intAt(2), 6);
    EXPECT_EQ(array->stringAt(9), "");
    EXPECT_EQ(array->at<Dictionary>(1), nullptr);
    // The exchange gives 1, "5", null, and the reversal then null, "5", 1. The text stays at index
    // 1 and null is first again.
    array->exchangeObjectAtIndex(0, 2);
    array->reverseObjects();
    EXPECT_EQ(array->indexOfObject(text), 1);
    EXPECT_EQ(array->firstObject(), nullptr);
    // The array is its own source here. It must add the three objects it had at the start and not
    // chase its growing end.
    array->addObjectsFromArray(array);
    EXPECT_EQ(array->count(), 6u);
    // Removes one of the two places that hold the text, so the count falls from 6 to 5 and the
    // text is still contained. The index 40 below is ignored.
    array->removeObject(text);
    array->removeObjectAtIndex(40);
    EXPECT_EQ(array->count(), 5u);
    EXPECT_TRUE(array->containsObject(text));
}

}
