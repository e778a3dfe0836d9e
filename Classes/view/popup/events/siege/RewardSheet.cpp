/*
 * Lays out a page from top to bottom without knowing its final height. Each added line or node
 * increases m_height and is placed at a negative y inside m_lines, so earlier content never has to
 * move. showIn() then lifts m_lines by the total height, which brings everything into the range
 * from 0 to m_height. Call it last, and once, because the page size is fixed there and m_lines
 * gets a parent.
 */
#include "Classes/view/popup/events/siege/RewardSheet.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/model/quests/Reward.h"
#include "Classes/view/popup/events/EventLook.h"

namespace game {

namespace {
constexpr float width = 543, margin = 10, lineHeight = 30, gap = 10;
constexpr Color3 badColor{255, 122, 92};
}

AllianceActivityRewardCell* AllianceActivityRewardCell::create(const Dictionary* reward) {
    return initialised(new AllianceActivityRewardCell, reward);
}

bool AllianceActivityRewardCell::init(const Dictionary* entry) {
    constexpr float iconSide = 45;
    if (!entry || !loadEventRow(this, "ActivityRewardCell")) return false;
    const Reward reward = Reward::of(entry);
    m_nameTxt->setString(prizes()->getNameByType(reward.type, reward.id));
    m_numTxt->setString("X" + CC_CMDITOA(reward.amount));
    showPicture(m_iconNode, prizes()->getPicByType(reward.type, reward.id), iconSide, false);
    return true;
}

void AllianceActivityRewardCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_nameTxt, m_numTxt, m_iconNode); }

CCLabelZD* RewardSheet::addLine(const std::string& text, Color3 color) {
    m_height += lineHeight;
    // The y is the middle of the new line: the first one raises m_height to 30 and lands at 15 -
    // 30 = -15.
    CCLabelZD* label = addEventLine(m_lines, text, Point(margin, lineHeight / 2 - m_height), color);
    // Limits the text to 543 - 30 - 20 = 493, so the sign of addCondition() is placed at 523 at
    // most, still inside the page.
    label->setMaxScaleXByWidth(width - lineHeight - 2 * margin);
    return label;
}

void RewardSheet::addCondition(const std::string& text, bool isMet) {
    const CCLabelZD* label = addLine(text, isMet ? WHITE : badColor);
    Node* sign = Node::create();
    showPicture(sign, isMet ? "green_yes.png" : "red_no.png", lineHeight);
    sign->setPosition(label->boundingBox().size.width + lineHeight, label->getPositionY());
    m_lines->addChild(sign);
}

void RewardSheet::addRewards(const Array* rewards, const char* background) {
    const float top = m_height;
    // A null array adds no cells, and a cell that can't be created is skipped without taking up
    // space.
    for (unsigned i = 0; rewards && i < rewards->count(); ++i)
        if (Node* cell = AllianceActivityRewardCell::create(rewards->dictAt(i))) add(cell);
    // The background is sized after the cells, when their total height is known, and is left out
    // if there are none. Its z-order of -1 keeps it behind them.
    if (m_height > top) {
        NineSlice* ground = CCLoadSprite::createScale9Sprite(background);
        ground->setAnchorPoint(0, 1);
        ground->setContentSize(width, m_height - top);
        ground->setPositionY(-top);
        m_lines->addChild(ground, -1);
    }
    m_height += gap;
}

void RewardSheet::addFirstPlace(const Array* rows, const char* headingId, const char* background) {
    const Dictionary* first = rows->dictAt(0);
    if (!first) return;
    // Ranks are stored from zero, so rank 0 is shown as 1.
    addLine(lang(headingId) + " " + CC_ITOA(first->intForKey("rank") + 1), headColor);
    addRewards(first->arrayForKey("reward"), background);
}

void RewardSheet::add(Node* node) {
    // Keeps the node alive between leaving its old parent, which may hold the last reference, and
    // joining m_lines.
    const Ref<Node> held = node;
    node->removeFromParent();
    m_height += node->getContentSize().height;
    node->setPosition(0, -m_height);
    node->setVisible(true);
    m_lines->addChild(node);
}

ScrollView* RewardSheet::showIn(Node* area) {
    Node* page = Node::create();
    page->setContentSize(width, m_height);
    m_lines->setPositionY(m_height);
    page->addChild(m_lines);
    area->removeAllChildren();
    return scrollIfTaller(area, page);
}

}
