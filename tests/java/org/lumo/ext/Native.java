package org.lumo.ext;

public class Native {
    static native void nativeSetConfig(String key, String value);
    static native String nativeGetConfig(String key);
    static native String nativeGetGoogleEncodedPublickey();
    static native String nativeGetAFKText();
    static native void nativeSetGcmRegisterId(String id);
    static native void nativeSetParseRegisterId(String id);
    static native void nativeSetAdReferrer(String referrer);
    static native void nativeSetFromCountry(String country);
    static native void nativeSetPlatformUID(String uid);
    static native void nativeSetGaid(String id);
    static native void nativeAPPLink(String link);
    static native void nativeShowWaitInterface();
    static native void nativeRemoveWaitInterface();
    static native void nativePostNotification(String name);
    static native void nativePostNotificationArgs(String name, String argument);
    static native String nativeGetMultiLangText();
    static native void nativeAndroidPaymentFail();
    static native void nativeTstorePaymentSuccess(String txid, String data, String pack);
    static native void nativeNstorePaymentSuccess(String sequence, String nonce, String pack);
    static native void nativeCafebazaarPaymentSuccess(String order, String token, String sku, String pack);
    static native void nativeTencentPaymentSuccess(String order, String openId, String pack);
    static native void nativeAmazonPaymentSuccess(String type, String time, String sku, String user, String order, String pack);
}
