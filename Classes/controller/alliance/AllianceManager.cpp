/*
 * Holds what the client knows about the player's alliance beyond its record: rights, full ranks,
 * events and viewed wars. The singleton is created on first use and dropped at log-out. Its
 * constructor reads the rights table and the stored war ids, so the player's id must be set by
 * then. An init step sets the limits and the refresh interval. Joining fills the shared record
 * `ownAlliance()`; leaving empties it together with the alliance's data here, in the mailbox and
 * in the items.
 */
#include "Classes/controller/alliance/AllianceManager.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/alliance/AllianceDonateInfo.h"
#include "Classes/model/alliance/AllianceEventInfo.h"
#include "Classes/model/alliance/AllianceGiftInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/AllianceTeamInfo.h"

namespace game {

namespace {
constexpr std::size_t rememberedWars = 100;
// Row of rank 1; rank 4 has the row 7101 + 3 = 7104.
constexpr int firstRightsRow = 7101;
// The index is the value of `RankType`, so the order must match that enum. A name in the wrong
// place would assign its table column to a different right.
constexpr const char* rightNames[RIGHT_COUNT] = {"rankname",
                                                 "flag",
                                                 "briefname",
                                                 "name",
                                                 "dissolve",
                                                 "transfer",
                                                 "kick",
                                                 "slogan",
                                                 "recruitment",
                                                 "invite",
                                                 "announcement",
                                                 "alliancelanguage",
                                                 "allianceshop",
                                                 "alliancescience",
                                                 "allianceactivity",
                                                 "comment",
                                                 "rankdown",
                                                 "rankup",
                                                 "quit",
                                                 "rankdetails",
                                                 "help",
                                                 "trade",
                                                 "member",
                                                 "allmail"};

Ref<AllianceManager> s_instance;
const PurgeAtLogOut s_purge(&AllianceManager::purgeData);

// The user id is part of the key, so that accounts on the same device keep separate lists.
std::string keyOfReadWars() { return "AllianceWarReadId" + data()->playerInfo.uid; }

void takeConstants(Dictionary* state) {
    const Dictionary* config = CCCommonUtils::castDict(state->objectForKey("dataConfig"));
    AllianceManager* manager = alliances();
    if (const Dictionary* limits = config->dictForKey("alliance_set")) {
        manager->setLimitForR4(limits->intForKey("k1"));
        manager->setLimitForR3(limits->intForKey("k2"));
    }
    if (const Dictionary* refresh = config->dictForKey("alliance_tips_refreshtime")) manager->setAllianceRefresh(refresh->intForKey("k1"));
}
const InitStepEntry s_constants(19, &takeConstants);
}

AllianceManager* AllianceManager::getInstance() {
    if (!s_instance) s_instance = adopt(new AllianceManager);
    return s_instance;
}

void AllianceManager::purgeData() { s_instance = nullptr; }

AllianceManager::AllianceManager() {
    addAnnounceEvent();
    readRights();
    initAllianceWarReadVec();
}

AllianceManager::~AllianceManager() = default;

// Membership

void AllianceManager::enterAlliance(Dictionary* alliance) {
    // The record comes first, because the next line takes the alliance's id from it.
    ownAlliance().updateAllianceInfo(alliance);
    data()->playerInfo.setAllianceId(ownAlliance().uid);
    appliedAlliances.clear();
}

void AllianceManager::forgetAlliance() {
    data()->playerInfo.setAllianceId("");
    ownAlliance().reset();
    clearEvents();
    teams.clear();
    applicants.clear();
    members.clear();
    invitedPlayers.clear();
    gifts.clear();
    donations = {};
    mailbox()->allianceMemberList->removeAllObjects();
    for (auto& [id, item] : items()->items) item.allianceStock = 0;
    m_isR3Full = m_isR4Full = false;
}

std::string AllianceManager::asNotice(const std::string& text) { return text + "  (" + lang(texts::automaticMessage) + ")"; }

void AllianceManager::sendNotice(const std::string& text, int kind, int channel) { chat()->sendCountryChat(asNotice(text), channel, kind); }

int AllianceManager::getFreeFoundingLevel() { return data()->allianceCost[allianceCost::FreeFoundingLevel]; }

int AllianceManager::getFoundingPrice() {
    // With a free level of 6, a castle at level 5 pays and one at level 6 does not.
    return buildings()->getMainCityLv() < getFreeFoundingLevel() ? data()->allianceCost[allianceCost::Founding] : 0;
}

// Ranks

void AllianceManager::readRights() {
    const CCRapidXMLParser* tables = LocalController::shared()->DBXMLManager();
    // Without the tables the loop does not run, and the rights all stay false.
    for (std::size_t rank = 0; tables && rank < m_rights.size(); ++rank) {
        const Dictionary* row = tables->getObjectByKey(firstRightsRow + static_cast<int>(rank));
        for (int right = 0; right < RIGHT_COUNT; ++right) m_rights[rank][right] = row->intForKey(rightNames[right]) == 1;
    }
}

bool AllianceManager::checkRight(RankType right, int rank) const {
    // The range is tested before `rank - 1` is used as an index, so a rank outside it has no
    // rights instead of reading past the array.
    return rank >= RANK_RECRUIT && rank <= RANK_LEADER && m_rights[rank - 1][right];
}

bool AllianceManager::hasRight(RankType right) const { return checkRight(right, ownAlliance().rank); }

void AllianceManager::setRankCount(int rank, int count) {
    // A rank is full at its limit, not above it: with the default of 30, the thirtieth member of
    // rank 3 sets the flag. A later change of the limit does not recalculate the flag.
    if (rank == RANK_VETERAN) m_isR3Full = count >= m_limitR3;
    if (rank == RANK_OFFICER) m_isR4Full = count >= m_limitR4;
}

// Events

void AllianceManager::addAnnounceEvent() {
    // `operator[]` adds a null entry for a new key, so a null `event` means that the announcement
    // is not listed yet.
    Ref<AllianceEventInfo>& event = events[announcementKey];
    // Must be computed before the entry is created below. A new entry takes `firstSeenTime` if
    // that is set; an update of an existing entry takes the current time.
    const int time = event || !ownAlliance().firstSeenTime ? now() : ownAlliance().firstSeenTime;
    if (!event) event = AllianceEventInfo::create();
    event->kind = AllianceEventInfo::Announcement;
    event->time = time;
    event->text = ownAlliance().announce;
}

void AllianceManager::addEvent(const Dictionary* row) {
    // The key is the row's "ct", so a second row with the same value overwrites the event instead
    // of adding one.
    Ref<AllianceEventInfo>& event = events[row->stringForKey("ct")];
    if (!event) event = AllianceEventInfo::create();
    event->parse(row);
}

void AllianceManager::clearEvents() { events.clear(); }

// Wars

void AllianceManager::initAllianceWarReadVec() {
    // Adding the ids through `refreshAliWarReadVec` drops zeros and duplicates and keeps the
    // stored order, oldest first.
    for (const std::string& id : CCCommonUtils::splitString(defaults()->getStringForKey(keyOfReadWars()), "|"))
        refreshAliWarReadVec(text::toInt(id));
}

bool AllianceManager::ifReadByWarReadId(int marchId) const {
    return std::find(m_readWars.begin(), m_readWars.end(), marchId) != m_readWars.end();
}

int AllianceManager::countUnseenWars() const {
    return static_cast<int>(
        std::count_if(teams.begin(), teams.end(), [this](const auto& war) { return !ifReadByWarReadId(text::toInt(war->marchId)); }));
}

void AllianceManager::refreshAliWarReadVec(int marchId) {
    if (!marchId || ifReadByWarReadId(marchId)) return;
    // New ids go to the end, so the first is the oldest: the 101st war pushes it out.
    if (m_readWars.size() == rememberedWars) m_readWars.erase(m_readWars.begin());
    m_readWars.push_back(marchId);
}

// `refreshAliWarReadVec` changes only the list in memory; this call writes it to the device. The
// ids 12 and 34 become "12|34", the form that `initAllianceWarReadVec` splits.
void AllianceManager::restoreAliWarReadVec() const {
    std::string ids;
    for (const int id : m_readWars) ids += (ids.empty() ? "" : "|") + std::to_string(id);
    defaults()->setStringForKey(keyOfReadWars(), ids);
    defaults()->flush();
}

}
