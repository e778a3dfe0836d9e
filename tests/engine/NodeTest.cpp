/*
 * Checks how scene nodes are ordered, entered, drawn, moved between parents, cleaned up and freed.
 * Many of the tests build trees of a recording node whose callbacks append to the shared string
 * s_story, so one string comparison checks both which callbacks ran and in what order. Calling
 * frames() lets time pass and empties the pool of temporary objects, so a node held by nothing
 * else is gone afterwards. Tests that need a node beyond that point keep it in the scene or in a
 * Ref.
 */
#include "engine/scene/Node.h"

#include "engine/action/Actions.h"
#include "engine/render/Renderer.h"
#include "engine/run/Director.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite.h"
#include "tests/support/Stage.h"

namespace engine {

namespace {

// Shared by all actors. The fixture's constructor empties it for each test, and drawn() empties it
// again, so marks from entering or leaving must be compared before drawn() is called.
std::string s_story;

/// Node that records when it enters, exits and is drawn.
struct Actor : Node {
    std::string name;
    std::function<void(Actor&)> entering, leaving, drawing;

    // The pool holds the only reference at first, so the returned pointer lasts beyond the next
    // frames() only if a parent or a Ref has taken the actor by then.
    static Actor* create(const std::string& name) {
        auto* actor = new Actor;
        actor->name = name;
        actor->autorelease();
        return actor;
    }
    // The mark is written before Node::onEnter() brings in the children, so a parent precedes them
    // in the story. The callback runs after it, when the children present have entered.
    void onEnter() override {
        s_story += "+" + name;
        Node::onEnter();
        if (entering) entering(*this);
    }
    // Here the callback runs before Node::onExit(), so it can change the tree while the children
    // have not left yet.
    void onExit() override {
        s_story += "-" + name;
        if (leaving) leaving(*this);
        Node::onExit();
    }
    void draw(Renderer&) override {
        s_story += name;
        if (drawing) drawing(*this);
    }
};

}

class Nodes : public Stage {
protected:
    Nodes() { s_story.clear(); }
    // Visits the node outside the normal frame and returns the names in the order of drawing. The
    // renderer is the Director's own, so submitting is turned off only for this pass and must be
    // turned on again for later frames.
    std::string drawn(Node* node) {
        s_story.clear();
        Renderer& renderer = *Director::getInstance()->getRenderer();
        renderer.setSubmitting(false);
        renderer.begin({640, 852}, {640, 852});
        node->visit(renderer);
        renderer.end();
        renderer.setSubmitting(true);
        return s_story;
    }
    // Follows the order of getChildren(). The cast is unchecked, so the parent may have only
    // actors as children.
    std::string names(const Node* parent) {
        std::string names;
        for (Node* child : parent->getChildren()) names += static_cast<Actor*>(child)->name;
        return names;
    }
};

TEST_F(Nodes, DrawOrderFollowsZThenOrderOfAdding) {
    Actor* root = Actor::create("R");
    for (auto& [name, z] : std::vector<std::pair<std::string, int>>{{"a", 1}, {"b", 0}, {"c", -1}, {"d", 0}, {"e", 1}, {"f", -5}})
        root->addChild(Actor::create(name), z);
    // Children with a negative z are drawn before their parent: f (-5) and c (-1), then R, then b
    // and d (0), then a and e (1).
    EXPECT_EQ(drawn(root), "fcRbdae");
    // getChildren() is sorted like the drawing, here f, c, b, d, a, e, so index 2 is b and not the
    // third child added.
    root->getChildren()[2]->setZOrder(1);  // b was added between a and e, and is now drawn between them
    EXPECT_EQ(drawn(root), "fcRdabe");
    // After the move the order is f, c, d, a, b, e, so index 2 now means d.
    root->getChildren()[2]->setVisible(false);
    EXPECT_EQ(drawn(root), "fcRabe");
}

TEST_F(Nodes, OrderOfArrivalStaysSmallAndIsPerParent) {
    Actor* first = Actor::create("1");
    Actor* second = Actor::create("2");
    Actor* child = Actor::create("a");
    first->addChild(Actor::create("b"));
    first->addChild(child);
    int inFirst = child->getOrderOfArrival();
    second->addChild(child);
    // The child came second under its old parent and first under the new one, so its number is one
    // lower. A counter shared by all parents would give a higher number instead.
    EXPECT_EQ(child->getOrderOfArrival(), inFirst - 1);
    // Adding and removing many children must not make the order numbers grow without limit.
    for (int i = 0; i < 20000; ++i) {
        second->addChild(Actor::create("x"));
        // The new child has the same z as "a" and arrived later, so back() is the "x" just added
        // and "a" stays.
        second->removeChild(second->getChildren().back());
    }
    second->addChild(Actor::create("c"));
    EXPECT_LT(second->getChildren().back()->getOrderOfArrival(), 2000);
    EXPECT_EQ(names(second), "ac");
}

TEST_F(Nodes, AddChildKeepsZAndTagByDefault) {
    Actor* root = Actor::create("R");
    Actor* child = Actor::create("a");
    child->setZOrder(-3);
    child->setTag(7);
    root->addChild(child);
    EXPECT_EQ(child->getZOrder(), -3);
    EXPECT_EQ(child->getTag(), 7);
    root->removeChild(child);
    // Passing only a z must leave the tag alone.
    root->addChild(child, 2);
    EXPECT_EQ(child->getTag(), 7);
}

// `getChildByTag` compares a few children one by one, but uses an index for many. Test both.
TEST_F(Nodes, ChildrenAreFoundByTag) {
    for (int others : {0, 500}) {
        Actor* root = Actor::create("R");
        // These tags start at 1000 to keep clear of the 0, 8 and 9 looked up below.
        for (int i = 0; i < others; ++i) root->addChild(Actor::create("."), 0, 1000 + i);
        Actor* zero = Actor::create("0");
        Actor* late = Actor::create("late");
        Actor* early = Actor::create("early");
        root->addChild(Actor::create("untagged"));
        // An untagged child must not be mistaken for one with tag 0.
        EXPECT_EQ(root->getChildByTag(0), nullptr);
        root->addChild(zero, 0, 0);
        root->addChild(late, 5, 8);
        // Shares tag 8 with "late" and is added after it, but its z of 1 puts it before z 5. The
        // lookup returns the first match in draw order, not in order of adding.
        root->addChild(early, 1, 8);
        EXPECT_EQ(root->getChildByTag(0), zero);
        EXPECT_EQ(root->getChildByTag(8), early);
        EXPECT_EQ(root->getChildByTag(Node::noTag), nullptr);
        early->setTag(9);
        EXPECT_EQ(root->getChildByTag(8), late);
        EXPECT_EQ(root->getChildByTag(9), early);
        // Only "late" still has tag 8. The first call removes it and the second finds nothing and
        // does nothing, which leaves "untagged", "0" and "early" besides the others.
        root->removeChildByTag(8);
        root->removeChildByTag(8);
        EXPECT_EQ(root->getChildByTag(8), nullptr);
        EXPECT_EQ(root->getChildrenCount(), 3u + others);
        root->removeAllChildren();
        EXPECT_EQ(root->getChildByTag(9), nullptr);
    }
}

TEST_F(Nodes, ChildrenEnterOnceAndInDrawOrder) {
    Actor* root = Actor::create("R");
    Actor* b = Actor::create("b");
    root->addChild(b, 1);
    root->addChild(Actor::create("a"), 0);
    root->addChild(Actor::create("c"), 2);
    // Adds a sibling while the parent is still bringing in its children. As the parent is already
    // running, d enters at once, before c, and must not enter again when the loop gets to it.
    b->entering = [&](Actor& self) { self.getParent()->addChild(Actor::create("d"), 9); };
    root->entering = [](Actor& self) { self.addChild(Actor::create("e"), 0); };
    scene()->addChild(root);
    EXPECT_EQ(s_story, "+R+a+b+d+c+e");
    s_story.clear();
    // Without this, entering a second time would add another d and e.
    b->entering = root->entering = nullptr;
    root->removeFromParent(false);
    scene()->addChild(root);
    EXPECT_EQ(s_story, "-R-a-e-b-c-d+R+a+e+b+c+d");
}

TEST_F(Nodes, NodesMayRemoveTheirParentInAnyCallback) {
    Actor* root = Actor::create("R");
    for (const char* name : {"a", "b", "c"}) root->addChild(Actor::create(name));
    Weak<Node> weak = root;
    // Takes the parent off the stage halfway through its entering. The loop must then stop: c
    // never enters, and so it has no "-c" either.
    static_cast<Actor*>(root->getChildren()[1])->entering = [](Actor& self) { self.getParent()->removeFromParent(); };
    scene()->addChild(root);
    EXPECT_EQ(s_story, "+R+a+b-R-a-b");
    frames();
    EXPECT_FALSE(weak);

    Actor* list = Actor::create("L");
    for (const char* name : {"a", "b", "c"}) list->addChild(Actor::create(name));
    Ref<Node> c = list->getChildren()[2];
    // Empties the list while it is being drawn. Dropping the test's own reference to c first means
    // that this Ref does not keep c alive for the rest of the visit, which must end without
    // drawing b or c.
    static_cast<Actor*>(list->getChildren()[0])->drawing = [&](Actor& self) {
        c = nullptr;
        self.getParent()->removeAllChildren();
    };
    EXPECT_EQ(drawn(list), "La");

    Actor* leaver = Actor::create("l");
    // Asks for a removal that is already under way. The node must leave only once, so the story
    // holds a single "-l".
    leaver->leaving = [](Actor& self) { self.removeFromParent(); };
    scene()->addChild(leaver);
    s_story.clear();
    leaver->removeFromParent();
    EXPECT_EQ(s_story, "-l");
}

TEST_F(Nodes, RemovedNodesLiveUntilTheEndOfTheFrame) {
    Actor* popup = Actor::create("p");
    scene()->addChild(popup);
    // Empties the pool, so that only the scene still holds the popup. Otherwise the reference from
    // its creation would keep it alive below and the test would prove nothing.
    frames();
    Weak<Node> weak = popup;
    popup->removeFromParent();
    popup->setTag(4);  // a handler that has closed its view may still use the view
    EXPECT_TRUE(weak);
    frames();
    EXPECT_FALSE(weak);
}

TEST_F(Nodes, RemovedAndOrphanedNodesHaveNoParent) {
    Ref<Node> child = Actor::create("a");
    // Not put in the pool, so that clearing this Ref below destroys the parent at once and orphans
    // the child.
    Ref<Node> parent = adopt(new Node);
    parent->addChild(child);
    parent->removeAllChildren();
    EXPECT_EQ(child->getParent(), nullptr);
    child->removeFromParent();
    parent->addChild(child);
    parent = nullptr;
    EXPECT_EQ(child->getParent(), nullptr);
    EXPECT_EQ(child->retainCount(), 2);  // one reference by this test, one by the pool of temporary objects
}

TEST_F(Nodes, ActionsContinueUnderANewParent) {
    Actor* first = Actor::create("1");
    Actor* second = Actor::create("2");
    Actor* child = Actor::create("a");
    scene()->addChild(first);
    scene()->addChild(second);
    first->addChild(child);
    child->runAction(MoveBy::create(1, {48, 0}));
    frames(24);
    // Moving to a new parent is not a removal with clean-up, so the running action survives. It
    // covers 48 in one second, about 1 per frame; 24 and 25 frames give it one frame to spare.
    second->addChild(child);
    EXPECT_EQ(first->getChildrenCount(), 0u);
    frames(25);
    EXPECT_NEAR(child->getPositionX(), 48, 1e-3);
    // The child is below second, so adding second to it would close a loop. The call must be
    // refused with this error, and second stays in the scene.
    expectError("below itself");
    child->addChild(second);
    second->addChild(nullptr);
    EXPECT_EQ(second->getParent(), scene());
}

TEST_F(Nodes, TheLatestCleanUpFunctionRunsOnce) {
    std::string calls;
    auto add = [&] {
        Actor* view = Actor::create("v");
        Actor* cell = Actor::create("c");
        view->addChild(cell);
        cell->setCleanFunction([&] { calls += "never "; });
        cell->setCleanFunction([&] { calls += "cell "; });
        scene()->addChild(view);
        return view;
    };
    // Clean-up reaches the cell through its parent. The cell is then destroyed in frames(), which
    // must not call the function again.
    add()->removeFromParent();
    frames();
    EXPECT_EQ(calls, "cell ");
    Ref<Node> parked = add();
    // Passing false skips the clean-up, so the function stays pending until the last reference is
    // dropped and the view is destroyed.
    parked->removeFromParent(false);
    frames();
    EXPECT_EQ(calls, "cell ");
    parked = nullptr;
    EXPECT_EQ(calls, "cell cell ");
}

TEST_F(Nodes, ActionsPauseOffStageAndEndWithCleanUp) {
    // Held by a Ref because the node has no parent during the first frames, and the pool would let
    // go of it.
    Ref<Actor> node = Actor::create("a");
    node->runAction(MoveBy::create(1, {48, 0}));
    frames(10);
    EXPECT_EQ(node->getPositionX(), 0);
    scene()->addChild(node);
    frames(24);
    float half = node->getPositionX();
    EXPECT_NEAR(half, 24, 1.1);
    // Without clean-up the action is only paused: the position is kept, and the movement goes on
    // once the node is back.
    node->removeFromParent(false);
    frames(10);
    scene()->addChild(node);
    EXPECT_EQ(node->getPositionX(), half);
    frames(2);
    EXPECT_GT(node->getPositionX(), half);
    // With clean-up the action ends, so coming back to the scene does not resume it.
    node->removeFromParent();
    half = node->getPositionX();
    scene()->addChild(node);
    frames(5);
    EXPECT_EQ(node->getPositionX(), half);
}

TEST_F(Nodes, SpritesPassOpacityAndColourToTheirChildren) {
    Node* plain = Node::create();
    Sprite* sprite = Sprite::create();
    for (Node* parent : {plain, static_cast<Node*>(sprite)}) {
        Node* child = Node::create();
        child->setOpacity(128);
        parent->addChild(child);
        parent->setOpacity(128);
        parent->setColor({255, 0, 255});
        // Only the sprite passes its values on without being told to. The plain node does so after
        // setCascade(true).
        bool passes = parent == sprite;
        // Opacities multiply as fractions of 255: 128 * 128 / 255 is 64 when rounded. The child's
        // own opacity stays 128, so it shows 128 again after its removal.
        EXPECT_EQ(child->getDisplayedOpacity(), passes ? 64 : 128);
        EXPECT_EQ(child->getDisplayedColor(), passes ? Color3(255, 0, 255) : WHITE);
        parent->setCascade(true);
        EXPECT_EQ(child->getDisplayedOpacity(), 64);
        EXPECT_EQ(child->getOpacity(), 128);
        child->removeFromParent();
        EXPECT_EQ(child->getDisplayedOpacity(), 128);
    }
    plain->setOpacity(300);
    EXPECT_EQ(plain->getOpacity(), 255);
}

TEST_F(Nodes, LayersIgnoreTheirAnchorForThePosition) {
    struct Case {
        Node* node;
        Rect box;
    };
    Node* plain = Node::create();
    Sprite* sprite = Sprite::create();
    Layer* layer = Layer::create();
    Layer* anchored = Layer::create();
    anchored->setAnchorPoint(0.5f, 0.5f);
    // The size of 40 x 10 doubles to 80 x 20. The sprite is centred on (100, 50), so its box
    // starts at (60, 40). The anchored layer has its unscaled corner at (100, 50) but grows around
    // its middle at (120, 55), which puts its corner at (80, 45).
    for (const Case& c : {Case{plain, {100, 50, 80, 20}}, Case{sprite, {60, 40, 80, 20}}, Case{layer, {100, 50, 80, 20}},
                          Case{anchored, {80, 45, 80, 20}}}) {
        c.node->setContentSize(40, 10);
        c.node->setPosition(100, 50);
        c.node->setScale(2);
        EXPECT_EQ(c.node->boundingBox(), c.box);
    }
    anchored->setScale(1);
    EXPECT_EQ(anchored->boundingBox(), Rect(100, 50, 40, 10));
}

TEST_F(Nodes, PointsConvertBetweenNodeSpaces) {
    Node* parent = Node::create();
    Node* child = Node::create();
    scene()->addChild(parent);
    parent->addChild(child);
    parent->setPosition(100, 0);
    parent->setScaleX(-2);
    child->setContentSize(20, 10);
    child->setAnchorPoint(0.5f, 0.5f);
    child->setPosition(10, 10);
    child->setRotation(90);  // positive angles turn clockwise
    // The point lies 10 to the right of the anchor (10, 5). The turn makes that 10 below it, at
    // (10, 0) in the parent, and the parent maps x to 100 - 2 * 10 = 80.
    Point world = child->convertToWorldSpace({20, 5});
    EXPECT_NEAR(world.x, 80, 1e-3);
    EXPECT_NEAR(world.y, 0, 1e-3);
    Point back = child->convertToNodeSpace(world);
    EXPECT_NEAR(back.x, 20, 1e-3);
    EXPECT_NEAR(back.y, 5, 1e-3);
    // Here the point is measured from the anchor, so (0, 0) is the child's position (10, 10) in
    // the parent.
    Point middle = child->convertToWorldSpaceAR({0, 0});
    EXPECT_NEAR(middle.x, 80, 1e-3);
    EXPECT_NEAR(middle.y, 10, 1e-3);
}

TEST_F(Nodes, CopiesHaveNoChildrenAndNodesStaySmall) {
    Node record;
    record.setTag(5);
    record.setUserData(9);
    record.addChild(Node::create());
    Node copy = record;
    EXPECT_EQ(copy.getTag(), 5);
    EXPECT_EQ(copy.getUserData(), 9);
    EXPECT_EQ(copy.getChildrenCount(), 0u);
    copy.setTag(6);
    // Assignment takes over the tag but leaves the target's children as they are, so record keeps
    // its one child.
    record = copy;
    EXPECT_EQ(record.getTag(), 6);
    EXPECT_EQ(record.getChildrenCount(), 1u);
    EXPECT_LT(sizeof(Node), 200u);
}

TEST_F(Nodes, RemovedNodesAreFreedCompletely) {
    Actor* root = Actor::create("R");
    for (int i = 0; i < 50; ++i) {
        Actor* child = Actor::create("a");
        // The user object, the scheduled update and the endless action are each a tie that removal
        // has to undo. The action never finishes by itself.
        child->setUserObject(Actor::create("u"));
        child->scheduleUpdate();
        child->runAction(RepeatForever::create(MoveBy::create(1, {1, 1})));
        root->addChild(child, i % 3 - 1, i);
    }
    scene()->addChild(root);
    frames(3);
    EXPECT_EQ(root->getChildByTag(3)->numberOfRunningActions(), 1u);
    root->removeFromParent();
    EXPECT_EQ(leftBehind(), "");
}

}
