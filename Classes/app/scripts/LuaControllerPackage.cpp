#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/checksums.h"
#include "Classes/Ext/storedText.h"
#include "Classes/Ext/values.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/app/scripts/LuaEngine.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/app/updates/ArchiveDownload.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "engine/device/Files.h"

namespace game {

namespace {
constexpr int scriptedEvent = 6, panelPackSize = 850;
constexpr float finishDelay = 1, changeDelay = 2;
constexpr const char* versionFile = "/luaVersion.bin";

std::vector<std::string> piecesOf(const std::string& text, const std::string& separators) {
    std::vector<std::string> pieces = CCCommonUtils::splitString(text, separators);
    pieces.erase(std::remove(pieces.begin(), pieces.end(), ""), pieces.end());
    return pieces;
}

std::vector<std::string> linesOf(const std::string& path) {
    std::string contents = Files::shared()->getString(path);
    std::replace(contents.begin(), contents.end(), '\r', '\n');
    return piecesOf(contents, "\n");
}

bool isBuiltIn(const std::string& panelType) {
    for (const char* type : {"1", "2", "new_recharge", "month", "throne", "equip"})
        if (panelType == type) return true;
    return false;
}

std::vector<std::string> filesOfPanel(const std::string& type) {
    std::vector<std::string> paths = {"ccbi/GoldExchange" + type + "LuaView.ccbi", "ccbi/GoldExchangeAdv" + type + "LuaCell.ccbi",
                                      "ccbi/GoldExchangeLuaCell.ccbi", "ccbi/GoldExchange" + type + "LuaIcon.ccbi"};
    for (const char* sheet : {"", "adv", "icon"})
        for (const char* ending : {".pvr.ccz", ".plist"}) paths.push_back("resources/" + type + sheet + ending);
    return paths;
}

}

std::string LuaController::scriptFolder() { return Files::shared()->getWritablePath() + "lua"; }

void LuaController::initPackageInfo(const Dictionary* logIn) {
    take(logIn, "luaVersion", m_serverVersion);
    take(logIn, "luaCode", m_checksum);
    take(logIn, "luazipSize", m_archiveSize);
    take(logIn, "luaSize", m_unpackedSize);
}

bool LuaController::initLua() { return LuaEngine::shared() != nullptr; }

void LuaController::addLuaPath() {
    if (initLua()) LuaEngine::shared()->setFolder(scriptFolder());
}

// Functions that check whether files are missing or outdated

bool LuaController::hasFiles(const std::vector<std::string>& paths) {
    return std::all_of(paths.begin(), paths.end(), [](Text path) { return Files::shared()->isFileExist(scriptFolder() + "/" + path); });
}

std::vector<std::string> LuaController::listed(Text key) const {
    const auto entry = m_versionEntries.find(key);
    return entry == m_versionEntries.end() ? std::vector<std::string>() : piecesOf(entry->second, ",");
}

bool LuaController::checkLuaFiles() const {
    std::vector<std::string> modules = listed("files");
    for (std::string& module : modules) module += ".lua";
    return m_versionEntries.count("files") && hasFiles(modules);
}

bool LuaController::checkSkeletonFile(Text name) { return hasFiles({"skeleton/" + name + ".atlas", "skeleton/" + name + ".json"}); }

bool LuaController::isPackageReady() {
    if (isBusy() || !isLuaOpen() || !initLua()) return false;
    const bool isWhole = initMD5Info() && checkLuaFiles();
    if (isWhole && m_clientVersion == m_serverVersion) return true;
    if (isWhole || m_isFresh)
        checkUpdate();
    else
        resetVersionAndUpdate();
    return false;
}

bool LuaController::checkActLuaValid(const ActivityEventObj* event) {
    if (!event || event->panelType != scriptedEvent || !isPackageReady()) return false;
    const std::string sheet = "resources/activity_" + event->id;
    if (hasFiles({"ccbi/Activity" + event->id + "AdLuaCell.ccbi", sheet + ".plist", sheet + ".pvr.ccz"})) return true;
    if (!m_isFresh && !m_hasFailed) resetVersionAndUpdate();
    return false;
}

bool LuaController::checkLuaValid(Text panelType, Text panelChecksum) {
    if (panelType.empty() || panelChecksum.empty() || isBuiltIn(panelType) || !isPackageReady()) return false;
    const auto entry = m_versionEntries.find(panelType);
    const bool isThere = entry != m_versionEntries.end() && entry->second == panelChecksum && hasFiles(filesOfPanel(panelType));
    m_panelType = isThere ? "" : panelType;
    m_panelChecksum = panelChecksum;
    updateNewResource();
    return isThere;
}

bool LuaController::hasNoticeFiles() {
    if (!isPackageReady()) return false;
    if (m_versionEntries.count("noticeFiles") && hasFiles(listed("noticeFiles"))) return true;
    if (!m_isFresh && !m_hasFailed) resetVersionAndUpdate();
    return false;
}

// Functions that download the scripts and the files of panels

bool LuaController::checkUpdate() {
    if (isBusy() || !isLuaOpen()) return false;
    m_targetVersion = m_serverVersion;
    if (m_clientVersion == m_targetVersion) return false;
    if (m_downloadedVersion != m_targetVersion) {
        startDownload();
        return true;
    }
    if (CCDevice::hasEnoughSpace(m_archiveSize)) fetch(Download::Package, "lua_" + m_serverVersion + ".zip", m_checksum, true);
    return false;
}

void LuaController::resetVersionAndUpdate() {
    m_downloadedVersion.clear();
    m_clientVersion.clear();
    checkUpdate();
}

void LuaController::startDownload() {
    if (CCDevice::hasEnoughSpace(plus(m_unpackedSize, m_archiveSize)))
        fetch(Download::Package, "lua_" + m_serverVersion + ".zip", m_checksum, false);
}

void LuaController::updateNewResource() {
    if (m_panelType.empty() || m_freshPacks.count(m_panelChecksum) || !CCDevice::hasEnoughSpace(panelPackSize)) return;
    fetch(Download::PanelPack, "lua_" + m_panelType + "_" + m_panelChecksum + ".zip", m_panelChecksum, false);
}

void LuaController::fetch(Download kind, Text fileName, Text checksum, bool reusesArchive) {
    if (isBusy() || m_hasFailed) return;
    m_downloadKind = kind;
    m_targetVersion = m_serverVersion;
    ArchiveDownload::Order order;
    order.address = ArchiveDownload::addressOf(fileName);
    order.archivePath = Files::shared()->getWritablePath() + "luaTmp.zip";
    order.folder = scriptFolder();
    order.root = "lua";
    order.checksum = checksum;
    order.reusesArchive = reusesArchive;
    if (kind == Download::Package) order.required = {"main.lua", "luaVersion.bin"};
    m_download = adopt(new ArchiveDownload(order, [this, kind](ArchiveDownload::Event event, int) {
        using Event = ArchiveDownload::Event;
        if (event == Event::Downloaded && kind == Download::Package)
            storeText("lua_downloaded_version", m_downloadedVersion = m_targetVersion);
        if (m_download->isRunning()) return;
        m_hasFailed = event != Event::Installed;
        if (m_hasFailed)
            m_downloadKind = Download::None;
        else
            scheduler()->schedule(this, &LuaController::finishDownload, 0, 0, finishDelay);
    }));
}

void LuaController::finishDownload(float) {
    if (m_downloadKind == Download::Package)
        finishPackage();
    else
        finishPanelPack();
    m_downloadKind = Download::None;
    m_download = nullptr;
    if (initLua()) LuaEngine::shared()->forgetModules(listed("files"));
    LayoutReader::purgeCache();
    scheduler()->schedule(this, &LuaController::changeUI, 0, 0, changeDelay);
}

void LuaController::finishPackage() {
    readVersionEntries();
    const std::vector<std::string> lines = linesOf(scriptFolder() + versionFile);
    if (!lines.empty()) writeVersionFile(lines.front());
    m_isFresh = true;
    storeText("lua_client_version", m_clientVersion = m_targetVersion);
    storeText("lua_downloaded_version", m_downloadedVersion = "");
    defaults()->flush();
}

void LuaController::finishPanelPack() {
    const Files* files = Files::shared();
    const std::string folder = scriptFolder(), pack = folder + "/pack";
    const int offered = getVersionData(pack + "/version.bin"), installed = getVersionData(folder + versionFile);
    if (installed < offered) {
        for (Text module : listed("files")) files->renameFile(pack + "/" + module + ".lua", folder + "/" + module + ".lua");
        files->removeDirectory(pack);
    }
    files->removeFile(pack + "/version.bin");
    m_versionEntries[m_panelType] = m_panelChecksum;
    m_freshPacks.insert(m_panelChecksum);
    writeVersionFile(std::to_string(std::max(installed, offered)));
}

void LuaController::changeUI(float) { post("GoldExchange.Change"); }

// Functions that read and write the version file, which lists the downloaded files

int LuaController::getVersionData(Text path) {
    const std::vector<std::string> lines = linesOf(path);
    return lines.empty() ? 0 : text::toInt(lines.front());
}

bool LuaController::initMD5Info() {
    if (!m_versionEntries.empty()) return true;
    readVersionEntries();
    return Files::shared()->isFileExist(scriptFolder() + versionFile);
}

void LuaController::readVersionEntries() {
    const std::vector<std::string> lines = linesOf(scriptFolder() + versionFile);
    for (std::size_t i = 1; i < lines.size(); ++i) {
        const std::vector<std::string> parts = piecesOf(lines[i], "=");
        if (parts.size() >= 2) m_versionEntries[parts[0]] = parts[1];
    }
}

void LuaController::writeVersionFile(Text firstLine) const {
    std::string contents = firstLine + "\n";
    for (const auto& [key, value] : m_versionEntries) contents += key + "=" + value + "\n";
    Files::shared()->write(scriptFolder() + versionFile, contents);
    checksums::note(scriptFolder());
}

}
