/*
 * Drives buttons on a simulated stage and checks their look, their touches and the calls to their
 * handlers. Buttons builds the button under test and connects it to a shared Listening, whose
 * recorded events, along with the gathered sound names, are what the touch tests compare. The
 * tests press through the Stage helpers at points in the window, so a touch passes through the
 * real dispatcher before it reaches a control. Where a result depends on time, such as growth or
 * scrolling, frames must run between the touch and the check. Rows supplies buttons inside table
 * cells, to show that a press outlasts a reload.
 */
#include "engine/control/Button.h"

#include "engine/control/EditBox.h"
#include "engine/control/ScrollView.h"
#include "engine/control/Slider.h"
#include "engine/control/TableView.h"
#include "engine/picture/Texture.h"
#include "engine/run/Director.h"
#include "engine/scene/ClipNode.h"
#include "engine/scene/Scene.h"
#include "tests/support/Stage.h"

namespace engine {

namespace {

/// Handler for button events. Records them, and can run a function at each.
class Listening : public Node {
public:
    // The event is stored before `then` runs, so that function already finds it in `heard`. No
    // member is used after the call, because `then` may release this object.
    void hear(Object*, ControlEvent event) {
        heard.push_back(event);
        if (then) then();
    }
    std::vector<ControlEvent> heard;
    std::function<void()> then;
};

// The size is only the preferred one: a button may stretch the slice to its own size, as
// SizeFitsPreferredSizeTitleAndBackground expects.
NineSlice* frame(float width = 2, float height = 2) {
    NineSlice* slice = NineSlice::createWithSpriteFrame(FrameCache::shared()->whiteFrame());
    slice->setPreferredSize(Size(width, height));
    return slice;
}

}

// Fixture with one listener for the buttons of a test. The sound player is replaced for the whole
// Button class, not for one button, so the fixture has to install and remove it.
class Buttons : public Stage {
protected:
    Buttons() : m_listener(adopt(new Listening)) {
        Button::setSoundPlayer([this](const std::string& name) { m_sounds.push_back(name); });
    }
    // The player captures `this`. Left in place, it would write to `m_sounds` of a destroyed
    // fixture at the next click.
    ~Buttons() override { Button::setSoundPlayer(nullptr); }

    // With the default `events`, a finished tap adds exactly one entry to the listener. Pass 0 to
    // get a button without a handler, so that a test can add its own in the order it needs.
    Button* make(Point position = {300, 400}, unsigned events = ControlEventTouchUpInside) {
        Button* button = Button::create(frame());
        button->setPreferredSize(Size(100, 50));
        button->setPosition(position);
        if (events) button->addTarget(m_listener.get(), &Listening::hear, events);
        return button;
    }
    // Returns its argument, so that creating and adding fit in one expression. Without a parent
    // the button goes straight into the scene, above what was added before it.
    Button* add(Button* button, Node* parent = nullptr) {
        (parent ? parent : scene())->addChild(button);
        return button;
    }
    // Counts events of every kind, so it equals the number of taps only for buttons that report
    // nothing but ControlEventTouchUpInside.
    std::size_t taps() const { return m_listener->heard.size(); }

