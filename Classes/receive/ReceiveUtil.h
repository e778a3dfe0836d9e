#pragma once

#include <cstdint>
#include <string>

class ExAlliance;
class ExArmy;
class ExBuilding;
class ExChatInfo;
class ExLiteUser;
class ExPay;
class ExQueue;
class ExReward;
class ExWall;
class ExWatchtower;
class ExWorldMarch;
class ExWPResMine;

namespace google::protobuf {
template <class T>
class RepeatedField;
}

namespace engine {
class Array;
class Dictionary;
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

    // The world map
    static void parseResInfo(const ExWPResMine& mine, Dictionary* row);
    static void parseMarchInfo(const ExWorldMarch& march, Dictionary* row);
    static void parseEnemyInfo(const ExWatchtower& enemy, Dictionary* row);

    /// Tells the player what a result code from 1 to 9999 means.
    static void showErrorMsg(const std::string& command, int operation, int code);
};

}
