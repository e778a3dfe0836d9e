/*
 * Checks which delegates of the `TouchDispatcher` hear a touch, and in what order. `Handler` nodes
 * append their calls to the shared string `s_heard`, so one expected string states both the calls
 * and their order. Targeted delegates are asked one by one and go on receiving a touch only if
 * they claimed it; standard delegates afterwards get lists of the touches that were not swallowed.
 * Touches come from the stage's `touchDown`, `touchMove` and `touchUp`, or directly from calls to
 * the dispatcher.
 */
#include "engine/touch/Touch.h"

#include "engine/run/Director.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "tests/support/Stage.h"

namespace engine {

namespace {

std::string s_heard;

/// Delegate that records its calls in `s_heard`, as its name and a letter: b, m, e or c for a touch that began, moved, ended or was
/// cancelled. If a call receives a list of touches, the letter is a capital, followed by the length of the list.
struct Handler : Node, TouchDelegate {
    std::string name;
    bool claims = false;
    std::function<void()> inside;

    static Handler* create(const std::string& name, bool claims = false) {
        auto* handler = new Handler;
        handler->name = name;
        handler->claims = claims;
        handler->autorelease();
        return handler;
    }
    void hear(const char* what) {
        s_heard += name + what;
        // The call is recorded first, because `inside` may release this handler. `ccTouchBegan`
        // still reads `claims` afterwards, so the object has to outlive the whole call.
        if (inside) inside();
    }
    bool ccTouchBegan(Touch*) override {
        hear("b ");
        return claims;
    }
    void ccTouchMoved(Touch*) override { hear("m "); }
    void ccTouchEnded(Touch*) override { hear("e "); }
    void ccTouchCancelled(Touch*) override { hear("c "); }
    void ccTouchesBegan(const std::vector<Touch*>& touches) override { hear(("B" + std::to_string(touches.size()) + " ").c_str()); }
    void ccTouchesMoved(const std::vector<Touch*>& touches) override { hear(("M" + std::to_string(touches.size()) + " ").c_str()); }
    void ccTouchesEnded(const std::vector<Touch*>& touches) override { hear(("E" + std::to_string(touches.size()) + " ").c_str()); }
};

}

class Touches : public Stage {
protected:
    Touches() { s_heard.clear(); }
    TouchDispatcher* dispatcher = Director::getInstance()->getTouchDispatcher();

