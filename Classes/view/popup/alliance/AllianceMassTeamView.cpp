/*
 * Offers four waiting times for a rally and hands the chosen one, together with the target, to the
 * march screen. The choice travels as its number from 1 to 4, not as minutes; waitMinutes() serves
 * only to label the boxes. Confirming without a tap on a box sends choice 1, the initial value of
 * m_choice.
 */
#include "Classes/view/popup/alliance/AllianceMassTeamView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"

namespace game {

namespace {
constexpr int choices = 4, startRally = 3;

/// Returns how many minutes a rally waits for allies. `choice` counts from 1.
int waitMinutes(int choice) { return data()->worldRallyParams[worldRallyParams::FirstWait + choice - 1]; }

const ViewEntry<AllianceMassTeamView> s_entry(
    "AllianceMassTeamView", [] { return AllianceMassTeamView::create(500 * 1001 + 500); }, true);
}

AllianceMassTeamView* AllianceMassTeamView::create(int targetIndex) { return initialised(new AllianceMassTeamView, targetIndex); }

bool AllianceMassTeamView::init(int targetIndex) {
    if (!initWithLayout("AllianceMassTeamViewNew")) return false;
    m_target = targetIndex;
    m_infoTxt->setString(lang(texts::rallying));
    m_descTxt->setString(lang(texts::askToChooseWaitingTime));
    m_btnCancelTitle->setString(lang(texts::cancel));
    m_btnConfirmTitle->setString(lang(texts::ok));
    // Boxes and labels are used at the indices 1 to 4, the same numbers that waitMinutes()
    // expects, where choice 1 reads the entry at FirstWait itself.
    for (int choice = 1; choice <= choices; ++choice) {
        m_txt[choice]->setString(CCCommonUtils::getTimeDescByTimeNumber(waitMinutes(choice)));
        // The lambda copies the loop variable, so each box keeps its own number after the loop has
        // moved on.
        TapArea::addTo(
            m_box[choice], [this, choice] { choose(choice); }, steadyFinger, 1);
    }
    onTapBeside(m_viewBg);
    return true;
}

void AllianceMassTeamView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_viewBg, m_selectSpr, m_infoTxt, m_descTxt, m_btnCancelTitle, m_btnConfirmTitle);
    layout.members("m_box", m_box).members("m_txt", m_txt);
    layout.selector("onClickConfirm", this, &AllianceMassTeamView::onClickConfirm);
    layout.selector("onClickCancel", this, &AllianceMassTeamView::onCloseClick);
    layout.selector("onCloseWindow", this, &AllianceMassTeamView::onCloseClick);
}

void AllianceMassTeamView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::rankPermissions));
}

void AllianceMassTeamView::onExit() {
    post("msg_alert_alliance_view_close");
    PopupBaseView::onExit();
}

void AllianceMassTeamView::choose(int choice) {
    m_choice = choice;
    // Positions are relative to the parent, so the marker lands on the box only while both have
    // the same parent in the layout.
    m_selectSpr->setPosition(m_box[choice]->getPosition());
}

void AllianceMassTeamView::onClickConfirm(Object*, ControlEvent) {
    // m_target and m_choice are still read after this call, so closing must not destroy the dialog
    // before the method ends.
    closeSelf();
    world()->openMarchDeploy(static_cast<unsigned>(m_target), 1, 0, startRally, m_choice, "", 0);
}

}
