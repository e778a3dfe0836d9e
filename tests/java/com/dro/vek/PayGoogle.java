package com.dro.vek;

public class PayGoogle {
    static native void nativeCallPayInfo(String prices);
}
