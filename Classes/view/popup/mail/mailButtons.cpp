/*
 * Carries out saving, deleting and sharing for mail pages. Saving changes the local mark only when
 * the server grants the request, while deleting acts on the mailbox at once and closes the page.
 * Sharing starts a pause for the mail immediately and records its id in `s_sharing`. Whichever
 * comes first, `confirmShared` or the failure handler, removes that id and so decides whether the
 * pause stays.
 */
#include "Classes/view/popup/mail/mailButtons.h"

#include <set>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/mail/MailController.h"

namespace game {

namespace {
/// Ids of the mails that are being shared: the server has not sent back their chat messages yet.
std::set<std::string> s_sharing;
}

void mailButtons::toggleSaved(MailInfo* mail, Button* whileSaved, Button* whileNotSaved) {
    const bool saves = mail->save != 1;
    // A full mailbox blocks saving but not removing the mark.
    if (saves && mailbox()->isMailFull(NoticePage)) return CCCommonUtils::flyText(lang(texts::mailboxIsFull));
    Outcome outcome(mail);
    outcome.disabling(whileSaved).disabling(whileNotSaved);
    // The lambda holds references to the buttons, so they still exist if the page has been closed
    // before the answer arrives.
    outcome.granted([=, saved = Ref<Button>(whileSaved), notSaved = Ref<Button>(whileNotSaved)] {
        mail->save = saves;
        // Both buttons are optional, and `showSaved` uses them without a null check.
        if (saved && notSaved) showSaved(*mail, saved, notSaved);
        CCCommonUtils::flyHint("quest_icon_1.png", "", lang(saves ? texts::mailIsSaved : texts::mailNoLongerSaved));
    });
    mailbox()->sendSaveMailRequest(saves, mail->uid, outcome);
}

void mailButtons::showSaved(const MailInfo& mail, Node* whileSaved, Node* whileNotSaved) {
    if (!whileSaved->isVisible() && !whileNotSaved->isVisible()) return;
    whileSaved->setVisible(mail.save);
    whileNotSaved->setVisible(!mail.save);
}

bool mailButtons::mayDelete(const MailInfo& mail, const std::string& hintIcon) {
    if (mail.save) CCCommonUtils::flyHint(hintIcon, "", lang(texts::mailIsSaved));
    return !mail.save;
}

void mailButtons::deleteAndGoBack(MailInfo* mail) {
    // Check again, because the mail may have been saved while the confirmation dialog was open.
    if (!mayDelete(*mail)) return;
    constexpr int noRow = -1;
    // Removing the mail from the mailbox may release it, yet its id is still in use during that
    // call.
    const Ref<MailInfo> kept = mail;
    if (mail->type == MailInfo::Gathered) {
        mailbox()->removeResourceMail(mail->uid, noRow);
        post("mailListChange");
    } else {
        mailbox()->removeMail(mail->uid, CC_ITOA(mail->type), noRow);
    }
    popups()->goBackPopupView();
}

bool mailButtons::share(const MailInfo& mail, const std::string& line, request::LineKind kind) {
    constexpr int pause = 600, minute = 60;
    // A mail that was never shared gets a new entry with the value 0, which lies far in the past,
    // so the check below lets it through.
    int& pauseEnd = mailbox()->sharePauseEnds[mail.uid];
    if (const int wait = pauseEnd - now(); wait >= 0) {
        // Rounds up to whole minutes: 599 seconds left give 9 + 1 = 10, and 59 or 0 seconds give
        // 1, so the hint never says 0.
        showHint(lang(texts::shareAgainInMinutes, CC_ITOA(wait / minute + 1)));
        return false;
    }
    // The last blocked second is included in the check above, hence the 1 that is subtracted: the
    // pause covers exactly 600 seconds.
    pauseEnd = now() + pause - 1;
    // Lifts the pause after a failed request so that the player can try again at once. If
    // `confirmShared` has already removed the id, the pause stays. The id is copied because the
    // handler can run after `mail` is gone.
    const auto takeBack = [uid = mail.uid] {
        if (s_sharing.erase(uid)) mailbox()->sharePauseEnds.erase(uid);
    };
    // Recorded before the request is sent, so that an answer of either kind finds the id.
    s_sharing.insert(mail.uid);
    request::shareReport(kind, line, CCCommonUtils::getLanguageMark(LocalController::shared()->getLanguageFileName()), mail.uid,
                         Outcome().failed(takeBack));
    return true;
}

void mailButtons::confirmShared(const std::string& mailUid) {
    // The id is erased by the first matching message. A repeated one, or a message about a mail
    // that isn't being shared, shows no hint.
    if (s_sharing.erase(mailUid)) flyHintById(texts::reportIsShared);
}

}
