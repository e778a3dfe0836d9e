/*
 * Offers sample archives to clients and reads them on request. The offer stands while s_host is
 * not empty, and a mutex guards that string across threads. announceData and packs tell clients
 * the versions, the address and the checksums, and read turns a requested web path into a file of
 * the package folder.
 */
#include "server/Downloads.h"

#include <mutex>

#include "Classes/Ext/MD5.h"
#include "Classes/Ext/Shorthand.h"
#include "DseVersion.pb.h"
#include "engine/device/Files.h"

namespace server::downloads {

namespace {
const std::string version = "1.0.2", webFolder = "/zeb/lua/", packageFolder = "downloads/";

std::mutex s_mutex;
std::string s_host;

std::string checksumOf(const std::string& name) { return game::MD5(engine::Files::shared()->getString(packageFolder + name)).toString(); }
}

void offerAt(const std::string& host) {
    const std::lock_guard lock(s_mutex);
    s_host = host;
}

bool areOffered() {
    const std::lock_guard lock(s_mutex);
    return !s_host.empty();
}

void announceData(DseVersion& reply) {
    const std::lock_guard lock(s_mutex);
    if (s_host.empty()) return;
    reply.set_xmlversioncode(version);
    reply.set_zipurl(s_host + webFolder);
}

engine::Dictionary* packs() {
    // The checksums are calculated from the archives on each call, so only the version is kept in
    // code.
    return game::rowOf({{"luaVersion", version},
                        {"luaCode", checksumOf("lua_" + version + ".zip")},
                        {"goodsVersion", version},
                        {"goodsMd5Android", checksumOf("dr_goods" + version + "_android.zip")},
                        {"goodsMd5Ios", ""},
                        {"monsterVersion", version},
                        {"monsterMd5Android", checksumOf("dr_monster" + version + "_android.zip")},
                        {"monsterMd5Ios", ""}});
}

bool read(const std::string& path, std::string& archive) {
    if (path.rfind(webFolder, 0) != 0) return false;
    const std::string name = path.substr(webFolder.size());
    // Only plain file names pass: "/zeb/lua/a.zip" reads "downloads/a.zip", while a further slash
    // is refused.
    return name.find('/') == std::string::npos && engine::Files::shared()->read(packageFolder + name, archive);
}

}
