package org.dro.VEK;

import static shell.Calls.*;

public class Jni {
    static native int nativeGetAppId();
    static void pushNotification(int id, int delay, String text, String audio, String kind) {
        note("pushNotification", id, delay, text, audio, kind);
    }
    static void cancelNotification(int id) { note("cancelNotification", id); }
    static String getPushRecordData() { return ask("getPushRecordData"); }
    static String getPushClickData() { return ask("getPushClickData"); }
    static void clearPushCache() { note("clearPushCache"); }
    static void finishGame() { note("finishGame"); }
    static void setTestinUser(String uid) { note("setTestinUser", uid); }
    static void doSetHelpShiftUserInfo(String a, String b, String c) { note("doSetHelpShiftUserInfo", a, b, c); }
}
