/*
 * Builds a block that lists the player's soldiers or traps as wide rows under a title, with a
 * sample dialog to display it. `TroopTotalTmpInfoCell::init` takes the types from `ownedKinds`,
 * sizes the background for them and adds one `TroopTmpInfoCell` per type from top to bottom. Both
 * classes load their layout first, because that binds the members which the rest of `init` fills.
 * The help button computes two points on the screen and posts them in a notification, which
 * `TroopsView` answers with tips.
 */
#include "Classes/view/popup/troops/TroopTotalTmpInfoCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/troops/TroopsCells.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr float leastHeight = 265, rowHeight = 127, pictureSide = 100, badgeSide = 34;
constexpr float firstTipBelow = 70, secondTipBelow = 160;

/// Dialog that shows a sample of `TroopTotalTmpInfoCell`, because no screen of the game contains that class.
class SampleDialog : public PopupBaseView {};

Node* sample() {
    SampleDialog* dialog = initialised(new SampleDialog);
    Node* block = TroopTotalTmpInfoCell::create(TROOPS_SOLDIERS);
    if (!dialog || !block) return nullptr;
    dialog->setContentSize(windowSize());
    dialog->addChild(block);
    return dialog;
}
const ViewEntry<SampleDialog> s_entry("TroopTotalTmpInfoCell", &sample, true);
}

TroopTmpInfoCell* TroopTmpInfoCell::create(const ArmyInfo& kind) { return initialised(new TroopTmpInfoCell, kind); }

bool TroopTmpInfoCell::init(const ArmyInfo& kind) {
    if (!Node::init() || !CCBLoadFile("TroopsTmpInfoCell", this, this)) return false;
    // Total at home and on marches, used as the second half of two labels: 20 at home and 5
    // marching give "20/25" and "5/25". A trap shows its plain number without the total.
    const std::string ofAll = "/" + CC_CMDITOA(plus(kind.free, kind.march));
    m_nameText->setString(kind.getName());
    m_freeText->setString(CC_CMDITOA(kind.free) + (kind.isArmy ? ofAll : ""));
    showPictureIn(m_picHead, kind.isArmy ? kind.getHeadIcon() : kind.getBodyIcon(), pictureSide);
    m_soldierNode->setVisible(kind.isArmy);
    if (!kind.isArmy) return true;
    m_upkeepText->setString(CC_CMDITOA(armies()->getUpKeep(kind)) + "/" + CC_ITOA_K(data()->resourceInfo.amount(ResourceType::Food)));
    m_marchText->setString(CC_CMDITOA(kind.march) + ofAll);
    // The picture's number is one above `idTail`, so an `idTail` of 0 selects Roman_1.png.
    showPictureIn(m_levelNode, "Roman_" + CC_ITOA(kind.idTail + 1) + ".png", badgeSide);
    return true;
}

void TroopTmpInfoCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_picHead, m_levelNode, m_soldierNode, m_nameText, m_freeText, m_upkeepText, m_marchText);
}

TroopTotalTmpInfoCell* TroopTotalTmpInfoCell::create(int mode) { return initialised(new TroopTotalTmpInfoCell, mode); }

bool TroopTotalTmpInfoCell::init(int mode) {
    if (!Node::init() || !CCBLoadFile("TroopsTotalTmpInfoCell", this, this)) return false;
    const std::vector<ArmyInfo*> kinds = ownedKinds(mode);
    // The least height already includes one row, so only further rows add to it: three types give
    // 265 + 2 * 127 = 519, and an empty list stays at 265.
    const float height = leastHeight + rowHeight * std::max(0, static_cast<int>(kinds.size()) - 1);
    setContentSize(m_bg->getContentSize().width, height);
    m_bg->setContentSize(getContentSize());
    m_topNode->setPositionY(height);
    m_title->setString(lang(mode == TROOPS_TRAPS ? texts::yourTraps : texts::troopsTab));
    // Three types put the rows at 285.75, 158.75 and 31.75. The lowest row ends up at 31.75
    // whatever the number of types.
    float y = height - leastHeight + rowHeight / 4;
    for (const ArmyInfo* kind : kinds) {
        Node* row = TroopTmpInfoCell::create(*kind);
        if (!row) return false;
        row->setPosition(0, y);
        addChild(row);
        y -= rowHeight;
    }
    return true;
}

void TroopTotalTmpInfoCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_bg, m_topNode, m_title);
    layout.selector("onHelpBtnClick", this, &TroopTotalTmpInfoCell::onHelpBtnClick);
}

void TroopTotalTmpInfoCell::onHelpBtnClick(Object* sender, ControlEvent) {
    const auto* button = static_cast<Node*>(sender);
    Array* points = Array::create();
    for (const float below : {firstTipBelow, secondTipBelow}) {
        // The button's position is relative to its parent, so the parent must convert it. The
        // array holds x, y, x, y as whole numbers, the order in which `TroopsView::onTipsAsked`
        // reads it.
        const Point point = button->getParent()->convertToWorldSpace(button->getPosition() - Point(0, below));
        points->addObject(Integer::create(static_cast<int>(point.x)));
        points->addObject(Integer::create(static_cast<int>(point.y)));
    }
    post("troops.tip.msg", points);
}

}
