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

/// Converts the records in server messages to the dictionaries that models and screens read, so that these do not depend on the messages.
/// Other keys of the caller's dictionary are kept. Numbers become decimal texts.
class ReceiveUtil {
public:
    using Numbers = google::protobuf::RepeatedField<std::int32_t>;
    using Amounts = google::protobuf::RepeatedField<std::int64_t>;
    using Dictionary = engine::Dictionary;

    // Records of the city
    static void parseQueue(const ExQueue& queue, Dictionary* row);
    static void parseBuildingInfo(const ExBuilding& building, Dictionary* row);
    static void parseArmyInfo(const ExArmy& army, Dictionary* row);
    static void parseFortInfo(const ExWall& trap, Dictionary* row);
    static void parseWounded(const ExArmy& army, Dictionary* row);
    /// Converts the amounts of the city's resources. Adds nothing unless all five amounts are present.
    static void parseResourceInfo(const Amounts& amounts, Dictionary* row);

    // Records of players, alliances and offers
    static void parsePlayerInfo(const ExLiteUser& user, Dictionary* row);
    /// Converts a member of an alliance. If `user` is the player, also updates the player's own rank.
    static void parseAllianceMemberInfo(const ExLiteUser& user, Dictionary* row);
    static void parseAllianceInfo(const ExAlliance& alliance, Dictionary* row);
    static void parsePayData(const ExPay& offer, Dictionary* row);
    /// Stores the numbers of unread mails in the model. With `notify`, the screens are informed.
    static void parseMailUnReadCount(const Numbers& counts, bool notify);

    // Convert a reward to the list that the reward controller reads. `parseRewardInfo` also adds how much the player will have afterwards.
    // `parseRewardInfoEx` is for rewards in mails, and omits this total for items.
    static void parseRewardInfo(const ExReward& reward, engine::Array* list);
    static void parseRewardInfoEx(const ExReward& reward, engine::Array* list);
    static void parseChatInfo(const ExChatInfo& chat, Dictionary* row);

    // Mails

    /// Converts the data that the inbox shows about a mail. With `withContents`, also converts the mail's contents.
    static void parseMailInfo(const ExMail& mail, Dictionary* row, bool withContents);
    /// Converts one message of a conversation.
    static void parseMailLine(const ExMail& mail, const ExMail4ChatData& line, Dictionary* row);

    // Records of the world map
    static void parseCityInfo(const ExWorldPoint& tile, Dictionary* row);
    static void parseResInfo(const ExWPResMine& mine, Dictionary* row);
    static void parseMarchInfo(const ExWorldMarch& march, Dictionary* row);
    static void parseEnemyInfo(const ExWatchtower& enemy, Dictionary* row);
    /// Converts the soldiers of a march: adds their numbers by kind as "soldiers", and the sum as "totalTroops".
    static void parseSoldiers(const google::protobuf::RepeatedPtrField<ExMarchArmy>& army, Dictionary* row);

    // Wars of alliances

    /// Converts a war of the alliance. Adds nothing if the war has no attackers or no target.
    static void parseAllianceTeamInfo(const ExAlnFightInfo& war, Dictionary* row);
    static void parseYuanJunInfo(const ExWorldMarch4Aln& march, Dictionary* row);
    static void parseYuanJunInfo(const ExAlnReinforceInfo& reinforcement, Dictionary* row);

    // Values that most answers contain

    /// Returns whether `money` contains the player's gold. An amount of 0 counts only if the request with this index has cost gold;
    /// otherwise it means that the server sent no amount. Call this once for each reply, because it removes the record that the request has
    /// cost gold.
    static bool tellsGold(const Amounts& money, int index);
    static void takeGold(const Amounts& money);
    static void takeResources(const Amounts& amounts);
    static void tell(const std::string& notification, engine::Object* object = nullptr);

    /// Shows the player the text for the result code of a refusal.
    static void showErrorMsg(const std::string& command, int operation, int code);
};

}
