package com.dro.vek.util;

import static shell.Calls.*;

public class MyGooglePlusUtil {
    static void GooglePlusLogin() { note("GooglePlusLogin"); }
    static void GooglePlusLogout() { note("GooglePlusLogout"); }
    static boolean GooglePlusIsLogin() { note("GooglePlusIsLogin"); return true; }
}
