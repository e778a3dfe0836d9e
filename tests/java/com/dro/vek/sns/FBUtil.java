package com.dro.vek.sns;

public class FBUtil {
    static native void nativePayForGoldResult(int result, String data);
    static native void nativeBindingGCResult(int result, String openId, String id, String token, String name);
    static native void nativeBindingFBResult(int result, String openId, String id, String token, String name);
    static native void nativeUnBindGCResult(int result, String openId);
    static native void nativeCreatNewGameResult(int result, String openId);
}
