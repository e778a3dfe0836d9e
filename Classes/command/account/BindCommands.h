#pragma once

#include <string>

#include "Classes/command/account/AccountCommand.h"
#include "Classes/model/account/ServerChoice.h"

namespace game {

/// Binds the game to an account of a social network or to an e-mail address, or switches to the game that is already bound to it. The game
/// only uses this command to bind a Facebook account.
class UserBindCommand : public CommandBase {
public:
    enum Option { Bind = 1, Switch = 2 };
    using Text = const std::string&;
    UserBindCommand(Text googlePlay, Text facebook, Text deviceId, Text mail, Text pass, int optType, Text = "",
                    Text googleAccountName = "", Text facebookAccountName = "", Text = "");
    void changeAccountCancelCallback();

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
    void offerSwitch(Dictionary* params);
    void ask(const std::string& question, void (UserBindCommand::*yes)());
    void askAgainSoon();
    void switchAccount();
    void keepBinding();

    std::string m_googlePlay, m_facebook, m_mail, m_otherUuid;
    int m_option;
    ServerChoice m_other;
};

/// Unbinds the game from an account, an e-mail address or this device. Unused in the game.
class UserBindCancelCommand : public AccountCommand {
public:
    enum Type { Device, Facebook, GooglePlay, Mail, GameCenter };
    explicit UserBindCancelCommand(int type) : AccountCommand("bind.cancel"), m_type(type) { putParam("type", type); }

private:
    void handleAnswer(Dictionary* params) override;

    int m_type;
};

}
