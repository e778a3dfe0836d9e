/*
 * Gives the mail pages their common pieces: rewards, titles for mines and monsters, text with
 * links, and the steps that follow an accepted invitation. The reward functions build on each
 * other: rewardsIn supplies the values that MailRewardList::create turns into rows, and a row
 * takes its picture and name from addRewardPicture and nameOfReward. followMoveInvitation works
 * through state in the shared controllers, which it must set before it jumps to the map.
 */
#include "Classes/view/popup/mail/reading/mailParts.h"

#include <boost/algorithm/string/predicate.hpp>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/mail/MailInfo.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/guiExt/RewardIcon.h"
#include "Classes/view/guiExt/jumpToTile.h"
#include "Classes/view/popup/alliance/AllianceInfoPopupView.h"
#include "Classes/view/popup/world/moving/MoveCityPopUpView.h"
#include "engine/text/RichText.h"

namespace game {

// Functions for rewards

std::vector<Reward> rewardsIn(const std::string& rewardId) {
    std::vector<Reward> rewards;
    for (const std::string& entry : CCCommonUtils::splitString(rewardId, "|")) {
        const std::vector<std::string> fields = CCCommonUtils::splitString(entry, ",");
        // Added before the check, so an incomplete entry keeps its place as an empty reward.
        // "7,2001,3|7,2001" gives two rewards: the first has type 7, id 2001 and amount 3, the
        // second is empty.
        Reward& reward = rewards.emplace_back();
        if (fields.size() < 3) continue;
        // A kind made up of digits is the type itself; other text, even "-1", is looked up as a
        // name.
        const bool isNumber = fields[0].find_first_not_of("0123456789") == std::string::npos;
        reward.type = isNumber ? text::toInt(fields[0]) : prizes()->getTypeByName(fields[0]);
        reward.id = text::toInt(fields[1]);
        reward.amount = text::toLong(fields[2]);
    }
    return rewards;
}

Reward rewardOfEntry(const Dictionary* entry) {
    if (!entry || !entry->has("t")) return Reward::of(entry ? entry : Dictionary::create());
    // Rewrites the short keys to the long ones, so that Reward::of has just one form to read.
    return Reward::of(rowOf({{"type", entry->intForKey("t")}, {"value", entry->objectForKey("v")}}));
}

std::string nameOfReward(const Reward& reward) {
    if (reward.type == REWARD_GENERAL) return CCCommonUtils::getNameById(CC_ITOA(reward.id));
    return prizes()->getNameByType(reward.type, reward.id);
}

Node* addRewardPicture(Node* parent, const Reward& reward, float side, Point place) {
    Node* icon = createRewardIcon({reward.type, reward.id}, side);
    icon->setPosition(place);
    parent->addChild(icon);
    return icon;
}

std::string mineTitle(int level, int resourceType) {
    // The order must match the resource type, which is the index: type 1 gives the farm. The table
    // serves only level −1, and a type outside 0 to 3 then gives an empty title.
    static const char* const ofAlliance[] = {texts::territorySawmill, texts::territoryFarm, texts::territoryIronMine,
                                             texts::territorySilverMine};
    if (level != -1) return lang(texts::levelNumber, CC_ITOA(level)) + " " + CCCommonUtils::getResourceProductByType(resourceType);
    return resourceType >= 0 && resourceType < static_cast<int>(std::size(ofAlliance)) ? lang(ofAlliance[resourceType]) : "";
}

MailRewardList* MailRewardList::create(const MailInfo& mail, const std::string& title, float pitch) {
    constexpr float heading = 50, rim = 10;
    MailRewardList* list = initialised(new MailRewardList);
    if (!list->load("MailRewardList")) return nullptr;
    const std::vector<Reward> rewards = rewardsIn(mail.rewardId);
    // With three rewards and a pitch of 100, rows is 300 and height 360. The rows are then placed
    // at 260, 160 and 60, so the first reward is on top, and the title is at 335.
    const float rows = pitch * rewards.size(), height = rows + heading + rim;
    for (Node* node : std::initializer_list<Node*>{list, list->m_listBG}) setHeight(node, height);
    setHeight(list->m_kuangBG, rows);
    list->m_rewardTitleText->setString(title);
    list->m_rewardTitleText->setPositionY(height - heading / 2);
    for (std::size_t i = 0; i < rewards.size(); ++i) list->addRow(rewards[i], rim + rows - pitch * (i + 0.5f), mail.rewardStatus == 1);
    return list;
}

void MailRewardList::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_listBG, m_kuangBG, m_rewardTitleText); }

