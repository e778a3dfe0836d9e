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

const ViewEntry<SoldierInfoView> s_entry(
    "SoldierInfoView", [] { return SoldierInfoView::create(ArmyController::findSoldiers("107001")); }, true);
const ViewEntry<SoldierInfoView> s_trapEntry(
    "SoldierInfoViewOfTrap", [] { return SoldierInfoView::create(ArmyController::findTraps("107901")); }, true);

void showAttribute(CCLabelZD* title, const char* titleId, CCLabelZD* value, double number) {
    const auto whole = static_cast<int>(number);
    title->setString(lang(titleId) + ": ");
    value->setString(whole == number ? CC_CMDITOA(whole) : CC_ITOA_1(number));
}
}

SoldierInfoView* SoldierInfoView::create(ArmyInfo* kind) { return initialised(new SoldierInfoView, kind); }

bool SoldierInfoView::init(ArmyInfo* kind) {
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
    ModelWatch::addTo(this, [this] { refreshCounts(); });
    return true;
}

void SoldierInfoView::bindLayout(LayoutBinder& layout) {
    layout.member("m_okBtn", m_okBtn).member("m_fireBtn", m_fireBtn).member("m_touchNode", m_touchNode);
    layout.member("m_picNode", m_picNode).member("m_sliderContainer", m_sliderContainer).member("m_jieguNode", m_jieguNode);
    layout.member("m_fireNode", m_fireNode).member("m_attackNode", m_attackNode).member("m_defenseNode", m_defenseNode);
    layout.member("m_lifeNode", m_lifeNode).member("m_rangeNode", m_rangeNode).member("m_weightNode", m_weightNode);
    layout.member("m_fightPointNode", m_fightPointNode).member("m_nameTxt", m_nameTxt).member("m_descTxt", m_descTxt);
    layout.member("m_numValue", m_numValue).member("m_fireNumTxt", m_fireNumTxt).member("m_attackTxt", m_attackTxt);
    layout.member("m_defTxt", m_defTxt).member("m_lifeTxt", m_lifeTxt).member("m_rangeTxt", m_rangeTxt);
    layout.member("m_weihtTxt", m_weihtTxt).member("m_fightPointTxt", m_fightPointTxt).member("m_attackValue", m_attackValue);
    layout.member("m_defValue", m_defValue).member("m_lifeValue", m_lifeValue).member("m_rangeValue", m_rangeValue);
    layout.member("m_weihtValue", m_weihtValue).member("m_fightPointValue", m_fightPointValue);
    layout.selector("oncloseClick", this, &SoldierInfoView::oncloseClick);
    layout.selector("onOkclick", this, &SoldierInfoView::onOkclick);
    layout.selector("onInfoDetailClick", this, &SoldierInfoView::onInfoDetailClick);
    layout.selector("onFireClick", this, &SoldierInfoView::onFireClick);
}

void SoldierInfoView::showAttributes() {
    showAttribute(m_attackTxt, texts::attackCaption, m_attackValue, m_kind->attack);
    showAttribute(m_defTxt, texts::defenceCaption, m_defValue, m_kind->defence);
    showAttribute(m_lifeTxt, texts::troopHealth, m_lifeValue, m_kind->health);
    showAttribute(m_rangeTxt, texts::troopRange, m_rangeValue, std::max(1, m_kind->range));
    showAttribute(m_weihtTxt, texts::troopLoad, m_weihtValue, static_cast<int>(armies()->getLoad(*m_kind, true, 1)));
    showAttribute(m_fightPointTxt, texts::powerPoints, m_fightPointValue, m_kind->power);
}

void SoldierInfoView::arrangeForTrap() {
    m_attackNode->setPosition(m_defenseNode->getPosition());
    m_rangeNode->setPosition(m_weightNode->getPosition());
    m_fightPointNode->setPosition(m_lifeNode->getPosition());
    for (Node* row : {m_defenseNode.get(), m_lifeNode.get(), m_weightNode.get()}) row->setVisible(false);
}

void SoldierInfoView::showDismissal(bool shown) {
    m_jieguNode->setVisible(shown);
    m_fireNode->setVisible(!shown);
}

void SoldierInfoView::refreshCounts() {
    showAttributes();
    m_count->setRange(0, m_kind->free);
    m_okBtn->setEnabled(m_count->getCount() > 0);
    m_fireBtn->setEnabled(m_kind->free > 0);
    m_numValue->setString(lang(m_kind->isArmy ? texts::troopsNowAtHome : texts::trapsYouHave) + ": " + CC_CMDITOA(m_kind->free));
    m_fireNumTxt->setString(CC_CMDITOA(m_count->getCount()) + "/" + CC_CMDITOA(m_kind->free));
}

void SoldierInfoView::dismiss() {
    if (const int count = m_count->getCount())
        (m_kind->isArmy ? request::dismissSoldiers : request::dismissTraps)(text::toInt(m_kind->armyId), count, {});
    m_count->choose(0);
}

void SoldierInfoView::oncloseClick(Object*, ControlEvent) { closeSelf(); }

void SoldierInfoView::onFireClick(Object*, ControlEvent) { showDismissal(true); }

void SoldierInfoView::onOkclick(Object*, ControlEvent) {
    if (const int count = m_count->getCount())
        YesNoDialog::show(
            dismissalQuestion(m_kind->getName(), count, m_kind->isArmy ? texts::askToDismissTroops : texts::askToDemolishTraps),
            Callback::create(this, &SoldierInfoView::dismiss));
    showDismissal(false);
}

void SoldierInfoView::onInfoDetailClick(Object* sender, ControlEvent) {
    std::vector<std::string> ids;
    m_kind->getAttrDesc(static_cast<Node*>(sender)->getTag(), ids);
    if (ids[0].empty() || ids[1].empty()) return;
    popups()->addPopupView(TipsNewView::create(lang(ids[0]), lang(ids[1])));
}

}
