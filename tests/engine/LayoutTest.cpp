/*
 * Checks how layout files become trees of nodes, and how their timelines run. The fixture writes
 * layouts into a temporary folder and loads them below an owner, which records the members, the
 * timelines and the calls it receives. One group of tests compares the nodes with the attributes
 * in the text, another feeds in mistakes, endless nesting and damaged text. The timeline tests
 * load one shared layout before they begin and then pass exact amounts of time with frames(), of
 * which the first after a start passes none.
 */
#include "engine/control/Button.h"
#include "engine/control/EditBox.h"
#include "engine/control/ScrollView.h"
#include "engine/device/Files.h"
#include "engine/device/Log.h"
#include "engine/effect/Particles.h"
#include "engine/layout/LayoutReader.h"
#include "engine/picture/Texture.h"
#include "engine/run/Director.h"
#include "engine/scene/ClipNode.h"
#include "engine/scene/NineSlice.h"
#include "engine/scene/ProgressTimer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite.h"
#include "engine/text/Label.h"
#include "tests/support/Stage.h"

namespace engine {
namespace {

/// View that records the members and timelines of its layout.
class Owner : public Node, public LayoutMemberAssigner, public LayoutSelectorResolver, public TimelinesOwner {
public:
    // Called in the order in which the reader reports the members, which the tests compare with
    // the order in the file. Names may occur more than once.
    bool onAssignCCBMemberVariable(Object*, const char* name, Node* node) override {
        members.emplace_back(name, node);
        return true;
    }
    ControlHandler onResolveCCBCCControlSelector(Object*, const char* name) override {
        // Other names get an empty handler, which lets tests check selectors that nobody handles.
        if (std::string(name) != "onOk") return {};
        return {this, static_cast<ControlMethod>(&Owner::onOk)};
    }
    void setAnimationManager(Timelines* manager) override { timelines = manager; }
    void onOk(Object*, ControlEvent) { ++calls; }
    // Asks for the name while the callback runs, because it changes with the next timeline that
    // ends.
    void onComplete() { completed.push_back(timelines->getLastCompletedSequenceName()); }

    // Returns the first member of that name, or null. Later ones with the same name can be reached
    // only through the list.
    Node* find(const std::string& name) const {
        for (auto& member : members)
            if (member.first == name) return member.second;
        return nullptr;
    }
    std::string names() const {
        std::string all;
        for (auto& member : members) all += member.first + " ";
        return all;
    }

    // These references keep the nodes alive even after they leave the tree. They must be cleared
    // before a test can expect nodes to be destroyed.
    std::vector<std::pair<std::string, Ref<Node>>> members;
    // This pointer does not keep the timelines alive, so it must not be used after the root node
    // of the layout is gone.
    Timelines* timelines = nullptr;
    std::vector<std::string> completed;
    int calls = 0;
};

class LayoutTest : public Stage {
protected:
    // The process number keeps test programs that run at the same time out of each other's
    // folders.
    LayoutTest() : m_folder("/tmp/layoutTest" + std::to_string(getpid()) + "/") {
        Files::shared()->createDirectory(m_folder + "ccbi");
        Files::shared()->addSearchPath(m_folder);
        LayoutReader::purgeCache();
        // The name refers to a piece of the white texture, so layouts can use a picture without an
        // image file.
        FrameCache::shared()->addFrame(SpriteFrame::create(TextureCache::shared()->whiteTexture(), Rect(0, 0, 2, 1)), "box.png");
        owner = adopt(new Owner);
        scene()->addChild(owner);
    }
    // The search path, the frame and the cached layouts are shared by the whole process and would
    // otherwise affect later tests.
    ~LayoutTest() override {
        Files::shared()->removeSearchPath(m_folder);
        Files::shared()->removeDirectory(m_folder);
        FrameCache::shared()->removeFrame("box.png");
        LayoutReader::purgeCache();
    }
    void write(const std::string& name, const std::string& contents) {
        Files::shared()->write(m_folder + "ccbi/" + name + ".ccbi", contents);
    }
    /// Loads a layout of 200 × 100 points that contains these elements.
    Node* load(const std::string& elements) {
        // Layouts are cached by name and this one is always called Test, so an earlier text would
        // be loaded again without this.
        LayoutReader::purgeCache();
        write("Test", "<layout size=\"200 100\">\n" + elements + "\n</layout>");
        // Otherwise member() would still find nodes of the previous layout, since it returns the
        // first match.
        owner->members.clear();
        return LayoutReader::load("Test", owner, owner);
    }
    Node* member(const std::string& name) { return owner->find(name); }

