#pragma once

#include "Classes/engine.h"

namespace game {

/// Approximate counts of the mails of each kind. The badges show `GlobalData::unreadMail` instead, which the server sends.
class MailCountObj : public Object {
public:
    void clearAll() { *this = MailCountObj(); }

    int announceUnread = 0, systemUnread = 0, updateNoticeUnread = 0, personalUnread = 0;
    int announceCount = 0, systemCount = 0, personalCount = 0;
    int tab3Count = 0, tab3Unread = 0, reportCount = 0, reportUnread = 0, modCount = 0, modUnread = 0;
    /// The number of mails on the server.
    int totalMails = 0;
};

}
