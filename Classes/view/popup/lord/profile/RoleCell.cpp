/*
 * Shows one attribute of a player as a name and a value, and explains it in a tip while a finger
 * rests on the row. The texts are set once in `init`. A touch on the background starts a timer; if
 * the finger stays still until it runs out, `showDetailTip` places and fills the tip, and if the
 * finger moves away, `hideTip` cancels both. The cell listens for touches between `onEnter` and
 * `onExit`.
 */
#include "Classes/view/popup/lord/profile/RoleCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"

namespace game {

namespace {
constexpr float longPress = 0.2f, stillFinger = 10;
constexpr int touchPriority = 1, noFigure = -1, faintOpacity = 127, fullOpacity = 255;
}

RoleCell* RoleCell::create(int attributeId, PlayerInfo* player) { return initialised(new RoleCell, attributeId, player); }

bool RoleCell::init(int attributeId, PlayerInfo* player) {
    Node* layout = Node::init() ? CCBLoadFile("RoleCell", this, this) : nullptr;
    if (!layout) return false;
    // A plain Node has no size of its own, so it takes over that of the layout.
    setContentSize(layout->getContentSize());
    m_attribute = generals()->attributes[attributeId];
    m_desNode->setVisible(false);
    m_nameTxt->setString(lang(m_attribute.name));
    m_valueTxt->setString(valueText(m_attribute, *player));
    return true;
}

void RoleCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameTxt, m_valueTxt, m_bg1, m_desNode, m_bg, m_nameLabel, m_infoLabel);
}

void RoleCell::onEnter() {
    Node::onEnter();
    // The last argument leaves touches unswallowed, so a list around the cell can still scroll
    // when the drag starts on a row.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, false);
}

void RoleCell::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    // A timer still running from a touch must not open the tip after the cell has left the stage.
    unschedule(&RoleCell::showDetailTip);
    m_desNode->setVisible(false);
    Node::onExit();
}

void RoleCell::setFaint(bool faint) { m_bg1->setOpacity(faint ? faintOpacity : fullOpacity); }

// A `show` of 0 marks a percentage: a figure of 12 becomes "12%". If the record yields -1, the
// value comes from the effect's number instead and loses its decimals, so 7.9 counts as 7.
std::string RoleCell::valueText(const AttributeInfo& attribute, const PlayerInfo& player) {
    const std::string unit = attribute.show == 0 ? "%" : "";
    const int figure = player.getAttributeByKey(attribute.effect);
    if (figure != noFigure) return CC_CMDITOA(figure) + unit;
    return CC_CMDITOA(static_cast<int>(CCCommonUtils::getEffectValueByNum(text::toInt(attribute.effect), true))) + unit;
}

// The explanation of the attribute

bool RoleCell::ccTouchBegan(Touch* touch) {
    // A description of "0" counts as none, just like an empty one. Returning false means that the
    // cell hears no more of this touch.
    if (m_attribute.description == "0" || m_attribute.description.empty() || !isTouchOnShown(m_bg1, touch)) return false;
    m_pressed = touch->getLocation();
    scheduleOnce(&RoleCell::showDetailTip, longPress);
    return true;
}

void RoleCell::ccTouchMoved(Touch* touch) {
    if (!isTap(touch, stillFinger)) hideTip();
}

void RoleCell::showDetailTip(float) {
    const Size tip = m_bg->getContentSize();
    // The tip's left edge is held back so that its right edge stays inside the window: with a
    // window 640 wide and a tip of 300, a touch at x = 500 gives 340.
    Point corner(std::min(m_pressed.x, windowSize().width - tip.width), m_pressed.y);
    // Show the tip below the touch if the list would cut it off above.
    for (const Node* around = getParent(); around; around = around->getParent())
        if (around->clipsAway(m_pressed + Point(0, tip.height))) corner.y = m_pressed.y - tip.height;
    // The position is worked out in window coordinates and converted last, because the tip belongs
    // to the cell.
    m_desNode->setPosition(convertToNodeSpace(corner));
    m_nameLabel->setString(m_nameTxt->getString() + " " + m_valueTxt->getString());
    m_infoLabel->setString(lang(m_attribute.description));
    m_desNode->setVisible(true);
    // Raises the cell above its siblings, which could otherwise cover the tip; `hideTip` puts it
    // back.
    setZOrder(1);
}

void RoleCell::hideTip() {
    unschedule(&RoleCell::showDetailTip);
    m_desNode->setVisible(false);
    setZOrder(0);
}

}
