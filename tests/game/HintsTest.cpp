/*
 * Checks the short messages and effects that the game lays over its scenes: hints, notices,
 * rolling and floating texts, flying rewards, and a few small interface helpers. Most tests
 * trigger an effect through its public call, let frames or seconds pass, and then examine the node
 * tree. What the player could read is gathered by textsOf, and the fixture applies it to the layer
 * of level 5 for hints and level 8 for notices. The fixture sets the world time to startTime, so
 * that the times of a server stop can be given relative to it.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/ButtonNode.h"
#include "Classes/Ext/GUI/FlyRollingText.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/receive/ServerStopPushes.h"
#include "Classes/view/guiExt/FlyHint.h"
#include "Classes/view/guiExt/FlyRewardPic.h"
#include "Classes/view/guiExt/FlySystemUpdateHint.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "tests/support/SceneStage.h"

namespace game {
namespace {

/// Returns all visible texts below the node, in drawing order.
std::string textsOf(const Node* node) {
    std::string texts;
    // A missing layer counts as empty. A node with a vertical scale of 0 is folded up and can't be
    // seen, though it is still marked as visible.
    if (!node || !node->isVisible() || node->getScaleY() == 0) return texts;
    // The bar is added even to an empty text, so a hint without a title reads "|Second|".
    if (const auto* text = dynamic_cast<const TextNode*>(node)) return text->getString() + "|";
    for (const Node* child : node->getChildren()) texts += textsOf(child);
    return texts;
}

class Hints : public SceneStage {
protected:
    Hints() { data()->setWorldTime(static_cast<int>(startTime)); }
    ~Hints() override { LuaController::purgeData(); }
    static std::string shown(int level) { return textsOf(scenes()->findLayerByLevel(level)); }
    static std::string notices() { return shown(8); }
};

TEST_F(Hints, NewHintReplacesTheOldOne) {
    CCCommonUtils::flyHint("icon_time.png", "Title", "First");
    frames(12);
    EXPECT_EQ(shown(5), "Title|First|");
    CCCommonUtils::flyHint("", "", "Second");
    frames(12);
    EXPECT_EQ(shown(5), "|Second|");
    seconds(2.5f);
    EXPECT_EQ(shown(5), "");
}

TEST_F(Hints, HintsDoNotCoverDialogButtons) {
    FlyHint* hint = FlyHint::create("", "", "Done");
    frames();
    const float usual = hint->getPositionY();
    PopupBaseView* dialog = PopupBaseView::create();
    popups()->addPopupView(dialog);
    frames();
    // The hint was there before the dialog, so it has to move up while it is being shown.
    EXPECT_GT(hint->getPositionY(), usual + 200);
    popups()->removeAllPopupView();
}

TEST_F(Hints, TitleAndTextFitWithoutOverlap) {
    for (const std::string& text :
         {std::string("Short"), std::string("A long text that needs three lines. ") + "A long text that needs three lines. " +
                                    "A long text that needs three lines."}) {
        FlyHint* hint = FlyHint::create("", "Title", text);
        // The hint is unfolded by an action. Stopping it and setting the full scale allows the
        // layout to be measured without waiting.
        hint->stopAllActions();
        hint->setScaleY(1);
        std::vector<const CCLabelZD*> labels;
        const NineSlice* background = nullptr;
        for (const Node* child : hint->getChildren().front()->getChildren()) {
            if (const auto* label = dynamic_cast<const CCLabelZD*>(child)) labels.push_back(label);
            if (!background) background = dynamic_cast<const NineSlice*>(child);
        }
        ASSERT_EQ(labels.size(), 2u);
        // Labels are positioned by their centres, so each edge is half the text height away. The
        // background is centred on 0 and reaches half its height up and down.
        const auto top = [](const CCLabelZD* label) { return label->getPositionY() + label->getTextSize().height / 2; };
        const auto bottom = [](const CCLabelZD* label) { return label->getPositionY() - label->getTextSize().height / 2; };
        EXPECT_GE(bottom(labels[0]), top(labels[1]));
        EXPECT_LT(top(labels[0]), background->getContentSize().height / 2);
        EXPECT_GT(bottom(labels[1]), -background->getContentSize().height / 2);
    }
}

TEST_F(Hints, DoubleSpacesInNamesDoNotAddLines) {
    // Returns the height of the tallest label, which would grow if the name caused another line
    // break.
    const auto height = [](const std::string& name) {
        const Node* layout = FlyHint::create("", "", lang(texts::playerCameToMine, name))->getChildren().front();
        float highest = 0;
        for (const Node* child : layout->getChildren())
            if (const auto* label = dynamic_cast<const CCLabelZD*>(child)) highest = std::max(highest, label->getTextSize().height);
        return highest;
    };
    EXPECT_EQ(height("Theobald  the Elder of the North"), height("Theobald the Elder of the North"));
}

TEST_F(Hints, RollingTextDisappearsAfterItsPasses) {
    // The last argument is the number of passes. With 0 the text rolls on without end, and its
    // rolling time is reported as 0.
    auto* twice = FlyRollingText::create("Two\nlines", 320, 24, WHITE, 100, 2);
    auto* endless = FlyRollingText::create("Chat", 320, 22, WHITE, 60, 0);
    scene()->addChild(twice);
    scene()->addChild(endless);
    // The line break is dropped, as the text rolls by in a single line.
    EXPECT_EQ(textsOf(twice), "Twolines|");
    EXPECT_EQ(endless->getRollingTime(), 0);
    // The reference keeps the node alive after the scene has let go of it, so that its parent can
    // still be queried.
    const Ref<Node> watched = twice;
    seconds(twice->getRollingTime() - 0.1f);
    EXPECT_TRUE(watched->getParent());
    seconds(0.2f);
    EXPECT_FALSE(watched->getParent());
    seconds(30);
    EXPECT_TRUE(endless->getParent());
}

TEST_F(Hints, NoticesAppearOneAfterAnother) {
    CCCommonUtils::flySystemUpdateHint(0, true, "First", FLY_HINT_MONSTER, "");
    CCCommonUtils::flySystemUpdateHint(0, true, "Second", FLY_HINT_KINGDOM, "");
    CCCommonUtils::flySystemUpdateHint(0, true, "Third", FLY_HINT_KINGDOM, "icon_horn.png");
    std::string order;
    for (int i = 0; i < 40 * 48; ++i) {
        frames();
        // A text is added when it is first seen. If two notices overlapped, their joined text
        // would be added as well and spoil the comparison below.
        if (!notices().empty() && order.find(notices()) == std::string::npos) order += notices();
    }
    // A kingdom notice without an icon carries its text twice with a gap between, while the one
    // with an icon carries it once.
    EXPECT_EQ(order, "First|Second          Second|Third|");
    EXPECT_EQ(notices(), "");
}

TEST_F(Hints, ServerStopCountdownAppearsBesideNotices) {
    Dictionary *push = Dictionary::create(), *params = Dictionary::create();
    params->setInteger(startTime + 905, "time");
    push->setObject(params, "params");
    SystemUpdatePush::handleResponse(push);
    std::map<int, std::string> reminders;  // text of each reminder, by the seconds left when it appeared
    std::string last;
    // Four frames make a second, so the loop covers 910 seconds and ends 5 seconds after the stop.
    // At i = 40, 10 seconds have passed and 905 - 10 = 895 are left.
    for (int i = 0; i < 910 * 4; ++i) {
        if (i == 40) CCCommonUtils::flySystemUpdateHint(0, true, "King", FLY_HINT_MONSTER, "");
        frames(1, 0.25f);
        const std::string now = notices();
        // When one of two texts vanishes, the remainder is part of the previous text and doesn't
        // count as a new reminder.
        if (now != last && !now.empty() && last.find(now) == std::string::npos) reminders[905 - i / 4] = now;
        last = now;
    }
    const auto minutes = [](const char* number) { return lang(texts::serverOfflineInMinutes, number) + "|"; };
    ASSERT_EQ(reminders.size(), 5u);
    // The map is sorted by the seconds left, so its first entry is the last reminder to appear and
    // its last entry the earliest.
    EXPECT_EQ(reminders.begin()->second, lang(texts::serverOfflineInSeconds, "60") + "|");
    EXPECT_EQ(std::next(reminders.begin())->second, minutes("5"));
    EXPECT_EQ(reminders.rbegin()->second, minutes("15"));
    // The other notice comes while the reminder is still there, and both must be visible together.
    EXPECT_EQ(std::next(reminders.rbegin())->second, minutes("15") + "King|");
    EXPECT_EQ(notices(), "");

    CCCommonUtils::flySystemUpdateHint(startTime + 100, true, "", FLY_HINT_SERVER_STOP, "");
    seconds(2);
    EXPECT_EQ(notices(), "") << "the time of the stop has already passed";
}

TEST_F(Hints, FloatingTextMovesFadesAndDisappears) {
    Node* place = Node::create();
    scene()->addChild(place);
    struct Case {
        int kind;
        float life, way;
    };
    // Kinds 0 and 1 live longer than the others, and kinds 3 and 4 move the opposite way. For kind
    // 3, y goes from 200 to about 170 within 0.6 seconds.
    for (const Case& each : {Case{0, 1.3f, 30}, Case{1, 1.3f, 30}, Case{2, 0.6f, 30}, Case{3, 0.6f, -30}, Case{4, 0.6f, -30}}) {
        SCOPED_TRACE(each.kind);
        CCCommonUtils::flyUiResText("+35", place, {100, 200}, GREEN, each.kind, 28);
        ASSERT_EQ(place->getChildrenCount(), 1u);
        const Ref<Node> text = place->getChildren().front();
        const auto* label = dynamic_cast<CCLabelZD*>(text->getChildren().front());
        EXPECT_EQ(label->getColor(), GREEN);
        // Looks 0.05 seconds before the end, when the text must be almost faded and near its goal,
        // and then 0.05 seconds after it, when it must be gone.
        seconds(each.life - 0.05f);
        EXPECT_LT(label->getFontControl()->getDisplayedOpacity(), 80);
        EXPECT_NEAR(text->getPositionY(), 200 + each.way, 5);
        seconds(0.1f);
        EXPECT_EQ(place->getChildrenCount(), 0u);
    }
}

TEST_F(Hints, RewardsFlyToTheStoreButton) {
    scenes()->addGUI();
    frames();
    UIComponent* hud = UIComponent::getInstance();
    const unsigned before = hud->getChildrenCount();
    FlyRewardPic::addFlyRewardAnim("goods", {200, 500}, "icon_wood.png", 0.1f);
    FlyRewardPic::addFlyRewardAnim("goods", {300, 500}, "icon_wood.png", 0.2f);
    // Two pictures and one layer make three new children.
    EXPECT_EQ(hud->getChildrenCount(), before + 3) << "both rewards share one dimmed layer";
    const Node* picture = hud->getChildren().back()->getChildren().front();
    const Node* store = hud->m_store;
    seconds(1.17f);
    // The picture and the button have different parents, so only their world positions can be
    // compared.
    EXPECT_LT(picture->convertToWorldSpaceAR({}).distance(store->convertToWorldSpaceAR({})), 120);
    seconds(0.1f);
    EXPECT_EQ(hud->getChildrenCount(), before);
    scenes()->removeGUI();
}

TEST_F(Hints, ButtonNodeReactsOnlyInTheScene) {
    Ref<ButtonNode> node = ButtonNode::create(Size(100, 50));
    int taps = 0;
    node->doEnd = [&](bool isInside) { taps += isInside; };
    node->setPosition(200, 300);
    node->setPriority(-5);
    node->setSwallow(true);
    // The node isn't in the scene yet and must ignore the tap.
    tap(Point(200, 300));
    EXPECT_EQ(taps, 0);
    scene()->addChild(node);
    // The node is centred on (200, 300) and covers x from 150 to 250 and y from 275 to 325. The
    // upper limits are outside, so only the first point counts.
    for (const Point& point : {Point(249, 324), Point(250, 300), Point(200, 325)}) tap(point);
    EXPECT_EQ(taps, 1);
    // A touch that begins inside but ends outside isn't a tap.
    drag({200, 300}, {400, 300});
    EXPECT_EQ(taps, 1);
    // The handler removes its own node while it is running. The local reference keeps the node
    // alive, and the second tap must find nothing to trigger.
    node->doEnd = [&](bool) { node->removeFromParent(); };
    tap(Point(200, 300));
    tap(Point(200, 300));
    EXPECT_FALSE(node->getParent());
}

TEST_F(Hints, LastTileIsCutAtTheEdge) {
    const float width = CCLoadSprite::loadResource("icon_time.png")->getOriginalSize().width;
    const Node* tiles = CCCommonUtils::addViewBg(scene(), "icon_time.png", false, {0, 0}, 2.5f * width, width);
    std::vector<float> places;
    for (const Node* tile : tiles->getChildren()) places.push_back(tile->getPositionX() / width);
    // A third tile at 2 would reach to 3 widths. At 1.5 it ends exactly at the requested 2.5 and
    // overlaps the second by half.
    EXPECT_EQ(places, (std::vector<float>{0, 1, 1.5f}));
}

}
}
