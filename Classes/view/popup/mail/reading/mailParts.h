#pragma once

#include <string>
#include <vector>

#include "Classes/model/quests/Reward.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

class MailInfo;

// Functions shared by the pages that show mails.

constexpr Color3 nameBrown{125, 98, 63}, takenGrey{90, 85, 81};

/// Parses rewards in the form "kind,id,count|…", where the kind is a number or a name. An incomplete entry gives an empty reward.
std::vector<Reward> rewardsIn(const std::string& rewardId);
/// Reads a reward from the keys "type" and "value", or "t" and "v".
Reward rewardOfEntry(const Dictionary* entry);
std::string nameOfReward(const Reward& reward);
/// Adds the reward's icon, centred at this place, without its amount.
Node* addRewardPicture(Node* parent, const Reward& reward, float side, Point place);
/// Returns the title of a mine. `level` is −1 for an alliance's mine.
std::string mineTitle(int level, int resourceType);

/// A mail's text with the rich label's markup, and the addresses of its links in their order.
struct LinkedText {
    /// Parses a mail's text. Markup other than `<a href="address">words</a>` is shown as plain text.
    static LinkedText of(const std::string& body);
    std::string marked;
    std::vector<std::string> links;
};
bool isWebAddress(const std::string& address);

/// Opens the map at the tile to which an ally has invited the player's city. The map then offers to move the city there.
void followMoveInvitation(const std::string& mailId, int tile, bool marksFirstVisit = true);
/// Shows the home page of the alliance that the player has joined by invitation.
void enterInvitingAlliance();

/// Returns a monster's name and level, such as "Bog Ogre Lv.1".
std::string monsterTitle(const std::string& monsterId);
/// Makes the map's pictures of monsters available outside the map. They are released with the node.
void holdMonsterPictures(Node* node);

/// The list of a mail's rewards, grey once they are collected.
class MailRewardList : public ReportCell {
public:
    static MailRewardList* create(const MailInfo& mail, const std::string& title, float pitch);

private:
    void bindLayout(LayoutBinder& layout) override;
    void addRow(const Reward& reward, float y, bool isTaken);

    CCSafeObject<Node> m_listBG, m_kuangBG;
    CCSafeObject<CCLabelZD> m_rewardTitleText;
};

}
