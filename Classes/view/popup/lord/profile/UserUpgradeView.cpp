/*
 * Celebrates a level-up and collects the reward for it. init() reads the level and its items;
 * without items it requests the reward at once and gives up the dialog. Otherwise it fills the
 * dialog, and onEnter() starts the animations and a short period in which the player's taps are
 * ignored. The button, a tap outside, the back key and a successful share all end in
 * doRewardCollect(), which sends one request, hands over the flight of the reward pictures and
 * closes the dialog. exists() joins two shared variables, the present dialog and the flag of a
 * running request, so that no gap appears between them.
 */
#include "Classes/view/popup/lord/profile/UserUpgradeView.h"

#include <random>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/app/Settings.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/lord/TalentController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/quests/Reward.h"
#include "Classes/net/request/lord.h"
#include "Classes/view/guiExt/FlyRewardPic.h"

namespace game {

namespace {
const ViewEntry<UserUpgradeView> s_entry(
    "UserUpgradeView", [] { return UserUpgradeView::create(); }, true);

// Weak, so that this variable does not keep a closed dialog alive. Test it for null before use, as
// exists() does.
Weak<UserUpgradeView> s_present;
/// True while a reward is being collected. Until the server answers, the level still counts as one with an uncollected reward.
bool s_isCollecting = false;

constexpr int lowestLevelToShare = 4, levelOfPlatformScreens = 6;
constexpr int columns = 3;
// Room for one reward in the grid, and the frame inside it. The name gets the remaining 150 - 112
// = 38 points of height. A frame centred on the reward's origin ends at -56, so a name whose top
// is at -58 starts 2 points below it.
constexpr Size rewardRoom{140, 150}, rewardFrame{112, 112};
constexpr float pictureSide = 92, nameY = -58, nameSize = 20;
constexpr int bursts = 6, aboveAll = 1000;
/// Seconds after opening in which the reward cannot be collected: the dialog opens by itself, perhaps just when the player taps something
/// else.
constexpr float openingTime = 1;
constexpr float burstPause = 0.2f, burstLength = 0.35f, flightPause = 0.1f;

const Dictionary* levelRow(int level) { return rowOfLevel(PlayerInfo::levelRows, level); }
std::string pictureOf(const std::string& itemId) { return prizes()->getPicByType(REWARD_GOODS, text::toInt(itemId)); }

/// Returns the server's offer to share a new level on the social network; null if there is none.
const Dictionary* shareOffer() {
    const auto found = data()->fbShares.find("level_up");
    return found == data()->fbShares.end() ? nullptr : found->second.get();
}

// Adds the particles numbered from `first` to `last`, both included: "Fireworks_", 1, 4 adds
// Fireworks_1 to Fireworks_4. A number without a particle is skipped.
void addParticles(Node* parent, const std::string& family, int first, int last) {
    for (int number = first; number <= last; ++number)
        if (Node* particle = ParticleController::createParticle(family + std::to_string(number))) parent->addChild(particle);
}

// Takes 3 * 0.125 + 0.25 = 0.625 seconds and ends at scale 1, whatever scale the node had before.
Action* throb() {
    constexpr float beat = 0.125f;
    return Sequence::create(ScaleTo::create(beat, 1.3f), ScaleTo::create(beat, 0.9f), ScaleTo::create(beat, 1.1f),
                            ScaleTo::create(2 * beat, 1));
}
}

UserUpgradeView* UserUpgradeView::create() { return initialised(new UserUpgradeView); }

// A dialog counts from the end of init() until its reward is requested. From then on
// s_isCollecting answers for it, even after the dialog has gone.
bool UserUpgradeView::exists() { return s_isCollecting || (s_present && !s_present->m_isCollected); }

bool UserUpgradeView::init() {
    m_collectedLevel = data()->lordLevelUp;
    m_items = CCCommonUtils::splitString(levelRow(m_collectedLevel)->stringForKey("level_item"), "|");
    TalentController::getInstance()->makeEndowment();
    if (m_items.empty()) {
        // A level without items must be collected too, or it would remain the lowest uncollected
        // level. The outcome is not bound to this object, which create() discards when init()
        // returns false.
        request::collectLevelReward(m_collectedLevel, Outcome().raising(s_isCollecting));
        return false;
    }
    if (!initWithLayout("UserUpgradeView")) return false;
    showGains();
    showRewards();
    CCCommonUtils::setButtonTitle(m_collectBtn, lang(texts::claimNow));
    CCCommonUtils::setButtonTitle(m_fbShareBtn, lang(texts::shareNewLevel));
    m_likeNode->setVisible(shareOffer() && shareOffer()->intForKey("ON") == 1 && data()->playerInfo.level >= lowestLevelToShare);
    onTapBeside(m_touchNode, [this] { doRewardCollect(); });
    FBUtilies::upgradePlayerLevel();
    // Set last, so that a dialog whose init() failed is not taken for the present one.
    s_present = this;
    return true;
}

void UserUpgradeView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_titleLabel, m_lvLabel, m_rewardTitleLabel, m_powLabel, m_powNumLabel, m_skillLabel, m_skillHintLabel,
                 m_skillNumLabel, m_lvPlate, m_touchNode, m_buildBG, m_kuangBG, m_upperNode, m_lowerNode, m_rewardlist, m_hatAnimNode,
                 m_LvAnimNode, m_likeNode, m_fbShareBtn, m_collectBtn);
    layout.selector("onCollectClick", this, &UserUpgradeView::onCollectClick);
    layout.selector("onShareBtnClick", this, &UserUpgradeView::onShareBtnClick);
}

