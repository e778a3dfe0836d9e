#pragma once

#include <deque>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

class ActivityEventObj;
class ArchiveDownload;

/// An offer that was bought as a gift for another player.
struct ExchangeGiftStruct {
    std::string offerId, receiverUid, senderUid;
    double sendTime = 0;  // world time
};

/// Controller of the script package: its download, the panels that scripts build, and the functions that scripts may call. Also shows the
/// notices that slide over the screen, one after another, and records the offers that were sent as gifts.
class LuaController : public Object {
public:
    using Text = const std::string&;
    static LuaController* getInstance();
    static void purgeData();
    /// Clears the player's data; the package stays.
    static void endLogIn();

    // The script package, in LuaControllerPackage.cpp. If a check finds a file missing or outdated, it starts a download and returns
    // false.
    /// Takes "luaVersion", "luaCode", "luazipSize" and "luaSize".
    void initPackageInfo(const Dictionary* logIn);
    bool isLuaOpen() const { return !m_serverVersion.empty() && m_serverVersion != "0.0.0"; }
    bool initLua();
    void addLuaPath();
    /// Updates the package if the server has another version. Returns true if a new archive has to be downloaded.
    bool checkUpdate();
    void resetVersionAndUpdate();
    void startDownload();
    /// Downloads the pack of the panel that `checkLuaValid` last found missing.
    void updateNewResource();
    bool initMD5Info();
    bool checkLuaFiles() const;
    /// Returns the version number, which is the first line of a version file.
    static int getVersionData(Text path);
    bool checkActLuaValid(const ActivityEventObj* event);
    bool checkLuaValid(Text panelType, Text panelChecksum);
    static bool checkSkeletonFile(Text name);

    // Panels, in LuaControllerPanels.cpp. If a script fails, they return null or leave the container unchanged.
    Node* createActivityView(const ActivityEventObj* event) { return createEventPanel("createActivityView", event); }
    Node* createActivityRwdView(const ActivityEventObj* event) { return createEventPanel("createActivityRwdView", event); }
    Node* createActivityAdCell(const ActivityEventObj* event) { return createEventPanel("createActivityAdCell", event); }
    Node* createActivityListCellSprite(const ActivityEventObj* event) { return createEventPanel("createActivityListCellSprite", event); }
    /// Returns the centre and the size of the page's buy button.
    Rect createExchangeAdvCell(Node* container, Text offerText);
    void createExchangeIcon(Node* container, Text offerText);
    Node* getAdvCellContainer() const { return m_advCellContainer; }
    Node* getIconContainer() const { return m_iconContainer; }

    // Functions for scripts and screens, in LuaControllerActions.cpp
    static void showDetailPopup(Text offerId);
    static void showActRwdViewByActId(Text eventId);
    static void openBagView(int store);
    /// Opens the page on which the player selects the alliance member who receives the offer.
    static void toSelectUser(Text offerId, bool closeAll, int backTo);
    /// Returns from that page to the advertised offer (1) or to the gold store (2).
    static void backToExchange(int backTo);
    static void callPayment(Text offerId);
    void callPaymentToFriend(Text offerId, Text friendUid, Text friendName);
    /// Returns whether this player may receive the offer now. `kind` is the offer's type; with 0, the type is taken from the offer itself.
    bool canSendExchange(Text offerId, Text receiverUid, Text receiverName, int kind, bool showTip) const;
    void initExchangeGiftInfo(const Array* gifts);
    void updateExchangeGiftInfo(Text receiverUid, Text offerId, double sendTime);
    void getActExcData();
    void sendCMD(Text name, const Dictionary* params);
    void backCMD(Text name, Dictionary* result);
    Dictionary* getCMDParams(Text name) const { return m_results->dictForKey(name); }

    // Notices, in LuaControllerNotices.cpp
    /// Shows a notice, or queues it behind earlier ones. The countdown to a server stop has its own place and stays until the stop. `kind`
    /// is a FlyHintType; `endTime` is in world time, in seconds.
    void addSystemUpdate(double endTime, bool showNow, Text text, int kind, Text icon);
    void addChatNotice(Dictionary* line);
    /// Shows a chat notice. Returns false if the notice cannot be shown now.
    bool createChatNotice(const Dictionary* notice);
    /// Removes the present notice and shows the next one.
    void changeChatNotice(Object* = nullptr);
    void closeChatNotice();
    static Node* getChatNoticeContainer();
    /// Shows the variant of a script's notice that fits the screen: one is for the bare scene, the other for an open popup.
    static void showSceneNotice(bool inScene);

private:
    enum class Download { None, Package, PanelPack };
    LuaController();
    static std::string scriptFolder();
    static bool hasFiles(const std::vector<std::string>& paths);
    bool isBusy() const { return m_downloadKind != Download::None; }
    bool isPackageReady();
    bool hasNoticeFiles();
    std::vector<std::string> listed(Text key) const;
    void fetch(Download kind, Text fileName, Text checksum, bool reusesArchive);
    void finishDownload(float);
    void finishPackage();
    void finishPanelPack();
    void readVersionEntries();
    void writeVersionFile(Text firstLine) const;
    void changeUI(float);

    bool runEntryScript();
    Node* createEventPanel(const char* function, const ActivityEventObj* event);
    std::vector<double> buildInto(Node* container, const char* function, Text offerText);

    void queueNotice(Dictionary* notice, bool mayShow);
    float showSystemNotice(Node* container, const Dictionary* notice);
    float showScriptNotice(Node* container, const Dictionary* line);
    void onPopupIn(Object*) { showSceneNotice(false); }
    void onPopupOut(Object*);

    std::string m_serverVersion, m_checksum;
    int m_unpackedSize = 500, m_archiveSize = 350;
    std::string m_clientVersion, m_versionAtStart, m_targetVersion, m_downloadedVersion;
    std::string m_panelType, m_panelChecksum;
    std::map<std::string, std::string> m_versionEntries;
    Download m_downloadKind = Download::None;
    Ref<ArchiveDownload> m_download;
    bool m_hasFailed = false;  // a download has failed: start no other until the game restarts
    bool m_isFresh = false;    // the package was downloaded since the start: another download would change nothing
    /// Checksums of the panel packs that were already downloaded since the start.
    std::set<std::string> m_freshPacks;

    Weak<Node> m_advCellContainer, m_iconContainer;
    Ref<Dictionary> m_results = Dictionary::create();
    std::vector<ExchangeGiftStruct> m_gifts;
    std::deque<Ref<Dictionary>> m_waiting;
};

}
