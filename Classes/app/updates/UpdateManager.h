#pragma once

#include <string>

#include "Classes/app/updates/ArchiveDownload.h"
#include "Classes/app/updates/UpdateManagerDelegateProtocol.h"

namespace game {

/// Downloads new versions of the game's tables and texts, which `LocalController::init` reads.
class UpdateManager {
public:
    UpdateManager();

    /// Sets the object that receives the progress and the result. It may delete this manager when it receives the result.
    void setDelegate(UpdateManagerDelegateProtocol* delegate) { m_delegate = delegate; }
    void setConnectionTimeout(unsigned seconds) { m_connectionTimeout = seconds; }
    unsigned getConnectionTimeout() const { return m_connectionTimeout; }

    void update();
    /// Returns true if the server offers another version than the installed update, or if no intact update is installed. Otherwise, reports
    /// `NoNewVersion` to the delegate. Also deletes downloaded data that belongs to another version of the application.
    bool checkUpdate();
    std::string getVersion() const;
    void deleteVersion();

private:
    /// Reports an error to the delegate later, unless the manager has been deleted by then.
    class Helper;
    void hear(ArchiveDownload::Event event, int percent);
    void report(UMErrorCode code);

    std::string m_folder, m_version, m_packageUrl, m_textFile;
    unsigned m_connectionTimeout = 0;
    UpdateManagerDelegateProtocol* m_delegate = nullptr;
    Ref<Helper> m_helper;
    Ref<ArchiveDownload> m_download;
};

}
