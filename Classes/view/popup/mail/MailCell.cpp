/*
 * Fills a row from its MailInfo in a fixed sequence of steps started by refreshView. The steps
 * share the labels of the base row, and later ones overwrite earlier ones: the name comes from the
 * sender, may be replaced according to the tab and then the type of mail, and is shortened at the
 * end. addRewardIcon selects the summary by type, but reports whose contents have not been fetched
 * show just their kind. Drawing also changes the mail itself: refreshStatus updates its status and
 * showBattle its title.
 */
#include "Classes/view/popup/mail/MailCell.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/webPictures/HFHeadImgNode.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/mail/notices.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/shortened.h"
#include "Classes/view/popup/mail/reading/mailParts.h"
#include "Classes/view/popup/mail/reports/content/MailContentView.h"

// This file contains the functions that show a mail in a row of the inbox.

namespace game {

namespace {
constexpr float openX = -200, tapHeight = 30;
constexpr float summaryWidth = 350, lineHeight = 23, lineEnd = 420;

// For these types addPicFlag takes the picture named in the mail and may lay the sender's own
// portrait over it; other types get the picture of a report.
bool showsSendersFace(int type) {
    static const std::set<int> types = {MailInfo::Letter,          MailInfo::ResourceHelp, MailInfo::AllianceInvitation, 16,
                                        MailInfo::GeneralTraining, MailInfo::SystemGrant,  MailInfo::Underground,        25,
                                        MailInfo::Moderator};
    return types.count(type);
}
}

MailCell::MailCell() : MailRow(openX, tapHeight) {}

MailCell* MailCell::create(MailInfo* mail, TableView* table) { return initialised(new MailCell, mail, table); }

// The base class connects the nodes shared by mail rows; only the three that are particular to
// this row are added here.
void MailCell::bindLayout(LayoutBinder& layout) {
    MailRow::bindLayout(layout);
    BIND_MEMBERS(layout, m_monsterKillSpr, m_bgSide9Spr, m_bgSide9Spr_Read);
}

void MailCell::refreshView() {
    // Only showMonsterFight turns this mark on, so it is hidden first. Otherwise a row that is
    // reused for another mail would keep it.
    m_monsterKillSpr->setVisible(false);
    showSender();
    showAge();
    if (Sprite* badge = showAttachment("mail_icon_fujian.png")) badge->setPosition(Point(-35, -15));
    // Runs before addRewardIcon, so that a name chosen by the type of mail wins over the one
    // chosen by the tab.
    refreshStatus();
    addRewardIcon();
    // Allows two lines, 2 * 23 = 46, and has to follow addRewardIcon, which writes the summary.
    fitSummary(2 * lineHeight);
    addPicFlag();
    showEditMode(mailbox()->isInOpMails(m_mailInfo->key(), m_mailInfo->tabType));
    // Comes last, because it shortens whatever name the earlier steps have left in the label.
    showReadState();
}

// The order of the conditions decides the result. The moderator prefix is added after the
// alliance, so it stands in front of both, and an invitation to an alliance finally replaces the
// whole name with a fixed title.
void MailCell::showSender() {
    constexpr int roomNameLength = 20;
    const MailInfo& mail = *m_mailInfo;
    std::string name = mail.type == MailInfo::ChatRoom ? shortened(mail.fromName, roomNameLength) : mail.fromName;
    if (mail.type != MailInfo::ResourceHelp && !mail.alliance.empty()) name = nameWithAlliance(mail.fromName, mail.alliance);
    if (mail.type == MailInfo::Moderator) name = "[MOD]" + name;
    if (mail.type == MailInfo::AllianceInvitation) name = lang(texts::allianceInvitation);
    m_nameText->setString(name);
}

void MailCell::refreshStatus() {
    MailInfo& mail = *m_mailInfo;
    // Tabs that are not listed here keep the name set by showSender.
    switch (mail.tabType) {
        case MailInfo::ReportTab:
        case MailInfo::ModeratorTab: m_nameText->setString(lang(texts::battleReport)); break;
        case MailInfo::StudioTab: m_nameText->setString(lang(texts::mailFromStudio)); break;
        case MailInfo::AnnounceTab: m_nameText->setString(lang(texts::announcementTitle)); break;
    }
    // Only personal and grouped mails carry a number of unread messages. For these the status is
    // derived from the number: 3 unread messages make it false, 0 make it true. Other mails keep
    // their own status.
    const bool isCounted = mail.tabType == MailInfo::PersonalTab || mail.isGrouped();
    const int count = isCounted ? mail.unread : 0;
    if (isCounted) mail.status = count < 1;
    // Read after the status has been updated. An unread mail with a count gets the full-size badge
    // with the number; one without a count gets the badge at half size and no number.
    m_unreadNumBG->setVisible(mail.isUnread());
    m_unreadNumBG->setScale(count > 0 ? 1 : 0.5f);
    m_unreadNumText->setVisible(count > 0);
    if (count > 0) m_unreadNumText->setString(badgeText(count));
    m_mailRwardIcon->setVisible(mail.tabType != MailInfo::AnnounceTab && mail.tabType != MailInfo::StudioTab);
}

void MailCell::showReadState() {
    const bool isUnread = m_mailInfo->isUnread();
    // Limit the name to the same length in read and unread rows.
    std::string name = m_nameText->getString();
    // Done here rather than where the name is set, since several functions may have written it by
    // now.
    resizeString(name, nameLength);
    m_nameText->setString(name);
    // The row and its delete area share one background, so they always match. Of the two side
    // pictures exactly one is visible.
    SpriteFrame* ground = CCLoadSprite::loadResource(isUnread ? "tongyong_di.png" : "mail_yidu_di.png");
    m_mailBg->setSpriteFrame(ground);
    m_deleteBG->setSpriteFrame(ground);
    m_bgSide9Spr->setVisible(isUnread);
    m_bgSide9Spr_Read->setVisible(!isUnread);
}

void MailCell::addPicFlag() {
    constexpr float ownPictureSide = 80;
    const MailInfo& mail = *m_mailInfo;
    const bool isFromOfficer = mail.type == MailInfo::TeleportInvitation || mail.type == MailInfo::AllianceKickOut;
    // Later choices win: first the sender's picture or the report's, then the fixed icon for chat
    // rooms and the two kinds of mail from officers, and finally the moderator picture for
    // everything in that tab.
    std::string name = showsSendersFace(mail.type) ? mail.pic : pictureOfReport();
    if (isFromOfficer || mail.type == MailInfo::ChatRoom) name = "mail_icon31";
    showPicture(mail.tabType == MailInfo::ModeratorTab ? "mange-mod" : name, false);

    // Create a new node for each portrait: the row may show another mail by the time the portrait has been downloaded.
    m_headImgNode = nullptr;
    // Without a custom picture the one shown above stays. It is set in either case, so the row has
    // a picture while a portrait is still being downloaded.
    if (!(showsSendersFace(mail.type) || isFromOfficer) || !CCCommonUtils::isUseCustomPic(mail.picVer)) return;
    Node* slot = Node::create();
    m_picNode->addChild(slot);
    m_headImgNode = HFHeadImgNode::create();
    m_headImgNode->initHeadImgUrl2(slot, CCCommonUtils::getCustomPicUrl(mail.fromUid, mail.picVer), 1, ownPictureSide);
}

// Summaries for the types of mail

void MailCell::addRewardIcon() {
    const MailInfo& mail = *m_mailInfo;
    // Clears the way for the new summary before any branch returns, including the early return for
    // reports without contents.
    resetSummary(20, summaryWidth, {153, 122, 83});
    if (showKindAlone()) return;
    // The title is the fallback: types missing from the switch keep it, and so do the functions
    // below that return early because their data is absent.
    setSummary(mail.title);
    switch (mail.type) {
        case MailInfo::Battle: return showBattle();
        case MailInfo::Monsters: return showMonsterFight();
        case MailInfo::Gathered: return showGathering();
        case MailInfo::ResourceHelp: return showDelivery();
        case MailInfo::Scouting: return showScouting();
        case MailInfo::Occupation: return showOccupation();
        case MailInfo::Exploration: return showExploration();
        case MailInfo::System: return showNotice();
        case MailInfo::Letter:
        case MailInfo::AllianceLetter:
        case MailInfo::AllianceConversation: return showLastMessage();
        case MailInfo::AllianceKickOut: return m_nameText->setString(lang(texts::expelledFromAlliance));
        // Sets its own name and then shares the summary of the next cases, taken from showContent.
        case MailInfo::Scouted: m_nameText->setString(lang(texts::scoutReport)); [[fallthrough]];
        case MailInfo::Gift:
        case MailInfo::WorldBoss: return setSummary(mail.showContent, summaryLength);
        // Restores the plain sender, which showSender may have combined with an alliance or
        // refreshStatus replaced by the title of the tab.
        case MailInfo::Purchase: m_nameText->setString(mail.fromName); return setSummary(mail.title, summaryLength);
    }
}

/// Most reports have no summary until their contents have been fetched. For these, shows only the type and returns true.
bool MailCell::showKindAlone() {
    // Types missing from this map, such as letters and system mails, go on to their normal summary
    // even if their contents have not been fetched.
    static const std::map<int, const char*> names = {
        {MailInfo::Monsters, texts::monsterReport},     {MailInfo::Occupation, texts::campReport},
        {MailInfo::Gathered, texts::gatheringReport},   {MailInfo::Battle, texts::battleReport},
        {MailInfo::Scouting, texts::scoutReport},       {MailInfo::Scouted, texts::scoutReport},
        {MailInfo::ResourceHelp, texts::helpFromAllies}};
    const auto name = names.find(m_mailInfo->type);
    if (m_mailInfo->contentFetched || name == names.end()) return false;
    m_nameText->setString(lang(name->second));
    return true;
}

// If there are no messages, or the last entry is not a MailDialogInfo, the title remains as the
// summary. A message is held to one line of 23, half of what refreshView allows in general.
void MailCell::showLastMessage() {
    const Array* lines = m_mailInfo->dialogs;
    const auto* last = lines ? dynamic_cast<MailDialogInfo*>(lines->lastObject()) : nullptr;
    if (!last) return;
    setSummary(last->contents);
    fitSummary(lineHeight);
}

void MailCell::showBattle() {
    MailInfo& mail = *m_mailInfo;
    m_isAttacker = mail.ifAttack;
    // Names the opponent: the defender if the player attacked, otherwise the attacker. orEmpty
    // covers a report without that user. The title is stored in the mail, so it stays changed
    // after this row has been drawn.
    mail.title = MailContentView::battleTitle(&mail, orEmpty(mail.ifAttack ? mail.defUser : mail.atkUser)->stringForKey("name"));
    m_nameText->setString(lang(MailContentView::outcomeOf(&mail)));
    setSummary(mail.situationTwo ? lang(texts::cityWasProtected) : mail.title, summaryLength);
}

void MailCell::showMonsterFight() {
    const auto* group = dynamic_cast<MailMonsterCellInfo*>(m_mailInfo.get());
    // Only the first fight of the group is summarised. If the mail is of another class or has no
    // fights, the title stays.
    const MailMonsterInfo* fight = group ? group->monsters->at<MailMonsterInfo>(0) : nullptr;
    if (!fight) return;
    // Returns before the kill mark and the outcome are touched, because no fight took place.
    if (fight->fightResult == MailMonsterInfo::Gone) return setSummary(lang(texts::monsterWasGone));
    setSummary(monsterTitle(fight->monsterId));
    m_monsterKillSpr->setVisible(fight->leftCount == 0);
    Label* outcome = m_labels[1];
    // A defeat is always written out. Victory is written only when the monster survived with
    // something left; for a killed monster the label is left alone and the mark can speak for it.
    if (fight->fightResult == MailMonsterInfo::Lost)
        outcome->setString(lang(texts::defeat));
    else if (fight->fightResult != MailMonsterInfo::Killed && fight->leftCount != 0)
        outcome->setString(lang(texts::victory));
    // Anchored at its right edge, the outcome ends at 410 and longer words grow to the left.
    outcome->setAnchorPoint(Point(1, 0.5f));
    outcome->setPositionX(410);
}

// The picture is scaled before it is placed, since the position depends on its final width.
// Sprites are anchored at their centre, so a picture 36 wide with left = 100 is placed at 118.
Sprite* MailCell::createSmallPicture(int type, int value, float left) const {
    constexpr float side = 36;
    Sprite* picture = CCLoadSprite::createSprite(prizes()->getSmallPicByType(type, value));
    CCCommonUtils::setSpriteMaxSize(picture, side);
    picture->setPositionX(left + picture->boundingBox().size.width / 2);
    return picture;
}

void MailCell::showGathering() {
    const auto* group = dynamic_cast<MailResourceCellInfo*>(m_mailInfo.get());
    if (!group || !group->collects->count()) return;
    // If the first reward is not a resource, its name is used in a sentence about driven-off
    // gatherers and no picture is added.
    if (!group->firstRewardIsResource) return setSummary(lang(texts::playerDroveOffGatherers, group->firstRewardName));
    m_rewardNode1->addChild(createSmallPicture(group->firstRewardType, group->firstRewardValue, 0));
    setSummary("+ " + CC_CMDITOA(group->firstRewardValue));
    // Moves the text to the right to make room for the picture at the start of the line.
    m_labels[0]->setPositionX(90);
}

void MailCell::showDelivery() {
    constexpr long mostShown = 3;
    constexpr float labelGap = 5, pictureGap = 10;
    const auto* group = dynamic_cast<MailResourceHelpCellInfo*>(m_mailInfo.get());
    const MailResourceHelpInfo* delivery = group ? group->helps->at<MailResourceHelpInfo>(0) : nullptr;
    const Array* goods = delivery ? delivery->reward.get() : nullptr;
    // Removes the fixed width, so that the bounding box below measures the text itself and not the
    // whole summary area.
    m_labels[0]->setDimensions(Size());
    float x = 0;
    // Lays out the goods from left to right, with x as the start of the next one. A picture 36
    // wide and a text 60 wide from x = 0 end at 36 + 5 + 60 + 10 = 111, where the second begins.
    // The loop uses up to four labels, the fourth only for the dots.
    for (long i = 0; goods && goods->dictAt(i); ++i) {
        const int amount = rewardValueOf(goods->dictAt(i));
        Sprite* picture = createSmallPicture(rewardTypeOf(goods->dictAt(i)), amount, x);
        Label* label = m_labels[i];
        label->setString("+ " + CC_CMDITOA(amount));
        label->setPositionX(picture->boundingBox().getMaxX() + labelGap);
        const float end = label->boundingBox().getMaxX() + pictureGap;
        // The first good is shown however wide it is. A second or third that would pass 420, and
        // any fourth, becomes dots placed 20 after the end of the last one shown.
        if (i == mostShown || (i > 0 && end > lineEnd)) {
            label->setString("...");
            return label->setPositionX(x + 2 * pictureGap);
        }
        // The picture is added only after the check, so a good replaced by dots leaves no picture
        // behind.
        m_rewardNode1->addChild(picture);
        x = end;
    }
}

void MailCell::showScouting() {
    const MailInfo& mail = *m_mailInfo;
    // An empty target selects one of two fixed texts, depending on whether the throne was scouted.
    // Otherwise the nested orEmpty calls let the player's name be looked up even if the report or
    // its user is absent.
    const std::string target = mail.scoutedTarget();
    m_nameText->setString(lang(texts::scoutReport));
    if (!target.empty())
        setSummary(lang(texts::youScoutedPlayersPlace,
                        MailContentView::getPlayerNameFromDetectDict(orEmpty(orEmpty(mail.detectReport)->dictForKey("user"))), target),
                   summaryLength);
    else
        setSummary(mail.pointType == MailInfo::ThroneTarget ? lang(texts::throneScouted) : "Your target has gone, left we nothing there.",
                   summaryLength);
}

void MailCell::showOccupation() {
    const Point tile = WorldController::getPointByIndex(m_mailInfo->occupyPointId);
    // Chooses between the two summaries: a successful camp is reported with the coordinates worked
    // out from the stored tile index, a failed one without them.
    const bool hasCamped = orEmpty(m_mailInfo->occupyUser)->boolForKey("result");
    m_nameText->setString(lang(texts::campReport));
    setSummary(hasCamped ? lang(texts::yourTroopsCampAt, "", CC_ITOA(tile.x), CC_ITOA(tile.y)) : lang(texts::placeAlreadyTaken),
               summaryLength);
}

void MailCell::showNotice() {
    const Dictionary* notice = m_mailInfo->sysDict;
    if (!notice) return;
    setSummary(notices::titleOf(notice), summaryLength);
    // The sender is given as a text key and translated. If that yields nothing, the name from the
    // earlier steps stays.
    if (const std::string sender = lang(notice->stringForKey("sendid")); !sender.empty()) m_nameText->setString(sender);
}

}
