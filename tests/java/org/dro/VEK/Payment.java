package org.dro.VEK;

import static shell.Calls.*;

public class Payment {
    static void callBuyGold(String product, String pack, String receiver) { note("callBuyGold"); }
    static void onConsumeCallback(String order, int status) { note("onConsumeCallback", order, status); }
    static native void nativeCallPaySuccess(String order, String time, String product, String data, String signature);
    static native void nativeCallPayFailed(int code, String message);
}
