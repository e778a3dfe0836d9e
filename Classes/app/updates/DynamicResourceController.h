#pragma once

#include <deque>
#include <map>
#include <string>

#include "Classes/engine.h"

namespace game {

class ArchiveDownload;

/// A pack of images that is not part of the installed application, so the game downloads it.
struct DynamicResource {
    enum Kind { Versioned = 1, Named = 2 };
    std::string name, installedVersion, version, checksum;
    int size = 0;  // free space that the installation needs, in the unit of `CCDevice::hasEnoughSpace`
    Kind kind = Versioned;
};

/// Downloads packs of images, one after another, and loads their images. `announceDownloads` sets which packs a server offers.
class DynamicResourceController : public Object {
public:
    using Text = const std::string&;
    static DynamicResourceController* getInstance();
    static void purgeData();

    void initGoodsInfo(const Dictionary* logIn) { announce("goods", logIn); }
    void initMonsterInfo(const Dictionary* logIn);

    // These functions return true if a pack is installed and up to date. If not, they start its download, if possible. When the pack has
    // been installed, the notification "msg.dynamic.download.finish" is posted with its name.
    bool checkGoodsResource() { return checkAnnounced("goods"); }
    bool checkMonsterResource() { return checkAnnounced("monster"); }
    bool hasVersionTypeResource(Text name, Text version, int size, Text checksum);
    bool hasNameTypeResource(Text name, int size, Text version);

    bool checkResourceFile(Text name) const;
    void loadNameTypeResource(Text name, bool unload);
    /// Deletes a pack whose images cannot be read, so that it is downloaded again. Returns false if the pack had no files.
    bool dropDamaged(Text name);

private:
    DynamicResourceController();
    void announce(Text name, const Dictionary* logIn);
    bool checkAnnounced(Text name);
    void enqueue(const DynamicResource& pack);
    void popFromQueue();
    void startDownload(const DynamicResource& pack);
    void after(float seconds, void (DynamicResourceController::*step)(float));
    void recordInstalled(float);
    void tellFinished(float);
    void finishAndtryNext(float = 0);

    std::map<std::string, DynamicResource> m_announced;
    std::deque<DynamicResource> m_queue;  // packs to download; the first one is being downloaded
    Ref<ArchiveDownload> m_download;
    std::map<std::string, int> m_failures;
};

}
