#pragma once

#include "Classes/engine.h"

namespace game {

/// The client's counters for each kind of mail: unread ones and all. The badges do not use these but `GlobalData::unreadMail`, the unread
/// mails per page as last sent by the server; code that marks a mail as read or deletes it has to lower that number, too.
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
