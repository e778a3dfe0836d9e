/*
 * Turns the server's answers about binding into stored account ids, dialogs and notifications. An
 * answer with a "gameUid" means that the account already belongs to another game. When switching,
 * the player must then agree twice, through `offerSwitch` and `askAgainSoon`, before
 * `switchAccount` stores the other identity and logs out. A "no" to either question ends in
 * `changeAccountCancelCallback`. Other code learns the outcome from "UserBindOK" or
 * "UserBindCancel".
 */
#include "Classes/command/account/BindCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/storedText.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/account/SessionCommands.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace {
constexpr int unconfirmedMail = 1, wrongPassword = 2;
// Seconds between the first "yes" and the second question.
constexpr float pauseBetweenQuestions = 1;

// Keeps the present value of `to` if there is nothing to copy.
void copyIfThere(const char* from, const char* to) {
    if (!storedText(from).empty()) storeText(to, storedText(from));
}
}

// The seventh and the tenth argument are ignored. The accounts and the option are kept as members,
// because the answer is handled according to what was asked.
UserBindCommand::UserBindCommand(Text googlePlay, Text facebook, Text deviceId, Text mail, Text pass, int optType, Text,
                                 Text googleAccountName, Text facebookAccountName, Text)
    : CommandBase("user.bind"), m_googlePlay(googlePlay), m_facebook(facebook), m_mail(mail), m_option(optType) {
    putParam("googlePlay", googlePlay);
    putParam("facebook", facebook);
    putParam("deviceId", deviceId);
    putParam("mail", mail);
    putParam("pass", pass);
    putParam("optType", optType);
    putParam("googleAccountName", googleAccountName);
    putParam("facebookAccountName", facebookAccountName);
}

void UserBindCommand::handleError(Dictionary*) {
    // Other options fail silently, without a text or a notification.
    if (m_option != Bind && m_option != Switch) return;
    CCCommonUtils::flyText(m_option == Bind ? lang(texts::noReturnWithoutAccount)
                                            : lang(texts::lastChance, lang(m_facebook.empty() ? texts::askToConfirm : texts::tryAgain)));
    changeAccountCancelCallback();
}

void UserBindCommand::handleAnswer(Dictionary* params) {
    const int status = params->intForKey("status");
    // Tested before the status, so a game found on the server decides the case whatever the status
    // is. With `Bind`, the account is taken and the attempt is cancelled.
    if (params->has("gameUid")) {
        if (m_option == Switch) return offerSwitch(params);
        CCCommonUtils::flyText(lang(texts::accountConnectedToOtherGame));
        changeAccountCancelCallback();
    } else if (status != 0) {
        storeText("custom_uid", "");
        if (status != unconfirmedMail && status != wrongPassword) return;
        CCCommonUtils::flyText(status == unconfirmedMail ? "email not confirm!" : "passsword error!");
        post("UserBindOK");
    } else if (m_option == Bind) {
        keepBinding();
    } else {
        YesNoDialog::showYesDialog(lang(texts::serverFoundNoGame));
        changeAccountCancelCallback();
    }
}

void UserBindCommand::keepBinding() {
    // An account given for one network leaves the stored id of the other alone: with Facebook
    // "123" and no Google Play id, only this block runs and stores "123". If both are empty, as
    // when binding by mail, both blocks run and take the temporary ids.
    if (m_googlePlay.empty()) {
        storeText(networks::facebook.idKey, m_facebook.empty() ? storedText("tmpFaceBook_uid") : m_facebook);
        copyIfThere("tmpFaceBook_Name", networks::facebook.nameKey);
    }
    if (m_facebook.empty()) {
        storeText(networks::googlePlay.idKey, m_googlePlay.empty() ? storedText("tmpGooglePlay_uid") : m_googlePlay);
        copyIfThere("tmpGooglePlayName", networks::googlePlay.nameKey);
    }
    defaults()->flush();
    data()->playerInfo.bindFlag = true;
    showHint(lang(texts::accountsSavedGame, data()->playerInfo.name, std::to_string(data()->playerInfo.level)));
    post("UserBindOK");
}

