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

/// Record of an offer that the player has bought as a gift for another player.
struct ExchangeGiftStruct {
    std::string offerId, receiverUid, senderUid;
    double sendTime = 0;  // in seconds; until then, the receiver cannot get an offer of type 2 again
};

/// Downloads the package of Lua scripts, creates the panels that these scripts build, and provides functions that scripts may call. Also
/// shows the notices that slide over the screen, and records which offers the player has sent as gifts.
class LuaController : public Object {
public:
    using Text = const std::string&;
    static LuaController* getInstance();
    static void purgeData();
    /// Clears the player's data at log-out. The downloaded scripts stay.
    static void endLogIn();

    // Functions for the script package, defined in LuaControllerPackage.cpp. `checkActLuaValid` and `checkLuaValid` return true if the
    // files of a panel are complete and up to date. Otherwise, they may start a download
    /// Reads the version, the checksum and the sizes of the package that a server offers, see `announceDownloads`.
    void initPackageInfo(const Dictionary* logIn);
    bool isLuaOpen() const { return !m_serverVersion.empty() && m_serverVersion != "0.0.0"; }
    bool initLua();
    void addLuaPath();
    /// Updates the package if the server has another version. Returns true if the package must be downloaded first.
    bool checkUpdate();
    void resetVersionAndUpdate();
    void startDownload();
    /// Downloads the panel files that the last call of `checkLuaValid` found missing or outdated.
    void updateNewResource();
    bool initMD5Info();
    bool checkLuaFiles() const;
    /// Returns the version number in the first line of this file.
    static int getVersionData(Text path);
    bool checkActLuaValid(const ActivityEventObj* event);
    bool checkLuaValid(Text panelType, Text panelChecksum);
    static bool checkSkeletonFile(Text name);

    // Functions that create panels, defined in LuaControllerPanels.cpp. If a script fails, functions that return a node return null, and
    // the others leave the container unchanged
    Node* createActivityView(const ActivityEventObj* event) { return createEventPanel("createActivityView", event); }
    Node* createActivityRwdView(const ActivityEventObj* event) { return createEventPanel("createActivityRwdView", event); }
    Node* createActivityAdCell(const ActivityEventObj* event) { return createEventPanel("createActivityAdCell", event); }
    /// Lets a script fill the container with the advertisement of an offer. Returns the centre and the size of its buy button; a size of 0
    /// if unknown.
    Rect createExchangeAdvCell(Node* container, Text offerText);
    void createExchangeIcon(Node* container, Text offerText);
    Node* getAdvCellContainer() const { return m_advCellContainer; }
    Node* getIconContainer() const { return m_iconContainer; }

    // Functions that scripts and screens call, defined in LuaControllerActions.cpp
    static void showDetailPopup(Text offerId);
    static void showActRwdViewByActId(Text eventId);
    static void openBagView(int store);
    /// Opens the page on which the player selects the alliance member who will receive the offer as a gift.
    static void toSelectUser(Text offerId, bool closeAll, int backTo);
    /// Called when the player leaves the page of `toSelectUser`. Opens the advertised offer if `backTo` is 1, or the gold store if it is 2.
    static void backToExchange(int backTo);
    static void callPayment(Text offerId);
    void callPaymentToFriend(Text offerId, Text friendUid, Text friendName);
    /// Returns false if an earlier gift of this offer to this receiver forbids another one now. Does not check whether the offer is on
    /// sale. `kind` is the offer's type; 0 means that the type is read from the offer.
    bool canSendExchange(Text offerId, Text receiverUid, Text receiverName, int kind, bool showTip) const;
    void initExchangeGiftInfo(const Array* gifts);
    void updateExchangeGiftInfo(Text receiverUid, Text offerId, double sendTime);
    void getActExcData();
    void sendCMD(Text name, const Dictionary* params);
    void backCMD(Text name, Dictionary* result);
    Dictionary* getCMDParams(Text name) const { return m_results->dictForKey(name); }

    // Functions for notices that slide over the screen, defined in LuaControllerNotices.cpp
    /// Shows a notice. If another notice is being shown, the new one waits until that one has ended. The countdown to a server stop has its
    /// own place and stays until the stop. `kind` is a `FlyHintType`. `endTime` is the time of the server stop, in seconds.
    void addSystemUpdate(double endTime, bool showNow, Text text, int kind, Text icon);
    void addChatNotice(Dictionary* line);
    /// Shows a notice. Returns false if it cannot be shown now.
    bool createChatNotice(const Dictionary* notice);
    /// Removes the notice that is being shown, and shows the next one that waits.
    void changeChatNotice(Object* = nullptr);
    void closeChatNotice();
    static Node* getChatNoticeContainer();
    /// Scripts create the notice about a chat message twice: once for the scene, and once for an open popup. This function shows the first
    /// if `inScene` is true, otherwise the second.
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
    bool m_hasFailed = false;  // a download has failed, so no other one is started until the game restarts
    bool m_isFresh = false;    // the package was downloaded since the start of the game, so another download would change nothing
    /// Checksums of the panel files that were downloaded since the start of the game. They are not downloaded again.
    std::set<std::string> m_freshPacks;

    Weak<Node> m_advCellContainer, m_iconContainer;
    Ref<Dictionary> m_results = Dictionary::create();
    std::vector<ExchangeGiftStruct> m_gifts;
    std::deque<Ref<Dictionary>> m_waiting;
};

}
