/*
 * Defines the requests for applying, inviting, ranking, founding, leaving and searching, one
 * struct each. The constructor chooses the command's name, its parameters and the flags that tell
 * `AllianceCommand` what to do with the reply. Where `apply` is overridden, the answer also
 * changes the model, before any success callback. Several structs share one server command and
 * differ only in how the client uses the answer, so the flags matter as much as the name.
 */
#pragma once

#include "Classes/command/alliance/AllianceCommand.h"

// Named commands for joining, leading and leaving an alliance. Create them with `new` and send them with
// `sendAndRelease`.

namespace game {

// Joining an alliance

struct ApplyAllianceCommand : AllianceCommand {
    // `apply` reads "allianceId" back from the request to find the alliance in the list, so the
    // key must not change in one place only.
    explicit ApplyAllianceCommand(const std::string& allianceId) : AllianceCommand("al.apply", ShowsText) {
        putParam("allianceId", allianceId);
    }
    void apply(Dictionary* params) override;
    void showRefusal(const std::string& code) const override;
};

struct JoinAllianceCommand : AllianceCommand {
    // Has no `apply`: the model stays as it is, and the success callback, which gets no data, must
    // see to the rest.
    explicit JoinAllianceCommand(const std::string& allianceId) : AllianceCommand("al.join", ShowsCode) {
        putParam("allianceId", allianceId);
    }
    void showRefusal(const std::string& code) const override;
};

struct CancelAllianceApplyCommand : AllianceCommand {
    explicit CancelAllianceApplyCommand(const std::string& allianceId) : AllianceCommand("al.cancelapply", ShowsText) {
        putParam("allianceId", allianceId);
    }
};

struct ChatIsInAllanceCommand : AllianceCommand {
    // Because refusals count as granted, `apply` also runs for them and then stores an empty
    // alliance id if the refusal has none.
    explicit ChatIsInAllanceCommand(const std::string& uid) : AllianceCommand("al.check", IgnoresErrors) { putParam("uid", uid); }
    void apply(Dictionary* params) override;
};

// Invitations to an alliance

struct InvitesAllianceCommand : AllianceCommand {
    // The success callback gets the whole answer, because there is no `apply` to store anything
    // from it.
    explicit InvitesAllianceCommand(const std::string& playerId) : AllianceCommand("al.invite", ShowsText | GivesParams) {
        putParam("playerId", playerId);
    }
};

struct CancelInviteAllianceCommand : AllianceCommand {
    // On success only the notification posted by `apply` tells of the change. A refusal leaves the
    // invitation listed and shows nothing.
    explicit CancelInviteAllianceCommand(const std::string& playerId) : AllianceCommand("al.cancelinvite", Silent) {
        putParam("playerId", playerId);
    }
    void apply(Dictionary* params) override;
};

struct UserInviteListCommand : AllianceCommand {
    // Each page replaces the one loaded before, since `apply` clears the list first. The callback
    // gets no data and must read the model.
    explicit UserInviteListCommand(int page) : AllianceCommand("al.userinvitelist", 0) { putParam("page", page); }
    void apply(Dictionary* params) override;
};

struct AllianceAcceptInviteCommand : AllianceCommand {
    // `apply` enters the alliance before the success callback runs, so the callback can already
    // use its data.
    explicit AllianceAcceptInviteCommand(const std::string& mailId) : AllianceCommand("al.acceptinvite", 0) { putParam("mailId", mailId); }
    void apply(Dictionary* params) override;
};

struct RefuseInviteCommand : AllianceCommand {
    // The client does not follow up on this request: neither a granted answer nor a refusal shows
    // anything, runs a callback or changes the model.
    explicit RefuseInviteCommand(const std::string& mailId) : AllianceCommand("al.refuseinvite", Silent) { putParam("mailId", mailId); }
};

// Players who apply to the alliance. An application can come by mail: the commands then contain the `mailId`, and a refusal by the server
// shows no error text.

struct AllianceApplylistCommand : AllianceCommand {
    // A refusal shows its text and runs the failure callback, so a view that waits for the page
    // learns that it will not come.
    explicit AllianceApplylistCommand(int page) : AllianceCommand("al.applylist", ShowsText | Fails) { putParam("page", page); }
    void apply(Dictionary* params) override;
};

struct AcceptAllianceApplyCommand : AllianceCommand {
    // Pass an empty `mailId` if the application did not come by mail; the parameter is then left
    // out of the request.
    AcceptAllianceApplyCommand(const std::string& playerId, const std::string& mailId)
        : AllianceCommand("al.acceptapply", mailId.empty() ? ShowsText : 0) {
        putParam("playerId", playerId);
        if (!mailId.empty()) putParam("mailId", mailId);
    }
};

struct RefuseAllianceApplyCommand : AllianceCommand {
    // The parentheses around the choice are needed. The operator `|` binds more tightly than `?:`,
    // so without them `Silent` would become part of the condition and be missing from the flags.
    RefuseAllianceApplyCommand(const std::string& playerId, const std::string& mailId)
        : AllianceCommand("al.refuseapply", Silent | (mailId.empty() ? ShowsText : 0)) {
        putParam("playerId", playerId);
        if (!mailId.empty()) putParam("mailId", mailId);
    }
    void apply(Dictionary* params) override;
};

// Members and ranks

struct GetAllianceMembersCommand : AllianceCommand {
    // The first of three uses of "al.rank". This one passes the whole answer to the callback and
    // leaves the model alone.
    GetAllianceMembersCommand() : AllianceCommand("al.rank", ShowsText | Fails | GivesParams) {}
};

struct GetAllianceRankCommand : AllianceCommand {
    // Here the answer replaces the manager's list of members, and the callback runs without data
    // once the list is ready.
    explicit GetAllianceRankCommand(const std::string& allianceId) : AllianceCommand("al.rank", 0) { putParam("allianceId", allianceId); }
    void apply(Dictionary* params) override;
};

struct ChangeAllianceRankCommand : AllianceCommand {
    // This use passes on only the value under "list". After a refusal the callback runs as well,
    // and the value can be missing.
    ChangeAllianceRankCommand() : AllianceCommand("al.rank", IgnoresErrors, "list") {}
};

struct ChangeRankCommand : AllianceCommand {
    // Sends the same command as `SetAllianceRankCommand`, but a granted answer runs no callback
    // and posts no notification.
    ChangeRankCommand() : AllianceCommand("al.setrank", Silent) {}
};

struct SetAllianceRankCommand : AllianceCommand {
    // Both parameters are read back by `apply`, which passes them on in its notification.
    SetAllianceRankCommand(const std::string& playerId, int rank) : AllianceCommand("al.setrank", ShowsCode) {
        putParam("playerId", playerId);
        putParam("rank", rank);
    }
    void apply(Dictionary* params) override;
};

struct AllianceKickMemberCommand : AllianceCommand {
    AllianceKickMemberCommand() : AllianceCommand("al.kick", ShowsText) {}
};

struct AllianceLeaderTransCommand : AllianceCommand {
    // The answer names the old leader and his new rank, which `apply` posts after updating the own
    // alliance.
    AllianceLeaderTransCommand() : AllianceCommand("al.leader.trans", ShowsCode) {}
    void apply(Dictionary* params) override;
};

struct AllianceLeaderReplaceCommand : AllianceCommand {
    // No error text is shown, so the failure callback is the only sign of a refusal.
    AllianceLeaderReplaceCommand() : AllianceCommand("al.leader.replace", Fails | GivesParams) {}
};

struct AllianceSetRankNameCommand : AllianceCommand {
    // The success callback also gets refusals and must look for `NetResult::Refused` before it
    // accepts the name.
    AllianceSetRankNameCommand() : AllianceCommand("al.rankname.set", PassesErrors | GivesParams) {}
};

// Founding, changing and leaving an alliance

struct CheckAllianceNameCommand : AllianceCommand {
    // The callback gets the value under "result" whether or not the server refuses, and must allow
    // for it to be missing. The same holds for the check of the tag.
    CheckAllianceNameCommand() : AllianceCommand("al.name", IgnoresErrors, "result") {}
};

struct CheckAllianceTagCommand : AllianceCommand {
    CheckAllianceTagCommand() : AllianceCommand("al.abbr", IgnoresErrors, "result") {}
};

struct CreateAllianceCommand : AllianceCommand {
    // The success callback gets only the new alliance's data, from "alliance". The rest of the
    // answer, such as the gold, is used by `apply` beforehand.
    CreateAllianceCommand() : AllianceCommand("al.create", ShowsText | FailsWithParams, "alliance") {}
    void apply(Dictionary* params) override;
    void showRefusal(const std::string& code) const override;
};

struct ChangeAllianceAttributesCommand : AllianceCommand {
    ChangeAllianceAttributesCommand() : AllianceCommand("al.attr", ShowsText) {}
    void apply(Dictionary* params) override;
};

struct LeaveAllianceCommand : AllianceCommand {
    // The callback runs after the alliance has been forgotten, so it must not expect the old
    // alliance's data.
    LeaveAllianceCommand() : AllianceCommand("al.leave", ShowsText) {}
    void apply(Dictionary* params) override;
};

struct DismissAllianceCommand : AllianceCommand {
    DismissAllianceCommand() : AllianceCommand("al.dismiss", ShowsCode) {}
    void apply(Dictionary* params) override;
};

// Searches for alliances and players

struct GetAllianceListCommand : AllianceCommand {
    // For a `type` of 0 the constructor also looks up the game's language and sends it.
    GetAllianceListCommand(const std::string& key, int page, int type);
    void apply(Dictionary* params) override;
};

struct SearchUserAllianceCommand : AllianceCommand {
    // A refusal shows nothing and runs no callback, so the caller hears only of granted searches.
    SearchUserAllianceCommand(const std::string& key, const std::string& lang, int page) : AllianceCommand("al.searchuser", GivesParams) {
        putParam("key", key);
        putParam("lang", lang);
        putParam("page", page);
    }
};

struct SearchPlayerCommand : AllianceCommand {
    // A refusal reaches the success callback like a search result, so the callback must cope with
    // data that has no rows. `SearchAllianceCommand` works the same way.
    SearchPlayerCommand(const std::string& key, int page) : AllianceCommand("search.player", IgnoresErrors | GivesParams) {
        putParam("key", key);
        putParam("page", page);
    }
};

struct SearchAllianceCommand : AllianceCommand {
    SearchAllianceCommand(const std::string& key, int page) : AllianceCommand("search.alliance", IgnoresErrors | GivesParams) {
        putParam("key", key);
        putParam("page", page);
    }
};

}
