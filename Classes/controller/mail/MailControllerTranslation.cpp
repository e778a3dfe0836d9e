/*
 * Translates mail messages in two independent ways. The moderators' messages are collected into
 * one command, whose answer is matched to the messages by uid. Single messages wait in
 * `translationQueue`, where the front entry is the one being translated: only the response removes
 * it and starts the next request, so at most one request of the queue runs at a time.
 */
#include "Classes/controller/mail/MailController.h"

#include <boost/algorithm/string/join.hpp>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/command/mail/MailCommands.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/chat/translationRequest.h"
#include "Classes/model/GlobalData.h"
#include "engine/device/HttpClient.h"

// Translating messages.

namespace game {

// Translating all messages of the moderators with one request

void MailController::initTranslateMails() {
    if (translationsRequested || !data()->isTranslationOn) return;
    // Set before the mails are searched, so that repeated calls do not send the same request
    // again. A failed command clears it to allow another attempt.
    translationsRequested = true;
    std::vector<std::string> messageUids, mailUids;
    for (const auto& [uid, mail] : mails) {
        const std::size_t before = messageUids.size();
        // The type of the single message counts here, not that of the mail.
        for (unsigned i = 0; mail->dialogs && i < mail->dialogs->count(); ++i)
            if (const auto* message = mail->dialogs->at<MailDialogInfo>(i); message->type == MailInfo::Moderator)
                messageUids.push_back(message->uid);
        // Lists a mail only if it contributed a message, since backInitTranslateMails searches
        // just the listed mails.
        if (messageUids.size() > before) mailUids.push_back(mail->uid);
    }
    if (messageUids.empty()) return;
    (new MailDialogTranslateCommand(boost::join(messageUids, ","), boost::join(mailUids, ",")))
        ->sendAndRelease(Outcome(this).failed([this] { translationsRequested = false; }));
}

// Indexes the messages of the given mails by uid first, so each translation finds its message with
// one lookup. Mails that have been deleted in the meantime are skipped.
void MailController::backInitTranslateMails(const Array* translations, const std::string& mailUids) {
    std::map<std::string, MailDialogInfo*> messages;
    for (const std::string& uid : CCCommonUtils::splitString(mailUids, ",")) {
        const MailInfo* mail = find(uid);
        for (unsigned i = 0; mail && mail->dialogs && i < mail->dialogs->count(); ++i)
            messages.emplace(mail->dialogs->at<MailDialogInfo>(i)->uid, mail->dialogs->at<MailDialogInfo>(i));
    }
    for (long i = 0; translations && translations->dictAt(i); ++i) {
        const Dictionary* translation = translations->dictAt(i);
        // For an unknown uid, the lookup adds a null entry, which the next line skips. A
        // translation lacking its text or its original language is skipped too.
        MailDialogInfo* message = messages[translation->stringForKey("uid")];
        if (!message || !translation->has("translationMsg") || !translation->has("originalLang")) continue;
        message->translationMsg = translation->stringForKey("translationMsg");
        message->originalLang = translation->stringForKey("originalLang");
    }
}

// Translating single messages, one after another

void MailController::addLocalTranslate(MailDialogInfo* message) {
    // The flag isTranslating also covers messages that are still waiting, so none can enter the
    // queue twice.
    if (!message || message->isTranslating || !message->translationMsg.empty()) return;
    message->isTranslating = true;
    translationQueue.push_back(message);
    // A size of 1 means that no request was running. Otherwise onMailLocalTranslate reaches the
    // message in its turn.
    if (translationQueue.size() == 1) localTranslate();
    post("mailPerson_Chat_Change");
}

// Requires a queue that is not empty. The message stays at the front until its response arrives.
void MailController::localTranslate() {
    chat()->callXCApiForGoogleTranslate();
    const Ref<HttpRequest> request = translationRequest(translationQueue.front()->contents, "mail_translate_request");
    request->setResponseCallback(this, &MailController::onMailLocalTranslate);
    HttpClient::getInstance()->send(request);
}

/// Stores the received translation, and requests the next one. If the translation has failed, the message keeps its original text, and a
/// hint tells the player.
void MailController::onMailLocalTranslate(HttpClient*, HttpResponse* response) {
    // The response does not say which message it belongs to; it is the front one. The reference
    // keeps the message alive after it has left the queue.
    const Ref<MailDialogInfo> message = translationQueue.front();
    translationQueue.pop_front();
    message->isTranslating = false;
    if (response->isSucceed() && !response->getResponseData().empty()) {
        ChatController::getTranslateInfo(response->getResponseData(), message->originalLang, message->translationMsg);
        message->showUntranslated = message->translationMsg.empty();
    }
    // Covers both a failed request and a response without a translation, as only messages with an
    // empty translation enter the queue.
    if (message->translationMsg.empty()) flyHintById("client.notTranslated");
    if (!translationQueue.empty()) localTranslate();
    post("mailPerson_Chat_Change");
}

}
