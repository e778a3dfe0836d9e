/*
 * Shows the values of one unit type and lets the player give up some of the free units. `init`
 * fills in the fixed texts once, and `refreshCounts` redraws everything that can change, after a
 * move of the slider or a change of the game data. The dismiss button opens the slider panel, OK
 * there asks a question, and agreeing to it sends the request. Nothing here writes to `m_kind`, so
 * the reduced number appears only when the data itself changes.
 */
#include "Classes/view/popup/troops/SoldierInfoView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/ModelWatch.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/net/request/troops.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/troops/CountChooser.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr float pictureSide = 170;

// There are two entries because soldiers and traps are found by different functions; each opens
// the view with one fixed type.
const ViewEntry<SoldierInfoView> s_entry(
    "SoldierInfoView", [] { return SoldierInfoView::create(ArmyController::findSoldiers("107001")); }, true);
const ViewEntry<SoldierInfoView> s_trapEntry(
    "SoldierInfoViewOfTrap", [] { return SoldierInfoView::create(ArmyController::findTraps("107901")); }, true);

void showAttribute(CCLabelZD* title, const char* titleId, CCLabelZD* value, double number) {
    // The cast drops the fraction, so the comparison below finds whole numbers: 12.0 is shown as
    // an integer, while 12.5 differs from 12 and goes to the formatter for decimals.
    const auto whole = static_cast<int>(number);
    title->setString(lang(titleId) + ": ");
    value->setString(whole == number ? CC_CMDITOA(whole) : CC_ITOA_1(number));
}
}

SoldierInfoView* SoldierInfoView::create(ArmyInfo* kind) { return initialised(new SoldierInfoView, kind); }

bool SoldierInfoView::init(ArmyInfo* kind) {
    // A null type is refused here, and the other methods therefore use `m_kind` without a test.
    if (!kind || !initWithLayout("SoldierInfoViewNew")) return false;
    m_kind = kind;
    onTapBeside(m_touchNode);
    m_nameTxt->setString(kind->getName());
    m_descTxt->setString(kind->getFullDesc());
    showPictureIn(m_picNode, kind->getBodyIcon(), pictureSide);
    CCCommonUtils::setButtonTitle(m_okBtn, lang(texts::ok));
    CCCommonUtils::setButtonTitle(m_fireBtn, lang(kind->isArmy ? texts::dismiss : texts::demolish));
    if (!kind->isArmy) arrangeForTrap();
    m_count = CountChooser::addTo(m_sliderContainer, nullptr, [this] { refreshCounts(); });
    showDismissal(false);
    // `init` does not call `refreshCounts` directly; the numbers depend on this watch and on the
    // callback of the chooser. The watch comes after `m_count` is set, because `refreshCounts`
    // uses it.
    ModelWatch::addTo(this, [this] { refreshCounts(); });
    return true;
}

void SoldierInfoView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_okBtn, m_fireBtn, m_touchNode, m_picNode, m_sliderContainer, m_jieguNode, m_fireNode, m_attackNode,
                 m_defenseNode, m_lifeNode, m_rangeNode, m_weightNode, m_fightPointNode, m_nameTxt, m_descTxt, m_numValue, m_fireNumTxt,
                 m_attackTxt, m_defTxt, m_lifeTxt, m_rangeTxt, m_weihtTxt, m_fightPointTxt, m_attackValue, m_defValue, m_lifeValue,
                 m_rangeValue, m_weihtValue, m_fightPointValue);
    layout.selector("oncloseClick", this, &SoldierInfoView::oncloseClick);
    layout.selector("onOkclick", this, &SoldierInfoView::onOkclick);
    layout.selector("onInfoDetailClick", this, &SoldierInfoView::onInfoDetailClick);
    layout.selector("onFireClick", this, &SoldierInfoView::onFireClick);
}

