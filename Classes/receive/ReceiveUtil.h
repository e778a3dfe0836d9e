#pragma once

#include <cstdint>
#include <string>

class ExAlliance;
class ExAlnFightInfo;
class ExAlnReinforceInfo;
class ExArmy;
class ExBuilding;
class ExChatInfo;
class ExLiteUser;
class ExMail;
class ExMail4ChatData;
class ExMarchArmy;
class ExPay;
class ExQueue;
class ExReward;
class ExWall;
class ExWatchtower;
class ExWorldMarch;
class ExWorldMarch4Aln;
class ExWorldPoint;
class ExWPResMine;

namespace google::protobuf {
template <class T>
class RepeatedField;
template <class T>
class RepeatedPtrField;
}

namespace engine {
class Array;
class Dictionary;
class Object;
}

namespace game {

/// Turns the records inside server messages into the dictionaries that models and screens read, so that none of these
/// touches a message. Each function only adds keys to the caller's dictionary; values are decimal texts.
class ReceiveUtil {
public:
    using Numbers = google::protobuf::RepeatedField<std::int32_t>;
    using Amounts = google::protobuf::RepeatedField<std::int64_t>;
    using Dictionary = engine::Dictionary;

    // The city
    static void parseQueue(const ExQueue& queue, Dictionary* row);
    static void parseBuildingInfo(const ExBuilding& building, Dictionary* row);
    static void parseArmyInfo(const ExArmy& army, Dictionary* row);
    static void parseFortInfo(const ExWall& trap, Dictionary* row);
    static void parseWounded(const ExArmy& army, Dictionary* row);
    /// Nothing unless all five amounts are there.
    static void parseResourceInfo(const Amounts& amounts, Dictionary* row);

    // Players, alliances, offers
    static void parsePlayerInfo(const ExLiteUser& user, Dictionary* row);
    /// Also takes over the player's own rank.
    static void parseAllianceMemberInfo(const ExLiteUser& user, Dictionary* row);
    static void parseAllianceInfo(const ExAlliance& alliance, Dictionary* row);
    static void parsePayData(const ExPay& offer, Dictionary* row);
    /// Straight into the model.
    static void parseMailUnReadCount(const Numbers& counts, bool notify);

    // What a grant brings, as the reward controller takes it: with the totals that it leads to, or, inside mails, without
    // the count of items held.
    static void parseRewardInfo(const ExReward& reward, engine::Array* list);
    static void parseRewardInfoEx(const ExReward& reward, engine::Array* list);
    static void parseChatInfo(const ExChatInfo& chat, Dictionary* row);

    // Mails: their line in the inbox and, with contents, what they hold
    static void parseMailInfo(const ExMail& mail, Dictionary* row, bool withContents);
    /// One line of the conversation that the mail is.
    static void parseMailLine(const ExMail& mail, const ExMail4ChatData& line, Dictionary* row);

    // The world map
    static void parseCityInfo(const ExWorldPoint& tile, Dictionary* row);
    static void parseResInfo(const ExWPResMine& mine, Dictionary* row);
    static void parseMarchInfo(const ExWorldMarch& march, Dictionary* row);
    static void parseEnemyInfo(const ExWatchtower& enemy, Dictionary* row);
    /// "soldiers" by kind and "totalTroops".
    static void parseSoldiers(const google::protobuf::RepeatedPtrField<ExMarchArmy>& army, Dictionary* row);

    // Wars of alliances
    /// Nothing for a war without attackers or without a target.
    static void parseAllianceTeamInfo(const ExAlnFightInfo& war, Dictionary* row);
    static void parseYuanJunInfo(const ExWorldMarch4Aln& march, Dictionary* row);
    static void parseYuanJunInfo(const ExAlnReinforceInfo& reinforcement, Dictionary* row);

    // What most answers bring
    /// Whether an answer's gold is the player's. 0 stands for none told, unless the request with this index has paid some.
    static bool tellsGold(const Amounts& money, int index);
    static void takeGold(const Amounts& money);
    static void takeResources(const Amounts& amounts);
    static void tell(const std::string& notification, engine::Object* object = nullptr);

    /// Tells the player what a result code from 1 to 9999 means.
    static void showErrorMsg(const std::string& command, int operation, int code);
};

}
