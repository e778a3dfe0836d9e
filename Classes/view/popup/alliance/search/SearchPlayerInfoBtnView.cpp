/*
 * Offers two actions for a player from the search and closes itself as soon as one is chosen.
 * init() loads the layout, which binds the buttons, and keeps the player's name and uid. The click
 * handlers pass these on to the profile view or the mailbox.
 */
#include "Classes/view/popup/alliance/search/SearchPlayerInfoBtnView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/account/PlayerListInfo.h"
#include "Classes/model/mail/MailInfo.h"
#include "Classes/view/popup/lord/GeneralsPopupView.h"

namespace game {

namespace {
Node* sample() {
    const PlayerSearchInfo player(rowOf({{"uid", "n2"}, {"name", "Edda"}}));
    return SearchPlayerInfoBtnView::create(&player);
}

const ViewEntry<SearchPlayerInfoBtnView> s_entry("SearchPlayerInfoBtnView", sample, true);
}

SearchPlayerInfoBtnView* SearchPlayerInfoBtnView::create(const PlayerSearchInfo* player) {
    return initialised(new SearchPlayerInfoBtnView, player);
}

bool SearchPlayerInfoBtnView::init(const PlayerSearchInfo* player) {
    if (!initWithLayout("SearchPlayerInfoBtnView")) return false;
    // The strings are copied and the pointer is not kept: sample() passes the address of a local
    // object, which is gone once it returns.
    m_name = player->name;
    m_uid = player->uid;
    fitButtonTitle(m_viewBtn, lang(texts::showPlayersProfile));
    fitButtonTitle(m_mailBtn, lang(texts::mailThisPlayer));
    // Players get no mail button for themselves, so the own uid leaves only the profile.
    m_mailBtn->setVisible(m_uid != data()->playerInfo.uid);
    onTapBeside(m_bg);
    return true;
}

void SearchPlayerInfoBtnView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_bg, m_viewBtn, m_mailBtn);
    layout.selector("onClickViewBtn", this, &SearchPlayerInfoBtnView::onClickViewBtn);
    layout.selector("onClickMailBtn", this, &SearchPlayerInfoBtnView::onClickMailBtn);
}

void SearchPlayerInfoBtnView::onClickViewBtn(Object*, ControlEvent) {
    closeSelf();
    GeneralsPopupView::create(m_uid);
}

void SearchPlayerInfoBtnView::onClickMailBtn(Object*, ControlEvent) {
    closeSelf();
    mailbox()->openConversationWith(m_name, m_uid);
}

}
