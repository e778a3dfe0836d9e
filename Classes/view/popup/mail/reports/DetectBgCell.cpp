/*
 * Draws the titled frame for a section of a report, and a reward row. The frame should get its
 * height before it is placed in a list, because the space for it is taken from getBgCellHeight.
 */
#include "Classes/view/popup/mail/reports/DetectBgCell.h"

#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/quests/Reward.h"

namespace game {

bool DetectBgCell::init(const std::string& title) {
    if (!load("DetectMailView")) return false;
    m_title->setString(title);
    return true;
}

void DetectBgCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_bg, m_kuangbg, m_titleBG, m_title, m_title1, m_title2); }

void DetectBgCell::setBgHeight(float height) {
    if (height <= m_bg->getContentSize().height) return;
    // Taken before setHeight, after which the difference would be 0. Raising the height from 200
    // to 320 moves the titles up by 120.
    const float growth = std::trunc(height - m_bg->getContentSize().height);
    setHeight(m_bg, height);
    growBy(m_kuangbg, growth);
    for (Node* upper : std::initializer_list<Node*>{m_titleBG, m_title, m_title1, m_title2}) raiseBy(upper, growth);
}

void DetectBgCell::extendDownwards(float way) {
    for (Node* ground : std::initializer_list<Node*>{m_bg, m_kuangbg}) {
        growBy(ground, way);
        // Lowering both by the amount they grew keeps their upper edges in place. The rows are
        // children of m_bg and move down with it.
        raiseBy(ground, -way);
    }
}

void DetectBgCell::setTitle(const std::string& title, const std::string& left, const std::string& right) {
    m_title->setString(title);
    m_title1->setString(left);
    m_title2->setString(right);
}

void DetectBgCell::addRow(Node* row, Point place) {
    // A null row, such as from a create that failed, is skipped.
    if (!row) return;
    row->setAnchorPoint(0, 0);
    row->setPosition(place);
    m_bg->addChild(row);
}

DetectRewardPreviewCell* DetectRewardPreviewCell::create(int type, int value, int count, bool showAmount) {
    DetectRewardPreviewCell* cell = initialised(new DetectRewardPreviewCell);
    cell->setData(type, value, count, showAmount);
    return cell;
}

void DetectRewardPreviewCell::setData(int type, int value, int count, bool showAmount) {
    constexpr float iconSide = 46, fontSize = 22;
    removeAllChildren();
    const int quality = type == REWARD_GOODS ? toolInfo(value).color : -1;
    // Added before the icon so that it lies behind it; −1 means no background.
    if (quality >= 0) addPicture(this, CCCommonUtils::getToolBgByColor(quality), iconSide);
    addPicture(this, prizes()->getPicByType(type, value), iconSide);
    addLabel(this, prizes()->getNameByType(type, value), fontSize, captionBrown, {40, 0});
    // For items the value is the id, so the number comes from count.
    if (showAmount) addLabel(this, CC_CMDITOA(type == REWARD_GOODS ? count : value), fontSize, figureRed, {495, 0}, {1, 0.5f});
}

}
