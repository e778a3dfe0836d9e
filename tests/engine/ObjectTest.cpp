/*
 * Checks reference counting and the pool of temporary objects, then transforms and the handling of
 * UTF-8 text. The object tests count living records in s_alive, which is never reset, so each test
 * must leave it at 0 for the next one.
 */
#include "engine/base/Object.h"

#include <map>

#include "engine/base/Geometry.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {

int s_alive = 0;

struct Record : Object {
    explicit Record(int value = 0) : value(value) { ++s_alive; }
    // Copies must be counted here as well, since the destructor counts down for them too.
    Record(const Record& other) : Object(other), value(other.value) { ++s_alive; }
    Record& operator=(const Record&) = default;
    ~Record() override { --s_alive; }
    bool init(bool succeeds) { return succeeds; }
    int value;
};

}

TEST(Object, NewObjectsLiveInThePoolUntilTheFrameEnds) {
    Record* record = initialised(new Record, true);
    // A failed init destroys the object at once and yields null, so only the first record is left
    // alive.
    EXPECT_EQ(initialised(new Record, false), nullptr);
    EXPECT_EQ(s_alive, 1);
    EXPECT_EQ(record->retainCount(), 1);
    FramePool::shared().drain();
    EXPECT_EQ(s_alive, 0);
}

TEST(Object, CopiesHaveTheirOwnReferenceCount) {
    std::map<int, Record> records;
    records[1] = Record(5);
    // Raises the element's count to 2, so that a count wrongly taken along by copying or assigning
    // would show.
    records[1].retain();
    Record copy = records[1];
    EXPECT_EQ(copy.retainCount(), 1);
    copy = records[1];
    EXPECT_EQ(copy.retainCount(), 1);
    EXPECT_EQ(records[1].retainCount(), 2);
    // Brings the element back to 1. The short-lived Ref that follows raises this to 2 and lowers
    // it to 1 again, so it does not delete an object that belongs to the map.
    records[1].release();
    { Ref<Record> held = &records[1]; }
    EXPECT_EQ(records[1].value, 5);
    EXPECT_EQ(s_alive, 2);
}

TEST(Object, WeakPointersAreNullDuringDestruction) {
    struct Dying : Object {
        Weak<Object> self;
        bool* sawItself;
        ~Dying() override {
            *sawItself = self;
            Ref<Object> again = this;  // retaining and releasing an object during its destruction must not destroy it again
        }
    };
    // Starts as true, so that false proves both that the destructor ran and that the weak pointer
    // was already null in it.
    bool sawItself = true;
    auto* dying = new Dying;
    dying->sawItself = &sawItself;
    dying->self = dying;
    Weak<Object> weak = dying;
    EXPECT_EQ(weak.get(), dying);
    dying->release();
    EXPECT_FALSE(sawItself);
    EXPECT_EQ(weak.get(), nullptr);
}

TEST(Object, ThePoolAcceptsObjectsWhileItIsEmptied) {
    struct Last : Object {
        // Adds to the pool while it is being drained. The same drain must also release this
        // record, or s_alive would stay at 1.
        ~Last() override { (new Record)->autorelease(); }
    };
    (new Last)->autorelease();
    FramePool::shared().drain();
    EXPECT_EQ(s_alive, 0);
    EXPECT_EQ(FramePool::shared().size(), 0u);
}

TEST(Geometry, TransformsComposeInvertAndSurviveAScaleOfZero) {
    Transform turn{0, 1, -1, 0, 10, 0};
    Transform grow{2, 0, 0, 2, 0, 5};
    // The right-hand transform is applied first: grow takes (1, 1) to (2, 7), and turn takes that
    // to (3, 2).
    EXPECT_EQ((turn * grow).apply(Point(1, 1)), turn.apply(grow.apply(Point(1, 1))));
    EXPECT_EQ((turn * grow).inverted().apply((turn * grow).apply(Point(3, 4))), Point(3, 4));
    // turn maps (x, y) to (10 - y, x), so x runs from 8 to 10 and y from 0 to 4.
    EXPECT_EQ(turn.apply(Rect(0, 0, 4, 2)), Rect(8, 0, 2, 4));
    // Flattens x to a single value and so has no true inverse. inverted() must still give a usable
    // result.
    Transform flat{0, 0, 0, 1, 7, 7};
    EXPECT_EQ(flat.inverted().apply(Point(1, 1)), Point());
}

TEST(Utf8, TextIsCutOnlyBetweenCharacters) {
    struct Case {
        std::string text;
        std::size_t length;
        std::string firstTwo, withoutLast;
    };
    // A byte that is not part of a valid character counts as one character, so popBack() removes
    // just that byte.
    const Case cases[] = {
        {"", 0, "", ""},
        {"abc", 3, "ab", "ab"},
        {"\u00e4\u4e2d\U0001F600z", 4, "\u00e4\u4e2d", "\u00e4\u4e2d\U0001F600"},
        {"a\U0001F600", 2, "a\U0001F600", "a"},
        {"a\xe4\xb8", 3, "a\xe4", "a\xe4"},        // a text cut in the middle of a character
        {"\xff\x80g", 3, "\xff\x80", "\xff\x80"},  // bytes that cannot start a character
        {"\xc0\xaf", 2, "\xc0\xaf", "\xc0"},       // a character encoded with too many bytes
    };
    for (const Case& c : cases) {
        EXPECT_EQ(utf8::length(c.text), c.length) << c.text;
        EXPECT_EQ(utf8::substr(c.text, 0, 2), c.firstTwo) << c.text;
        EXPECT_EQ(utf8::decode(c.text).size(), c.length) << c.text;
        std::string text = c.text;
        utf8::popBack(text);
        EXPECT_EQ(text, c.withoutLast);
    }
    // A length past the end is cut short, and a start past the end gives an empty text.
    EXPECT_EQ(utf8::substr("abc", 2, 5), "c");
    EXPECT_EQ(utf8::substr("abc", 7), "");
}

TEST(Utf8, Utf16ConversionHandlesSurrogatePairs) {
    std::u16string wide = utf8::toUtf16("a\u4e2d\U0001F600");
    EXPECT_EQ(wide, u"a\u4e2d\U0001F600");
    EXPECT_EQ(utf8::fromUtf16(wide.data(), wide.size()), "a\u4e2d\U0001F600");
    // The first half of a surrogate pair without its second half becomes the replacement
    // character.
    char16_t half = 0xD83D;
    EXPECT_EQ(utf8::fromUtf16(&half, 1), "\uFFFD");
}

}
