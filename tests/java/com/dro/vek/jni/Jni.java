package com.dro.vek.jni;

import static shell.Calls.*;

public class Jni {
    static void doPlatformLogin() { note("doPlatformLogin"); }
    static void doPlatformQuit() { note("doPlatformQuit"); }
    static void payClicked(String a, String b, String c, String d) { note("payClicked"); }
    static void onConsumeCallback(String order, int status) { note("onConsumeCallback", order, status); }
}