    Ref<Owner> owner;

private:
    std::string m_folder;
};

TEST_F(LayoutTest, CommonAttributesApplyToEveryNode) {
    Node* root = load(
        "<Node member=\"a\" position=\"50% 100%-40\" size=\"100%+10 20\" anchor=\"0.5 1\" scale=\"2 3\" rotation=\"30\" z=\"-2\" "
        "tag=\"48000001\""
        " visible=\"false\" opacity=\"100\" color=\"ff8001\" cascade=\"true\" skew=\"1 2\"><Node member=\"b\" position=\"50% 50%\" "
        "scale=\"4\"/></Node>");
    ASSERT_TRUE(root);
    EXPECT_EQ(root->getContentSize(), Size(200, 100));
    Node* a = member("a");
    ASSERT_TRUE(a);
    // Percentages refer to the size of the parent, here 200 × 100: 50% gives 100, and 100%-40
    // gives 60.
    EXPECT_EQ(a->getPosition(), Point(100, 60));
    EXPECT_EQ(a->getContentSize(), Size(210, 20));
    EXPECT_EQ(a->getAnchorPoint(), Point(0.5f, 1));
    EXPECT_EQ(Point(a->getScaleX(), a->getScaleY()), Point(2, 3));
    EXPECT_EQ(a->getRotation(), 30);
    EXPECT_EQ(a->getZOrder(), -2);
    EXPECT_EQ(root->getChildByTag(48000001), a);
    EXPECT_FALSE(a->isVisible());
    EXPECT_EQ(a->getOpacity(), 100);
    EXPECT_EQ(a->getColor(), Color3(255, 128, 1));
    EXPECT_TRUE(a->isCascade());
    EXPECT_EQ(Point(a->getSkewX(), a->getSkewY()), Point(1, 2));
    // The parent of b has the size 210 × 20, which gives 105 and 10. Its scale of 2 and 3 does not
    // count.
    EXPECT_EQ(member("b")->getPosition(), Point(105, 10));
    // A single number sets the scale in both directions.
    EXPECT_EQ(member("b")->getScaleY(), 4);
    EXPECT_EQ(member("b")->getTag(), Node::noTag);
}

// Casts a node to the class that its element should create. A node of another class, or none, is
// recorded as a failure and gives null.
template <class T>
T* as(Node* node) {
    T* found = dynamic_cast<T*>(node);
    EXPECT_TRUE(found) << "the node has another class";
    return found;
}

TEST_F(LayoutTest, ElementsCreateTheirNodes) {
    load(R"(
        <ColorLayer member="layer" fill="102030c0" size="50% 40"/>
        <ClipNode member="clip" size="30 20"/>
        <Sprite member="sprite" frame="box.png" flipX="true" blend="add" size="60 40"/>
        <NineSlice member="slice" frame="box.png" insets="1 2 3 4" size="60 50"/>
        <Label member="label" text="Hello" fontSize="24" box="90 0" align="right" valign="bottom"/>
        <Button member="button" frame="box.png" size="80 30" title="OK" titleColorDisabled="808080" enabled="false" priority="3" sound=""/>
        <EditBox member="edit" frame="box.png" size="120 30" placeholder="Name" maxLength="12"/>
        <ScrollView member="scroll" size="100 50%" direction="horizontal"><Node id="inside" tag="5"/></ScrollView>
        <ProgressTimer member="progress" frame="box.png" type="radial" percentage="40"/>
        <Particles member="fire" file="" duration="2"/>)");
    auto* layer = as<ColorLayer>(member("layer"));
    EXPECT_EQ(layer->getContentSize(), Size(100, 40));
    EXPECT_EQ(layer->getColor(), Color3(16, 32, 48));
    // The last two of the eight digits are the opacity: c0 is 192.
    EXPECT_EQ(layer->getOpacity(), 192);
    EXPECT_EQ(as<ClipNode>(member("clip"))->getContentSize(), Size(30, 20));
    auto* sprite = as<Sprite>(member("sprite"));
    EXPECT_TRUE(sprite->isFlipX() && !sprite->isFlipY());
    // 1 is the OpenGL factor GL_ONE, which keeps the background and adds the picture to it.
    EXPECT_EQ(sprite->getBlendFunc().dst, 1u);
    // The picture has only 2 × 1 points, so the size of the element must stretch it.
    EXPECT_EQ(sprite->boundingBox().size, Size(60, 40));
    auto* slice = as<NineSlice>(member("slice"));
    EXPECT_EQ(slice->getContentSize(), Size(60, 50));
    // The bottom inset is the last of the four numbers.
    EXPECT_EQ(slice->getInsetBottom(), 4);
    auto* label = as<Label>(member("label"));
    EXPECT_EQ(label->getString(), "Hello");
    EXPECT_EQ(label->getFontSize(), 24);
    EXPECT_EQ(label->getDimensions(), Size(90, 0));
    EXPECT_TRUE(label->getHorizontalAlignment() == TextAlign::Right && label->getVerticalAlignment() == VerticalAlign::Bottom);
    auto* button = as<Button>(member("button"));
    EXPECT_EQ(button->getPreferredSize(), Size(80, 30));
    EXPECT_EQ(button->getTitleForState(ControlStateNormal), "OK");
    EXPECT_EQ(button->getTitleColorForState(ControlStateDisabled), Color3(128, 128, 128));
    EXPECT_TRUE(button->getBackgroundSpriteForState(ControlStateNormal));
    EXPECT_FALSE(button->isEnabled());
    EXPECT_EQ(button->getTouchPriority(), 3);
    // An empty sound must remain empty and not be replaced by a default.
    EXPECT_EQ(button->getClickSound(), "");
    EXPECT_EQ(as<EditBox>(member("edit"))->getMaxLength(), 12);
    auto* scroll = as<ScrollView>(member("scroll"));
    EXPECT_EQ(scroll->getViewSize(), Size(100, 50));
    EXPECT_EQ(scroll->getDirection(), ScrollDirection::Horizontal);
    // Children of a scroll view belong to its container, so that they move with the contents.
    EXPECT_TRUE(scroll->getContainer()->getChildByTag(5));
    auto* progress = as<ProgressTimer>(member("progress"));
    EXPECT_EQ(progress->getType(), ProgressTimer::Type::Radial);
    EXPECT_EQ(progress->getPercentage(), 40);
    EXPECT_EQ(as<ParticleSystem>(member("fire"))->getDuration(), 2);
}

TEST_F(LayoutTest, StylesSetWhatTheElementDoesNot) {
    // The style offers both a text and a font size, but the text of the element itself wins.
    load(R"(<style name="title" fontSize="28" text="From style"/><Label member="a" style="title" text="Own"/>)");
    EXPECT_EQ(as<Label>(member("a"))->getString(), "Own");
    EXPECT_EQ(as<Label>(member("a"))->getFontSize(), 28);
}

TEST_F(LayoutTest, OwnersReceiveAllMembersInFileOrder) {
    // Placeholders in braces are filled with attributes of the element that uses this layout. A
    // param supplies the value if the attribute is missing, as with the text of m_row.
    write("Row", R"(<layout size="100 20" class="ClipNode"><param name="text" value="standard"/>
        <Label member="m_text" text="{text}" position="100% 0"/><Node member="m_{kind}Icon"/></layout>)");
    load(R"(<Node member="m_river"><Node member="m_inner"/></Node><Node member="m_river"/>
        <use file="Row" member="m_row" kind="food" position="10 20" size="50% 30"><Node member="m_guest" position="100% 100%"/></use>
        <repeat count="2" first="1" step="0 -20"><use file="Row" kind="wood" text="row {n}" position="5 100"/></repeat>
        <repeat count="3"><Node member="m_node{n}"/></repeat>)");
    // A parent comes before its children, and the contents of a used layout come before the
    // children that the use element adds. Counting starts at 0 unless first is given, so the last
    // nodes end in 0 to 2.
    EXPECT_EQ(owner->names(),
              "m_river m_inner m_river m_row m_text m_foodIcon m_guest m_text m_woodIcon m_text m_woodIcon m_node0 m_node1 m_node2 ");
    Node* row = as<ClipNode>(member("m_row"));
    EXPECT_EQ(row->getPosition(), Point(10, 20));
    // The size at the use element replaces the 100 × 20 of the layout itself: 50% of 200 is 100.
    EXPECT_EQ(row->getContentSize(), Size(100, 30));
    EXPECT_EQ(member("m_text")->getPositionX(), 100);
    // Added children are placed by the new size as well, so the height is 30 and not 20.
    EXPECT_EQ(member("m_guest")->getPosition(), Point(100, 30));
    EXPECT_EQ(as<Label>(member("m_text"))->getString(), "standard");
    // The names before this entry are m_river, m_inner, m_river, m_row, m_text, m_foodIcon,
    // m_guest, m_text and m_woodIcon. This is therefore the text of the second repetition.
    Node* last = owner->members[9].second;
    EXPECT_EQ(as<Label>(last)->getString(), "row 2");
    // Each repetition moves by one step. The second is at 100 - 20 = 80, and its number is 2
    // because counting starts at 1.
    EXPECT_EQ(last->getParent()->getPosition(), Point(5, 80));
}

TEST_F(LayoutTest, ButtonsCallTheirOwner) {
    load(
        R"(<Button member="a" on="onOk" size="40 40" position="50 50"/><Button member="dead" on="onNobody" size="40 40" position="150 50"/>)");
    tap(member("a"));
    EXPECT_EQ(owner->calls, 1);
    // The tap must do nothing, since the missing handler was already logged when the layout was
    // loaded.
    tap(member("dead"));
    EXPECT_EQ(owner->calls, 1);
    EXPECT_FALSE(as<Button>(member("dead"))->hasHandler());
    EXPECT_THAT(takeErrors(), testing::ElementsAre(testing::HasSubstr("no handler for onNobody")));
}

TEST_F(LayoutTest, EndingParentAndOwnerAreOptional) {
    write("Sample", "<layout size=\"100% 50%\"/>");
    EXPECT_TRUE(LayoutReader::exists("Sample") && LayoutReader::exists("Sample.ccbi") && !LayoutReader::exists("Other"));
    Node* root = LayoutReader::load("Sample.ccbi");
    ASSERT_TRUE(root);
    // Without a parent, percentages refer to the stage of 640 × 852.
    EXPECT_EQ(root->getContentSize(), Size(640, 426));
    EXPECT_FALSE(root->getParent());
    EXPECT_EQ(LayoutReader::load("Sample", scene())->getParent(), scene());
}

TEST_F(LayoutTest, MistakesLogOneErrorAndTheRestIsBuilt) {
    struct Case {
        const char *elements, *error;
    };
    const Case cases[] = {
        {"<Sprit/>", "no element <Sprit>"},
        {"<Node posiion=\"1 2\"/>", "<Node> has no attribute \"posiion\""},
        {"<Node on=\"onOk\"/>", "<Node> has no attribute \"on\""},
        {"<Node position=\"1\"/>", "position=\"1\" is not a pair of lengths"},
        {"<Node position=\"1 2 3\"/>", "position=\"1 2 3\" is not a pair of lengths"},
        {"<Node scale=\"big\"/>", "scale=\"big\" is not a list of numbers"},
        {"<Node visible=\"yes\"/>", "visible=\"yes\" is neither true nor false"},
        {"<Node color=\"red\"/>", "color=\"red\" is not a colour"},
        {"<Node style=\"none\"/>", "no style \"none\""},
        {"<Node member=\"{who}\"/>", "no value for {who}"},
        {"<Sprite frame=\"nowhere.png\"/>", "no image \"nowhere.png\""},
        {"<Label align=\"middle\"/>", "align=\"middle\" is not known"},
        {"<use file=\"Nowhere\"/>", "ccbi/Nowhere.ccbi: no such layout"},
        {"<timeline name=\"t\"><track node=\"x\" property=\"scale\"/></timeline>", "no node \"x\""},
        {"<timeline name=\"t\"><track node=\"last\" property=\"size\"/></timeline>", "no property \"size\""},
        {"<timeline name=\"t\"><trak/></timeline>", "<timeline> cannot contain <trak>"},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.elements);
        // Errors begin with the file and line of the element. The message about a layout that does
        // not exist begins with the path of that layout instead.
        std::string place = std::string(test.error).find("ccbi/") == 0 ? "" : "ccbi/Test.ccbi:2: ";
        expectError(place + test.error);
        // A layout that does not exist is reported by both loads below, so this error is expected
        // twice.
        if (place.empty()) expectError(test.error);
        // The node after the mistake shows that the reader continued.
        EXPECT_TRUE(load(test.elements + std::string("<Node member=\"last\"/>")));
        EXPECT_TRUE(member("last"));
        EXPECT_TRUE(LayoutReader::load("Test")) << "a mistake in an attribute must not be logged again";
    }
}

TEST_F(LayoutTest, DamagedAndEndlessLayoutsReturnNull) {
    struct Case {
        const char *contents, *error;
    };
    const Case cases[] = {
        {"", "damaged layout"},
        {"<layout><Node></layout>", "damaged layout"},
        {"<Node/>", "a layout begins with <layout>"},
        {"<layout><use file=\"Bad\"/></layout>", "uses itself"},
        {"<layout><use file=\"Other\"/><use file=\"Other\"/></layout>", "uses itself"},
        {"<layout><repeat count=\"1e20\" first=\"1e20\"/></layout>", "more than 20000 nodes"},
        {"<layout><repeat count=\"9999\"><repeat count=\"9999\"><Node/></repeat></repeat></layout>", "more than 20000 nodes"},
    };
    // Together with the case that uses Other, this forms a circle of two layouts. It is harder to
    // notice than a layout that names itself.
    write("Other", "<layout><Node><use file=\"Bad\"/></Node></layout>");
    for (const Case& test : cases) {
        SCOPED_TRACE(test.contents);
        // Bad has new contents in each case, so the cache must be emptied before it is loaded.
        write("Bad", test.contents);
        LayoutReader::purgeCache();
        expectError(test.error);
        // Null is expected here, not a tree that was built up to the point of the error.
        EXPECT_FALSE(LayoutReader::load("Bad", scene(), owner));
    }
    std::string deep;
    // The nesting must be limited while the text is still being read. The elements are never
    // closed, but the depth is reported first.
    for (int i = 0; i < 10000; ++i) deep += "<Node>";
    write("Bad", "<layout>" + deep);
    LayoutReader::purgeCache();
    expectError("depth exceeded");
    EXPECT_FALSE(LayoutReader::load("Bad", scene(), owner));
    expectError("no such layout");
    EXPECT_FALSE(LayoutReader::load("Missing", scene(), owner));
}

/// The class of an element may load a layout that contains the same element. Loading it would never end.
TEST_F(LayoutTest, ElementsThatLoadThemselvesAreStopped) {
    LayoutReader::registerClass("Russian", [](const LayoutAttributes&) {
        Node* node = Node::create();
        // This load starts from code and not from a use element, so a check of the layout texts
        // alone could not discover the circle.
        LayoutReader::load("Doll", node, node);
        return node;
    });
    write("Doll", "<layout><Russian/></layout>");
    expectError("loads itself without end");
    LayoutReader::load("Doll");
}

TEST_F(LayoutTest, TruncatedAndScrambledFilesAreHarmless) {
    const std::string sound = R"(<layout size="100% 100%"><style name="s" scale="2"/><param name="p" value="3"/>
        <Node member="a{p}" style="s" position="50%-3 100%+4.5"><Sprite frame="box.png" color="ff00ff"/></Node>
        <repeat count="3" step="1 2"><Button id="b" title="x" size="9 9"/></repeat>
        <timeline name="t" length="1" next="t" autoplay="true"><track node="b" property="position"><key time="0" value="1% 2"/>
        <key time="1" value="3 4" ease="in"/></track><call time="1" selector="onOk"/></timeline></layout>)";
    int errors = 0;
    // The number of errors cannot be predicted here, so they are only counted.
    log::setListener([&](log::Level level, const std::string&) { errors += level == log::Level::Error; });
    // The fixed start value gives the same texts in each run, so a failure can be repeated.
    unsigned random = 1;
    // The first half of the steps cuts the text off after i characters. The second half takes the
    // whole text and changes three characters.
    for (std::size_t i = 0; i < 2 * sound.size(); i += 9) {
        std::string text = sound.substr(0, i < sound.size() ? i : sound.size());
        for (int change = 0; i >= sound.size() && change < 3; ++change) {
            random = random * 1103515245 + 12345;
            // The place and the new character are taken from higher bits, because the lowest bits
            // of such a generator repeat quickly. The 15 characters include the zero that ends the
            // literal.
            text[random / 65536 % text.size()] = "<>\"/={}%0 9-e\0"[random / 4096 % 15];
        }
        write("Bad", text);
        LayoutReader::purgeCache();
        int before = errors;
        Node* root = LayoutReader::load("Bad", owner, owner);
        // The reader may repair or reject a damaged text, but it must not fail without an error.
        EXPECT_TRUE(root || errors > before) << text;
        // Timelines that start by themselves get the chance to run on whatever was built.
        frames();
        owner->removeAllChildren();
    }
}