void UserUpgradeView::onEnter() {
    PopupBaseView::onEnter();
    // Remove the visible hints, which would cover this dialog's heading. Later hints wait until the dialog has closed.
    post("removeAllHint");
    news()->addObserver(this, &UserUpgradeView::shareSuccess, "MFBFeedDialogResult");
    // The social network reports only successful posts. So also stop waiting when the player returns to the game without a post.
    news()->addObserver(this, &UserUpgradeView::endWait, "applicationWillEnterForeground");
    if (data()->playerInfo.level == levelOfPlatformScreens) data()->isInOuterActivity = true;
    scheduleOnce(&UserUpgradeView::hearPlayer, openingTime);
    playLvAnim();
}

// Clears the flag whether onEnter() or a click on the share button has set it, and cancels the
// bursts that are still due, since they would be added to this dialog.
void UserUpgradeView::onExit() {
    data()->isInOuterActivity = false;
    unschedule(&UserUpgradeView::playGiftAnim);
    PopupBaseView::onExit();
}

// Showing what the level-up brings

void UserUpgradeView::showGains() {
    // The reward is filed under the level before the level-up. For m_collectedLevel 7 the dialog
    // announces level 8, and each gain is row 8 minus row 7: power 650 after 500 is shown as a
    // gain of 150.
    const int level = m_collectedLevel + 1;
    const auto gain = [level](const char* key) { return levelRow(level)->intForKey(key) - levelRow(level - 1)->intForKey(key); };
    m_titleLabel->setString(lang("client.levelUp"));
    m_lvLabel->setString(std::to_string(level) +
                         (level >= data()->playerMaxParams[playerMaxParams::LordLevel] ? lang(texts::highestLevelMark) : ""));
    constexpr float plateMargin = 20;
    const Size plate = m_lvPlate->getContentSize();
    // Widens the plate for long texts but does not shrink it. On a plate 120 wide, a text of 100
    // needs 100 + 2 * 20 = 140, while a text of 60 leaves the plate at 120.
    m_lvPlate->setContentSize({std::max(plate.width, m_lvLabel->getTextSize().width + 2 * plateMargin), plate.height});
    m_powLabel->setString(lang(texts::powerGained));
    // A row with less power than the one before shows "+0", not a negative number behind the plus
    // sign.
    m_powNumLabel->setString("+" + CC_CMDITOA(std::max(0, gain("power"))));
    m_skillLabel->setString(lang(texts::skills));
    m_skillHintLabel->setString(lang("client.whereSkillsAre"));
    m_skillNumLabel->setString("+" + std::to_string(gain("endowment")));
}

