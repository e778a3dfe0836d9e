/*
 * Checks the notification center with observers that write their name, and the value they receive,
 * into the shared text `s_heard`. A test compares that text after a post, which shows who was
 * called, in which order and with which object.
 */
#include "Classes/Ext/CCSafeNotificationCenter.h"

#include <ctime>

#include "tests/support/Stage.h"

namespace game {

namespace {

std::string s_heard;

struct Observer : Object {
    std::string name;
    std::function<void()> inside;
    explicit Observer(std::string name) : name(std::move(name)) {}
    void hear(Object* object) {
        auto* value = dynamic_cast<Value*>(object);
        s_heard += name + (value ? value->stringValue() : "") + " ";
        if (inside) inside();
    }
    void other(Object*) { s_heard += "wrong "; }
};

}

// Gives each test an empty text and, by purging the shared center at the end, a center without
// observers from earlier tests.
class Notifications : public Stage {
protected:
    Notifications() { s_heard.clear(); }
    ~Notifications() override { CCSafeNotificationCenter::purgeNotificationCenter(); }
    // The caller must keep the returned reference, since the center does not keep an observer
    // alive between posts.
    Ref<Observer> add(const std::string& name, Object* filter = nullptr) {
        Ref<Observer> observer = adopt(new Observer(name));
        center->addObserver(observer.get(), &Observer::hear, "news", filter);
        return observer;
    }
    std::string heardOnPost(Object* object = nullptr) {
        s_heard.clear();
        center->postNotification("news", object);
        return s_heard;
    }
    CCSafeNotificationCenter* center = CCSafeNotificationCenter::sharedNotificationCenter();
};

TEST_F(Notifications, TargetsAreCalledOnceAndInOrder) {
    Object* seven = Integer::create(7);
    auto a = add("a"), b = add("b", seven), c = add("c");
    // A second function for the same observer and name is ignored, so "wrong" is never heard.
    // Removing `c` from another name leaves it registered for "news".
    center->addObserver(a.get(), &Observer::other, "news");
    center->removeObserver(c, "weather");
    // `b` has a filter. A post without an object reaches it with the filter object itself, and a
    // post with 8 passes it by.
    EXPECT_EQ(heardOnPost(), "a b7 c ");
    EXPECT_EQ(heardOnPost(seven), "a7 b7 c7 ");
    EXPECT_EQ(heardOnPost(Integer::create(8)), "a8 c8 ");
}

TEST_F(Notifications, ObserversMayChangeDuringANotification) {
    auto a = add("a"), b = add("b"), c = add("c");
    Ref<Observer> d;
    a->inside = [&] {
        center->removeObserver(a, "news");
        b = nullptr;  // `b` is destroyed without having been removed as an observer
        d = add("d");
        center->postNotification("news");
    };
    // `a` is heard, then the inner post reaches `c` and `d`, and then the outer post goes on to
    // the same two. So an observer added during a post still hears that post.
    EXPECT_EQ(heardOnPost(), "a c d c d ");
    EXPECT_EQ(heardOnPost(), "c d ");
}

TEST_F(Notifications, OtherNamesDoNotSlowDownAPost) {
    auto a = add("a");
    const auto processorTimeOfPosts = [this] {
        const std::clock_t start = std::clock();
        for (int i = 0; i < 5000; ++i) heardOnPost();
        return std::clock() - start;
    };
    const std::clock_t alone = processorTimeOfPosts();
    for (int i = 0; i < 5000; ++i) center->addObserver(a.get(), &Observer::other, "other" + std::to_string(i));
    EXPECT_LT(processorTimeOfPosts(), 20 * alone) << "a loop over all names would take hundreds of times as long";
}

TEST_F(Notifications, TargetsStayAliveUntilTheirCallReturns) {
    auto a = add("a");
    Weak<Observer> weak = a.get();
    // This drops the last outside reference to `a` during its own call. Writing to `self`
    // afterwards works only if the center holds the observer until the call returns.
    a->inside = [&, self = a.get()] {
        a = nullptr;
        self->name = "gone";
    };
    heardOnPost();
    EXPECT_FALSE(weak);
    EXPECT_EQ(heardOnPost(), "");
}

}
