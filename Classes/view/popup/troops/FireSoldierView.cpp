/*
 * Asks how many wounded of one type to dismiss and sends the request after a confirmation. The
 * page keeps the type's id and looks the record up at each refresh, so the limit follows the
 * model. Both the player's input and model changes lead to refreshNum, which sets the range and
 * the button.
 */
#include "Classes/view/popup/troops/FireSoldierView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/ModelWatch.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/model/troops/TreatInfo.h"
#include "Classes/net/request/troops.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/troops/CountChooser.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
const ViewEntry<FireSoldierView> s_entry(
    "FireSoldierView", [] { return FireSoldierView::create(ArmyController::findWounded("107000")); }, true);
}

FireSoldierView* FireSoldierView::create(TreatInfo* wounded) { return initialised(new FireSoldierView, wounded); }

bool FireSoldierView::init(TreatInfo* wounded) {
    // The lookup that supplies the record may find nothing; then no page is created.
    if (!wounded || !initWithLayout("FireSoldierView")) return false;
    m_kindId = wounded->armyId;
    onTapBeside(m_sprBG);
    const ArmyInfo* kind = ArmyController::findSoldiers(m_kindId);
    m_fireLabel->setString(lang(texts::askToChooseDismissedWounded, kind ? kind->getName() : ""));
    m_confirmLabel->setString(lang(texts::dismiss));
    m_titleLabel->setString(lang(texts::dismissWounded));
    m_count = CountChooser::addTo(m_sliderContainer, m_editBoxNode, [this] { refreshNum(); });
    // Added after m_count is set, because refreshNum uses it.
    ModelWatch::addTo(this, [this] { refreshNum(); });
    return true;
}

void FireSoldierView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_sprBG, m_sliderContainer, m_editBoxNode, m_fireBtn, m_titleLabel, m_fireLabel, m_confirmLabel, m_numMaxText);
    layout.selector("onAddClick", this, &FireSoldierView::onAddClick);
    layout.selector("onSubClick", this, &FireSoldierView::onSubClick);
    layout.selector("onFireBtnClick", this, &FireSoldierView::onFireBtnClick);
    layout.selector("onCloseWindow", this, &FireSoldierView::onCloseWindow);
}

void FireSoldierView::refreshNum() {
    const TreatInfo* wounded = ArmyController::findWounded(m_kindId);
    // If the type has no wounded any more, the range becomes 0 to 0, which also turns the button
    // off.
    const int most = wounded ? wounded->dead : 0;
    m_count->setRange(0, most);
    m_numMaxText->setString("/" + CC_CMDITOA(most));
    m_fireBtn->setEnabled(m_count->getCount() > 0);
}

void FireSoldierView::goToDismissAction() {
    // Clears the hospital's selection first, since it may include soldiers who are about to be
    // dismissed.
    post("resetTreatNum");
    // Reads the number again after the confirmation; if the wounded have gone meanwhile it is 0
    // and nothing is sent.
    if (const int count = m_count->getCount()) request::dismissWounded(text::toInt(m_kindId), count);
    m_count->choose(0);
    closeSelf();
}

// No check is needed at the ends, because choose limits the number: one more than the maximum
// stays at the maximum.
void FireSoldierView::onAddClick(Object*, ControlEvent) { m_count->choose(m_count->getCount() + 1); }

void FireSoldierView::onSubClick(Object*, ControlEvent) { m_count->choose(m_count->getCount() - 1); }

void FireSoldierView::onFireBtnClick(Object*, ControlEvent) {
    YesNoDialog::show(dismissalQuestion(CCCommonUtils::getNameById(m_kindId), m_count->getCount(), texts::askToDismissWounded),
                      Callback::create(this, &FireSoldierView::goToDismissAction));
}

void FireSoldierView::onCloseWindow(Object*, ControlEvent) { closeSelf(); }

}
