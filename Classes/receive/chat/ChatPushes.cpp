/*
 * Registers the handlers of two named chat pushes and passes their content to the chat controller.
 * Both read the nested `params` and drop a push that has none.
 */
#include "Classes/receive/chat/ChatPushes.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/net/PushBase.h"
#include "Classes/view/guiExt/FlySystemUpdateHint.h"

namespace game {

static PushEntry s_line("push.chat", &ChatPush::handleResponse);
static PushEntry s_ban("push.chat.ban", &ChatBanPush::handleResponse);

void ChatPush::handleResponse(Dictionary* push) {
    Dictionary* line = push->dictForKey("params");
    if (!line) return;
    // An invitation needs both the post type and the alliance's name. It is reworded in place,
    // before the controller receives the line.
    if (line->intForKey("post") == ChatInfo::Recruitment && line->has("inviteAlliance")) {
        const std::string invitation = lang(texts::allianceIsRecruiting, line->stringForKey("inviteAlliance"));
        // The text in the player's language replaces the message, and the translation is emptied
        // because it belonged to the old text.
        fill(line, {{"msg", invitation}, {"translationMsg", ""}});
        CCCommonUtils::flySystemUpdateHint(0, true, invitation, FLY_HINT_CHAT, "");
    }
    chat()->receiveChat(line);
}

void ChatBanPush::handleResponse(Dictionary* push) {
    const Dictionary* ban = push->dictForKey("params");
    if (!ban) return;
    // The ban is marked in both channels before the event is posted, so listeners find both up to
    // date.
    for (const int channel : {ChatInfo::Country, ChatInfo::Alliance})
        chat()->markBan(channel, ban->stringForKey("uid"), ban->intForKey("banTime"), ban->stringForKey("banGmName"));
    post("chat_ban");
}

}
