/*
 * Shows one soldier type and lets the player set how many of them march. The slider, the number
 * field and the two step buttons all end in `choose`, which limits the number to the room left in
 * the march and stores it in the selection that `TroopsController` holds for the whole march.
 * `showCount` then writes the accepted number back to the controls, so they can show less than the
 * player asked for.
 */
#include "Classes/view/popup/world/march/SoldierCell.h"

#include <algorithm>
#include <cmath>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CCSliderBar.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/model/world/WorldTypes.h"
#include "Classes/view/popup/troops/troopScreens.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr float sliderWidth = 300;

}

bool SoldierCell::init(const std::string& armyId, int count, int marchType, int maxSoldiers) {
    const Node* root = CCBLoadFile("March2", this, this);
    if (!root) return false;
    setContentSize(root->getContentSize());
    m_slider = CCSliderBar::createSlider(sliderWidth);
    m_slider->setAnchorPoint(0.5f, 0.5f);
    // The slider holds a share of the available soldiers, not a number, so its range stays the
    // same when `setData` changes `m_maxCount`.
    m_slider->setMinimumValue(0);
    m_slider->setMaximumValue(1);
    m_slider->addTarget(this, &SoldierCell::valueChange, ControlEventValueChanged);
    m_sliderNode->addChild(m_slider);
    m_editBox->setInputMode(EditBox::InputMode::Numeric);
    m_editBox->setReturnType(EditBox::ReturnType::Done);
    m_editBox->setDelegate(this);
    setData(armyId, count, marchType, maxSoldiers);
    return true;
}

void SoldierCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameLabel, m_maxLabel, m_picNode, m_levelNode, m_sliderNode, m_editBox);
    layout.selector("onSubClick", this, &SoldierCell::onSubClick);
    layout.selector("onAddClick", this, &SoldierCell::onAddClick);
}

// If a march can hold 5000 and the target has room for 1200, the limit is 1200 when joining a
// rally or reinforcing, and 5000 otherwise.
int SoldierCell::limitOf(int marchType, int maxSoldiers) {
    const int most = TroopsController::getMaxSoilder();
    return marchType == MethodJoinRally || marchType == MethodReinforce ? std::min(most, maxSoldiers) : most;
}

int SoldierCell::chosenTotal() {
    int total = 0;
    for (const auto& [id, count] : troops()->battleSoldiers) total += count;
    return total;
}

void SoldierCell::setData(const std::string& armyId, int count, int marchType, int maxSoldiers) {
    m_armyId = armyId;
    m_marchType = marchType;
    m_maxSoldiers = maxSoldiers;
    m_maxCount = troops()->freeSnapshot[armyId];
    const ArmyInfo& kind = data()->armyList[armyId];
    m_nameLabel->setString(kind.getName());
    m_maxLabel->setFittingString("/" + CC_CMDITOA(m_maxCount), 19, {90, 0});
    showPictureIn(m_picNode, kind.getHeadIcon(), 96);
    // `refresh` runs this again on the same cell, so the old numeral must go first or the numerals
    // would pile up.
    m_levelNode->removeAllChildren();
    m_levelNode->addChild(CCCommonUtils::getRomanSprite(tierOf(armyId)));
    showCount(troops()->updateTmpBattleData(armyId, count, armyId));
}

void SoldierCell::refresh() { setData(m_armyId, troops()->battleSoldiers[m_armyId], m_marchType, m_maxSoldiers); }

void SoldierCell::choose(int count) {
    // The total already includes this type, so its own number is added back. With a limit of 1000
    // and 800 selected, 300 of them of this type, the room is 500.
    const int room = limitOf(m_marchType, m_maxSoldiers) - chosenTotal() + troops()->battleSoldiers[m_armyId];
    showCount(troops()->updateTmpBattleData(m_armyId, std::min(count, room), m_armyId));
    troops()->changeArrTime();
}

void SoldierCell::showCount(int count) {
    m_count = count;
    m_editBox->setText(CC_ITOA(count));
    // Setting the slider's value also triggers `valueChange`, which must ignore it.
    m_isShowing = true;
    // The cast prevents an integer division: 30 of 120 gives 0.25, not 0. With no soldiers
    // available, the slider stays at 0 and nothing is divided by zero.
    m_slider->setValue(m_maxCount < 1 ? 0 : static_cast<float>(count) / m_maxCount);
    m_isShowing = false;
}

void SoldierCell::valueChange(Object*, ControlEvent) {
    if (m_isShowing || m_maxCount < 1) return;
    const int before = m_count;
    // Rounds to the nearest soldier: the middle of the slider with 7 available gives 3.5, so 4 are
    // requested.
    choose(static_cast<int>(std::lround(m_slider->getValue() * m_maxCount)));
    // Dragging past the limit leaves the number unchanged, so it makes no sound.
    if (m_count != before) playTapSound();
}

void SoldierCell::editBoxReturn(EditBox* box) {
    // Limit the number before converting it: the field accepts up to twelve digits, more than an int can hold.
    choose(static_cast<int>(std::clamp<double>(std::atof(box->getText().c_str()), 0, m_maxCount)));
}

}
