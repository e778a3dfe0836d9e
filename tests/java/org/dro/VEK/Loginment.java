package org.dro.VEK;

import static shell.Calls.*;

public class Loginment {
    static void sendGooglePay(String product, String region, String uid, String channel, String extra, String openId, String order, String level, String vip) { note("sendGooglePay"); }
    static void sendYingYongBaoPay(String pack, String product, String amount, String region, String uid, String name, String level, String channel, String order, String extra) { note("sendYingYongBaoPay"); }
}
