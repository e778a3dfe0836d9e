/*
 * Keeps packs of images in one shared folder and downloads missing or outdated ones, one at a
 * time. The functions that ask for a pack answer at once, and put it in a queue if it is not
 * usable yet. The front of the queue is the pack in progress and stays there until
 * `finishAndtryNext` removes it, so the later steps can read it. These steps, recording,
 * announcing and moving on, follow each other through the scheduler. Versioned packs are also
 * recorded in the settings, while named packs are judged only by their files.
 */
#include "Classes/app/updates/DynamicResourceController.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/checksums.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/app/updates/ArchiveDownload.h"
#include "engine/device/Files.h"

namespace game {

namespace {
/// If the images of a pack could not be read this many times, the pack is not downloaded again. The copy on the server must then be
/// damaged, too.
constexpr int mostFailures = 2;
constexpr int packSize = 1024;
// Seconds. A versioned pack is recorded after 1 and announced 2 later, so about 3 after its
// installation. A named pack is announced after 2.
constexpr float recordDelay = 1, finishDelay = 2;
constexpr const char* folderName = "dresource";

Ref<DynamicResourceController> s_instance;

std::string installedKey(const std::string& name) { return "DRVersion_client_" + name; }
std::string downloadedKey(const std::string& name) { return "DRVersion_download_" + name; }
std::string pathOf(const std::string& file) { return Files::shared()->getWritablePath() + folderName + "/" + file; }

// Names the files that a pack must have. A pack "ice" needs ice.plist, _alpha_ice.pkm and
// _alpha_ice_alpha.pkm; only "monster" differs from this pattern.
std::vector<std::string> filesOf(const std::string& name) {
    if (name == "monster") return {"World_3.atlas", "_alpha_World_3.pkm", "_alpha_World_3_alpha.pkm"};
    return {name + ".plist", "_alpha_" + name + ".pkm", "_alpha_" + name + "_alpha.pkm"};
}
}

DynamicResourceController* DynamicResourceController::getInstance() {
    if (!s_instance) s_instance = adopt(new DynamicResourceController);
    return s_instance;
}

// Runs on the first use of `getInstance`, and so before this object looks for any file of a pack.
DynamicResourceController::DynamicResourceController() { checksums::dropUnlessWhole(pathOf("")); }

void DynamicResourceController::purgeData() { s_instance = nullptr; }

void DynamicResourceController::initMonsterInfo(const Dictionary* logIn) {
    announce("monster", logIn);
    checkMonsterResource();
}

void DynamicResourceController::announce(Text name, const Dictionary* logIn) {
    // All three entries must be present, although only the Android checksum is used.
    if (!logIn || !logIn->has(name + "Version") || !logIn->has(name + "Md5Android") || !logIn->has(name + "Md5Ios")) return;
    const std::string version = logIn->stringForKey(name + "Version");
    // The version "0.0.0" means that there is no pack to announce. An earlier announcement under
    // this name stays in force.
    if (version != "0.0.0") m_announced[name] = {name, "", version, logIn->stringForKey(name + "Md5Android")};
}

// Returns false for a pack that was never announced, and then queues nothing.
bool DynamicResourceController::checkAnnounced(Text name) {
    const auto pack = m_announced.find(name);
    return pack != m_announced.end() && hasVersionTypeResource(name, pack->second.version, packSize, pack->second.checksum);
}

bool DynamicResourceController::hasVersionTypeResource(Text name, Text version, int size, Text checksum) {
    const std::string installed = defaults()->getStringForKey(installedKey(name));
    // The recorded version alone is not enough, because the files may have been deleted since.
    // Files of another version do not count either: if "1.2" is installed and "1.3" is asked for,
    // the pack is queued.
    if (installed == version && checkResourceFile(name)) return true;
    enqueue({name, installed, version, checksum, size, DynamicResource::Versioned});
    return false;
}

bool DynamicResourceController::hasNameTypeResource(Text name, int size, Text version) {
    if (checkResourceFile(name)) return true;
    // The version is passed twice, because for named packs it is also the MD5 checksum of the
    // archive.
    enqueue({name, "", version, version, size, DynamicResource::Named});
    return false;
}

bool DynamicResourceController::checkResourceFile(Text name) const {
    const auto files = filesOf(name);
    return std::all_of(files.begin(), files.end(), [](Text file) { return Files::shared()->isFileExist(pathOf(file)); });
}

void DynamicResourceController::loadNameTypeResource(Text name, bool unload) {
    const std::string sheet = pathOf(name + ".plist");
    if (!Files::shared()->isFileExist(sheet)) return;
    if (!unload) {
        // A sheet that exists but cannot be read counts as a failure, and its files are deleted so
        // that the next request downloads them again.
        if (!FrameCache::shared()->addSheet(sheet)) dropDamaged(name);
    } else if (FrameCache::shared()->isSheetLoaded(sheet)) {
        log::debug("DynamicResource_texutre_remove:[%s]", pathOf("_alpha_" + name + ".pkm").c_str());
        FrameCache::shared()->releaseSheet(sheet);
    }
}

bool DynamicResourceController::dropDamaged(Text name) {
    ++m_failures[name];
    bool isDropped = false;
    // Uses |= and not ||, because || would skip the remaining files after the first successful
    // removal.
    for (Text file : filesOf(name)) isDropped |= Files::shared()->removeFile(pathOf(file));
    // The list of checksums still contains the files of the deleted pack, so write it again.
    if (isDropped) checksums::note(pathOf(""));
    return isDropped;
}

// Functions that download the packs, one after another

void DynamicResourceController::enqueue(const DynamicResource& pack) {
    if (m_failures[pack.name] >= mostFailures) return;
    // Compares names only. While one version of a pack is waiting or in progress, a request for
    // another version is ignored.
    if (std::any_of(m_queue.begin(), m_queue.end(), [&](const DynamicResource& each) { return each.name == pack.name; })) return;
    m_queue.push_back(pack);
    popFromQueue();
}

void DynamicResourceController::popFromQueue() {
    // m_download stays set during the delays after a download, so the next one cannot start before
    // `finishAndtryNext`.
    if (m_download || m_queue.empty()) return;
    // Without enough space the pack leaves the queue unannounced. A later request can queue it
    // again.
    if (CCDevice::hasEnoughSpace(m_queue.front().size))
        startDownload(m_queue.front());
    else
        finishAndtryNext();
}

void DynamicResourceController::startDownload(const DynamicResource& pack) {
    ArchiveDownload::Order order;
    // For the name "ice" and the version "1.2" this asks for dr_ice1.2_android.zip.
    order.address = ArchiveDownload::addressOf("dr_" + pack.name + pack.version + "_android.zip");
    order.archivePath = Files::shared()->getWritablePath() + pack.name + "tmp.zip";
    order.folder = Files::shared()->getWritablePath() + folderName;
    // The archive has its files in a folder of the same name. `sharesFolder` keeps its default
    // true, so the other packs survive the installation.
    order.root = folderName;
    order.checksum = pack.checksum;
    order.required = filesOf(pack.name);
    // Copies the pack, because a reference into the queue would depend on the entry staying there.
    m_download = adopt(new ArchiveDownload(order, [this, pack](ArchiveDownload::Event event, int) {
        using Event = ArchiveDownload::Event;
        const bool isVersioned = pack.kind == DynamicResource::Versioned;
        if (event == Event::Downloaded && isVersioned) defaults()->setStringForKey(downloadedKey(pack.name), pack.version);
        if (m_download->isRunning()) return;
        // A failure is not announced. The pack just leaves the queue after the delay.
        if (event != Event::Installed) return after(finishDelay, &DynamicResourceController::finishAndtryNext);
        if (isVersioned) return after(recordDelay, &DynamicResourceController::recordInstalled);
        after(finishDelay, &DynamicResourceController::tellFinished);
    }));
}

// Each step must run only once per call, because the chain ends by removing the front of the
// queue.
void DynamicResourceController::after(float seconds, void (DynamicResourceController::*step)(float)) {
    scheduler()->schedule(this, step, 0, 0, seconds);
}

void DynamicResourceController::recordInstalled(float) {
    const DynamicResource& pack = m_queue.front();
    // Recorded only after the installation, so an interrupted download is never taken for an
    // installed version.
    defaults()->setStringForKey(installedKey(pack.name), pack.version);
    defaults()->setStringForKey(downloadedKey(pack.name), "");
    defaults()->flush();
    after(finishDelay, &DynamicResourceController::tellFinished);
}

void DynamicResourceController::tellFinished(float) {
    // The name must be read before the next call removes the pack from the queue.
    post("msg.dynamic.download.finish", String::create(m_queue.front().name));
    finishAndtryNext();
}

void DynamicResourceController::finishAndtryNext(float) {
    // Must be cleared first, because `popFromQueue` does nothing while a download is set.
    m_download = nullptr;
    m_queue.pop_front();
    popFromQueue();
}

}
