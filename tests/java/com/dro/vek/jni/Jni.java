package com.dro.vek.jni;

import static shell.Calls.*;

public class Jni {
    static void doPlatformLogin() { note("doPlatformLogin"); }
    static void doPlatformQuit() { note("doPlatformQuit"); }
}
