#pragma once

#include <string>

#include "Classes/command/account/AccountCommand.h"
#include "Classes/net/ErrorDialogCommand.h"

namespace game {

/// Requests the player's power, divided into its parts.
class GetPowerInfoCommand : public CommandBase {
public:
    GetPowerInfoCommand() : CommandBase("get.power.info") {}

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary*) override {}
};

/// Requests a player's profile. The game sends `request::profile` instead.
class GetUserInfoCommand : public ErrorDialogCommand {
public:
    explicit GetUserInfoCommand(const std::string& uid) : ErrorDialogCommand("get.user.info") { putParam("uid", uid); }
};

/// Requests everything that a new level of the lord may have changed, such as troops, queues, resources and quests.
class UserLevelCommand : public AccountCommand {
public:
    UserLevelCommand() : AccountCommand("user.lv") {}

private:
    void handleAnswer(Dictionary* params) override;
};

/// Asks the server whether a name for the lord is free. The game sends `request::checkName` instead.
class CheckNickNameCommand : public AccountCommand {
public:
    explicit CheckNickNameCommand(const std::string& name) : AccountCommand("user.check.nickName") { putParam("nickName", name); }
};

/// Renames the lord. The game sends `request::rename` instead.
class ChangeNickNameCommand : public AccountCommand {
public:
    explicit ChangeNickNameCommand(const std::string& name) : AccountCommand("user.modify.nickName") { putParam("nickName", name); }

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
};

/// Buys a portrait. The game sends `request::changePortraitForGold` instead.
class BuyPicCommand : public AccountCommand {
public:
    explicit BuyPicCommand(const std::string& pic) : AccountCommand("pic.buy") { putParam("pic", pic); }
};

/// Selects a built-in portrait, also in place of an uploaded picture. The game sends `request::changeToOwnedPortrait` instead.
class ChangePicCommand : public AccountCommand {
public:
    explicit ChangePicCommand(const std::string& pic) : AccountCommand("pic.change") { putParam("pic", pic); }

private:
    void handleAnswer(Dictionary* params) override;
};

/// Tells the game server that the player has uploaded a picture.
class UpdatePicCommand : public AccountCommand {
public:
    UpdatePicCommand() : AccountCommand("user.update.picVer") {}

private:
    void handleAnswer(Dictionary* params) override;
};

/// Sets the text with which the player signs. Unused in the game.
class ChangeSignSetCommand : public AccountCommand {
public:
    explicit ChangeSignSetCommand(const std::string& sign) : AccountCommand("sign.set") { putParam("sign", sign); }
};

/// Redeems a gift code. The answer's "result" says whether this has succeeded or, if not, why.
class CDkeyRewardCommand : public AccountCommand {
public:
    explicit CDkeyRewardCommand(const std::string& code) : AccountCommand("activation.code") { putParam("code", code); }

private:
    void handleError(Dictionary* params) override;
};

}
