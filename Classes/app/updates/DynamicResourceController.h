#pragma once

#include <deque>
#include <map>
#include <string>

#include "Classes/engine.h"

namespace game {

class ArchiveDownload;

/// A pack of pictures that is not shipped with the application.
struct DynamicResource {
    enum Kind { Versioned = 1, Named = 2 };
    std::string name, installedVersion, version, checksum;
    int size = 0;  // free space that the pack needs
    Kind kind = Versioned;
};

/// Downloads the picture packs that the server announces, one after another, and loads their frames.
class DynamicResourceController : public Object {
public:
    using Text = const std::string&;
    static DynamicResourceController* getInstance();
    static void purgeData();

    void initGoodsInfo(const Dictionary* logIn) { announce("goods", logIn); }
    void initMonsterInfo(const Dictionary* logIn);

    // These functions return whether a pack can be used. If not, they download it, and finally post "msg.dynamic.download.finish" with its
    // name.
    bool checkGoodsResource() { return checkAnnounced("goods"); }
    bool checkMonsterResource() { return checkAnnounced("monster"); }
    bool hasVersionTypeResource(Text name, Text version, int size, Text checksum);
    bool hasNameTypeResource(Text name, int size, Text version);

    bool checkResourceFile(Text name) const;
    void loadNameTypeResource(Text name, bool unload);
    /// Removes a pack whose pictures cannot be read, so that it is downloaded again. Returns false if it had no files.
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
