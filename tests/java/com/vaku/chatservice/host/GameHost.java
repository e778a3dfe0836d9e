package com.vaku.chatservice.host;

import com.vaku.chatservice.model.LanguageItem;
import com.vaku.chatservice.model.MsgItem;
import com.vaku.chatservice.model.UserInfo;

/** A chat screen that asks from a thread of its own and writes down what it gets. */
public class GameHost {
    native Object[] getChatLangArray();
    native Object[] getUserInfoArray(int index);
    native Object[] getChatInfoArray(int index, String type);
    native void setActionAfterResume(String action, String first, String second, String third, boolean returnToChat);

    private static volatile String seen = "";

    static String seen() {
        return seen;
    }

    static void visit(int messageBatch, int userBatch) {
        new Thread(() -> seen = new GameHost().look(messageBatch, userBatch)).start();
    }

    private String look(int messageBatch, int userBatch) {
        setActionAfterResume("showPlayerInfo", "n1", null, "", true);
        Object[] texts = getChatLangArray(), messages = getChatInfoArray(messageBatch, "0");
        MsgItem last = (MsgItem) messages[messages.length - 1];
        UserInfo user = (UserInfo) getUserInfoArray(userBatch)[0];
        return String.join("|", texts.length + " " + ((LanguageItem) texts[29]).key,
                messages.length + " " + last.msg + " " + last.headPic + " " + last.channelType + " " + last.attachmentId,
                getChatInfoArray(messageBatch, "0") + " " + getChatInfoArray(-1, "0"),
                user.userName + " " + user.allianceRank + " " + user.vipLevel);
    }
}
