/*
 * Fills a player's profile page with attribute rows and three buttons, for the alliance, a mail
 * and a note. init() loads the layout and sets the captions, initPlayerStats() supplies the rows,
 * and refreshPlayerData() decides whether the alliance button is visible. What that button does is
 * chosen at each click from two records, the player on the page and the user's own record in
 * data(). mayInvite() serves both places, so the button is shown and handled by the same rule.
 */
#include "Classes/view/popup/lord/profile/RoleInfoView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/chat/ChatInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/AllianceInfoPopupView.h"
#include "Classes/view/popup/alliance/CheckAllianceInfoView.h"
#include "Classes/view/popup/alliance/JoinAllianceView.h"
#include "Classes/view/popup/lord/profile/RoleCell.h"

namespace game {

namespace {
const ViewEntry<RoleInfoView> s_entry("RoleInfoView", [] { return RoleInfoView::create(&data()->playerInfo); });

constexpr Size headingSize{640, 50};
constexpr float headingFont = 22;
constexpr int lowestRankToInvite = 3;

Node* createHeading(const AttributeInfo& attribute) {
    NineSlice* band = CCLoadSprite::createScale9Sprite("yeqian3_0.png");
    band->setContentSize(headingSize);
    band->setAnchorPoint(0, 0);
    CCLabelZD* caption = CCLabelZD::create(lang(attribute.name), headingFont);
    caption->setColor(Color3(227, 199, 166));
    caption->setPosition(headingSize.width / 2, headingSize.height / 2);
    band->addChild(caption);
    return band;
}
}

RoleInfoView* RoleInfoView::create(PlayerInfo* player, int) { return initialised(new RoleInfoView, player); }

// Starts with a record that holds just the uid, for callers that know nothing else about the
// player. The local reference keeps the record alive until create() returns; after that the page
// must hold its own.
RoleInfoView* RoleInfoView::createInfoByUid(const std::string& uid) {
    const Ref<PlayerInfo> player = adopt(new PlayerInfo);
    player->uid = uid;
    return create(player);
}

bool RoleInfoView::init(PlayerInfo* shown) {
    if (!initWithLayout("RoleInfoView", shown)) return false;
    showKingdom(CCCommonUtils::isServerCrossOpen());
    CCCommonUtils::setButtonTitle(m_btnAlliance, lang(texts::allianceCaption));
    CCCommonUtils::setButtonTitle(m_msgBtn, lang(texts::mailThisPlayer));
    m_msgBtn->setVisible(player().uid != data()->playerInfo.uid);
    CCCommonUtils::setButtonTitle(m_comBtn, lang(texts::leaveNote));
    return true;
}

void RoleInfoView::bindLayout(LayoutBinder& layout) {
    ProfilePage::bindLayout(layout);
    BIND_MEMBERS(layout, m_btnAlliance, m_msgBtn, m_comBtn);
    layout.selector("onAllianceClick", this, &RoleInfoView::onAllianceClick);
    layout.selector("onMessageClick", this, &RoleInfoView::onMessageClick);
    layout.selector("onCommentsClick", this, &RoleInfoView::onCommentsClick);
}

std::vector<Node*> RoleInfoView::initPlayerStats() {
    GeneralManager* manager = generals();
    std::vector<int> areas;
    manager->getGeneralAreaListByWhere(isOwn() ? "lord" : "other", areas);
    std::vector<Node*> rows;
    int figures = 0;
    for (const int area : areas)
        for (const int id : manager->areaLists[area]) {
            // Type 0 marks the title of a group and not a value, so it gets a band instead of a
            // cell.
            if (manager->attributes[id].type == 0) {
                rows.push_back(createHeading(manager->attributes[id]));
            } else if (RoleCell* row = RoleCell::create(id, &player())) {
                // Counts cells and not headings, so the stripes run on across groups. With
                // heading, A, B, heading, C the cells have the numbers 0, 1 and 2, and B alone is
                // faint.
                row->setFaint(figures++ % 2 == 1);
                rows.push_back(row);
            }
        }
    return rows;
}

void RoleInfoView::refreshPlayerData() {
    ProfilePage::refreshPlayerData();
    // If the player on this page has no alliance, the button can only send an invitation. Hide it if that is not possible.
    m_btnAlliance->setVisible(isOwn() || player().isInAlliance() || mayInvite());
}

// The rank is read last, after isInAlliance() has confirmed that there is an alliance to have a
// rank in. Rank 2 may not invite, rank 3 may.
bool RoleInfoView::mayInvite() const {
    const PlayerInfo& self = data()->playerInfo;
    return self.isInSelfServer() && self.isInAlliance() && self.allianceInfo->rank >= lowestRankToInvite;
}

// Relies on the order of the cases. A shared alliance comes first and also covers the user's own
// page, so the second case means that the user has no alliance yet. The last case is for an
// alliance other than the user's.
void RoleInfoView::onAllianceClick(Object*, ControlEvent) {
    const PlayerInfo& self = data()->playerInfo;
    AllianceInfo* alliance = player().allianceInfo;
    if (self.isInAlliance() && alliance->uid == self.allianceInfo->uid)
        popups()->openPage(AllianceInfoPopupView::create(alliance));
    else if (isOwn())
        popups()->openPage(JoinAllianceView::create(11));
    else if (mayInvite() && !player().isInAlliance())
        request::inviteToAlliance(player().uid, Outcome(this).granted(&RoleInfoView::inviteFunc));
    else
        popups()->openPage(CheckAllianceInfoView::create(alliance));
}

// Runs once the server has granted the invitation, so the alliance is not told of one that failed.
void RoleInfoView::inviteFunc() {
    AllianceManager::sendNotice(lang(texts::iInvitedPlayer, player().name), ChatInfo::AllianceNotice);
    flyHintById(texts::invitationSent);
}

void RoleInfoView::onMessageClick(Object*, ControlEvent) { mailbox()->openConversationWith(player().name, player().uid); }

void RoleInfoView::onCommentsClick(Object*, ControlEvent) { YesNoDialog::show(lang(texts::featureComingSoon)); }

}