// Two nodes share the id b, so its track moves both. Loop follows itself, and Both is followed by
// FadeIn, which ends the chain.
constexpr const char* fades = R"(<Sprite member="a" frame="box.png"/><Node id="b"/><Node id="b" member="b2"/>
    <timeline name="FadeIn" length="1"><track node="a" property="opacity"><key time="0" value="0"/><key time="1" value="200"/></track>
      <track node="b" property="position"><key time="0.5" value="50% 0"/><key time="1" value="100% 100%" ease="step"/></track></timeline>
    <timeline name="Loop" length="0.5" next="Loop">
      <track node="a" property="scale"><key time="0" value="1"/><key time="0.5" value="2 3"/></track></timeline>
    <timeline name="Both" length="0.25" next="FadeIn"/>)";

class TimelineTest : public LayoutTest {
protected:
    void SetUp() override {
        load(fades);
        ASSERT_TRUE(owner->timelines);
        // The callback is set after loading because the timelines exist only then. None of these
        // timelines starts by itself.
        owner->timelines->setAnimationCompletedCallback(owner.get(), &Owner::onComplete);
    }
    void play(const std::string& name) { owner->timelines->runAnimationsForSequenceNamed(name); }
    std::string completed() {
        std::string all;
        for (auto& name : owner->completed) all += name + " ";
        return all;
    }
};

