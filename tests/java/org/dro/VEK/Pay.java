package org.dro.VEK;

import static shell.Calls.*;

public class Pay {
    static void doPay(String product, String gross, String amount, String currency, String description) { note("doPay"); }
    static native void nativeOnPayCallback(int code, String message);
}
