#pragma once

#include "Classes/engine.h"

namespace game {

/// Unread and all mails of each kind, as the client counts them. The badges show `GlobalData::unreadMail`: unread mails by page,
/// as the server last told; whoever reads or deletes one counts it down there too.
class MailCountObj : public Object {
public:
    void clearAll() { *this = MailCountObj(); }

    int announceUnread = 0, systemUnread = 0, updateNoticeUnread = 0, personalUnread = 0;
    int announceCount = 0, systemCount = 0, personalCount = 0;
    int tab3Count = 0, tab3Unread = 0, reportCount = 0, reportUnread = 0, modCount = 0, modUnread = 0;
    /// How many the server holds.
    int totalMails = 0;
};

}