void UserUpgradeView::showRewards() {
    m_rewardTitleLabel->setString(lang(texts::rewardsTitle));
    const int count = static_cast<int>(m_items.size());
    for (int i = 0; i < count; ++i) {
        Node* reward = createReward(m_items[i]);
        // Fills the rows from left to right and downwards: reward 4 is in column 1 of row 1, at
        // (140, -150).
        reward->setPosition(rewardRoom.width * static_cast<float>(i % columns), -rewardRoom.height * static_cast<float>(i / columns));
        m_rewardlist->addChild(reward);
    }
    // Height of the rows beyond the first, for which the layout has no room. Three rewards need 0
    // more, four need 150 and seven need 300. There is at least one reward here, because init()
    // stops without items.
    const float more = rewardRoom.height * static_cast<float>((count - 1) / columns);
    for (Node* panel : {m_touchNode.get(), m_buildBG.get(), m_kuangBG.get()})
        panel->setContentSize(panel->getContentSize() + Size(0, more));
    // The two halves move apart by half the added height each, 75 points for four rewards, which
    // suits panels that grow about their centre.
    m_upperNode->setPositionY(m_upperNode->getPositionY() + more / 2);
    m_lowerNode->setPositionY(m_lowerNode->getPositionY() - more / 2);
}

Node* UserUpgradeView::createReward(const std::string& itemId) {
    NineSlice* frame = CCLoadSprite::createScale9Sprite("mail_icon_touxiang.png");
    frame->setContentSize(rewardFrame);
    Sprite* picture = CCLoadSprite::createSprite(pictureOf(itemId), true, CCLoadSpriteType_GOODS);
    // Keeps the pictures in the order of m_items; flightOfRewards() pairs them by index.
    m_pictures.emplace_back(CCCommonUtils::setSpriteMaxSize(picture, pictureSide, true));
    CCLabelZD* name = CCLabelZD::create("", nameSize, Size(rewardRoom.width - 4, 0), TextAlign::Center, VerticalAlign::Top);
    name->setFittingString(CCCommonUtils::getNameById(itemId), nameSize, Size(0, rewardRoom.height - rewardFrame.height));
    name->setAnchorPoint(0.5f, 1);
    name->setPositionY(nameY);
    Node* reward = Node::create();
    for (Node* part : std::initializer_list<Node*>{frame, picture, name}) reward->addChild(part);
    return reward;
}

// Animating the level-up

void UserUpgradeView::playLvAnim() {
    // Starts the title almost invisibly small, so that the throb makes it spring up. The two
    // numbers throb from their normal size.
    m_titleLabel->setScale(0.1f);
    for (Node* label : std::initializer_list<Node*>{m_titleLabel, m_powNumLabel, m_skillNumLabel}) label->runAction(throb());
    scheduleOnce(&UserUpgradeView::playLvParticle, 0.15f);
}

void UserUpgradeView::playLvParticle(float) {
    ParticleController::initParticle();
    m_LvAnimNode->removeAllChildren();
    m_hatAnimNode->removeAllChildren();
    addParticles(m_LvAnimNode, "Capacity_", 1, 6);
    addParticles(m_hatAnimNode, "LevelUp_", 1, 7);
    playSound("ui_levelup");
    // The count is of repetitions after the first run, so 5 gives the 6 bursts.
    schedule(&UserUpgradeView::playGiftAnim, burstPause, bursts - 1, 0);
}

void UserUpgradeView::playGiftAnim(float) {
    const auto within = [](float length) { return static_cast<float>(data()->getRand(0, static_cast<int>(length))); };
    Node* burst = Node::create();
    burst->setPosition(within(getContentSize().width), within(getContentSize().height));
    addParticles(burst, "Fireworks_", 1, 4);
    addChild(burst, aboveAll);
    // The action runs on the burst itself, so the captured pointer is valid whenever the callback
    // is called.
    Action* lastSparks = Callback::create([burst](Object*) { addParticles(burst, "Fireworks_", 5, 5); });
    burst->runAction(Sequence::create(DelayTime::create(burstLength), lastSparks));
}

