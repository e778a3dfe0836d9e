// The sample player's mailbox: every kind of mail, and more than a page of reports.

#include "server/Hooks.h"
#include "server/Neighbours.h"
#include "server/PlayerState.h"
#include "server/addItem.h"
#include "server/alliance/Alliances.h"
#include "server/mail/Mail.h"
#include "server/state/Realm.h"
#include "server/world/Land.h"
#include "server/world/Reports.h"
#include "server/world/Throne.h"
#include "server/worldTime.h"

namespace server {

namespace {
constexpr int infantry = 107000, cavalry = 107100, archers = 107200, traps = 107900, monster = 700001;
// These must be the lowest two alliance ids in the region, because the constructor of `Scribe`
// keeps only lords whose alliance has a higher id.
constexpr int invitingAlliance = PlayerState::region * 100000 + 1, formerAlliance = invitingAlliance + 1;
/// Seconds since the player was expelled from his former alliance. Mails from its members must be at least as old.
constexpr int expelled = 64 * hour;

/// Writes the sample mails of one player.
class Scribe {
public:
    Scribe(PlayerState& player, Realm& realm);
    void writeNotices();
    void writeLetters();
    void writeQuestions();
    void writeBattles();
    void writeScouting();
    void writeGroups();
    void writeOthers();

private:
    ExMail dated(ExMail mail, int age) const;
    ExMail report(int type, int age) const;
    // Files a mail as already read. If it joins a thread, the unread count of the whole thread is
    // cleared.
    void fileRead(const ExMail& mail) { fileMail(m_player, mail).set_unread(0); }
    /// Returns the id of a member of the player's former alliance; number 0 is its leader.
    const std::string& formerAlly(int number) const { return alliances::find(m_realm, formerAlliance)->members(number).userid(); }
    void fillAlliance(const std::string& uid, ExAllianceLite& alliance) const;
    void fillSelf(ExFightUser& fighter) const;
    ExMail battle(int age, int enemy, bool attacks, bool wins, FightType type);
    /// Returns a place for a resource field near the city. `blocks` is the approximate distance, in blocks of 4 × 4 tiles. The same block
    /// has a place for a camp one tile further along both axes, and one for a monster two tiles further.
    int fieldNear(int blocks) const { return m_player.gridId - Land::width + 4 * (blocks + blocks % 4 * Land::width); }

