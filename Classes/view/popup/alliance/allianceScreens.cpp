#include "Classes/view/popup/alliance/allianceScreens.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/notBuilt.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/chat/ChatInfo.h"
#include "Classes/view/popup/alliance/AllianceInfoPopupView.h"
#include "Classes/view/popup/chat/ChatView.h"

namespace game::allianceScreens {

void open(PopupBaseView* page) { PopupViewController::getInstance()->addPopupInView(page); }

void openHome() {
    PopupViewController::getInstance()->removeAllPopupView();
    if (data()->playerInfo.isInAlliance()) open(AllianceInfoPopupView::create(&ownAlliance()));
}

void openMembers(const std::string&) { notBuilt("AllianceInfoMembersView::create(allianceId, allianceId is not the player's, 0)"); }

void openBoard(const std::string& allianceId) {
    PopupViewController::getInstance()->addPopupInView(ChatView::create(ChatInfo::Board, allianceId));
}

void openMail() {
    MailController::getInstance()->openMailDialogViewFirst(lang("160500"), data()->playerInfo.uid, "", MailInfo::AllianceLetter);
}

void fetchOwnMails() {
    std::string uids;
    for (const auto& [key, mail] : MailController::getInstance()->mails) {
        const bool isOwn = mail->type == MailInfo::AllianceConversation && mail->fromUid == data()->playerInfo.uid;
        if (isOwn && (!mail->dialogs || !mail->dialogs->count())) uids += mail->uid + "|";
    }
    if (!uids.empty()) MailController::getInstance()->readMailFromServer(uids, "0");
}

void publishAnnouncement() {
    AllianceManager* manager = AllianceManager::getInstance();
    if (manager->events.count(AllianceManager::announcementKey)) manager->addAnnounceEvent();
    AllianceManager::sendNotice(ownAlliance().announce, ChatInfo::Announcement);
}

std::string titleOf(const AllianceInfo& alliance) { return lang(alliance.isOwn() ? "230000" : "230020"); }

std::string headCount(const AllianceInfo& alliance) {
    return std::to_string(alliance.curMember) + "/" + std::to_string(alliance.getSelfAllianceNum());
}

std::string languageOf(const AllianceInfo& alliance) {
    return CCCommonUtils::getLanguageFNByLocalSN(alliance.language.empty() ? "en" : alliance.language);
}

void showLanguageFlag(Sprite* sprite, const AllianceInfo& alliance) {
    SpriteFrame* flag = CCLoadSprite::getSF(CCCommonUtils::getLanguageIconByLocalSN(alliance.language));
    sprite->setVisible(flag != nullptr);
    if (flag) sprite->setDisplayFrame(flag);
}

void showBadge(Node* badge, TextNode* number, int count) {
    badge->setVisible(count > 0);
    number->setString(std::to_string(count));
}

AllianceInfo* sample() {
    if (data()->playerInfo.isInAlliance()) return &ownAlliance();
    return AllianceInfo::create(rowOf({{"uid", 100001},
                                       {"alliancename", "Iron Oath"},
                                       {"abbr", "IRO"},
                                       {"icon", "Fire"},
                                       {"language", "en"},
                                       {"learderName", "Aldric"},
                                       {"curMember", 18},
                                       {"maxMember", 50},
                                       {"fightpower", 940000},
                                       {"recruit", 1},
                                       {"intro", "We keep our word and our walls."}}));
}

}
