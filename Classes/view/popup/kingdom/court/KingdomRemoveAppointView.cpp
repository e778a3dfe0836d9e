/*
 * Shows one office with its picture, holder and effects, and offers at most one action on it. A
 * dismissal goes from the button through a confirmation to a server order, and only the granted
 * answer vacates the office, posts its id and closes the dialog. Appointing instead closes the
 * dialog and opens AllianceInviteView with the office id. The dialog works on the OfficeInfo it
 * was given, the same object that a tile passes in, so the tile sees the change without a copy.
 */
#include "Classes/view/popup/kingdom/court/KingdomRemoveAppointView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/kingdom/KingdomCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/members/AllianceInviteView.h"
#include "Classes/view/popup/kingdom/court/OfficeTiles.h"

namespace game {

namespace {
const ViewEntry<KingdomRemoveAppointView> s_entry(
    "KingdomRemoveAppointView", [] { return KingdomRemoveAppointView::create(Court().officer(0), true); }, true);

constexpr Color3 burden{255, 38, 0}, benefit{165, 249, 0};
}

KingdomRemoveAppointView* KingdomRemoveAppointView::create(OfficeInfo* office, bool mayAct) {
    return initialised(new KingdomRemoveAppointView, office, mayAct);
}

bool KingdomRemoveAppointView::init(OfficeInfo* office, bool mayAct) {
    // The null test comes first, so a missing office fails before a layout is loaded and the lines
    // below can use the pointer freely.
    if (!office || !initWithLayout("KingdomRemoveAppointView")) return false;
    m_office = office;
    onTapBeside(m_clickArea);
    m_titleTxt->setString(office->officeName);
    m_roleNode->setVisible(office->isHeld());
    m_nameTxt->setString(office->isHeld() ? nameWithAlliance(office->name, office->abbr) : "");
    OfficeTile::showPicture(m_iconNode, *office);
    showWelfare();
    // This condition and the one for m_removeBtn exclude each other: a vacant office can only be
    // filled and a held one only be vacated. Without mayAct both buttons stay hidden.
    m_goBtn->setVisible(mayAct && !office->isHeld());
    CCCommonUtils::setButtonTitle(m_goBtn, lang(texts::appointOfficer));
    m_removeBtn->setVisible(mayAct && office->isHeld());
    CCCommonUtils::setButtonTitle(m_removeBtn, lang(texts::dismiss));
    return true;
}

void KingdomRemoveAppointView::removeAppointedFun() {
    KingdomExecCommand::order(KingdomExecCommand::Dismiss, {{"uid", m_office->uid}, {"posId", std::to_string(m_office->id)}},
                              Outcome(this).granted(&KingdomRemoveAppointView::removeSuccess));
}

void KingdomRemoveAppointView::showWelfare() {
    // Texts and values belong together by index, so the shorter list decides how many lines can be
    // shown.
    const std::size_t lines = std::min(m_office->welfareTexts.size(), m_office->welfareValues.size());
    // Slots count from 1 and the lists from 0, hence the line - 1. With three texts and two
    // values, lines is 2: slots 1 and 2 show elements 0 and 1, and slot 3 is hidden. An empty text
    // hides its slot too.
    for (std::size_t line = 1; line < m_txts.size(); ++line) {
        const bool isFilled = line <= lines && !m_office->welfareTexts[line - 1].empty();
        m_tipNodes[line]->setVisible(isFilled);
        if (!isFilled) continue;
        m_txts[line]->setString(lang(m_office->welfareTexts[line - 1], m_office->welfareValues[line - 1]));
        m_txts[line]->setColor(m_office->isServant ? burden : benefit);
    }
}

void KingdomRemoveAppointView::onGoWorldClick(Object*, ControlEvent) {
    closeSelf();
    popups()->openPage(AllianceInviteView::create(m_office->id, PickPurpose::Office, "", ""));
}

void KingdomRemoveAppointView::onRemoveClick(Object*, ControlEvent) {
    YesNoDialog::show(lang("client.dismissOfficer", m_office->name, m_office->officeName),
                      Callback::create(this, &KingdomRemoveAppointView::removeAppointedFun));
}

void KingdomRemoveAppointView::removeSuccess(Object*) {
    // Vacating comes before the post, since observing tiles redraw from this same office when they
    // receive its id.
    m_office->vacate();
    // OfficeTile observes this name as well as the one that KingdomAppointView posts.
    post("remove_appoint_officer", Integer::create(m_office->id));
    closeSelf();
}

void KingdomRemoveAppointView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_clickArea, m_titleTxt, m_iconNode, m_roleNode, m_nameTxt, m_goBtn, m_removeBtn);
    // showWelfare loops over the size of m_txts and uses the same index in m_tipNodes, so the
    // layout needs a tip node for each numbered text from 1 up.
    layout.members("m_txt", m_txts).members("m_tipNode", m_tipNodes);
    layout.selector("onRemoveClick", this, &KingdomRemoveAppointView::onRemoveClick);
    layout.selector("onCloseClick", this, &KingdomRemoveAppointView::onCloseClick);
    layout.selector("onGoWorldClick", this, &KingdomRemoveAppointView::onGoWorldClick);
}

}