    PlayerState& m_player;
    Realm& m_realm;
    /// Ids of the neighbours who write ordinary letters and fight battles. Members of the inviting and the former alliance are left out,
    /// because their letters would be added to the conversations about membership.
    std::vector<std::string> m_lords;
};

// Collects the lords in the order of `neighbours()`, so a number stands for the same lord in
// letters, battles and scouting. The methods use the numbers 0 to 5 without a check, so at least
// six lords must remain.
Scribe::Scribe(PlayerState& player, Realm& realm) : m_player(player), m_realm(realm) {
    for (const std::string& uid : neighbours()) {
        const kept::Alliance* alliance = alliances::allianceOf(realm, uid);
        // Lords without an alliance are kept too.
        if (!alliance || alliance->id() > formerAlliance) m_lords.push_back(uid);
    }
}

// Returns a copy dated this many seconds before the present. Because the time is set, `addLine`
// and `fileMail` use it and not the present time.
ExMail Scribe::dated(ExMail mail, int age) const {
    mail.set_time(worldTime() - age);
    return mail;
}

ExMail Scribe::report(int type, int age) const {
    ExMail mail;
    mail.set_type(type);
    return dated(mail, age);
}

void Scribe::fillAlliance(const std::string& uid, ExAllianceLite& alliance) const {
    // A lord without an alliance leaves the message empty.
    if (const kept::Alliance* his = alliances::allianceOf(m_realm, uid)) alliances::describe(*his, alliance);
}

// Writes the system notices. Notices are not joined to each other and the inbox sorts by time, so
// they can be filed from newest to oldest.
void Scribe::writeNotices() {
    enum Variant { ForPurchase = 2, FromGameMaster = 3, NewKing = 6 };
    ExMail welcome = dated(noticeOf(105901, 105902), 10 * minute);
    // `takeReward` adds this amount to the player's gold. Until the reward is collected, the mail
    // cannot be deleted.
    welcome.mutable_reward()->add_money(100);
    addItem(*welcome.mutable_reward(), 200201, 5);
    fileMail(m_player, welcome);
    ExMail market = dated(noticeOf(105903, 105904), 20 * minute);
    addItem(*market.mutable_reward(), 200202, 2);
    fileMail(m_player, market);

    ExMail support = dated(noticeOf(105903, 105904), 5 * hour);
    support.set_subtype(FromGameMaster);
    support.set_title("Tonight's repairs");
    support.set_msg("The realm rests for an hour at midnight while our masons mend the roads. Thank you for your patience.");
    fileRead(support);

    ExMail receipt = dated(noticeOf(105927, 105928), 2 * day);
    receipt.set_subtype(ForPurchase);
    fileRead(receipt);

    ExMail crowning = dated(noticeOf(105905, 105906), 3 * day);
    crowning.set_subtype(NewKing);
    // The lock puts this notice into the saved group as well, and protects it from deletion.
    crowning.set_haslock(1);
    const ExLiteUser king = firstKing(PlayerState::region);
    crowning.mutable_triggermail()->set_username(king.nickname());
    crowning.mutable_triggermail()->set_userpic(king.pic());
    fillAlliance(king.userid(), *crowning.mutable_triggermail()->mutable_aln());
    fileRead(crowning);
}

void Scribe::writeLetters() {
    // The letter is dated before the line is added, so that the line gets the same time.
    ExMail greeting = dated(letterFrom(m_lords[0]), 2 * minute);
    addLine(greeting, m_lords[0], "Greetings, neighbour! If you ever need help with your walls, write to me.");
    fileMail(m_player, greeting);

    // Write a conversation with more lines than fit on one page, so that the client has to load a second page.
    constexpr int rounds = 7;
    // Counts down from the oldest round, because lines are appended in the order of filing. Two
    // lines in each of 7 rounds make 14, and a page holds 10.
    for (int round = rounds; round > 0; --round) {
        ExMail haggling = dated(letterFrom(m_lords[1]), round * hour);
        // The offer rises as the rounds approach the present: 500 in round 7 and 1100 in round 1,
        // which the player accepts.
        addLine(haggling, m_lords[1], "I offer " + std::to_string(1200 - 100 * round) + " wood for your iron.");
        addLine(haggling, m_player.uid, round > 1 ? "Too little, my friend." : "Agreed. The carts leave at dawn.");
        fileRead(haggling);
    }

    // Six hours before the expulsion, when the player was still a member.
    ExMail call = dated(letterFrom(formerAlly(1), AllianceLetter), expelled + 6 * hour);
    addLine(call, formerAlly(1), "To all members: we march at sunset. Keep your troops at home until then.");
    fileRead(call);
}

/// Writes mails about membership, such as invitations and applications. They are lines of conversations.
void Scribe::writeQuestions() {
    enum Kind { Invitation = 1, Application, InvitationToMove, Expulsion };
    // The player is invited to move to the tile at this distance from his city, where there is room for a city.
    constexpr int wayToFreeLand = 16 + 3 * Land::width;
    // Both invitations come from this one member, so they end up in the same conversation.
    const std::string inviter = alliances::find(m_realm, invitingAlliance)->members(1).userid();
    // The two questions of the inviter must stay in this order, the older first, since they are
    // lines of one conversation. The other two have different writers and stand alone.
    const struct {
        Kind kind;
        int age;
        std::string writer;
    } questions[] = {{Application, expelled + day, formerAlly(5)},
                     {Expulsion, expelled, formerAlly(0)},
                     {Invitation, 2 * day, inviter},
                     {InvitationToMove, 2 * day - hour, inviter}};
    for (const auto& question : questions) {
        ExMail letter = dated(letterFrom(question.writer), question.age);
        // The text is empty because the kind and the data attached below carry the message. The
        // line belongs to `letter`, so it must be complete before the letter is filed, which
        // copies it.
        ExMail4ChatData& line = addLine(letter, question.writer, "");
        line.set_mail4chattype(question.kind);
        // Only the invitation to move carries a place; the others describe the writer's alliance.
        // The result of the lookup is used without a check, because each writer was taken from an
        // alliance's list of members.
        if (question.kind == InvitationToMove)
            line.mutable_mv()->set_pos(m_player.gridId + wayToFreeLand);
        else
            alliances::describe(*alliances::allianceOf(m_realm, question.writer), *line.mutable_aln());
        if (question.kind == Application) {
            line.mutable_apply()->set_power(neighbour(question.writer).power());
            line.set_hasdone(true);
        }
        fileRead(letter);
    }
}

// Battles

void addTroop(ExFightArmy& troop, int id, int total, int lossPercent, int kills) {
    troop.set_armyid(id);
    troop.set_totalcnt(total);
    troop.set_deadcnt(total * lossPercent / 300);
    troop.set_woundedcnt(total * lossPercent / 150);
    troop.set_leftcnt(total - troop.deadcnt() - troop.woundedcnt());
    troop.set_killcnt(kills);
}

// Gives a fighter the same 1200 soldiers whether he wins or loses; only losses, kills and bonuses
// differ. It appends, so call it once for each fighter.
void arm(ExFightUser& fighter, bool wins) {
    const int lossPercent = wins ? 12 : 60, kills = wins ? 220 : 45;
    addTroop(*fighter.add_army(), infantry, 600, lossPercent, kills);
    addTroop(*fighter.add_army(), cavalry, 240, lossPercent, kills / 2);
    addTroop(*fighter.add_army(), archers, 360, lossPercent, kills);
    enum Bonus { Attack = 10, Defence, Health };
    for (const int bonus : {Attack, Defence, Health}) {
        ExFightEff& effect = *fighter.add_addprop();
        effect.set_effid(bonus);
        // The ids 10 to 12 give the values 15, 14 and 13 to the winner, and 5, 4 and 3 to the
        // loser.
        effect.set_value(wins ? 25 - bonus : 15 - bonus);
    }
}

// Adds up the troops of one side, so all its fighters must be armed first, and the result must
// start empty. A winner without a helper has 47 dead and 95 wounded, which makes a lost power of 2
// × 142 = 284.
void sumUp(const google::protobuf::RepeatedPtrField<ExFightUser>& side, bool wins, ExFightResult4User& result) {
    constexpr int powerOfSoldier = 2;
    result.set_win(wins);
    for (const ExFightUser& fighter : side)
        for (const ExFightArmy& troop : fighter.army()) {
            result.set_leftcnt(result.leftcnt() + troop.leftcnt());
            result.set_deadcnt(result.deadcnt() + troop.deadcnt());
            result.set_woundedcnt(result.woundedcnt() + troop.woundedcnt());
            result.set_killcnt(result.killcnt() + troop.killcnt());
        }
    // Only the first fighter has traps, so the side must not be empty. Destroyed traps are counted
    // apart and do not add to the lost power.
    for (const ExFightArmy& trap : side[0].trap()) result.set_trapcost(result.trapcost() + trap.deadcnt());
    result.set_powerlost(powerOfSoldier * (result.deadcnt() + result.woundedcnt()));
}

void Scribe::fillSelf(ExFightUser& fighter) const {
    fighter.set_pos(m_player.gridId);
    fighter.mutable_user()->set_userid(m_player.uid);
    fighter.mutable_user()->set_nickname(m_player.name);
    fighter.mutable_user()->set_level(m_player.level);
    fighter.mutable_user()->set_pic(m_player.pic);
}

// The place is read from the user data, so that must be copied first.
void fillLord(const std::string& uid, ExFightUser& fighter) {
    *fighter.mutable_user() = neighbour(uid);
    fighter.set_pos(fighter.user().pos());
}

// Builds a report from the player's view: `attacks` and `wins` are about him, while the two sides
// are stored as attacker and defender.
ExMail Scribe::battle(int age, int enemy, bool attacks, bool wins, FightType type) {
    ExMail mail = report(BattleReport, age);
    ExMail4Battle& fight = *mail.mutable_battlemail();
    // These references stay valid when a helper is added below, because a repeated message field
    // keeps its elements at fixed addresses.
    ExFightUser &attacker = *fight.add_atkplayer(), &defender = *fight.add_defplayer();
    const std::string& enemyUid = m_lords[size_t(enemy)];
    fillSelf(attacks ? attacker : defender);
    fillLord(enemyUid, attacks ? defender : attacker);
    // The alliance is filled in for the enemy's side only.
    fillAlliance(enemyUid, attacks ? *fight.mutable_defaln() : *fight.mutable_atkaln());
    // The attacker wins if the player attacks and wins, or if he defends and loses. Both flags are
    // then equal.
    const bool attackerWins = attacks == wins;
    arm(attacker, attackerWins);
    arm(defender, !attackerWins);
    // A member of the former alliance can help only in battles older than the expulsion. He joins
    // the player's attack and so shares its outcome.
    if (attacks && age > expelled) {
        ExFightUser& helper = *fight.add_atkplayer();
        fillLord(formerAlly(2), helper);
        arm(helper, wins);
    }
    // The traps must be added before the sums below, which count the losses among them: 120 traps
    // at 50 percent give 20 dead, 40 wounded and 60 left.
    if (type == CityFight) addTroop(*defender.add_trap(), traps, 120, 50, 30);
    fight.set_fromgrid(attacker.pos());
    fight.set_grid(defender.pos());
    fight.set_attackside(attacks);
    fight.set_win(wins);
    fight.set_fighttype(type);
    fight.set_defmaxarmy(1200);
    sumUp(fight.atkplayer(), attackerWins, *fight.mutable_atkrst());
    sumUp(fight.defplayer(), !attackerWins, *fight.mutable_defrst());
    // Loot is listed only if the attacker wins, whether that is the player or the enemy.
    if (attackerWins)
        for (const int loot : {4200, 3100, 650}) fight.mutable_atkrst()->add_res(loot);
    countBattle(m_player, attacks ? attacker : defender, attacks, wins);
    return mail;
}

// Covers victory and defeat in both attack and defence, with the two newest reports unread. The
// attacks of three and four days ago are older than the expulsion, so these two show a helper.
void Scribe::writeBattles() {
    constexpr int behindShield = 2;
    fileMail(m_player, battle(4 * minute, 3, true, true, CityFight));
    fileMail(m_player, battle(50 * minute, 4, false, true, CityFight));
    fileRead(battle(6 * hour, 5, true, false, CityFight));
    fileRead(battle(2 * day, 4, false, false, CityFight));
    fileRead(battle(3 * day, 3, true, true, FieldFight));
    ExMail shielded = battle(4 * day, 5, true, false, CityFight);
    // Added afterwards, because `battle` has no parameter for it.
    shielded.mutable_battlemail()->set_situations(behindShield);
    fileRead(shielded);
}

// Other reports

void Scribe::writeScouting() {
    constexpr int city = 1;
    ExMail scouting = report(ScoutReport, 15 * minute);
    ExMail4Detect& seen = *scouting.mutable_detectmail();
    // The first of the two is the lord of the city: his traps, alliance and place are used below.
    // The second is shown with troops only.
    for (const size_t lord : {3, 4}) {
        fillLord(m_lords[lord], *seen.add_user());
        // The last element is the user that was just added.
        arm(*seen.mutable_user()->rbegin(), true);
    }
    addTroop(*seen.mutable_user(0)->add_trap(), traps, 120, 0, 0);
    fillAlliance(m_lords[3], *seen.mutable_aln());
    for (const int amount : {18400, 22150, 3900}) seen.add_hasres(amount);
    seen.set_grid(seen.user(0).pos());
    seen.set_pttype(city);
    seen.set_citydefvalue(900);
    seen.set_citymaxdefvalue(1000);
    seen.set_result(1);
    seen.set_watchlv(10);
    fileMail(m_player, scouting);

    ExMail scouted = report(ScoutedReport, 3 * hour);
    // Built only to take the lord's id, name and picture from it; this letter is not filed.
    const ExMail lord = letterFrom(m_lords[4]);
    ExMail4Detected& scout = *scouted.mutable_detectedmail();
    // Likewise a temporary fighter, from which only the place is taken.
    ExFightUser scoutingLord;
    fillLord(m_lords[4], scoutingLord);
    scout.set_grid(scoutingLord.pos());
    scout.set_pttype(city);
    scout.set_userid(lord.senderid());
    scout.set_name(lord.sendername());
    scout.set_pic(lord.senderpic());
    // Stays empty if the lord has no alliance, and the short name is then empty too.
    ExAllianceLite alliance;
    fillAlliance(m_lords[4], alliance);
    scout.set_alnabbrname(alliance.abbrname());
    scout.set_result(true);
    fileRead(scouted);

    ExMail camping = report(CampReport, 9 * hour);
    ExMail4Encamp& camp = *camping.mutable_encampmail();
    // The field two blocks away lies 8 tiles along the row and 7 rows on. One more tile along both
    // axes is the block's place for a camp, so the two do not collide.
    camp.set_grid(fieldNear(2) + 1 + Land::width);
    camp.set_name(m_player.name);
    camp.set_level(m_player.level);
    camp.set_pic(m_player.pic);
    camp.set_succ(true);
    // Without losses or kills, the whole troop is still there.
    addTroop(*camp.add_army(), infantry, 300, 0, 0);
    addTroop(*camp.add_army(), archers, 150, 0, 0);
    fileRead(camping);
}

// Both outcomes account for 500 soldiers: 480 left and 20 wounded after a victory, 310 and 190
// after a defeat.
void fillHunt(ExMail4MonsterContent& fight, bool wins) {
    constexpr int won = 1, lost = 2, health = 800;
    fight.set_win(wins ? won : lost);
    fight.set_killmonster(wins);
    fight.mutable_monrst()->set_monsterid(monster);
    fight.mutable_monrst()->set_maxhp(health);
    // A defeat leaves the monster 266 of its 800 health, as the division rounds down.
    fight.mutable_monrst()->set_lefthp(wins ? 0 : health / 3);
    fight.mutable_monrst()->set_lifecnt(!wins);
    fight.mutable_monrst()->set_maxlifecnt(1);
    fight.mutable_atkrst()->set_leftcnt(wins ? 480 : 310);
    fight.mutable_atkrst()->set_woundedcnt(wins ? 20 : 190);
    // Two points for each wounded soldier, the same rate as in `sumUp`, make 40 or 380.
    fight.mutable_atkrst()->set_powerlost(2 * fight.atkrst().woundedcnt());
    fight.mutable_reward()->set_exp(wins ? 120 : 15);
    if (wins) addItem(*fight.mutable_reward(), 200201, 1);
}

// Writes the mails that are joined by type. Each loop counts down from the oldest entry, because
// `fileMail` relies on the order of filing for both the entries and the time of the mail.
void Scribe::writeGroups() {
    constexpr int hunts = 3, loads = 12, deliveries = 2;
    for (int i = hunts; i > 0; --i) {
        ExMail hunt = report(MonsterFights, i * 25 * minute);
        ExMail4MonsterContent& fight = *hunt.mutable_monstermail()->add_content();
        fight.set_time(hunt.time());
        // Two tiles along both axes from the field is the block's place for a monster.
        fight.set_grid(fieldNear(i) + 2 * (1 + Land::width));
        // The middle one of the three hunts is lost, so that both outcomes appear.
        fillHunt(fight, i != 2);
        // Not marked as read, so the joined mail ends with an unread count of 3.
        fileMail(m_player, hunt);
    }
    for (int i = loads; i > 0; --i) {
        // Twelve loads are two more than a page holds, so the client has to ask for a second page
        // here too.
        ExMail gathering = report(Gatherings, i * 2 * hour);
        ExMail4ResourceContent& load = *gathering.mutable_resourcemail()->add_content();
        load.set_time(gathering.time());
        load.set_grid(fieldNear(i));
        // The levels run through 1 to 4 and the types through 0 to 2: load 12 has level 1 and type
        // 0, load 11 has level 4 and type 2.
        load.set_minelv(1 + i % 4);
        load.set_minetype(i % 3);
        load.set_count(2400 + 350 * i);
        fileRead(gathering);
    }
    for (int i = deliveries; i > 0; --i) {
        // The deliveries came 8 and 4 hours before the expulsion, from members of the alliance at
        // that time.
        ExMail help = report(Deliveries, expelled + i * 4 * hour);
        const ExLiteUser ally = neighbour(formerAlly(i));
        ExMail4AlnTradeMailContent& delivery = *help.mutable_alntrademail()->add_content();
        delivery.set_time(help.time());
        delivery.set_grid(ally.pos());
        delivery.set_userid(ally.userid());
        delivery.set_name(ally.nickname());
        delivery.set_pic(ally.pic());
        fillAlliance(ally.userid(), *delivery.mutable_aln());
        for (const int amount : {5000, 2500 * i, 800}) delivery.add_rescnt(amount);
        fileRead(help);
    }
}

/// Writes mails of the types that have no data of their own, but only a title, a text and sometimes a reward.
void Scribe::writeOthers() {
    // The numbers are stored as mail types. They lie above those of `MailType`, so `groupOf` lists
    // these mails as reports and `threadOf` leaves each on its own.
    enum Kind {
        Application = 12,
        MoveInvitation,
        Expulsion,
        Training = 17,
        Announcement,
        Grant,
        Underground,
        Studio,
        Exploration,
        ServerNotice,
        UpdateNotice,
        Gift = 27,
        Purchase,
        WorldBoss
    };
    const struct {
        Kind kind;
        int titleId, messageId;
    } others[] = {{Exploration, 108675, 105907},    {UpdateNotice, 105908, 105909}, {Gift, 105910, 105911},
                  {MoveInvitation, 105915, 105916}, {Training, 105919, 105920},     {Announcement, 105903, 105921},
                  {Grant, 105550, 105922},          {Expulsion, 105917, 105918},    {WorldBoss, 105912, 105913},
                  {Application, 161110, 105914},    {Underground, 108675, 105907},  {Studio, 105923, 105924},
                  {ServerNotice, 105925, 105926},   {Purchase, 105927, 105928}};
    const ExMail sender = letterFrom(m_lords[0]);
    int age = day;
    for (const auto& other : others) {
        // The age grows before it is used, so the first mail is 29 hours old and the last of the
        // 14 is 94 hours old.
        ExMail mail = dated(noticeOf(other.titleId, other.messageId), age += 5 * hour);
        // Type and sender replace those set by `noticeOf`, of which only the two text ids remain.
        mail.set_type(other.kind);
        mail.set_senderid(sender.senderid());
        const bool isFromOwnTroops = other.kind == Exploration || other.kind == Underground;
        mail.set_sendername(isFromOwnTroops ? m_player.name : sender.sendername());
        // The comparison covers the three kinds up to `Expulsion`. Together with `Gift`, these
        // show the sender's picture.
        if (other.kind <= Expulsion || other.kind == Gift) mail.set_senderpic(sender.senderpic());
        // These mails are filed as read, but their rewards are still to be collected, so they
        // cannot be deleted yet.
        if (other.kind == Gift || other.kind == Grant || other.kind == WorldBoss) addItem(*mail.mutable_reward(), 200202, 1);
        fileRead(mail);
    }
}

// The order of these calls decides only the ids of the mails. No two of the methods add to the
// same thread, and the inbox sorts by time.
void writeSamples(PlayerState& player, Realm& realm) {
    Scribe scribe(player, realm);
    scribe.writeNotices();
    scribe.writeLetters();
    scribe.writeQuestions();
    scribe.writeBattles();
    scribe.writeScouting();
    scribe.writeGroups();
    scribe.writeOthers();
}

const OnSamplePlayer samples(writeSamples);
}

}