TEST_F(TimelineTest, TimelinesAnimateNodesByTheirKeys) {
    play("FadeIn");
    EXPECT_EQ(member("a")->getOpacity(), 0) << "the beginning shows at once";
    // Before the first key at 0.5 seconds, a track already shows the value of that key: 50% of 200
    // is 100.
    EXPECT_EQ(member("b2")->getPosition(), Point(100, 0));
    // Time counts from the first frame after the start. A slow frame, such as one that also loads
    // a screen, thus does not skip the beginning.
    frames(1, 9);
    EXPECT_EQ(member("a")->getOpacity(), 0) << "the first frame passes no time";
    frames(1, 0.75f);
    EXPECT_EQ(member("a")->getOpacity(), 150);
    // This is halfway between (100, 0) at 0.5 seconds and (200, 100) at 1 second. The step at the
    // last key has no effect, as it would apply only to the time after that key.
    EXPECT_EQ(member("b2")->getPosition(), Point(150, 50));
    EXPECT_EQ(member("b2")->getParent()->getChildren()[1]->getPosition(), Point(150, 50)) << "every node of that name is animated";
    EXPECT_EQ(completed(), "");
    EXPECT_EQ(owner->timelines->getRunningSequenceName(), "FadeIn");
    // The time is now 1.75, beyond the length of 1, so the values stop at the last key.
    frames(1, 1);
    EXPECT_EQ(member("a")->getOpacity(), 200);
    EXPECT_EQ(completed(), "FadeIn ");
    EXPECT_EQ(owner->timelines->getRunningSequenceName(), "FadeIn") << "the name stays until another runs";
    frames(5);
    EXPECT_EQ(completed(), "FadeIn ");
    // Timelines are numbered from 0 in the order of the layout.
    owner->timelines->runAnimationsForSequenceId(1);
    EXPECT_EQ(owner->timelines->getRunningSequenceName(), "Loop");
}

