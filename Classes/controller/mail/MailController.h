#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/mail/MailInfo.h"

namespace game {

/// The player's mails, as far as the server has told of them.
class MailController : public Object {
public:
    static MailController* getInstance();
    static void purgeData();

    std::map<std::string, Ref<MailInfo>> mails;  // by id
    /// Null when it is not here.
    MailInfo* find(const std::string& uid) const;
    /// With this player, or of the player's alliance; null when there is none yet.
    MailInfo* findConversation(const std::string& partnerUid, bool ofAlliance) const;
    /// Unread ones first, of each the newest first.
    std::vector<MailInfo*> getMailListByPageType(MailInfo::Group group) const;

    /// The lists show boxes to choose the mails that are to go.
    bool isDeleting = false;
    /// Those chosen.
    std::vector<std::string> opMailUids;
    void clearOpMails() { opMailUids.clear(); }
    /// The server has deleted the chosen mails. Saved ones stay, and those with a reward that still waits.
    void endRemoveAllOpMails();

    // The server's news, decoded
    /// A mail's line in the inbox or, with contents, all of it.
    MailInfo* addMail(const Dictionary* mail, bool withContent);
    /// One more line; makes the conversation of `mail` when it is the first.
    void addOneDialogToMailEnd(const Dictionary* mail, const std::string& partnerUid, Dictionary* line);
    /// Older lines of a conversation or older entries of a report.
    static void addOlder(MailInfo& mail, const Dictionary* page);
    /// Has come just now. Reports of one kind share a mail.
    void receive(const Dictionary* mail);

private:
    MailInfo* findReport(int type) const;
};

}
