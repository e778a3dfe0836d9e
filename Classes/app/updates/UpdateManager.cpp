/*
 * Brings the tables and texts in the data folder to the version that the server names. `update`
 * first runs `checkUpdate`, which also fills in the version, the address and the file name that
 * the order for `ArchiveDownload` then uses. The download's events come back through `hear`, which
 * records the progress in the stored keys. Progress and success go straight to the delegate, while
 * errors wait in the helper's queue.
 */
#include "Classes/app/updates/UpdateManager.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/storedText.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/safeAddress.h"
#include "engine/device/Files.h"

namespace game {

namespace {
// The downloaded version is set only from the end of a download until its archive is installed or
// fails to unpack.
constexpr const char* installedKey = "current-version-code";
constexpr const char* downloadedKey = "downloaded-version-code";
constexpr const char* applicationKey = "current-app-version-code";

void store(std::initializer_list<std::pair<const char*, std::string>> entries) {
    for (const auto& [key, value] : entries) defaults()->setStringForKey(key, value);
    defaults()->flush();
}
}

class UpdateManager::Helper : public Object {
public:
    explicit Helper(UpdateManager& manager) : m_manager(manager) { scheduler()->scheduleUpdate(this); }
    void add(UMErrorCode code) { m_errors.push_back(code); }

    // Reports at most one error per call. The code is copied and removed first, because the
    // delegate may delete the manager, and this object's queue with it, during `onError`.
    void update(float) override {
        if (m_errors.empty()) return;
        const UMErrorCode code = m_errors.front();
        m_errors.pop_front();
        if (m_manager.m_delegate) m_manager.m_delegate->onError(code);
    }

private:
    UpdateManager& m_manager;
    std::deque<UMErrorCode> m_errors;
};

UpdateManager::UpdateManager() : m_folder(Files::shared()->getWritablePath() + "data"), m_helper(adopt(new Helper(*this))) {}

std::string UpdateManager::getVersion() const { return storedText(installedKey); }

// Leaves the files in place. The next `checkUpdate` still returns true if the server names a
// version, since that differs from the empty one.
void UpdateManager::deleteVersion() { store({{installedKey, ""}}); }

bool UpdateManager::checkUpdate() {
    const std::string language = LocalController::shared()->getLanguageFileName();
    m_textFile = "text_" + language + ".ini";
    // Data of another application version is deleted, but the installed version stays stored. The
    // check below still asks for an update, because the text file can no longer be read.
    if (storedText(applicationKey) != data()->clientVersion) {
        Files::shared()->removeDirectory(m_folder);
        store({{applicationKey, data()->clientVersion}});
    }
    // Without a version from the server, the installed one is compared with itself, so only an
    // unreadable text file can make this function return true.
    m_version = data()->xmlVersionCode.empty() ? getVersion() : data()->xmlVersionCode;
    m_packageUrl = data()->updateZipUrl + "config_" + data()->xmlVersionCode + "_" + language + ".zip";
    if (m_version != getVersion() || !adopt(new CCINIParser)->initWithFile(m_folder + "/" + m_textFile)) return true;
    report(UMErrorCode::NoNewVersion);
    return false;
}

void UpdateManager::update() {
    if (m_download && m_download->isRunning()) return report(UMErrorCode::AlreadyRunning);
    if (!checkUpdate()) return;
    // Reject addresses with characters that can end the path: some web servers ignore what follows a ";" or an encoded sign. Such an
    // address could lead to any file on the server, even to one that a player has uploaded.
    const bool mayEndEarly = m_packageUrl.find_first_of("?#;%") != std::string::npos;
    if (mayEndEarly || !isBelow(m_packageUrl, ArchiveDownload::host())) {
        if (!data()->updateZipUrl.empty())
            log::warning("Update refused, because its address is not on the configured server: %s", m_packageUrl.c_str());
        return report(UMErrorCode::Network);
    }
    ArchiveDownload::Order order;
    order.address = m_packageUrl;
    order.archivePath = m_folder + "/tmp_update.zip";
    order.folder = m_folder;
    order.hasChecksum = false;
    order.sharesFolder = false;
    // If the game stopped between download and installation, the archive of this same version can
    // be used again.
    order.reusesArchive = storedText(downloadedKey) == m_version;
    order.required = {m_textFile};
    m_download = adopt(new ArchiveDownload(order, [this](ArchiveDownload::Event event, int percent) { hear(event, percent); }));
}

void UpdateManager::hear(ArchiveDownload::Event event, int percent) {
    using Event = ArchiveDownload::Event;
    switch (event) {
        case Event::Progress:
            if (m_delegate) m_delegate->onProgress(percent);
            return;
        case Event::Downloaded: return store({{downloadedKey, m_version}});
        case Event::Installed:
            // Stored before the delegate is called, because the manager may no longer exist after
            // `onSuccess`.
            store({{installedKey, m_version}, {downloadedKey, ""}});
            if (m_delegate) m_delegate->onSuccess();
            return;
        case Event::CannotWrite: return report(UMErrorCode::CreateFile);
        case Event::DownloadFailed: return report(UMErrorCode::Network);
        // Forgetting the downloaded version makes the next attempt fetch the archive again instead
        // of reusing one that cannot be unpacked.
        case Event::UnpackFailed: store({{downloadedKey, ""}}); return report(UMErrorCode::Uncompress);
    }
}

void UpdateManager::report(UMErrorCode code) { m_helper->add(code); }

}
