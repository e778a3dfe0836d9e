/*
 * Defines one small struct for each request about help, the message board, wars, gifts, the shop,
 * donations, research, territory and invitations. A constructor fixes the command's name and the
 * flags by which `AllianceCommand` treats the reply, and stores the parameters it is given.
 * Commands that override `apply` change the model themselves, and most of these are `Silent`, so
 * their result shows in the model and in notifications. The others leave the answer to the success
 * callback.
 */
#pragma once

#include "Classes/command/alliance/AllianceCommand.h"

// Named commands for what members do together. Create them with `new` and send them with `sendAndRelease`.

namespace game {

// Help with other members' jobs, such as building or research

struct AllianceCallHelpCommand : AllianceCommand {
    // A refusal only shows the error's code. No failure callback runs, so a caller must not wait
    // for one.
    AllianceCallHelpCommand(const std::string& queueId, int qType, const std::string& itemId) : AllianceCommand("al.callhelp", ShowsCode) {
        putParam("queueId", queueId);
        putParam("qType", qType);
        putParam("itemId", itemId);
    }
};

// The callback gets just the value under "helps" and must be ready for it to be missing.
struct AllianceShowHelpCommand : AllianceCommand {
    AllianceShowHelpCommand() : AllianceCommand("al.showhelp", ShowsCode, "helps") {}
};

// With neither `GivesParams` nor a result key, the callback learns only that the server granted
// the request.
struct AllianceRenderHelpCommand : AllianceCommand {
    AllianceRenderHelpCommand() : AllianceCommand("al.renderhelp", ShowsText) {}
};

struct AllianceHelpAllCommand : AllianceCommand {
    AllianceHelpAllCommand() : AllianceCommand("al.helpall", ShowsText) {}
};

// The alliance's message board and log

struct GetAllianceCommentsCommand : AllianceCommand {
    // A refusal counts as granted here, so the success callback runs in either case. After a
    // refusal the value under "list" can be missing.
    GetAllianceCommentsCommand(const std::string& allianceId, int page, const std::string& lang)
        : AllianceCommand("al.commentview", IgnoresErrors, "list") {
        putParam("allianceId", allianceId);
        putParam("page", page);
        putParam("lang", lang);
    }
};

// A refusal has two effects: its text is shown, and the failure callback runs without data.
struct AllianceSendCommentCommand : AllianceCommand {
    AllianceSendCommentCommand() : AllianceCommand("al.comment", ShowsText | Fails | GivesParams) {}
};

// A refusal shows the player nothing. Only the failure callback reports it, so a caller without
// one does not notice it.
struct AllianceCommentCheck : AllianceCommand {
    AllianceCommentCheck() : AllianceCommand("al.comment.check", Fails | GivesParams) {}
};

struct AllianceCommentShieldAdd : AllianceCommand {
    AllianceCommentShieldAdd() : AllianceCommand("al.comment.shield.add", Fails | GivesParams) {}
};

// Unlike adding and removing, reading the list passes even a refusal's data to the success
// callback, which must not rely on finding a list in it.
struct AllianceCommentShieldList : AllianceCommand {
    AllianceCommentShieldList() : AllianceCommand("al.comment.shield.list", IgnoresErrors | GivesParams) {}
};

struct AllianceCommentShieldRemove : AllianceCommand {
    AllianceCommentShieldRemove() : AllianceCommand("al.comment.shield.remove", Fails | GivesParams) {}
};

struct AllianceEventCommand : AllianceCommand {
    AllianceEventCommand() : AllianceCommand("al.event", ShowsCode | Fails | GivesParams) {}
};

// The alliance's wars and reinforcements

struct GetAllianceWarListCommand : AllianceCommand {
    // The failure callback also gets the refusal's data, unlike that of `AllianceEventCommand`,
    // which runs without data.
    GetAllianceWarListCommand() : AllianceCommand("alliance.team.ls", ShowsCode | FailsWithParams | GivesParams) {}
};

struct JoinAllianceTeamCommand : AllianceCommand {
    JoinAllianceTeamCommand() : AllianceCommand("alliance.team.join", ShowsCode) {}
};

struct CancelAllianceTeamCommand : AllianceCommand {
    CancelAllianceTeamCommand() : AllianceCommand("alliance.team.cancel", ShowsCode) {}
};

struct AllianceFightBulletinCommand : AllianceCommand {
    // Both bounds are sent as given; their order is not checked here.
    AllianceFightBulletinCommand(int start, int end) : AllianceCommand("al.fight.bulletin", ShowsCode | Fails | GivesParams) {
        putParam("start", start);
        putParam("end", end);
    }
};

struct AllianceRallyListCommand : AllianceCommand {
    AllianceRallyListCommand() : AllianceCommand("al.ref.list", ShowsCode | GivesParams) {}
};

struct AllianceReinforceSoldier : AllianceCommand {
    AllianceReinforceSoldier() : AllianceCommand("al.ref.cnt", ShowsCode | GivesParams) {}
};

struct YuanYunReturnCommand : AllianceCommand {
    YuanYunReturnCommand() : AllianceCommand("al.ref.return", ShowsCode) {}
};

// Gifts to the alliance's members

struct AllianceShowGiftCommand : AllianceCommand {
    // Without flags, a refusal shows nothing and runs no callback. If the request is granted, the
    // callback runs without data, after `apply` has filled the gift list from which the caller can
    // read.
    AllianceShowGiftCommand() : AllianceCommand("al.showgift", 0) {}
    void apply(Dictionary* params) override;
};

struct OpenAllianceGiftCommand : AllianceCommand {
    // `apply` reads "giftId" back from the request to find the gift, so the key must be the same
    // in both places.
    explicit OpenAllianceGiftCommand(const std::string& giftId) : AllianceCommand("al.opengift", 0) { putParam("giftId", giftId); }
    void apply(Dictionary* params) override;
};

struct ClearAllianceGiftCommand : AllianceCommand {
    // `Silent` suppresses the success callback, so listeners learn of the removal from the
    // notification that `apply` posts.
    explicit ClearAllianceGiftCommand(const std::string& giftId) : AllianceCommand("al.cleargift", Silent) { putParam("giftId", giftId); }
    void apply(Dictionary* params) override;
};

// The alliance's shop

struct AllianceShopShowCommand : AllianceCommand {
    // The stock and points go into the model. Callers must listen for the notification
    // "al.shop.show", because no success callback runs.
    AllianceShopShowCommand() : AllianceCommand("al.shop.show", ShowsCode | Silent) {}
    void apply(Dictionary* params) override;
};

struct AllianceShopLeaderBuyCommand : AllianceCommand {
    // The id serves twice: the server gets it, and `apply` reads it back to name the bought item
    // in the hint.
    explicit AllianceShopLeaderBuyCommand(const std::string& goodsId) : AllianceCommand("al.shop.buy.al", ShowsText | Silent) {
        putParam("goodsId", goodsId);
    }
    void apply(Dictionary* params) override;
};

struct AllianceShopUserBuyCommand : AllianceCommand {
    explicit AllianceShopUserBuyCommand(const std::string& goodsId) : AllianceCommand("al.shop.buy.usr", ShowsText | Silent) {
        putParam("goodsId", goodsId);
    }
    void apply(Dictionary* params) override;
};

// Rankings of members by their donations

struct AllianceDonateAllCommand : AllianceCommand {
    // The three ranking commands differ only in their name and in the list that `apply` fills, so
    // loading one ranking does not overwrite another.
    AllianceDonateAllCommand() : AllianceCommand("al.donate.rank.all", ShowsCode | Silent) {}
    void apply(Dictionary* params) override;
};

struct AllianceDonateTodayCommand : AllianceCommand {
    AllianceDonateTodayCommand() : AllianceCommand("al.donate.rank.today", ShowsCode | Silent) {}
    void apply(Dictionary* params) override;
};

struct AllianceDonateWeekCommand : AllianceCommand {
    AllianceDonateWeekCommand() : AllianceCommand("al.donate.rank.week", ShowsCode | Silent) {}
    void apply(Dictionary* params) override;
};

// The alliance's research. If the server refuses a donation, its error text is shown. The research controller handles all answers to the
// other commands, including refusals.

struct AllScienceResearchCommand : AllianceCommand {
    // Without `IgnoresErrors` a refusal would not reach `apply`, and the research controller would
    // not hear of it.
    explicit AllScienceResearchCommand(int scienceId) : AllianceCommand("al.science.research", IgnoresErrors | Silent) {
        putParam("scienceId", scienceId);
    }
    void apply(Dictionary* params) override;
};

struct AllScienceDonateCommand : AllianceCommand {
    // `IgnoresErrors` is left out on purpose of the flags' effect: `endDonate` runs only for
    // granted donations, while a refusal ends with its text.
    AllScienceDonateCommand(int scienceId, int option) : AllianceCommand("al.science.donate", ShowsText | Silent) {
        putParam("scienceId", scienceId);
        putParam("option", option);
    }
    void apply(Dictionary* params) override;
};

struct AllScienceDonateRefreshCommand : AllianceCommand {
    explicit AllScienceDonateRefreshCommand(int scienceId) : AllianceCommand("al.science.fresh", IgnoresErrors | Silent) {
        putParam("scienceId", scienceId);
    }
    void apply(Dictionary* params) override;
};

struct AllScienceDonateCDCommand : AllianceCommand {
    // Needs no parameters, because the request does not name a science.
    AllScienceDonateCDCommand() : AllianceCommand("al.science.donate.cd", IgnoresErrors | Silent) {}
    void apply(Dictionary* params) override;
};

// The alliance's territory

struct AllianceTerritoryShowCommand : AllianceCommand {
    // Both callbacks get the full data here, so a caller can tell from the refusal's content what
    // went wrong.
    AllianceTerritoryShowCommand() : AllianceCommand("territory.check", ShowsCode | FailsWithParams | GivesParams) {}
};

struct AllianceTerritoryDetailCommand : AllianceCommand {
    AllianceTerritoryDetailCommand() : AllianceCommand("territory.detail", ShowsCode | FailsWithParams | GivesParams) {}
};

struct AllianceSetTerritoryNameCommand : AllianceCommand {
    // `PassesErrors` sends a refusal to the success callback too, marked as `NetResult::Refused`.
    // The callback must check this mark before it treats the new name as set.
    AllianceSetTerritoryNameCommand() : AllianceCommand("al.territoryname.set", PassesErrors | GivesParams) {}
};

struct GetAllianceMemberPointCommand : AllianceCommand {
    // A granted answer changes nothing here, since there is no `apply` and no callback. Only a
    // refusal is visible, as text.
    GetAllianceMemberPointCommand() : AllianceCommand("world.al.leader.pt", ShowsText | Silent) {}
};

// Invitations to move the city

struct InviteTeleportCommand : AllianceCommand {
    // Without `TakesNameless`, `handleRecieve` would turn down a reply that has no "cmd", and
    // neither the callbacks nor the error text would follow. A reply that bears another command's
    // name is still turned down.
    InviteTeleportCommand() : AllianceCommand("al.invite.move", ShowsText | FailsWithParams | GivesParams | TakesNameless) {}
    void apply(Dictionary* params) override;
};

struct RefuseTeleportCommand : AllianceCommand {
    // Takes nameless replies for the same reason as `InviteTeleportCommand`, but has no `apply`,
    // so the callbacks do the rest.
    explicit RefuseTeleportCommand(const std::string& mailId)
        : AllianceCommand("al.invite.move.refuse", ShowsText | FailsWithParams | GivesParams | TakesNameless) {
        putParam("mailId", mailId);
    }
};

}
