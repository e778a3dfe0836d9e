package org.lumo.lib;

public class LumoRenderer {
    native void nativeInit(int width, int height);
    native void nativeFrame();
    native void nativePause();
    native void nativeResume();
    native void nativeTouches(int phase, int[] fingers, float[] xs, float[] ys);
    native boolean nativeKey(int code);
    native void nativeType(String text);
    native void nativeDeleteBackward();
    native void nativeKeyboard(float height, float seconds);

    void touch(int phase, int finger, float x, float y) {
        nativeTouches(phase, new int[] {finger}, new float[] {x}, new float[] {y});
    }
}
