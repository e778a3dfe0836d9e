package org.lumo.lib;

import static shell.Calls.*;

import android.content.res.AssetManager;

public class LumoHelper {
    static AssetManager getAssetManager() { return new AssetManager(); }
    static String getDeviceModel() { return ask("getDeviceModel"); }
    static String getOSVersion() { return ask("getOSVersion"); }
    static void showKeyboard(boolean shown) { note("showKeyboard", shown); }
}
