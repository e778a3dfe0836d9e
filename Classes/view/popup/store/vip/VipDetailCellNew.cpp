/*
 * Fills a card for one VIP level and restyles it according to how that level compares with the one
 * the player's score has reached. Creation and reuse both go through setData, which therefore sets
 * or hides everything that depends on the level. The bonuses come from VipBonus, where a level is
 * compared with the one below it to find what it improves. The button on the card opens the page
 * with items for VIP points.
 */
#include "Classes/view/popup/store/vip/VipDetailCellNew.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/store/VipUtil.h"
#include "Classes/view/popup/store/use/UseToolView.h"
#include "Classes/view/popup/store/vip/VipBonus.h"

namespace game {

namespace {
constexpr int columns = 2;
constexpr float frameSide = 130, progressHeight = 30, progressWidth = 230;
}

VipDetailCellNew* VipDetailCellNew::create(int level) { return initialised(new VipDetailCellNew, level); }

bool VipDetailCellNew::init(int level) {
    if (!TableViewCell::init() || !CCBLoadFile("VipEffectCellNew", this, this)) return false;
    setData(level);
    return true;
}

void VipDetailCellNew::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_showNode, m_bgNode, m_bgNode2, m_card, m_vipBg, m_vipNumTTF, m_vipTTFNode, m_progressNode, m_progress,
                 m_progressT0, m_progressT1);
    layout.members("m_title", m_titles).members("m_value", m_values);
    layout.selector("onAddPointClick", this, &VipDetailCellNew::onAddPointClick);
}

void VipDetailCellNew::setData(int level) {
    const int reached = VipUtil::getVipLevel(data()->playerInfo.vipScore);
    const bool isNext = level == reached + 1;
    m_vipNumTTF->setString(std::to_string(level));
    showFrame(level, reached);
    // The next level's card is 30 taller for its progress bar, so its content moves up by 30 and
    // this second background down by half of that.
    m_showNode->setPositionY(isNext ? progressHeight : 0);
    m_bgNode2->setPositionY(isNext ? -progressHeight / 2 : 0);
    m_progressNode->setVisible(isNext);
    if (isNext) showProgress(level);

    int column = 0;
    for (const VipBonus& bonus : VipBonus::all()) {
        const int value = VipBonus::valueAt(level, bonus.key);
        // A bonus counts only if it is higher than one level below. With 5 at level 2 and 5 at
        // level 3, card 3 leaves it out. The order of VipBonus::all() decides which two are shown
        // if more have increased.
        if (column < columns && value > VipBonus::valueAt(level - 1, bonus.key)) showInfo(bonus.key, value, column++);
    }
    while (column < columns) showInfo("", 0, column++);
}

void VipDetailCellNew::showFrame(int level, int reached) {
    const bool isReached = level <= reached, isFar = level > reached + 1;
    const float frameHeight = frameSide + (level == reached + 1 ? progressHeight : 0);
    for (Node* child : m_bgNode->getChildren()) {
        // The background node may have children of other types, which keep their look and size.
        auto* frame = dynamic_cast<NineSlice*>(child);
        if (!frame) continue;
        frame->setSpriteFrame(CCLoadSprite::loadResource(isReached ? "VIP_di.png" : "tongyong_di.png"));
        frame->setContentSize(frameSide, frameHeight);
    }
    m_card->setContentSize(m_card->getContentSize().width, frameHeight);
    for (CCLabelZD* title : m_titles) title->setColor(isFar ? Color3{219, 190, 148} : Color3{255, 238, 214});
    for (CCLabelZD* value : m_values) value->setColor(isFar ? Color3{115, 228, 46} : Color3{248, 250, 116});
    const char* const badges[] = {"VIP_1.png", "VIP_3.png", "VIP_4.png"};
    // Three levels share a badge: 1 to 3 use the first, 4 to 6 the second, and 7 and above the
    // last, because the index is clamped to 2.
    m_vipBg->setSpriteFrame(CCLoadSprite::loadResource(badges[std::clamp((level - 1) / 3, 0, 2)]));
    m_vipBg->setScale(isReached ? 0.85f : 0.67f);
}

void VipDetailCellNew::showProgress(int level) {
    const int points = data()->playerInfo.vipScore, needed = VipBonus::valueAt(level, "point");
    // A level without a point value would divide by zero, so the bar then keeps its width. With
    // 150 of 600 points it becomes 230 * 0.25 = 57.5 wide.
    if (needed)
        m_progress->setContentSize(progressWidth * static_cast<float>(points) / static_cast<float>(needed),
                                   m_progress->getContentSize().height);
    m_progressT0->setString(CC_CMDITOA(points) + "/");
    m_progressT1->setString(CC_CMDITOA(needed));
}

void VipDetailCellNew::showInfo(const std::string& key, int value, int column) {
    // The column indexes both label lists directly, so the layout must supply at least two titles
    // and two values.
    m_titles[column]->setString(VipBonus::nameOf(key));
    m_values[column]->setString(VipBonus::textOf(key, value, true));
}

void VipDetailCellNew::onAddPointClick(Object*, ControlEvent) {
    popups()->openPage(UseToolView::create("use.vip", Dictionary::create(), texts::vipPointsTitle));
}

}