    Handler* add(const std::string& name, int priority, bool claims = false, bool swallows = false, Node* parent = nullptr) {
        Handler* handler = Handler::create(name, claims);
        (parent ? parent : scene())->addChild(handler);
        dispatcher->addTargetedDelegate(handler, priority, swallows);
        return handler;
    }
    // A marked view groups the delegates inside it: among equal priorities, the drawing order of
    // the views decides before the order of registration.
    Node* addView(int zOrder, Node* parent = nullptr) {
        Node* view = Node::create();
        TouchDispatcher::markView(view);
        (parent ? parent : scene())->addChild(view, zOrder);
        return view;
    }
    std::string heardOnTap() {
        s_heard.clear();
        touchDown({10, 10});
        touchUp({10, 10});
        return s_heard;
    }
};

TEST_F(Touches, LowerPriorityNumbersComeFirst) {
    add("a", 1);
    add("b", 0);
    Handler* c = add("c", 1);
    add("d", -5);
    // Of the two delegates with priority 1, c was registered later and so precedes a.
    EXPECT_EQ(heardOnTap(), "db bb cb ab ");
    dispatcher->setPriority(1, c);
    EXPECT_EQ(heardOnTap(), "db bb cb ab ");
    add("e", 1);
    dispatcher->setPriority(1, c);  // an unchanged priority: c stays behind e, which was added later
    EXPECT_EQ(heardOnTap(), "db bb eb cb ab ");
    dispatcher->setPriority(0, c);  // a changed priority: c counts as the latest delegate of that priority
    EXPECT_EQ(heardOnTap(), "db cb bb eb ab ");
    dispatcher->setPriority(1, c);
    EXPECT_EQ(heardOnTap(), "db bb cb eb ab ");
}

TEST_F(Touches, AmongEqualsTheViewOnTopComesFirst) {
    Node* level2 = addView(2);
    Node* level4 = addView(4);
    Node* dialog = addView(0, level4);
    Node* fullScreen = addView(0, level2);  // a view added later, but drawn below the dialog
    add("dialog", 1, false, false, dialog);
    add("full", 1, false, false, fullScreen);
    add("full2", 1, false, false, fullScreen);
    add("scene", 1);
    Handler* level = add("level", 1, false, false, level4);
    // The dialog and level4 come before level2's child, since z 4 is above 2. Within one view the
    // later delegate is first, hence full2 before full. The delegate outside these views comes
    // last, although it was added after them.
    EXPECT_EQ(heardOnTap(), "dialogb levelb full2b fullb sceneb ");
    // A view with negative z is drawn before its parent's own image, so it receives touches after the parent.
    Node* behind = addView(-1, level4);
    add("behind", 1, false, false, behind);
    EXPECT_EQ(heardOnTap(), "dialogb levelb behindb full2b fullb sceneb ");
    // A new z-order of a view changes the order of touches at once, even if only nodes inside the view have delegates.
    dispatcher->removeDelegate(level);
    level2->setZOrder(9);
    EXPECT_EQ(heardOnTap(), "full2b fullb dialogb behindb sceneb ");
}

TEST_F(Touches, OnlyClaimersReceiveLaterEvents) {
    add("under", 3, true);
    add("swallower", 2, true, true);
    add("refuser", 1, false, true);
    add("claimer", 0, true, false);
    dispatcher->addStandardDelegate(Handler::create("all"), 0);
    touchDown({10, 10});
    touchMove({20, 10});
    touchUp({20, 10});
    // The refuser swallows nothing, because it did not claim the touch. The swallower did, so
    // neither `under` nor the standard delegate hears it, and the move and the end go to the two
    // claimers.
    EXPECT_EQ(s_heard, "claimerb refuserb swallowerb claimerm swallowerm claimere swallowere ");
}

TEST_F(Touches, StandardDelegatesReceiveUnswallowedTouches) {
    Handler* all = Handler::create("all");
    scene()->addChild(all);
    dispatcher->addStandardDelegate(all, -9);
    Handler* one = add("one", 5, true);
    dispatcher->touchesBegan({{1, {0, 0}}, {2, {5, 5}}});
    dispatcher->touchesMoved({{2, {6, 6}}});
    // Despite its priority of -9, the standard delegate is called after the targeted one, once for
    // both touches. It still gets them, because `one` claims without swallowing.
    EXPECT_EQ(s_heard, "oneb oneb allB2 onem allM1 ");
    s_heard.clear();
    // Registering `one` again affects only later touches: it swallows touch 3 but keeps its claims
    // on 1 and 2, whose end still reaches the standard delegate as a list of two.
    dispatcher->addTargetedDelegate(one, 5, true);
    dispatcher->touchesBegan({{3, {0, 0}}});
    dispatcher->touchesEnded({{1, {0, 0}}, {2, {0, 0}}, {3, {0, 0}}});
    EXPECT_EQ(s_heard, "oneb onee onee onee allE2 ");
}

TEST_F(Touches, NewDelegatesReceiveTheNextTouch) {
    Handler* late = nullptr;
    add("first", 0)->inside = [&] {
        if (!late) late = add("late", 5);
    };
    add("last", 9);
    // `late` was registered during this touch, so it is skipped, although its priority 5 would put
    // it before `last`.
    EXPECT_EQ(heardOnTap(), "firstb lastb ");
    EXPECT_EQ(heardOnTap(), "firstb lateb lastb ");
    Handler* all = Handler::create("all");
    scene()->addChild(all);
    touchDown({0, 0});
    dispatcher->addStandardDelegate(all, 0);
    s_heard.clear();
    touchUp({0, 0});
    // A standard delegate that was added after a touch began does not hear its end.
    EXPECT_EQ(s_heard, "");
}

TEST_F(Touches, DelegatesMayBeDestroyedDuringACall) {
    Ref<Handler> victim = adopt(new Handler);
    victim->name = "victim";
    dispatcher->addTargetedDelegate(victim, 2, false);
    auto* closer = new Handler;
    closer->name = "closer";
    closer->claims = true;
    dispatcher->addTargetedDelegate(closer, 1, true);
    closer->inside = [&] {
        // This drops the last reference to the victim while it still waits for its turn in the
        // same touch.
        victim = nullptr;
        closer->release();
        closer->setTag(1);  // the delegate lives until its call returns
    };
    add("after", 3);
    touchDown({0, 0});
    EXPECT_EQ(s_heard, "closerb ");
    touchMove({1, 1});
    touchUp({0, 0});
    EXPECT_EQ(s_heard, "closerb ");
    // The swallowing ended together with the destroyed claimer, so a new touch reaches `after`.
    EXPECT_EQ(heardOnTap(), "afterb ");
}

TEST_F(Touches, RemovedClaimersReceiveNoFurtherEvents) {
    Handler* handler = add("a", 0, true);
    touchDown({0, 0});
    dispatcher->removeDelegate(handler);
    dispatcher->removeDelegate(handler);
    // Registering again does not bring back the claim, so the end of the running touch is not
    // reported. The second removal before it has to do nothing.
    dispatcher->addTargetedDelegate(handler, 0, false);
    touchUp({0, 0});
    EXPECT_EQ(s_heard, "ab ");
}

TEST_F(Touches, TouchesKnowTheirStartAndLastLocation) {
    struct Reader : Layer {
        Point start, last, now;
        bool ccTouchBegan(Touch*) override { return true; }
        void ccTouchMoved(Touch* touch) override {
            start = touch->getStartLocation();
            last = touch->getPreviousLocation();
            now = touch->getLocation();
        }
    };
    auto* reader = new Reader;
    reader->autorelease();
    reader->setTouchMode(Layer::TouchMode::OneByOne);
    reader->setTouchEnabled(true);
    scene()->addChild(reader);
    touchDown({1, 1});
    touchMove({2, 2});
    touchMove({5, 2});
    EXPECT_EQ(reader->start, Point(1, 1));
    EXPECT_EQ(reader->last, Point(2, 2));
    EXPECT_EQ(reader->now, Point(5, 2));
}

TEST_F(Touches, ATouchWhoseEndWasLostIsCancelled) {
    add("a", 0, true);
    touchDown({0, 0});
    touchDown({0, 0});
    // The second `touchDown` shows that the end of the first touch never came, so its claimer gets
    // a cancel before the new start.
    EXPECT_EQ(s_heard, "ab ac ab ");
    dispatcher->setDispatchEvents(false);
    touchUp({0, 0});
    EXPECT_EQ(heardOnTap(), "");
    dispatcher->setDispatchEvents(true);
    // No cancel comes first: the touch that was released while dispatching was off has been
    // forgotten silently.
    EXPECT_EQ(heardOnTap(), "ab ae ");
}

TEST_F(Touches, LayersRegisterBeforeTheirChildren) {
    struct Popup : Layer {
        bool ccTouchBegan(Touch*) override {
            s_heard += "layerb ";
            return false;
        }
    };
    struct Cell : Handler {
        void onEnter() override {
            Node::onEnter();
            Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 0, false);
        }
    };
    auto* popup = new Popup;
    popup->autorelease();
    auto* cell = new Cell;
    cell->autorelease();
    cell->name = "cell";
    popup->addChild(cell);
    popup->setTouchMode(Layer::TouchMode::OneByOne);
    popup->setTouchEnabled(true);
    // Enabling touches registers nothing until the layer enters the scene.
    EXPECT_EQ(heardOnTap(), "");
    scene()->addChild(popup);
    // With equal priorities the later registration comes first, so hearing the cell before the
    // layer means that the layer registered before its child.
    EXPECT_EQ(heardOnTap(), "cellb layerb ");
    popup->setTouchPriority(-1);
    EXPECT_EQ(heardOnTap(), "layerb cellb ");
    popup->setTouchEnabled(false);
    EXPECT_EQ(heardOnTap(), "cellb ");
    popup->setTouchEnabled(true);
    popup->removeFromParent(false);
    // `Cell` registers itself in `onEnter` and has no counterpart that undoes it, whereas the
    // layer's registration ends when it leaves the scene.
    dispatcher->removeDelegate(cell);
    EXPECT_EQ(heardOnTap(), "");
}

TEST_F(Touches, IsTouchInsideUsesTheBoxInTheParent) {
    Node* node = Node::create();
    node->setContentSize(10, 10);
    node->setPosition(20, 20);
    Ref<Touch> touch = adopt(new Touch(0, {25, 25}));
    EXPECT_FALSE(isTouchInside(node, touch));
    EXPECT_FALSE(isTouchInside(nullptr, touch));
    scene()->addChild(node);
    EXPECT_TRUE(isTouchInside(node, touch));
    node->setVisible(false);
    // An invisible node still counts as hit, so a caller that cares about visibility has to check
    // it separately.
    EXPECT_TRUE(isTouchInside(node, touch));
    scene()->setPosition(0, 100);  // the scene moves up when the keyboard opens, and the node with it
    EXPECT_FALSE(isTouchInside(node, touch));
}

}