void MailRewardList::addRow(const Reward& reward, float y, bool isTaken) {
    constexpr Color3 countRed{156, 18, 0};
    constexpr float iconSide = 90, nameWidth = 300;
    Node* icon = addRewardPicture(this, reward, iconSide, {105, y});
    if (isTaken) icon->setColor(takenGrey);
    // Long names are squeezed to 300 to leave room for the amount, whose right edge is at 580.
    addLabel(this, nameOfReward(reward), 22, isTaken ? takenGrey : nameBrown, {170, y})->setMaxScaleXByWidth(nameWidth);
    addLabel(this, CC_CMDITOA(reward.amount), 20, isTaken ? takenGrey : countRed, {580, y}, {1, 0.5f});
}

// Functions for monsters

std::string monsterTitle(const std::string& monsterId) {
    return CCCommonUtils::getNameById(monsterId) + " " + lang(texts::levelNumber, CCCommonUtils::getPropById(monsterId, "level"));
}

void holdMonsterPictures(Node* node) {
    constexpr int monsterSheet = 4;
    CCLoadSprite::doResourceByWorldIndex(monsterSheet, true);
    // Use a separate child, because `node` can have only one clean-up function and may already need its own.
    Node* holder = Node::create();
    holder->setCleanFunction([] {
        // On the world map the sheet stays loaded, because the map itself shows monsters.
        if (scenes()->getCurrentSceneId() != SCENE_ID_WORLD) CCLoadSprite::doResourceByWorldIndex(monsterSheet, false);
    });
    node->addChild(holder);
}

// Links in texts

LinkedText LinkedText::of(const std::string& body) {
    const std::string opening = "<a href=\"", middle = "\">", closing = "</a>";
    // Searches behind the text already found. It passes a failed search on, so the searches can be
    // chained and only the last result needs a check.
    const auto after = [&body](std::size_t place, const std::string& found, const std::string& wanted) {
        return place == std::string::npos ? place : body.find(wanted, place + found.size());
    };
    LinkedText text{"[color=ff380800]", {}};
    std::size_t done = 0;
    for (;;) {
        const std::size_t start = body.find(opening, done), split = after(start, opening, middle), end = after(split, middle, closing);
        // A link that is not complete stops the loop; the rest of the body is then added as plain
        // text.
        if (end == std::string::npos) break;
        // If a link starts at 4 and its address has 5 characters, address is 13, split 18 and
        // words 20.
        const std::size_t address = start + opening.size(), words = split + middle.size();
        text.links.push_back(body.substr(address, split - address));
        // Escaping keeps the mail's own text from acting as markup. The address goes into links
        // only, so a clicked link must be matched to it by its position.
        text.marked += RichText::escaped(body.substr(done, start - done)) + "[u][color=ff0000ff][link bg=00000000 bg_click=00000000]";
        text.marked += RichText::escaped(body.substr(words, end - words)) + "[/link][/color][/u]";
        done = end + closing.size();
    }
    text.marked += RichText::escaped(body.substr(done)) + "[/color]" + (text.links.empty() ? "" : "\n");
    return text;
}

bool isWebAddress(const std::string& address) {
    return boost::istarts_with(address, "http://") || boost::istarts_with(address, "https://");
}

// Accepted invitations

void followMoveInvitation(const std::string& mailId, int tile, bool marksFirstVisit) {
    alliances()->pendingMoveInvite = 1;
    alliances()->pendingMoveInviteMailId = mailId;
    UserDefaults* settings = defaults();
    // The key starts with the player's uid, so each player on the device has a separate flag.
    const std::string key = data()->playerInfo.uid + "isFirstPop";
    // Happens once per player, and only while the map does not exist yet; the flag is saved at
    // once.
    if (marksFirstVisit && !WorldMapView::instance() && settings->getIntegerForKey(key) == 0) {
        world()->isFirstVisit = true;
        settings->setIntegerForKey(key, 1);
        settings->flush();
    }
    world()->pendingTargetTile = tile;
    // A city covers four tiles. Centre the map on the middle of these four, not on `tile`.
    jumpToTile(MoveCityPopUpView::anchorOf(tile));
}

void enterInvitingAlliance() {
    if (!data()->playerInfo.isInAlliance()) return;
    // Closing comes first, since afterwards it would remove the new page too.
    popups()->removeAllPopupView();
    popups()->openPage(AllianceInfoPopupView::create(data()->playerInfo.allianceInfo));
}

}
