#pragma once

// Named commands for mails. For most of them, there is an equivalent wire request, which the game uses instead.

#include <string>

#include "Classes/engine.h"
#include "Classes/net/ErrorDialogCommand.h"

namespace game {

/// Base class of most mail commands.
class MailCommand : public ErrorDialogCommand {
public:
    using ErrorDialogCommand::ErrorDialogCommand;

protected:
    void putText(const std::string& key, const std::string& value) {
        if (!value.empty()) putParam(key, value);
    }
};

/// Fetches a battle for its replay. Unused in the game.
class MailFightReportCommand : public MailCommand {
public:
    explicit MailFightReportCommand(const std::string& reportUid) : MailCommand("fight.report") { putParam("reportUid", reportUid); }

private:
    void handleAnswer(Dictionary* params) override;
};

/// Sends an item with a letter.
class MailGiftSendCommand : public MailCommand {
public:
    /// Tells the player that the letter was not sent, if no reply has arrived.
    ~MailGiftSendCommand() override;
    bool handleRecieve(Dictionary* reply) override;
    MailGiftSendCommand(const std::string& name, int consumedItemId, int giftItemId, const std::string& contents, const std::string& uids,
                        int giftCount);

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
    void fileLetter(Dictionary* params) const;

    std::string m_name, m_contents, m_uids;
    int m_consumedItemId, m_giftItemId, m_giftCount;
    bool m_isAnswered = false;
};

/// Requests translations for messages of the given mails. Both lists are joined by ",".
class MailDialogTranslateCommand : public CommandBase {
public:
    MailDialogTranslateCommand(const std::string& messageUids, const std::string& mailUids)
        : CommandBase("mail.translate"), m_mailUids(mailUids) {
        putParam("uids", messageUids);
    }

private:
    void handleAnswer(Dictionary* params) override;
    std::string m_mailUids;
};

/// Fetches older messages of a conversation.
class MailDialogReadBatchCommand : public MailCommand {
public:
    MailDialogReadBatchCommand(const std::string& fromUser, const std::string& mailUid, int count, int offset);
    bool handleRecieve(Dictionary* reply) override { return MailCommand::handleRecieve(reply) && !m_wasEmpty; }

private:
    void handleAnswer(Dictionary* params) override;
    std::string m_mailUid;
    bool m_wasEmpty = false;
};

/// Collects the rewards of the chosen mails and tabs. Unused in the game.
class MailBatchRewardCommand : public MailCommand {
public:
    MailBatchRewardCommand(const std::string& uids, const std::string& types) : MailCommand("mail.reward.batch") {
        putText("uids", uids);
        putText("types", types);
    }

private:
    void handleAnswer(Dictionary* params) override;
};

/// Collects one mail's reward. The game sends `request::takeMailReward` instead.
class MailGetRewardCommand : public MailCommand {
public:
    explicit MailGetRewardCommand(const std::string& mailUid) : MailCommand("mail.reward"), m_mailUid(mailUid) {}

private:
    void handleAnswer(Dictionary* params) override;
    std::string m_mailUid;
};

/// Deletes the chosen mails. The game sends `request::deleteMails` instead.
class MailBatchDelCommand : public MailCommand {
public:
    MailBatchDelCommand() : MailCommand("mail.delete.batch") {}

private:
    void handleAnswer(Dictionary* params) override;
};

/// Fetches the contents of mails. The game sends `request::readMails` instead.
class MailReadCommand : public MailCommand {
public:
    MailReadCommand() : MailCommand("mail.read") {}
    /// Makes the command pass the reply only to the callback, without storing the mails' contents in the mailbox.
    void setFromChat() { m_isFromChat = true; }

private:
    void handleAnswer(Dictionary* params) override;
    bool m_isFromChat = false;
};

/// Fetches more mails, or more entries of a grouped report. The game sends `request::mails` instead.
class MailReadBatchCommand : public MailCommand {
public:
    enum List { Gatherings = 5, MonsterFights = 7, Deliveries = 8 };
    explicit MailReadBatchCommand(int list) : MailCommand("mread.batch"), m_list(list) {}

private:
    void handleAnswer(Dictionary* params) override;
    int m_list;
};

/// Sends a letter. The game sends `request::sendMail` instead.
class MailSendCommand : public MailCommand {
public:
    struct Letter {
        std::string senderName, title, contents, targetMailUid, occasion;
        bool showHints = true;
        int type = 0;
    };
    explicit MailSendCommand(Letter letter) : MailCommand("mail.send"), m_letter(std::move(letter)) {}

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
    void tellSent() const;
    Letter m_letter;
};

// Commands whose replies do not change the mailbox

struct MailSaveCommand : MailCommand {
    MailSaveCommand() : MailCommand("mail.save") {}
};
struct MailBlockCommand : MailCommand {
    MailBlockCommand() : MailCommand("mail.save") {}
};
struct MailCancelSaveCommand : MailCommand {
    MailCancelSaveCommand() : MailCommand("mail.cancel.save") {}
};
struct MailDeleteAllCommand : CommandBase {
    MailDeleteAllCommand() : CommandBase("mail.delete.all") {}
};
struct MailDeleteCommand : CommandBase {
    MailDeleteCommand() : CommandBase("mail.delete") {}
};
struct MailReadStatusCommand : CommandBase {
    MailReadStatusCommand() : CommandBase("mail.read.status") {}
};
struct MailDialogReadCommand : CommandBase {
    MailDialogReadCommand() : CommandBase("chatMail.read") {}
};
struct MailDialogSaveCommand : CommandBase {
    MailDialogSaveCommand() : CommandBase("chatMail.save") {}
};
struct MailDialogDeleteCommand : CommandBase {
    MailDialogDeleteCommand() : CommandBase("chatMail.save") {}
};

/// Returns false if `page` is null or empty. Its calls to the shell's chat screen have no effect.
bool checkOlderMessages(const Array* page);

}
