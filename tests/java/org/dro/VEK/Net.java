package org.dro.VEK;

public class Net {
    static native long nativeCCDictionary();
    static native long nativeCCArray();
    static native void nativeAddStringToCCDictionary(long dictionary, String key, String value);
    static native void nativeAddCCObjectToCCDictionary(long dictionary, String key, long object);
    static native void nativeAddStringToCCArray(long array, String value);
    static native void nativeAddCCObjectToCCArray(long array, long object);
    static native void nativeOnResponse(long object);
    static native void nativeConnectMode(String mode);
}
