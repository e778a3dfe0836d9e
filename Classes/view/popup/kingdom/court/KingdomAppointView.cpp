/*
 * Lets a king give one player an office or dismiss the holder of one; the player's uid and name
 * are fixed when the page is created. A tapped tile posts its office id, which sets m_selected and
 * opens a confirmation, and confirming sends an order to the server. The local court changes only
 * in the handlers of granted answers, which then post the id of the changed office so that tiles
 * showing it redraw.
 */
#include "Classes/view/popup/kingdom/court/KingdomAppointView.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/kingdom/KingdomCommands.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/net/answerOf.h"
#include "Classes/net/request/world.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/kingdom/court/OfficeTiles.h"

namespace game {

namespace {
// Opened by name, the page has no chosen player to work with, so it offers the offices to the
// user's own player.
const ViewEntry<KingdomAppointView> s_entry("KingdomAppointView",
                                            [] { return KingdomAppointView::create(data()->playerInfo.uid, data()->playerInfo.nickName); });

// OfficeTile observes exactly this string, so a change here must be made there too, or the tiles
// stop redrawing.
constexpr const char* officeChanged = "refres_officals_cell_data";

// The office is cleared before the post because a tile redraws by reading the OfficeInfo itself;
// the post carries nothing but the id.
void vacate(OfficeInfo& office) {
    office.vacate();
    post(officeChanged, Integer::create(office.id));
}
}

KingdomAppointView* KingdomAppointView::create(const std::string& uid, const std::string& name) {
    return initialised(new KingdomAppointView, uid, name);
}

bool KingdomAppointView::init(const std::string& uid, const std::string& name) {
    if (!initWithLayout("KingdomAppointView")) return false;
    m_uid = uid;
    m_name = name;
    m_topLabel->setString(lang("client.chooseOffice", name));
    // m_infoList is also the clip node of each tile, so a tile refuses touches that fall outside
    // the list.
    const auto cell = [this](OfficeInfo* office) { return KingdomAppointCell::create(office, m_infoList); };
    showCourt(m_infoList, cell, cell);
    askServer();
    return true;
}

void KingdomAppointView::askServer() {
    request::officers(data()->playerInfo.serverId, Outcome(this).granted(&KingdomAppointView::getOfficersData));
}

void KingdomAppointView::onEnter() {
    CourtView::onEnter();
    showTitle(lang(texts::appointOfficer), HudPageBelowTitle);
    news()->addObserver(this, &KingdomAppointView::clickCellHandle, "click_officals_cell_event");
}

void KingdomAppointView::getOfficersData(Object* answer) {
    // The cast gives null for a null answer as well as for one of another type, and in both cases
    // the court stays as it was.
    const auto* kingdom = dynamic_cast<Dictionary*>(answer);
    if (!kingdom) return;
    m_court.takeHolders(kingdom->arrayForKey("officers"));
    refreshView();
}

void KingdomAppointView::clickCellHandle(Object* officeId) {
    const auto* id = dynamic_cast<Integer*>(officeId);
    // A payload of another type, or an id that find doesn't know, clears the selection, and the
    // tap then has no effect.
    m_selected = id ? m_court.find(id->intValue()) : nullptr;
    if (!m_selected) return;
    if (m_selected->isHeld())
        YesNoDialog::show(lang("client.dismissOfficer", m_selected->name, m_selected->officeName),
                          Callback::create(this, &KingdomAppointView::removeAppointedFun));
    else
        YesNoDialog::show(lang(texts::askToAppointPlayer, m_name, m_selected->officeName),
                          Callback::create(this, &KingdomAppointView::appointedFun));
}

void KingdomAppointView::appointedFun() {
    KingdomExecCommand::order(KingdomExecCommand::Appoint, {{"uid", m_uid}, {"posId", std::to_string(m_selected->id)}},
                              Outcome(this).granted(&KingdomAppointView::appointedSuccess));
}

void KingdomAppointView::appointedSuccess(Object* result) {
    const Dictionary* holder = answerOf(result);
    // The office comes from the server's answer and not from m_selected, which another tap may
    // have changed since the order was sent.
    OfficeInfo* office = m_court.find(holder->intForKey("posId"));
    if (!office) return;
    // A player can hold only one office, so vacate the player's previous one.
    for (int seat = 0; seat < Court::seats; ++seat)
        for (OfficeInfo* other : {m_court.officer(seat), m_court.servant(seat)})
            if (other && other->uid == m_uid) vacate(*other);
    // This must follow the loop: the loop vacates whatever office carries m_uid, so run afterwards
    // it could empty the office that was just filled.
    office->takeHolder(holder);
    post(officeChanged, Integer::create(office->id));
}

void KingdomAppointView::removeAppointedFun() {
    // The office may have lost its holder while the dialog was open, and then there is no uid to
    // send.
    if (!m_selected->isHeld()) return;
    KingdomExecCommand::order(KingdomExecCommand::Dismiss, {{"uid", m_selected->uid}, {"posId", std::to_string(m_selected->id)}},
                              Outcome(this).granted(&KingdomAppointView::removeAppointedSuccess));
}

void KingdomAppointView::removeAppointedSuccess(Object*) {
    if (m_selected) vacate(*m_selected);
}

void KingdomAppointView::bindLayout(LayoutBinder& layout) {
    CourtView::bindLayout(layout);
    BIND_MEMBERS(layout, m_topLabel, m_infoList);
}

}
