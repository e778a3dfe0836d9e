#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Functions that the device and the Android shell provide. If the shell lacks a function, the call returns a value such as "", 0 or false,
/// or does nothing.
class CCDevice {
public:
    // Functions that return information about the device, the shell and the player's account
    static std::string getLanguage();
    static std::string getChannel();
    static std::string getDeviceUid();
    static std::string getVersionName();
    static std::string getVersionCode();
    static std::string getHandSetInfo();
    static std::string getAccountInfo();
    static std::string getPublishChannelId();
    static std::string getPublishRegion();
    static std::string getOSVersion();
    static std::string getDeviceModel();
    /// Returns the resolution of the screen in dots per inch, or 0 if the shell does not report it.
    static int getDotsPerInch();
    /// Returns the folder for downloaded images on the device's external storage, or "" if there is none.
    static std::string getSDcardPath();
    /// Returns true if the device has this much free space. The shell defines the unit of `size`.
    static bool hasEnoughSpace(int size);
    /// Should return the bytes as Base64 text, but always returns "", because the shell has no function for this.
    static std::string base64Encode(const char* /*bytes*/, int /*length*/) { return ""; }

    // Functions that open web pages, write mails, and use other services of the device
    static void openURL(const std::string& url);
    static std::string clipboardGetText();
    static void clipboardSetText(const std::string& text);
    static void sendMail(const std::string& to, const std::string& subject, const std::string& body);
    /// Opens this address outside the game, such as the game's page in an app store.
    static void updateVersion(const std::string& url);
    static void onUploadPhoto(int userId, int choice, int flag);
    static void finishGame();
    static void rateApp();

    // Functions for notifications that the device shows, also while the game is closed. `delay` is in seconds
    static void pushNotice(int id, int delay, const std::string& text, const std::string& sound, const std::string& kind);
    static void cancelNotice(int id);
    static std::string getPushRecordData();
    static std::string getPushClickData();
    static void clearPushCache();

    // Functions for the publishing platform and the help desk
    static void doPlatformLogin();
    static void doPlatformQuit();
    static void doPlatformCollectUserInfo(const std::string& userId, const std::string& name, const std::string& extra);
    static void setTestinUser(const std::string& userId);
    static void login_Platform(int platform);
    static void logout_Platform(int platform);
    static bool isAvailable_Platform(int platform);
    static bool isConnected_Platform(int platform);
    static Dictionary* getLoginedInfo_Platform(int platform);
    static void GooglePlusLogin();
    static void GooglePlusLogout();
    static bool GooglePlusIsLogin();
};

}
