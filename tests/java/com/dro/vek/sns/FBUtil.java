package com.dro.vek.sns;

public class FBUtil {
    static native void nativePayForGoldResult(int result, String data);
    static native void nativeBindingGCResult(int result, String openId, String id, String token, String name);
    static native void nativeBindingFBResult(int result, String openId, String id, String token, String name);
    static native void nativeUnBindGCResult(int result, String openId);
    static native void nativeCreatNewGameResult(int result, String openId);
    static native void nativeSetIsLogin(boolean isLoggedIn, String uid, String name);
    static native void nativeSetRequestResult(int result, String requestId);
    static native void nativeSetFeedDialogResult(int result);
    static native void nativeSendFriendsList(String friends);
    static native void nativeSendInviteFriendsList(String friends);
    static native void nativeSendRequestFriendsList(String requests);
}