    // The one owning reference: buttons do not retain their targets, so setting this to null
    // destroys the listener.
    Ref<Listening> m_listener;
    std::vector<std::string> m_sounds;
};

// Appearance

TEST_F(Buttons, StatesFallBackToTheNormalState) {
    Button* button = Button::create("Train", "", 24);
    button->setTitleColorForState(RED, ControlStateNormal);
    EXPECT_EQ(button->getTitleForState(ControlStateDisabled), "Train");
    EXPECT_EQ(button->getTitleColorForState(ControlStateDisabled), RED);

    button->setTitleForState("Full", ControlStateDisabled);
    // States are bits, so one call can set a value for several of them. Here GRAY applies to the
    // disabled state and to the selected state.
    button->setTitleColorForState(GRAY, ControlStateDisabled | ControlStateSelected);
    NineSlice *normal = frame(), *disabled = frame();
    button->setBackgroundSpriteForState(normal, ControlStateNormal | ControlStateHighlighted);
    button->setBackgroundSpriteForState(disabled, ControlStateDisabled);
    EXPECT_EQ(button->getBackgroundSprite(), normal);
    // Title, colour and background were set by separate calls, and one change of state has to
    // switch them together.
    button->setEnabled(false);
    EXPECT_EQ(button->getCurrentTitle(), "Full");
    EXPECT_EQ(dynamic_cast<TextNode*>(button->getTitleLabel())->getString(), "Full");
    EXPECT_EQ(button->getTitleLabel()->getColor(), GRAY);
    EXPECT_EQ(button->getBackgroundSprite(), disabled);
    // The replaced background leaves the button's children, yet it must stay alive, since enabling
    // the button brings it back below.
    EXPECT_EQ(normal->getParent(), nullptr);
    button->setEnabled(true);
    EXPECT_EQ(dynamic_cast<TextNode*>(button->getTitleLabel())->getString(), "Train");
    EXPECT_EQ(button->getTitleLabel()->getColor(), RED);
    EXPECT_EQ(button->getBackgroundSprite(), normal);
}

TEST_F(Buttons, TitleStyleIsRestoredWithTheState) {
    Button* button = Button::create();
    button->setTitleForState("Bag", ControlStateNormal);
    button->setTitleColorForState(GRAY, ControlStateDisabled);
    button->setTitleSizeForState(30, ControlStateDisabled);
    // Measured at the default font size, before the disabled state with its size of 30 applies, so
    // that the exact size can be compared after the return.
    const Size size = button->getTitleLabel()->getContentSize();
    button->setEnabled(false);
    EXPECT_GT(button->getTitleLabel()->getContentSize().height, size.height);
    button->setEnabled(true);
    EXPECT_EQ(button->getTitleLabel()->getColor(), WHITE);
    EXPECT_EQ(button->getTitleLabel()->getContentSize(), size);
    // A text that a screen has set on the label itself must survive a change of the button's state.
    dynamic_cast<Label*>(button->getTitleLabel())->setString("Bag (3)");
    // Highlighting has no title of its own here. Writing the stored "Bag" to the label again would
    // wipe out "Bag (3)".
    button->setHighlighted(true);
    EXPECT_EQ(dynamic_cast<Label*>(button->getTitleLabel())->getString(), "Bag (3)");
}

TEST_F(Buttons, OpacityAppliesToTitleAndBackground) {
    Button* button = make();
    button->setTitleForState("Fading", ControlStateNormal);
    button->setOpacity(100);
    // The opacity is set on the button alone. The displayed value of each child shows that it is
    // passed down.
    EXPECT_EQ(button->getTitleLabel()->getDisplayedOpacity(), 100);
    EXPECT_EQ(button->getBackgroundSprite()->getDisplayedOpacity(), 100);
}

TEST_F(Buttons, TheLabelFactoryCreatesTheTitles) {
    // The brackets and the tag 7 mark labels made here. The factory ignores the size it is given
    // and uses 30.
    Button::setLabelFactory([](const std::string& text, const std::string&, float) -> Node* {
        Node* label = Label::create("<" + text + ">", "", 30);
        label->setTag(7);
        return label;
    });
    Button *made = Button::create("OK", "", 20), *later = Button::create();
    later->setTitleForState("Later", ControlStateNormal);
    // The factory is shared by all buttons, so it is reset before the checks; otherwise buttons of
    // later tests would get these labels too.
    Button::setLabelFactory(nullptr);
    EXPECT_EQ(made->getTitleLabel()->getTag(), 7);
    // The button was created with "OK", so the brackets show that the current title is read from
    // the label.
    EXPECT_EQ(made->getCurrentTitle(), "<OK>");
    EXPECT_EQ(later->getTitleLabel()->getTag(), 7);
}

TEST_F(Buttons, SizeFitsPreferredSizeTitleAndBackground) {
    Button* button = make();
    EXPECT_EQ(button->getContentSize(), Size(100, 50));
    EXPECT_EQ(button->getBackgroundSprite()->getContentSize(), Size(100, 50));
    button->setPreferredSize(Size(151, 60));
    EXPECT_EQ(button->getBackgroundSprite()->getContentSize(), Size(151, 60));
    button->setTitleForState("A title that is wider than the button", ControlStateNormal);
    const float width = button->getTitleLabel()->getContentSize().width;
    EXPECT_GT(width, 151);
    // The size is the larger of preferred size and title in each direction: the title decides the
    // width, while the height stays at 60.
    EXPECT_EQ(button->getContentSize(), Size(width, 60));
    // The title is centred in the grown button, at half of its width and half of the height of 60.
    EXPECT_EQ(button->getTitleLabel()->getPosition(), Point(width / 2, 30));

    Button* box = Button::create(frame(40, 30));
    // Without adjustment the sizes depend on each other the other way round: the background stays
    // at 40 by 30 and the button takes its size from it.
    box->setAdjustBackgroundImage(false);
    box->getBackgroundSprite()->setPreferredSize(Size(40, 30));
    box->setAdjustBackgroundImage(false);
    EXPECT_EQ(box->getContentSize(), Size(40, 30)) << "the background keeps its own size";
}

TEST_F(Buttons, ATapKeepsThePositionOfAMovedTitle) {
    Button* button = add(make());
    button->setTitleForState("Bag", ControlStateNormal);
    button->getTitleLabel()->setPosition(30, 10);
    // A tap highlights the button and ends the highlight again. Neither change may lay out the
    // title anew, which would move it back to the centre.
    tap(button);
    EXPECT_EQ(button->getTitleLabel()->getPosition(), Point(30, 10));
}

// Touches

TEST_F(Buttons, UnavailableButtonsLeaveTouchesToOthers) {
    struct Case {
        const char* name;
        // Makes the upper button unavailable. It relies on the nesting built in the loop: the
        // button's parent is the clip, and the clip's parent is the outer node.
        std::function<void(Button*)> change;
    };
    // The clip case works by numbers: the clip shrinks to a height of 350, so the touch at y = 400
    // falls outside it although the button itself has not moved.
    const Case cases[] = {
        {"disabled", [](Button* b) { b->setEnabled(false); }},
        {"touch off", [](Button* b) { b->setTouchEnabled(false); }},
        {"hidden", [](Button* b) { b->setVisible(false); }},
        {"under a hidden ancestor", [](Button* b) { b->getParent()->getParent()->setVisible(false); }},
        {"without an action", [](Button* b) { b->removeTarget(nullptr); }},
        {"outside the clip of its list", [](Button* b) { b->getParent()->setContentSize(Size(640, 350)); }},
        {"off stage", [](Button* b) { b->removeFromParent(); }},
    };
    for (const Case& c : cases) {
        m_listener->heard.clear();
        // This button lies under the other one at the same point. It reports touch up and the
        // upper one touch down, so the kind of event tells which of them got the tap.
        Button* below = add(make());
        Node* outer = Node::create();
        ClipNode* clip = ClipNode::create(Size(640, 852));
        scene()->addChild(outer);
        outer->addChild(clip);
        Button* button = add(make({300, 400}, ControlEventTouchDown), clip);
        tap({300, 400});
        // Checked before the change, to prove that the upper button does take the touch while it
        // is available.
        EXPECT_EQ(m_listener->heard, std::vector<ControlEvent>{ControlEventTouchDown});
        c.change(button);
        tap({300, 400});
        EXPECT_EQ(m_listener->heard, (std::vector<ControlEvent>{ControlEventTouchDown, ControlEventTouchUpInside})) << c.name;
        // Both buttons go, so that the next case does not find leftovers at the same point.
        outer->removeFromParent();
        below->removeFromParent();
    }
}

TEST_F(Buttons, ControlsHavePriorityOneAndSwallowTouches) {
    struct Hearing : TouchDelegate {
        // The incremented count is never negative, so this returns false: the delegate counts the
        // touch but does not claim it, and the touch goes on to the next one.
        bool ccTouchBegan(Touch*) override { return ++count < 0; }
        int count = 0;
    };
    // The references keep the controls alive until the loop reaches them and after they leave the
    // scene.
    const Ref<Control> controls[] = {make(), Slider::create(frame(100, 50), frame(100, 50), frame(50, 50)),
                                     EditBox::create(Size(100, 50), nullptr)};
    for (const Ref<Control>& control : controls) {
        control->setPosition(300, 400);
        scene()->addChild(control);
        Hearing before, after;
        // Lower priorities are asked first. With the control at 1, the delegate at 0 hears the
        // touch and the one at 2 does not, because the control swallows it.
        Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(&before, 0, false);
        Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(&after, 2, false);
        tap({300, 400});
        EXPECT_EQ(before.count, 1);
        EXPECT_EQ(after.count, 0);
        // At 3 the control comes after the delegate at 2, which now hears the touch before the
        // control can swallow it.
        control->setTouchPriority(3);
        tap({300, 400});
        EXPECT_EQ(after.count, 1);
        control->removeFromParent();
    }
}

TEST_F(Buttons, EventsReportWhetherTheTouchIsInside) {
    // The mask has all bits set, so the listener gets every kind of event.
    add(make({300, 400}, ~0u));
    const Point inside(300, 400), outside(100, 100);
    touchDown(inside);
    // Crossing the edge gives two events, first the exit or enter and then the drag on that side.
    // Three moves that each cross it therefore give six events between touch down and touch up.
    for (Point point : {outside, inside, outside}) touchMove(point);
    touchUp(outside);
    EXPECT_EQ(m_listener->heard,
              (std::vector<ControlEvent>{ControlEventTouchDown, ControlEventTouchDragExit, ControlEventTouchDragOutside,
                                         ControlEventTouchDragEnter, ControlEventTouchDragInside, ControlEventTouchDragExit,
                                         ControlEventTouchDragOutside, ControlEventTouchUpOutside}));
    // The touch ended outside, so it was not a click and makes no sound.
    EXPECT_TRUE(m_sounds.empty());
}

TEST_F(Buttons, ButtonsGrowWhilePressedAndPlayASound) {
    Button* button = add(make());
    // A scale other than 1 shows that the growth multiplies it: 100 * 0.8 is 80 wide at rest, and
    // a tenth more, 88, while pressed.
    button->setScale(0.8f);
    touchDown({300, 400});
    // Growing takes several frames, so the width is read only after it has settled.
    frames(5);
    EXPECT_TRUE(button->isHighlighted());
    EXPECT_NEAR(button->boundingBox().size.width, 88, 0.1);
    EXPECT_EQ(button->getScale(), 0.8f) << "a press must not change the node's scale";
    touchUp({300, 400});
    frames(5);
    EXPECT_NEAR(button->boundingBox().size.width, 80, 0.1);
    button->setClickSound("ui_collect");
    tap(button);
    button->setClickSound("");
    tap(button);
    // Three taps give two sounds: the first has the default name, the second the name that was
    // set, and the third has none.
    EXPECT_EQ(m_sounds, (std::vector<std::string>{"ui_confirm", "ui_collect"}));
    EXPECT_EQ(taps(), 3u);
}

TEST_F(Buttons, DisablingOrHidingAButtonEndsItsPress) {
    Button* button = add(make());
    touchDown({300, 400});
    // The button is enabled again before the release, so at touch up it looks usable. The press
    // must have ended at the moment of disabling.
    button->setEnabled(false);
    button->setEnabled(true);
    touchUp({300, 400});
    touchDown({300, 400});
    button->setVisible(false);
    touchUp({300, 400});
    EXPECT_EQ(taps(), 0u);
}

TEST_F(Buttons, DraggingTheListEndsAPress) {
    ScrollView* list = ScrollView::create(Size(640, 600));
    list->setDirection(ScrollDirection::Vertical);
    // The content is taller than the view of 600, so there is room to scroll.
    list->setContentSize(Size(640, 2000));
    scene()->addChild(list);
    Button* button = add(make({300, 300}), list);
    // Taken before the drag, since the button moves along with the list and its world position
    // then changes.
    const Point start = button->convertToWorldSpace({50, 25});
    touchDown(start);
    // Eight steps of 10 points, each followed by a frame, move the finger by 80 points gradually,
    // as a real drag does.
    for (int i = 1; i <= 8; ++i) {
        touchMove(start + Point(0, static_cast<float>(i) * 10));
        frames();
    }
    EXPECT_NE(button->convertToWorldSpace({50, 25}), start) << "a list can be dragged by its buttons";
    EXPECT_FALSE(button->isHighlighted());
    touchUp(start + Point(0, 80));
    EXPECT_EQ(taps(), 0u);
    // Any movement left from the drag ends here, so the button stays in place for the tap, which
    // shows that it works again.
    list->stopScrolling();
    tap(button);
    EXPECT_EQ(taps(), 1u);
}

namespace {

/// Three rows with a button each.
class Rows : public TableViewDataSource {
public:
    // `make` is called once for each new cell and not for a reused one.
    explicit Rows(std::function<Button*()> make) : m_make(std::move(make)) {}
    long numberOfCellsInTableView(TableView*) override { return 3; }
    Size cellSizeForTable(TableView*) override { return Size(640, 100); }
    // A reused cell is returned as it is, with the button it already holds. Adding another would
    // stack buttons in the row.
    TableViewCell* tableCellAtIndex(TableView* table, long) override {
        if (TableViewCell* cell = table->dequeueCell()) return cell;
        TableViewCell* cell = TableViewCell::create();
        cell->addChild(m_make());
        return cell;
    }

private:
    std::function<Button*()> m_make;
};

}

TEST_F(Buttons, PressesSurviveAReloadOfTheTable) {
    Rows rows([this] { return make({320, 50}); });
    TableView* table = TableView::create(&rows, Size(640, 300));
    scene()->addChild(table);
    // Three rows of 100 fill the view of 300, so y = 150 is the middle of the second row, where
    // its button lies.
    const Point second(320, 150);
    touchDown(second);
    table->reloadData();
    frames();
    // The second reload comes directly before the release, with no frame between them, so the
    // press must carry over at once.
    table->reloadData();
    touchUp(second);
    EXPECT_EQ(taps(), 1u);
}

TEST_F(Buttons, ButtonsGrowAndShrinkDespiteReloadsOfTheTable) {
    Rows rows([this] { return make({320, 50}); });
    TableView* table = TableView::create(&rows, Size(640, 300));
    scene()->addChild(table);
    // Reloads first and then lets the growth settle. The cell is looked up after the reload, as
    // the row may have got a different one, and its first child is the button that Rows added.
    const auto widthAfterReload = [&] {
        table->reloadData();
        frames(5);
        return table->cellAtIndex(1)->getChildren().front()->boundingBox().size.width;
    };
    touchDown({320, 150});
    // The growth must continue to a tenth more than 100, even though the table was reloaded while
    // it ran.
    EXPECT_NEAR(widthAfterReload(), 110, 0.1);
    touchUp({320, 150});
    EXPECT_NEAR(widthAfterReload(), 100, 0.1);
}

TEST_F(Buttons, LeavingTheStageForAFrameEndsAPress) {
    // The reference keeps the button alive while it has no parent.
    Ref<Button> button = add(make());
    touchDown({300, 400});
    button->removeFromParent(false);
    // One frame passes while the button is off the stage, and that is enough to end the press,
    // although the button is back before the finger lifts.
    frames();
    add(button);
    EXPECT_FALSE(button->isHighlighted());
    touchUp({300, 400});
    EXPECT_EQ(taps(), 0u);
}

// Handlers

TEST_F(Buttons, HandlersMayDestroyButtonAndTarget) {
    // This reference belongs to the test and is given up inside the handler, so no Ref holds the
    // target.
    auto* target = new Listening;
    // Created without a handler, so that `target` is added first and called before the fixture's
    // listener.
    Button* button = add(make({300, 400}, 0));
    button->addTarget(target, &Listening::hear, ControlEventTouchUpInside);
    button->addTarget(m_listener.get(), &Listening::hear, ControlEventTouchUpInside);
    bool alive = false;
    // Drops the scene's hold on the button and the test's hold on the target, then runs a frame to
    // give both a chance to be destroyed. Reading from them afterwards shows that the running call
    // still holds them.
    target->then = [&] {
        button->removeFromParent();
        target->release();
        frames();
        alive = button->getClickSound() == "ui_confirm" && target->heard.size() == 1;
    };
    tap({300, 400});
    EXPECT_TRUE(alive) << "button and target must live until the call returns";
    EXPECT_EQ(taps(), 1u) << "the second handler is still called";
}

TEST_F(Buttons, TargetsAreCalledOnceAndNotKeptAlive) {
    Button* button = add(make());
    // Add the same handler again, as views do each time they enter. It must still run only once per tap.
    button->addTarget(m_listener.get(), &Listening::hear, ControlEventTouchUpInside);
    tap(button);
    EXPECT_EQ(taps(), 1u);
    // Only the fixture's reference counts; the two calls of addTarget added none.
    EXPECT_EQ(m_listener->retainCount(), 1);
    m_listener = nullptr;
    EXPECT_FALSE(button->hasHandler());
    // The handler's target is gone, so this tap must pass without calling it.
    tap(button);
    m_listener = adopt(new Listening);
}

TEST_F(Buttons, ChangingThePriorityMakesAButtonTheLatest) {
    // The two buttons cover the same point and report different events, so the last event heard
    // names the one that got the tap.
    Button *first = add(make({300, 400}, ControlEventTouchDown)), *second = add(make());
    tap({300, 400});
    EXPECT_EQ(m_listener->heard.back(), ControlEventTouchUpInside) << "the latest comes first";
    second->setTouchPriority(1);
    // Priority 0 comes before 1, so `first` wins although it was added earlier.
    first->setTouchPriority(0);
    tap({300, 400});
    EXPECT_EQ(m_listener->heard.back(), ControlEventTouchDown);
    // Both have priority 1 again. Equal priorities are ordered by the latest registration, and the
    // change made `first` the latest.
    first->setTouchPriority(1);
    tap({300, 400});
    EXPECT_EQ(m_listener->heard.back(), ControlEventTouchDown) << "the button whose priority changed is the latest";
}

}