/// Returns a function that makes the rewards fly from their present positions, to be called when the server has granted them.
std::function<void()> UserUpgradeView::flightOfRewards() const {
    // Reads the positions now, in world coordinates, and copies them with the items. The returned
    // function uses nothing of the dialog, which has been closed by the time the server answers.
    std::vector<Point> places;
    for (const Node* picture : m_pictures) places.push_back(picture->getParent()->convertToWorldSpace(picture->getPosition()));
    return [items = m_items, places] {
        std::vector<float> delays;
        // Gives each reward its own start time, then shuffles the times. Three rewards leave after
        // 0.1, 0.2 and 0.3 seconds, in random order.
        for (std::size_t i = 1; i <= items.size(); ++i) delays.push_back(flightPause * static_cast<float>(i));
        std::shuffle(delays.begin(), delays.end(), std::minstd_rand(static_cast<unsigned>(now())));
        for (std::size_t i = 0; i < items.size(); ++i) FlyRewardPic::addFlyRewardAnim("goods", places[i], pictureOf(items[i]), delays[i]);
        playSound("ui_collect");
    };
}

// Collecting the reward and sharing the level-up

bool UserUpgradeView::answerBackKey() {
    doRewardCollect();
    // Also true during the opening time, when doRewardCollect() ignores the key.
    return true;
}

void UserUpgradeView::doRewardCollect() {
    // The order of the tests matters: a tap that comes too early must not mark the reward as
    // collected. After that, the exchange lets the first call through and stops later ones, such
    // as a share that ends after a tap.
    if (!m_hearsPlayer || std::exchange(m_isCollected, true)) return;
    // The flight is prepared before closeSelf(), while the pictures are still in their places.
    request::collectLevelReward(m_collectedLevel, Outcome().raising(s_isCollecting).granted(flightOfRewards()));
    closeSelf();
}

void UserUpgradeView::onShareBtnClick(Object*, ControlEvent) {
    const PlayerInfo& player = data()->playerInfo;
    // The button stays disabled for as long as m_sharing holds this outcome. endWait() ends that
    // by replacing it with an empty one.
    m_sharing = Outcome().disabling(m_fbShareBtn).blocking(m_fbShareBtn);
    data()->isInOuterActivity = true;
    std::string descriptionId;
    // The server's offer supplies the texts, link and picture. Without an offer, the post uses
    // general texts, and its link and picture come from the settings.
    if (const Dictionary* offer = shareOffer()) {
        descriptionId = offer->stringForKey("linkDescription");
        FBUtilies::fbPublishFeedDialog(lang(offer->stringForKey("name")), lang(offer->stringForKey("caption")),
                                       lang(descriptionId, std::to_string(player.level)), offer->stringForKey("link"),
                                       offer->stringForKey("pictureUrl"), 1, offer->stringForKey("ref"));
    } else {
        FBUtilies::fbPublishFeedDialog("Vornhold", lang(texts::buildYourOwnCity), lang(texts::myLordLevelledUp), Settings::get("feedLink"),
                                       Settings::get("feedPicture"), 1);
    }
    FBUtilies::appEventShareLog(std::to_string(player.serverId), player.level, buildings()->getMainCityLv(), descriptionId);
    FBUtilies::appEventLevelUp(player.level);
}

void UserUpgradeView::shareSuccess(Object*) { scheduleOnce(&UserUpgradeView::endShare, 0.12f); }

void UserUpgradeView::endShare(float) {
    // doRewardCollect() closes the dialog, which may drop the last other reference to it. This one
    // keeps the object alive until the method returns.
    const Ref<UserUpgradeView> held(this);
    endWait();
    doRewardCollect();
}

}
