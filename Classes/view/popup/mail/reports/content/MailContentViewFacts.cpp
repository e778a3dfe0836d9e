/*
 * Derives facts from a mail, such as its title, its banner and the outcome of a battle. The
 * functions use only their arguments and global player data, not the state of a view, so cells
 * such as MailPicCell can call them directly. Some build on others: the army count decides
 * wasOutnumbered, which in turn refines outcomeOf, and isOwnBattle decides how battleTitle names
 * the player's side.
 */
#include <limits>

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/mail/reports/BattleSide.h"
#include "Classes/view/popup/mail/reports/content/MailContentView.h"

namespace game {

int MailContentView::getArmyCountFromFightMail(const MailInfo* mail) {
    // The sum is kept in 64 bits because three large counts can exceed an int. For example,
    // 2000000000 + 500000000 is returned as 2147483647 and does not turn negative.
    std::int64_t count = 0;
    for (const char* key : {"leftcnt", "hurt", "dead"}) count += orEmpty(mail->atkArmyTotal)->intForKey(key);
    return static_cast<int>(std::min<std::int64_t>(count, std::numeric_limits<int>::max()));
}

bool MailContentView::wasOutnumbered(const MailInfo* mail) {
    // The division drops the remainder: a "defmaxarmy" of 1005 gives a limit of 100, so 99
    // attackers are outnumbered and 100 are not. Below 10 the limit is 0, and an army of 0 or more
    // is not outnumbered.
    return getArmyCountFromFightMail(mail) < orEmpty(mail->defArmyTotal)->intForKey("defmaxarmy") / 10;
}

// The order of the tests matters. situationTwo overrides ifWin, and battles away from a city know
// only victory and defeat. ifWin is meant from the reader's side, so for a defender it means that
// the city held.
const char* MailContentView::outcomeOf(const MailInfo* mail) {
    if (mail->situationTwo) return texts::attackFailed;
    if (mail->battleType != cityBattle) return mail->ifWin ? texts::victory : texts::defeat;
    if (!mail->ifAttack) return mail->ifWin ? texts::defenceHeld : texts::defenceBroken;
    return mail->ifWin ? texts::cityStormed : wasOutnumbered(mail) ? texts::crushingDefeat : texts::attackFailed;
}

bool MailContentView::isOwnBattle(const MailInfo* mail) {
    const std::string leader = BattleSide(*mail, mail->ifAttack).user->stringForKey("uid");
    // A leader without a uid counts as the player. Someone who only helped an ally gets false,
    // because the ally's uid leads that side.
    return leader.empty() || leader == data()->playerInfo.uid;
}

// The attacker is named first, whichever side the player is on. If the player defends a city
// against Rolf, Rolf comes first and "my city" second. In an ally's battle the leader's name
// replaces "you".
std::string MailContentView::battleTitle(const MailInfo* mail, const std::string& opponent) {
    const bool isOwnCity = !mail->ifAttack && mail->battleType == cityBattle;
    const std::string self =
        isOwnBattle(mail) ? lang(isOwnCity ? texts::myCity : texts::you) : BattleSide(*mail, mail->ifAttack).user->stringForKey("name");
    return mail->ifAttack ? lang(texts::attackerVersusDefender, self, opponent) : lang(texts::attackerVersusDefender, opponent, self);
}

bool MailContentView::isWon(const MailMonsterInfo& fight) {
    const int result = fight.fightResult;
    return result == MailMonsterInfo::Killed || result == MailMonsterInfo::Won || result == MailMonsterInfo::FirstBlood;
}

std::string MailContentView::getMailTitleByMailInfo(const MailInfo* mail) {
    switch (mail->type) {
        case MailInfo::Monsters: return lang(texts::monsterReport);
        case MailInfo::Occupation: return lang(texts::campReport);
        case MailInfo::Scouting:
        case MailInfo::Scouted: return lang(texts::scoutReport);
        case MailInfo::ResourceHelp: return lang(texts::helpFromAllies);
        // Battles, gathering trips and system notices share this general title.
        default: return lang(texts::mailTitle);
    }
}

std::string MailContentView::getMailPicNameByMailInfo(const MailInfo* mail) {
    switch (mail->type) {
        case MailInfo::Monsters: {
            // A grouped report has a single banner, so its first fight decides between the two
            // pictures. Without a fight the name is empty, and MailPicCell then adds no picture.
            const auto* fight = firstEntryOf<MailMonsterInfo>(mail);
            return !fight ? "" : isWon(*fight) ? "mail_tu_guaiwu.png" : "mail_tu_guaiwu00.png";
        }
        case MailInfo::Occupation: return "mail_tu_zhanling.png";
        case MailInfo::Gathered: return "mail_tu_caiji.png";
        case MailInfo::Battle:
            // This must precede the test of ifWin: such a battle shows the picture of a lost
            // attack whatever ifWin says.
            if (mail->situationTwo) return "mail_tu_zhandou00.png";
            if (!mail->ifAttack && mail->battleType == cityBattle) return mail->ifWin ? "mail_tu_shoucheng.png" : "mail_tu_shoucheng00.png";
            return mail->ifWin ? "mail_tu_zhandou.png" : "mail_tu_zhandou00.png";
        case MailInfo::ResourceHelp: return "mail_tu_yuanzhu.png";
        default: return "mail_tu_zhencha.png";
    }
}

std::string MailContentView::getPlayerNameFromDetectDict(const Dictionary* user) {
    const std::string name = user->stringForKey("name");
    // An unnamed target is called a fortress with a number. Without "count" the number is 1; with
    // a "count" of 3 it is 3.
    const int count = user->has("count") ? user->intForKey("count") : 1;
    return nameWithAlliance(name.empty() ? lang(texts::numberedFortress, CC_ITOA(count)) : name, user->stringForKey("abbr"));
}

// The two scouting types keep the user in different reports. The result is null if there is no
// report or no user in it, so callers must check it.
Dictionary* MailContentView::scoutedUserOf(const MailInfo* mail) {
    return orEmpty(mail->type == MailInfo::Scouted ? mail->detectedReport : mail->detectReport)->dictForKey("user");
}

}
