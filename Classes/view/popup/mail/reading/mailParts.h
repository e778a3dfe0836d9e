#pragma once

#include <string>
#include <vector>

#include "Classes/model/quests/Reward.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

class MailInfo;

// What the screens that read mails do alike.

constexpr Color3 nameBrown{125, 98, 63}, takenGrey{90, 85, 81};

/// From "kind,id,count|…", where the kind is a number or a name. An entry that lacks a part is no wood.
std::vector<Reward> rewardsIn(const std::string& rewardId);
/// From an entry with "type" and "value", or "t" and "v".
Reward rewardOfEntry(const Dictionary* entry);
std::string nameOfReward(const Reward& reward);
/// The icon, without its amount, around this place.
Node* addRewardPicture(Node* parent, const Reward& reward, float side, Point place);
/// What a mine is called: level −1 is an alliance's.
std::string mineTitle(int level, int resourceType);

/// A mail's text in the rich label's marks, with the addresses of its links in their order.
struct LinkedText {
    /// Marks that the writer typed stay plain text.
    static LinkedText of(const std::string& body);
    std::string marked;
    std::vector<std::string> links;
};
bool isWebAddress(const std::string& address);

/// Leaves for the tile to which an ally has invited the player's city. The map opens the move there.
void followMoveInvitation(const std::string& mailId, int tile, bool marksFirstVisit = true);
/// Shows the home page of the alliance that the player has joined by invitation.
void enterInvitingAlliance();

/// "Bog Ogre Lv.1"
std::string monsterTitle(const std::string& monsterId);
/// Keeps the map's pictures of monsters for as long as the node lives, also in the city.
void holdMonsterPictures(Node* node);

/// The rewards that a mail carries, one below the other; grey once they are taken.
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