TEST_F(TimelineTest, EndsAreReportedExceptForLoops) {
    EXPECT_FALSE(owner->timelines->hasTimeline("Refresh"));
    play("Refresh");
    EXPECT_EQ(completed(), "") << "a timeline never ends within the call that starts it";
    frames(2);
    EXPECT_EQ(completed(), "Refresh ") << "an unknown name still completes";
    play("Loop");
    frames(1, 0);
    // Half of each round gives the middle between 1 and 3. The other half completes the round and
    // starts the next one.
    for (int round = 0; round < 4; ++round) {
        frames(1, 0.25f);
        EXPECT_FLOAT_EQ(member("a")->getScaleY(), 2);
        frames(1, 0.25f);
    }
    EXPECT_EQ(completed(), "Refresh ");
    play("Both");
    // Both takes 0.25 seconds and FadeIn takes 1, so two seconds are enough for the whole chain.
    seconds(2);
    EXPECT_EQ(completed(), "Refresh Both FadeIn ");
    owner->timelines->clearAnimationCompletedCallback();
    play("Both");
    seconds(2);
    EXPECT_EQ(completed(), "Refresh Both FadeIn ");
}

TEST_F(TimelineTest, TimelinesRunWhileOneOfTheirNodesIsOnStage) {
    // These references keep the nodes alive while the test takes them off the stage.
    Ref<Node> root(member("a")->getParent()), sprite(member("a"));
    play("FadeIn");
    frames(1, 0);
    frames(1, 0.25f);
    // The sprite moves out of its layout but is still animated by it.
    scene()->addChild(sprite);
    root->removeFromParent();
    frames(1, 0.25f);
    EXPECT_EQ(sprite->getOpacity(), 100) << "the root is off stage, but an animated node is on stage";
    sprite->removeFromParent();
    frames(1, 0.25f);
    EXPECT_EQ(sprite->getOpacity(), 100) << "no node is on stage";
    scene()->addChild(sprite);
    // The time off stage did not count. The timeline continues at 0.5 seconds and reaches 0.75,
    // which gives 150.
    frames(1, 0.25f);
    EXPECT_EQ(sprite->getOpacity(), 150);
    EXPECT_EQ(LayoutReader::timelinesOf(root), owner->timelines);
    // The list of members must not keep parts of the layout alive when its root is released next.
    owner->members.clear();
    root = nullptr;
    frames(2, 0.25f);
    EXPECT_EQ(sprite->getOpacity(), 150) << "timelines must end with their root node";
}

