#pragma once

#include <string>

#include "Classes/app/updates/ArchiveDownload.h"
#include "Classes/app/updates/UpdateManagerDelegateProtocol.h"

namespace game {

/// Downloads the tables and texts that the server announces into the writable folder, where the game finds them at its next start.
class UpdateManager {
public:
    UpdateManager();

    /// The delegate may delete the manager when it receives the result.
    void setDelegate(UpdateManagerDelegateProtocol* delegate) { m_delegate = delegate; }
    void setConnectionTimeout(unsigned seconds) { m_connectionTimeout = seconds; }
    unsigned getConnectionTimeout() const { return m_connectionTimeout; }

    void update();
    /// Whether there is something to download. Deletes data that belongs to another version of the application.
    bool checkUpdate();
    std::string getVersion() const;
    void deleteVersion();

private:
    /// Reports an error to the delegate in a later frame, if the manager still exists.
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
