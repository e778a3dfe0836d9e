package org.lumo.ext;

import static shell.Calls.*;

public class CppCallJava {
    static void sendMail(String to, String subject, String body) { note("sendMail", to, subject, body); }
    static void gotoMarket(String url) { note("gotoMarket", url); }
    static String getPublishRegion() { return ask("getPublishRegion"); }
    static String getPublishChannelId() { return ask("getPublishChannelId"); }
    static void login_Platform(int platform) { note("login_Platform", platform); }
    static void logout_Platform(int platform) { note("logout_Platform", platform); }
    static boolean isAvailable_Platform(int platform) { note("isAvailable_Platform", platform); return true; }
    static boolean isConnected_Platform(int platform) { note("isConnected_Platform", platform); return true; }
    static String getLoginedInfo_Platform(int platform) { return ask("getLoginedInfo_Platform", platform); }
    static void onUploadPhoto(int uid, int choice, int flag) { note("onUploadPhoto", uid, choice, flag); }
    static String getSDcardPath() { return ask("getSDcardPath"); }
}
