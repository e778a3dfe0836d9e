package com.vaku.chatservice.host;

import com.vaku.chatservice.model.LanguageItem;
import com.vaku.chatservice.model.MsgItem;
import com.vaku.chatservice.model.UserInfo;

/** A chat screen that calls the game from a thread of its own and records the results. */
public class GameHost {
    native Object[] getChatLangArray();
    native Object[] getUserInfoArray(int index);
    native Object[] getChatInfoArray(int index, String type);
    native void setActionAfterResume(String action, String first, String second, String third, boolean returnToChat);
    native String getCustomHeadPicUrl(String uid, int version);
    native String getCustomHeadPic(String url);
    native int isHornEnough();
    native boolean isCornEnough(int cost);
    native int getHornBanedTime();
    native void onTextChanged(String text);
    native void sendMessage(String text);
    native void onBackPressed();
    native void set2dxViewHeight(int width, int height);
    native void sendChatMessage(String text, int channel, int sendTime);
    native void sendHornMessage(String text, boolean usePoint, int sendTime);
    native void requestChatMsg(int channel);
    native void getMsgBySeqId(int start, int end, int type, String id);
    native void postCurChannel(int channel);
    native void onResume(int channel);
    native void callXCApi();
    native void getAllianceMember();
    native void shieldPlayer(String uid);
    native void unShieldPlayer(String uid, String name);
    native void banPlayerByIndex(String uid, int period);
    native void unBanPlayer(String uid);
    native void joinAnnounceInvitation(String allianceId);
    native void getMultiUserInfo(String uids);
    native void requestMoreMail(String fromUser, String mailUid, int count);
    native void sendMailMsg(String to, String title, String contents, String allianceId, String answered, boolean flag, int type);
    native void createChatRoom(String names, String uids, String roomName);
    native void selectChatRoomMember(String roomName, String names, String uids);
    native void inviteChatRoomMember(String roomId, String names, String uids);
    native void kickChatRoomMember(String roomId, String names, String uids);
    native void quitChatRoom(String roomId);
    native void modifyChatRoomName(String roomId, String name);
    native void sendChatRoomMsg(String roomId, String text);
    native void getChatRoomMsgRecord(String roomId, int sequenceId, int count);

    private static volatile String seen = "";

    static String seen() {
        return seen;
    }

    static void visit(int messageBatch, int userBatch) {
        new Thread(() -> seen = new GameHost().look(messageBatch, userBatch)).start();
    }

    /** Runs the method with this name below on a thread of its own. */
    static void play(String round) {
        seen = "";
        new Thread(() -> {
            GameHost host = new GameHost();
            switch (round) {
                case "command" -> host.command();
                case "type" -> host.type();
                case "talk" -> host.talk();
                case "leave" -> host.leave();
            }
            // The game answers in order, so all earlier calls have finished by then.
            seen = host.ask();
        }).start();
    }

    private void command() {
        sendHornMessage("Hear 🏰", true, 77);
        getMsgBySeqId(3, 9, 1, "a1");
        shieldPlayer("");
        shieldPlayer("n1");
        unShieldPlayer("n2", "");
        unShieldPlayer("n2", "Ida");
        banPlayerByIndex("n3", 1);
        banPlayerByIndex("n3", 7);
        unBanPlayer("n3");
        getMultiUserInfo("n1|n2");
        requestMoreMail("n1", "m1", 5);
        createChatRoom("", "n1", "Empty");
        createChatRoom("Edda|Ida", "n1|n2", "");
        inviteChatRoomMember("r1", "Edda|Ida", "n1|n2");
        kickChatRoomMember("r1", "Ida", "n2");
        kickChatRoomMember(null, "Ida", "n2");
        modifyChatRoomName("r1", "Hall");
        sendChatRoomMsg("r1", "Hello");
        sendChatRoomMsg("r1", "");
        getChatRoomMsgRecord("r1", 0, 20);
        getChatRoomMsgRecord("r1", 4, 20);
        quitChatRoom("r1");
        getAllianceMember();
        callXCApi();
    }

    private void type() {
        onTextChanged("He");
        sendMessage("Hello");
        set2dxViewHeight(640, 90);
        onBackPressed();
    }

    private void talk() {
        sendChatMessage("To no channel", 5, 76);
        sendChatMessage("مرحبا %s 🏰", 0, 77);
        requestChatMsg(0);
        sendMailMsg("", "", "To nobody", "", "", false, 0);
        joinAnnounceInvitation("100001");
    }

    private void leave() {
        postCurChannel(0);
        selectChatRoomMember("", "Edda", "n1");
        onResume(1);
    }

    private String ask() {
        String url = getCustomHeadPicUrl("n1", 3);
        return isHornEnough() + " " + isCornEnough(10) + " " + isCornEnough(Integer.MAX_VALUE) + " " + getHornBanedTime() + " " + url + " "
                + getCustomHeadPic(url);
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
