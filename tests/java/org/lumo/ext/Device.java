package org.lumo.ext;

import static shell.Calls.*;

public class Device {
    static String getLanguage() { return ask("getLanguage"); }
    static String getChannel() { return ask("getChannel"); }
    static String getUid() { return ask("getUid"); }
    static String getVersionName() { return ask("getVersionName"); }
    static String getHandSetInfo() { return ask("getHandSetInfo"); }
    static String getVersionCode() { return ask("getVersionCode"); }
    static void showWebView(String url) { note("showWebView", url); }
    static String clipboardGetText() { return ask("clipboardGetText"); }
    static void clipboardSetText(String text) { note("clipboardSetText", text); }
    static String getAccountInfo() { return ask("getAccountInfo"); }
    static boolean hasEnoughSpace(int size) { note("hasEnoughSpace", size); return true; }
}
