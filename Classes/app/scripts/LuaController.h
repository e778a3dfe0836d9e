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

/// An offer that was bought for another player.
struct ExchangeGiftStruct {
    std::string offerId, receiverUid, senderUid;
    double sendTime = 0;  // world time
};

/// What comes to the game as scripts: their package, the panels that they build and what they may ask for. Also the notices
/// that slide over the screen, one after another, and the offers sent as gifts.
class LuaController : public Object {
public:
    using Text = const std::string&;
    static LuaController* getInstance();
    static void purgeData();
    /// Forgets what belonged to the player; the package stays.
    static void endLogIn();

    // The package, in LuaControllerPackage.cpp. A check that finds it wanting starts a download, and answers no.
    /// Takes "luaVersion", "luaCode", "luazipSize" and "luaSize".
    void initPackageInfo(const Dictionary* logIn);
    bool isLuaOpen() const { return !m_serverVersion.empty() && m_serverVersion != "0.0.0"; }
    bool initLua();
    void addLuaPath();
    /// True when the package has to be fetched.
    bool checkUpdate();
    void resetVersionAndUpdate();
    void startDownload();
    /// Fetches the pack of the offer's panel that was last found missing.
    void updateNewResource();
    bool initMD5Info();
    bool checkLuaFiles() const;
    /// The number in the file's first line.
    static int getVersionData(Text path);
    bool checkActLuaValid(const ActivityEventObj* event);
    bool checkLuaValid(Text panelType, Text panelChecksum);
    static bool checkSkeletonFile(Text name);

    // Panels, in LuaControllerPanels.cpp. A script that fails gives null, or leaves the container as it was.
    Node* createActivityView(const ActivityEventObj* event) { return createEventPanel("createActivityView", event); }
    Node* createActivityRwdView(const ActivityEventObj* event) { return createEventPanel("createActivityRwdView", event); }
    Node* createActivityAdCell(const ActivityEventObj* event) { return createEventPanel("createActivityAdCell", event); }
    Node* createActivityListCellSprite(const ActivityEventObj* event) { return createEventPanel("createActivityListCellSprite", event); }
    /// Gives the middle and the size of the page's buy button.
    Rect createExchangeAdvCell(Node* container, Text offerText);
    void createExchangeIcon(Node* container, Text offerText);
    Node* getAdvCellContainer() const { return m_advCellContainer; }
    Node* getIconContainer() const { return m_iconContainer; }

    // What scripts and screens ask for, in LuaControllerActions.cpp
    static void showDetailPopup(Text offerId);
    static void showActRwdViewByActId(Text eventId);
    static void openBagView(int store);
    /// Opens the choice of the member who receives the offer.
    static void toSelectUser(Text offerId, bool closeAll, int backTo);
    /// Back from that choice: 1 to the advertised offer, 2 to the gold store.
    static void backToExchange(int backTo);
    static void callPayment(Text offerId);
    void callPaymentToFriend(Text offerId, Text friendUid, Text friendName);
    /// `kind` is the offer's type; 0 looks it up.
    bool canSendExchange(Text offerId, Text receiverUid, Text receiverName, int kind, bool showTip) const;
    void initExchangeGiftInfo(const Array* gifts);
    void updateExchangeGiftInfo(Text receiverUid, Text offerId, double sendTime);
    void getActExcData();
    void sendCMD(Text name, const Dictionary* params);
    void backCMD(Text name, Dictionary* result);
    Dictionary* getCMDParams(Text name) const { return m_results->dictForKey(name); }

    // Notices, in LuaControllerNotices.cpp
    /// Shows the notice, or keeps it until those before it are gone. The countdown to a stop of the server has a place of its
    /// own and stays until then. `kind` is a FlyHintType, the end world time in seconds.
    void addSystemUpdate(double endTime, bool showNow, Text text, int kind, Text icon);
    void addChatNotice(Dictionary* line);
    /// False when the notice cannot be shown now.
    bool createChatNotice(const Dictionary* notice);
    /// Ends the notice that shows, and goes on with the next.
    void changeChatNotice(Object* = nullptr);
    void closeChatNotice();
    static Node* getChatNoticeContainer();
    /// A script's notice has one look for the bare scene and one for an open popup.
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
    bool m_hasFailed = false;  // no further download until the next start
    bool m_isFresh = false;    // fetched in this run, so fetching it again would bring nothing new
    /// The checksums of the panels' packs of which the same holds.
    std::set<std::string> m_freshPacks;

    Weak<Node> m_advCellContainer, m_iconContainer;
    Ref<Dictionary> m_results = Dictionary::create();
    std::vector<ExchangeGiftStruct> m_gifts;
    std::deque<Ref<Dictionary>> m_waiting;
};

}