class Closing : public Owner {
public:
    // Releases what may hold this object and then still changes a field. This works only if the
    // caller keeps the object alive until the handler returns.
    void close() {
        removeFromParent();
        members.clear();
        ++calls;
    }
};

TEST_F(TimelineTest, CompletionHandlersMayDestroyTheirOwner) {
    Ref<Closing> view = adopt(new Closing);
    scene()->addChild(view);
    // The layout was written before the test began, and its contents can be loaded again under
    // another owner.
    LayoutReader::load("Test", view, view);
    view->timelines->setAnimationCompletedCallback(view.get(), &Closing::close);
    view->timelines->runAnimationsForSequenceNamed("Both");
    Weak<Closing> alive(view.get());
    // Now only the scene holds the view, so close() removes the last lasting reference.
    view = nullptr;
    seconds(0.5f);
    EXPECT_FALSE(alive.get());
}

TEST_F(TimelineTest, SettersMayStopTheTimeline) {
    // Stops the timelines from within a setter that they call, while they are still going through
    // their nodes.
    struct Stopper : Node {
        void setRotation(float) override { owner->timelines->stop(); }
        Owner* owner = nullptr;
    };
    LayoutReader::registerClass("Stopper", [&](const LayoutAttributes&) {
        auto* node = new Stopper;
        node->owner = owner;
        return static_cast<Node*>(node->autorelease());
    });
    // Both nodes have the id a. The first one stops the timeline before the second is reached, so
    // the second must keep its rotation of 0.
    load(R"(<Stopper id="a"/><Node id="a" member="last"/><timeline name="t" length="1"><track node="a" property="rotation">
        <key time="0" value="5"/></track></timeline>)");
    play("t");
    frames(3);
    EXPECT_EQ(member("last")->getRotation(), 0);
}