void SoldierInfoView::showAttributes() {
    showAttribute(m_attackTxt, texts::attackCaption, m_attackValue, m_kind->attack);
    showAttribute(m_defTxt, texts::defenceCaption, m_defValue, m_kind->defence);
    showAttribute(m_lifeTxt, texts::troopHealth, m_lifeValue, m_kind->health);
    // A range of 0 is shown as 1.
    showAttribute(m_rangeTxt, texts::troopRange, m_rangeValue, std::max(1, m_kind->range));
    // The load is cut to a whole number, so 12.7 appears as 12 and never with a decimal.
    showAttribute(m_weihtTxt, texts::troopLoad, m_weihtValue, static_cast<int>(armies()->getLoad(*m_kind, true, 1)));
    showAttribute(m_fightPointTxt, texts::powerPoints, m_fightPointValue, m_kind->power);
}

// Each remaining row takes the place of a hidden one: attack that of defence, range that of load,
// and power that of health. No row that moves gives its place to another, so the order of the
// three moves does not matter.
void SoldierInfoView::arrangeForTrap() {
    m_attackNode->setPosition(m_defenseNode->getPosition());
    m_rangeNode->setPosition(m_weightNode->getPosition());
    m_fightPointNode->setPosition(m_lifeNode->getPosition());
    for (Node* row : {m_defenseNode.get(), m_lifeNode.get(), m_weightNode.get()}) row->setVisible(false);
}

// The two nodes exclude each other: the slider panel replaces the node with the dismiss button,
// and the reverse.
void SoldierInfoView::showDismissal(bool shown) {
    m_jieguNode->setVisible(shown);
    m_fireNode->setVisible(!shown);
}

void SoldierInfoView::refreshCounts() {
    showAttributes();
    // The range is set before the count is read, so that the lines below use a count that fits the
    // units still free. With 30 chosen of 80, the label reads "30/80".
    m_count->setRange(0, m_kind->free);
    // OK needs a count above 0, while the button that opens the panel needs at least one free
    // unit.
    m_okBtn->setEnabled(m_count->getCount() > 0);
    m_fireBtn->setEnabled(m_kind->free > 0);
    m_numValue->setString(lang(m_kind->isArmy ? texts::troopsNowAtHome : texts::trapsYouHave) + ": " + CC_CMDITOA(m_kind->free));
    m_fireNumTxt->setString(CC_CMDITOA(m_count->getCount()) + "/" + CC_CMDITOA(m_kind->free));
}

// Runs when the player agrees to the question. The count is read from the chooser at that moment,
// and 0 sends nothing.
void SoldierInfoView::dismiss() {
    if (const int count = m_count->getCount())
        (m_kind->isArmy ? request::dismissSoldiers : request::dismissTraps)(text::toInt(m_kind->armyId), count, {});
    // The slider returns to 0, so the next dismissal starts with a new choice.
    m_count->choose(0);
}

void SoldierInfoView::oncloseClick(Object*, ControlEvent) { closeSelf(); }

void SoldierInfoView::onFireClick(Object*, ControlEvent) { showDismissal(true); }

void SoldierInfoView::onOkclick(Object*, ControlEvent) {
    if (const int count = m_count->getCount())
        YesNoDialog::show(
            dismissalQuestion(m_kind->getName(), count, m_kind->isArmy ? texts::askToDismissTroops : texts::askToDemolishTraps),
            Callback::create(this, &SoldierInfoView::dismiss));
    // The panel closes at once, whatever the player answers. The count must stay in the chooser,
    // because `dismiss` reads it later.
    showDismissal(false);
}

void SoldierInfoView::onInfoDetailClick(Object* sender, ControlEvent) {
    std::vector<std::string> ids;
    // The tag of the tapped button selects the attribute, and the list receives the ids of a title
    // and a text. If either is empty, there is no explanation to show and no popup opens.
    m_kind->getAttrDesc(static_cast<Node*>(sender)->getTag(), ids);
    if (ids[0].empty() || ids[1].empty()) return;
    popups()->addPopupView(TipsNewView::create(lang(ids[0]), lang(ids[1])));
}

}
