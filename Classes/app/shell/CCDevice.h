#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// The device and its shell, as the game asks them. What the shell lacks answers "", false or nothing.
class CCDevice {
public:
    // Facts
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
    /// Of the screen; 0 where the shell does not tell.
    static int getDotsPerInch();
    /// Outside storage for downloaded pictures; "" for none.
    static std::string getSDcardPath();
    /// `size` is in the shell's own unit.
    static bool hasEnoughSpace(int size);
    /// This shell has no encoder: always "".
    static std::string base64Encode(const char* /*bytes*/, int /*length*/) { return ""; }

    // Services
    static void openURL(const std::string& url);
    static std::string clipboardGetText();
    static void clipboardSetText(const std::string& text);
    static void sendMail(const std::string& to, const std::string& subject, const std::string& body);
    /// Opens a store page.
    static void updateVersion(const std::string& url);
    static void onUploadPhoto(int userId, int choice, int flag);
    static void finishGame();
    static void rateApp();

    // Notices of the device, shown after so many seconds
    static void pushNotice(int id, int delay, const std::string& text, const std::string& sound, const std::string& kind);
    static void cancelNotice(int id);
    static std::string getPushRecordData();
    static std::string getPushClickData();
    static void clearPushCache();

    // Publishing platform and help desk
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