TEST_F(LayoutTest, AutoplayTimelinesCallAndPlaySounds) {
    std::string sounds;
    Button::setSoundPlayer([&](const std::string& name) { sounds += name; });
    // The used layout brings a timeline of its own. It must run beside the one of the outer
    // layout, although both have the same name.
    write("Row", R"(<layout><Node member="m_used"/><timeline name="t" length="1" autoplay="true">
        <track node="m_used" property="visible"><key time="0" value="false"/><key time="0.5" value="true"/></track></timeline></layout>)");
    load(R"(<use file="Row"/><timeline name="t" length="1" autoplay="true"><call time="0.5" selector="onOk"/>
        <call time="0.5" selector="onNobody"/><sound time="0" name="open"/></timeline>)");
    // No frame has run yet: the value at time 0 is applied during loading, so the node never
    // appears for a moment.
    EXPECT_FALSE(member("m_used")->isVisible());
    // The first frame passes no time. Sounds and calls at time 0 are due by the second, but the
    // call at 0.5 seconds is not.
    frames(2);
    EXPECT_EQ(sounds, "open");
    EXPECT_EQ(owner->calls, 0);
    seconds(2);
    EXPECT_TRUE(member("m_used")->isVisible());
    // The call to onNobody at the same time finds no handler and must not prevent this one.
    EXPECT_EQ(owner->calls, 1);
    // The function refers to a local variable of this test, so it must not stay in place after the
    // end.
    Button::setSoundPlayer(nullptr);
}

}
}
