/*
 * Builds server records from rows of the web service, with -1 for numbers that the row lacks.
 */
#include "Classes/model/account/ServerInfo.h"

namespace game {

namespace {
// Tells an absent or empty value from a real 0. A row without "port" therefore gives -1, not the
// 8088 of a `ServerInfo` that is built without a row.
int numberOrNone(const Dictionary* row, const char* key) { return row->stringForKey(key).empty() ? -1 : row->intForKey(key); }
}

ServerInfo::ServerInfo(const Dictionary* row)
    : id(numberOrNone(row, "id")),
      port(numberOrNone(row, "port")),
      level(numberOrNone(row, "level")),
      name(row->stringForKey("name")),
      zone(row->stringForKey("zone")),
      ip(row->stringForKey("ip")),
      platformId(row->stringForKey("platformId")),
      nickName(row->stringForKey("nickName")),
      gameUid(row->stringForKey("gameUid")),
      bRecommend(row->boolForKey("bRecommend")),
      bNew(row->boolForKey("bNew")) {}

ServerGroup::ServerGroup(const Dictionary* row)
    : name(row->stringForKey("name")), zone(row->stringForKey("zone")), ip(row->stringForKey("ip")), port(numberOrNone(row, "port")) {}

}