void UserBindCommand::offerSwitch(Dictionary* params) {
    // Only remembered here. Nothing is stored until the player has agreed to the second question.
    m_other = {params->stringForKey("ip"), params->stringForKey("port"), params->stringForKey("zone"), params->stringForKey("gameUid")};
    m_otherUuid = params->stringForKey("uuid");
    ask(lang(texts::accountHasAnotherGame) + "\n" + lang(texts::lordOfSavedGame, params->stringForKey("gameUserName")) + "\n" +
            lang(texts::levelOfSavedGame, params->stringForKey("gameUserLevel")) + "\n" + lang(texts::youWillLeaveThisGame),
        &UserBindCommand::askAgainSoon);
}

void UserBindCommand::ask(const std::string& question, void (UserBindCommand::*yes)()) {
    // Both questions share this way out, so a refusal at either step cancels the switch in the
    // same manner.
    Callback* no = Callback::create(this, &UserBindCommand::changeAccountCancelCallback);
    YesNoDialog::show(question, Callback::create(this, yes), 0, false, no)->showCancelButton();
}

void UserBindCommand::askAgainSoon() {
    // Also pass `this` as the callback's target. This keeps the command alive until the question is shown.
    Action* again = Callback::create([this](Object*) { ask(lang(texts::continueWithAccount), &UserBindCommand::switchAccount); }, this);
    Director::getInstance()->getRunningScene()->runAction(Sequence::create(DelayTime::create(pauseBetweenQuestions), again));
}

void UserBindCommand::switchAccount() {
    // Comes first, so that a server that cannot be kept leaves the stored accounts as they are.
    if (!m_other.keep()) return changeAccountCancelCallback();
    // Copied even if it is empty, unlike in `keepBinding`, so that the name of the previous
    // account does not stay beside the new id.
    storeText(networks::facebook.nameKey, storedText("tmpFaceBook_Name"));
    storeText(networks::facebook.idKey, m_facebook);
    storeText(networks::googlePlay.idKey, m_googlePlay);
    storeText("account_uuid", m_otherUuid);
    defaults()->flush();
    storeChosenServer(m_other);
    // Has to be last: the log-out leads to a new log-in, which needs the identity and the server
    // stored above.
    leaveAccount(true);
}

void UserBindCommand::changeAccountCancelCallback() {
    // The first account that is set wins, in the order Facebook, Google Play, mail. With both a
    // Facebook id and a mail address, the result is "fb" and "custom_uid" is kept. With none, no
    // notification is posted.
    const std::string network = !m_facebook.empty() ? "fb" : !m_googlePlay.empty() ? "gp" : !m_mail.empty() ? "cu" : "";
    if (network == "cu") storeText("custom_uid", "");
    if (!network.empty()) post("UserBindCancel", String::create(network));
    defaults()->flush();
}

void UserBindCancelCommand::handleAnswer(Dictionary*) {
    struct Binding {
        const char* network;
        std::vector<const char*> keys;
    };
    // Maps each type to the name in the notification and the keys to clear. Type 3 (`Mail`), for
    // example, clears "custom_uid" and posts "cu". `GooglePlay` and `GameCenter` share the same
    // name and keys.
    const std::map<int, Binding> bindings{{Device, {"de", {"device_uid"}}},
                                          {Facebook, {"fb", {networks::facebook.idKey, networks::facebook.nameKey}}},
                                          {GooglePlay, {"gp", {networks::googlePlay.idKey, networks::googlePlay.nameKey}}},
                                          {Mail, {"cu", {"custom_uid"}}},
                                          {GameCenter, {"gp", {networks::googlePlay.idKey, networks::googlePlay.nameKey}}}};
    flyHintById(texts::connectToPlayEverywhere);
    const auto found = bindings.find(m_type);
    // An unknown type has shown the hint by now, but clears and posts nothing.
    if (found == bindings.end()) return;
    for (const char* key : found->second.keys) storeText(key, "");
    defaults()->flush();
    post("UserBindCancel", String::create(found->second.network));
}

}
