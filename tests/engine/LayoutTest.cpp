#include "engine/control/Button.h"
#include "engine/control/ScrollView.h"
#include "engine/device/Files.h"
#include "engine/layout/LayoutReader.h"
#include "engine/picture/Texture.h"
#include "engine/run/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite.h"
#include "engine/text/Label.h"
#include "tests/support/Stage.h"

namespace engine {
namespace {

/// A view that keeps what a layout tells it.
class Owner : public Node, public LayoutMemberAssigner, public LayoutSelectorResolver, public TimelinesOwner {
public:
    bool onAssignCCBMemberVariable(Object*, const char* name, Node* node) override {
        members.emplace_back(name, node);
        return true;
    }
    ControlHandler onResolveCCBCCControlSelector(Object*, const char* name) override {
        if (std::string(name) != "onOk") return {};
        return {this, static_cast<ControlMethod>(&Owner::onOk)};
    }
    void setAnimationManager(Timelines* manager) override { timelines = manager; }
    void onOk(Object*, ControlEvent) { ++calls; }
    void onComplete() { completed.push_back(timelines->getLastCompletedSequenceName()); }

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

    std::vector<std::pair<std::string, Ref<Node>>> members;
    Timelines* timelines = nullptr;
    std::vector<std::string> completed;
    int calls = 0;
};

class LayoutTest : public Stage {
protected:
    LayoutTest() : m_folder("/tmp/layoutTest" + std::to_string(getpid()) + "/") {
        Files::shared()->createDirectory(m_folder + "ccbi");
        Files::shared()->addSearchPath(m_folder);
        LayoutReader::purgeCache();
        owner = adopt(new Owner);
        scene()->addChild(owner);
    }
    ~LayoutTest() override {
        Files::shared()->removeSearchPath(m_folder);
        Files::shared()->removeDirectory(m_folder);
        LayoutReader::purgeCache();
    }
    void write(const std::string& name, const std::string& contents) {
        Files::shared()->write(m_folder + "ccbi/" + name + ".ccbi", contents);
    }
    /// Loads a layout of 200 × 100 points that holds these elements.
    Node* load(const std::string& elements) {
        LayoutReader::purgeCache();
        write("Test", "<layout size=\"200 100\">\n" + elements + "\n</layout>");
        owner->members.clear();
        return LayoutReader::load("Test", owner, owner);
    }
    Node* member(const std::string& name) { return owner->find(name); }

    Ref<Owner> owner;

private:
    std::string m_folder;
};

TEST_F(LayoutTest, EveryNodeTakesTheCommonAttributes) {
    Node* root = load(
        "<Node member=\"a\" position=\"50% 100%-40\" size=\"100%+10 20\" anchor=\"0.5 1\" scale=\"2 3\" rotation=\"30\" z=\"-2\" tag=\"48000001\""
        " visible=\"false\" opacity=\"100\" color=\"ff8001\" cascade=\"true\" skew=\"1 2\"><Node member=\"b\" position=\"50% 50%\" scale=\"4\"/></Node>");
    ASSERT_TRUE(root);
    EXPECT_EQ(root->getContentSize(), Size(200, 100));
    Node* a = member("a");
    ASSERT_TRUE(a);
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
    EXPECT_EQ(member("b")->getPosition(), Point(105, 10));
    EXPECT_EQ(member("b")->getScaleY(), 4);
    EXPECT_EQ(member("b")->getTag(), Node::noTag);
}

}
}
