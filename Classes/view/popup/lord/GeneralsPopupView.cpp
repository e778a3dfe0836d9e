/*
 * Builds and runs a lord's page, either for the player or for another lord. The static create with
 * an id opens the own page directly or requests the profile first; init then records which kind it
 * is in m_isSelf, and the layout, the figures and the tap handling branch on that flag. While the
 * own page is on screen, update copies experience, stamina and free skill points from the model
 * into the widgets. Leaving for the skills or the previous page goes through fadeThen, which
 * stores the next step in m_afterFading until the FadeOut animation reports its end to onFaded.
 */
#include "Classes/view/popup/lord/GeneralsPopupView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/DataRecordCommand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/quests/AchievementController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/chat/ChatInfo.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/request/alliance.h"
#include "Classes/net/request/lord.h"
#include "Classes/view/guiExt/fillBar.h"
#include "Classes/view/guiExt/fractionOf.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/alliance/AllianceInfoPopupView.h"
#include "Classes/view/popup/alliance/CheckAllianceInfoView.h"
#include "Classes/view/popup/kingdom/court/ManagerKingdomView.h"
#include "Classes/view/popup/lord/lordLooks.h"
#include "Classes/view/popup/lord/profile/ChangeNickNameView.h"
#include "Classes/view/popup/lord/profile/ChangePicView.h"
#include "Classes/view/popup/lord/profile/RoleInfoView.h"
#include "Classes/view/popup/lord/profile/RoleKingdomInfoView.h"
#include "Classes/view/popup/lord/skills/GeneralSkillListPopUpView.h"

namespace game {

namespace {
constexpr int portraitSheets = 4;
// A finger that moves vertically by more than steadyTap between touch and release is not treated
// as a tap.
constexpr float steadyTap = 19, levelDrop = 50;
constexpr Point tipPlace{325, 170};
// Ranks above this one may invite, so with the value 3 an inviting member needs rank 4 or higher.
constexpr int highestPlainRank = 3;
constexpr int buttonRecord = 2, skillsButton = 3;
constexpr int conversation = 10;

// A negative stored value counts as 0, so that neither the text nor the bar shows less than
// nothing.
int stamina() { return std::max(0, world()->stamina); }
int mostStamina() { return data()->worldConfig.monsterCount; }

/// Positions a block in the lower row, and places its tap area over it.
void place(Node* block, float x, Node* tapArea) {
    // The position has to be set before boundingBox is read, or the tap area would lie over the
    // old place. boundingBox uses the coordinates of the block's parent, so tapArea must be
    // positioned in the same coordinates.
    block->setPositionX(x);
    tapArea->setContentSize(block->getContentSize());
    tapArea->setPosition(block->boundingBox().origin);
}

/// Enlarges the portrait in a tall window. Its lower edge keeps its position, because the image is cut off there.
void growPortrait(Node* holder, float extraHeight) {
    constexpr float height = 400, largest = 1.75f;
    // For example, 200 extra gives a scale of 1.5, and y changes by -200 + 0.5 * 400 / 2 = -100.
    // From 300 extra onwards the scale stays at 1.75. The last term in y is half the growth of the
    // image, which makes up for scaling around its centre.
    const float scale = std::min(largest, 1 + extraHeight / height);
    holder->setScale(scale);
    holder->setPositionY(holder->getPositionY() - extraHeight + (scale - 1) * height / 2);
}

GeneralsPopupView* sampleOfOther() {
    // This reference ends with the function; afterwards the page relies on its own m_playerInfo.
    const Ref<PlayerInfo> other = adopt(new PlayerInfo);
    other->updateInfo(rowOf({{"uid", "2"}, {"name", "Rosalind"}, {"pic", "g024"}, {"level", 12}}));
    other->setAllianceId("1");
    return GeneralsPopupView::create(other.get());
}

const ViewEntry<GeneralsPopupView> s_own("GeneralsPopupView", [] { return GeneralsPopupView::create(); });
const ViewEntry<GeneralsPopupView> s_other("GeneralsPopupViewOfOther", &sampleOfOther);
}

// The tooltip about stamina

ClickTipView* ClickTipView::create() { return initialised(new ClickTipView); }

bool ClickTipView::init() {
    if (!Node::init()) return false;
    m_bg = CCLoadSprite::createScale9Sprite("bg3.png");
    // With the anchor at the bottom centre, the background grows upwards from the node's position
    // when the text gets longer. update centres the label at half that height to match.
    m_bg->setAnchorPoint(0.5f, 0);
    addChild(m_bg);
    m_label = CCLabelZD::create("", 18);
    m_label->setColor({225, 191, 137});
    // The width is fixed and the height of 0 lets the text wrap to as many lines as it needs.
    // update measures the result.
    m_label->setDimensions(300, 0);
    m_label->setAnchorPoint(0.5f, 0.5f);
    addChild(m_label);
    update(0);
    return true;
}

void ClickTipView::update(float) {
    // Time until the next point: with an interval of 300, a last point at 1000 and the present at
    // 1120, 180 remain.
    const double left = WorldController::getStatmineIntervalTime() + world()->lastStaminaTime - world()->getTime();
    // The countdown is left out when stamina is full or the time has already run out; then just
    // the general explanation appears.
    const bool isFilling = stamina() < mostStamina() && left >= 0;
    m_label->setString((isFilling ? lang(texts::nextStaminaPointIn, CC_CMDITOA(left)) + "\n" : "") + lang(texts::staminaComesBack));
    // Measured after setString, because the height depends on the wrapped text. The added 30
    // leaves 15 above and below, like the 330 wide background around the 300 wide label.
    const float height = m_label->getContentSize().height * m_label->getOriginScaleY() + 30;
    m_bg->setContentSize(330, height);
    m_label->setPosition(0, height / 2);
}

// Creating the lord's page

GeneralsPopupView::GeneralsPopupView() = default;
GeneralsPopupView::~GeneralsPopupView() = default;

GeneralsPopupView* GeneralsPopupView::create(PlayerInfo* player) { return initialised(new GeneralsPopupView, player); }

void GeneralsPopupView::create(const std::string& uid) {
    // The own page is created without a player, which is what makes init set m_isSelf and read the
    // global player data.
    if (uid == data()->playerInfo.uid)
        popups()->openPage(create());
    else
        request::profile(uid, Outcome().blocking().granted(popups()->whileHere(&GeneralsPopupView::onGetPlayerInfoCallback)));
}

void GeneralsPopupView::onGetPlayerInfoCallback(Object* answer) {
    auto* profile = dynamic_cast<Dictionary*>(answer);
    // An answer that is no dictionary or carries an error code opens no page.
    if (!profile || profile->has("errorCode")) return;
    // The profile goes into a new object, so the player's own data stays untouched.
    const Ref<PlayerInfo> player = adopt(new PlayerInfo);
    player->updateInfo(profile);
    if (Dictionary* alliance = profile->dictForKey("alliance")) {
        player->setAllianceId(alliance->stringForKey("uid"));
        player->allianceInfo->updateAllianceInfo(alliance);
        // Set after updateAllianceInfo, so that the lord's server is the value that remains.
        player->allianceInfo->serverId = player->serverId;
    }
    // The medals go to the shared controller and not into the player object, so each profile that
    // arrives has to hand over its own list.
    AchievementController::getInstance()->getOtherMedalInfo(profile->arrayForKey("medalList"));
    popups()->openPage(create(player.get()));
}

bool GeneralsPopupView::init(PlayerInfo* player) {
    holdSheets(this, {501, 502});
    // The members named in bindLayout are used from here on, so a failed layout must end init at
    // once.
    if (!initWithLayout("GeneralDetailCCB")) return false;
    stretchToWindow({m_buildBG}, {m_bottomNode});
    growPortrait(m_bustPic, getExtendHeight());
    // Only a null player means the own page. Passing the player's own PlayerInfo explicitly would
    // produce the page for another lord.
    m_isSelf = !player;
    // The full width is read before update first resizes the bar. The stamina bar uses the same
    // value.
    m_barWidth = m_expBar->getContentSize().width;
    m_playerInfo = player ? player : &data()->playerInfo;
    for (Node* block : {m_proBaseNode.get(), m_resetNode.get(), m_BuffBaseNode.get()}) block->setVisible(m_isSelf);
    for (Node* block : {m_bNode.get(), m_MailBaseNode.get(), m_AllianceBaseNode.get(), m_otherInfoNode.get()}) block->setVisible(!m_isSelf);
    m_isSelf ? arrangeOwn() : arrangeOther();

    m_staminaTip = ClickTipView::create();
    m_staminaTip->setVisible(false);
    m_staminaTip->setPosition(tipPlace);
    // The high z-order keeps the tooltip above its siblings in m_bottomNode.
    m_bottomNode->addChild(m_staminaTip, 100);
    m_infoNodeTitle->setString(lang(texts::detailsTitle));
    m_expName->setString(lang(texts::experience));
    m_staminaName->setString(lang("client.stamina"));
    m_otherInfoNodeTitle->setString(lang(texts::detailsTitle));
    m_buffNodeTitle->setString(lang(texts::lordBonuses));
    m_mailNodeTitle->setString(lang(texts::mailThisPlayer));
    m_btnText->setString(lang(texts::skills));
    m_kingTTF->setString(lang(texts::lordsKingdom));
    m_kingTTF->setVisible(m_isSelf);
    m_kingNode->setVisible(OfficeInfo::isKings(m_playerInfo->officer));
    getAnimationManager()->setAnimationCompletedCallback(this, &GeneralsPopupView::onFaded);
    return true;
}

void GeneralsPopupView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_bustPic, m_buildBG, m_bottomNode, m_bNode, m_nameTxt, m_level, m_levelnode2, m_kingNode, m_kingTTF,
                 m_proBaseNode, m_infoNodeTitle, m_expBar, m_expTxt, m_staminePro, m_stamineText, m_expName, m_staminaName, m_resetNode,
                 m_btnText, m_skillNumNode, m_pointText, m_BuffBaseNode, m_buffNodeTitle, m_MailBaseNode, m_mailNodeTitle, m_otherInfoNode,
                 m_otherInfoNodeTitle, m_AllianceBaseNode, m_allianceNodeTitle, m_allianceIconSpr, m_allianceIconCheckSpr, m_touchNode,
                 m_nameTouch, m_clickNode2, m_clickNode7, m_clickNode8, m_clickNode9);
    // Three names go into one list, so that arrangeOther can hide these decorations together.
    layout.list("Spr_bar_L", m_nameDecorations).list("Spr_bar_R", m_nameDecorations).list("Spr_nameBg", m_nameDecorations);
    layout.selector("onSkillBtnClick", this, &GeneralsPopupView::onSkillBtnClick);
}

void GeneralsPopupView::arrangeOwn() {
    // The tap areas are shared between both kinds of page. Here m_clickNode8 covers the bonuses
    // and m_clickNode7 the skills; arrangeOther puts them over the alliance and the mail block.
    // onOwnTap and onOtherTap must agree with these assignments.
    place(m_BuffBaseNode, 140, m_clickNode8);
    place(m_resetNode, 415, m_clickNode7);
}

void GeneralsPopupView::arrangeOther() {
    place(m_otherInfoNode, 170, m_clickNode9);
    place(m_AllianceBaseNode, 325, m_clickNode8);
    place(m_MailBaseNode, 480, m_clickNode7);
    for (Node* decoration : m_nameDecorations) decoration->setVisible(false);
    m_levelnode2->setVisible(true);
    // These shifts are relative to the present position, so this method must run once per page.
    // init is its one caller.
    m_levelnode2->setPositionY(m_levelnode2->getPositionY() - levelDrop);
    m_level->setPositionY(m_level->getPositionY() - levelDrop);
    arrangeAlliance();
}

void GeneralsPopupView::arrangeAlliance() {
    const bool isMember = m_playerInfo->isInAlliance();
    // There are three cases. A member gets the check icon and the alliance caption; a lord without
    // an alliance who can be invited gets the other icon and the invitation caption; one who
    // cannot be invited gets a grey check icon with that same caption. Exactly one of the two
    // icons is visible.
    const bool canBeTapped = isMember || canInvite();
    constexpr Color3 grey{166, 166, 166};
    m_AllianceBaseNode->setColor(canBeTapped ? WHITE : grey);
    CCCommonUtils::setSpriteGray(m_allianceIconCheckSpr, !canBeTapped);
    m_allianceIconCheckSpr->setVisible(isMember || !canBeTapped);
    m_allianceIconSpr->setVisible(!isMember && canBeTapped);
    m_allianceNodeTitle->setString(lang(isMember ? texts::allianceCaption : texts::invite));
}

// Looks at the viewing player alone: in an alliance, on the own server and of sufficient rank.
// Whether the shown lord already has an alliance is checked by the callers.
bool GeneralsPopupView::canInvite() const {
    const PlayerInfo& own = data()->playerInfo;
    return own.isInAlliance() && own.isInSelfServer() && own.allianceInfo->rank > highestPlainRank;
}

void GeneralsPopupView::onEnter() {
    PopupBaseView::onEnter();
    showTitle(lang(texts::lordTitle), HudPlainPage);
    askServer();
    // A step left over from an interrupted fade would otherwise run when FadeIn ends, and would
    // block taps until then.
    m_afterFading = nullptr;
    getAnimationManager()->runAnimationsForSequenceNamed("FadeIn");
    // The false argument means that touches are not swallowed, so other handlers still receive
    // them.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, false);
    news()->addObserver(this, &GeneralsPopupView::refreshView, "msg_change_player_pic");
    news()->addObserver(this, &GeneralsPopupView::updatePlayerName, "msg_change_player_NAME");
    // A level-up shares the handler of a name change, because updatePlayerName writes both the
    // name and the level.
    news()->addObserver(this, &GeneralsPopupView::updatePlayerName, "PlayerLevelup");
    // Calls update every frame, so the figures on the own page follow the model without
    // notifications.
    scheduleUpdate();
    post("guide_index_change", String::create("UI_leader"));
}

void GeneralsPopupView::onExit() {
    unscheduleUpdate();
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS);
    // Counterpart of the loop in refreshView, which passes true for the same sheets. Both loops
    // must cover the same range.
    for (int sheet = 1; sheet <= portraitSheets; ++sheet) CCLoadSprite::doResourceByVekGeneralIndex(sheet, false);
    PopupBaseView::onExit();
}

Node* GeneralsPopupView::getGuideNode(const std::string& name) const {
    if (name == "LE_back") return hud()->m_popupReturnBtn;
    // Callers must expect null when the area is hidden. On another lord's page this same node lies
    // over the mail block.
    return m_clickNode7->isVisible() ? m_clickNode7.get() : nullptr;
}

// Updating the page

void GeneralsPopupView::askServer() {
    // Sends no request in spite of its name; it redraws the page from m_playerInfo, which was
    // filled before the page was created.
    updatePlayerName();
    refreshView();
}

void GeneralsPopupView::updatePlayerName(Object*) {
    constexpr float nameFont = 28, plateWidth = 340;
    m_nameTxt->setFittingString(m_playerInfo->name, nameFont, {plateWidth, 0});
    m_level->setString(" " + lang(texts::levelNumber, CC_ITOA(m_playerInfo->level)));
}

void GeneralsPopupView::refreshView(Object*) {
    // Fills in the figures at once instead of leaving them until the next frame.
    update(0);
    m_playerInfo->picType = CCCommonUtils::getIndexByPic(m_playerInfo->pic);
    // The sheets come before createSprite, which looks up a frame by name. A pic of "g024" leads
    // to "lingzhu_lord_middle_g024.png", and an empty one falls back to the portrait with index 0.
    for (int sheet = 1; sheet <= portraitSheets; ++sheet) CCLoadSprite::doResourceByVekGeneralIndex(sheet, true);
    const std::string picture = m_playerInfo->pic.empty() ? CCCommonUtils::getPicByIndex(0) : m_playerInfo->pic;
    Sprite* portrait = CCLoadSprite::createSprite("lingzhu_lord_middle_" + picture + ".png");
    portrait->setOpacity(0);
    portrait->runAction(FadeIn::create(0.5f));
    // Without this, each change of portrait would leave the old one underneath.
    m_bustPic->removeAllChildren();
    m_bustPic->addChild(portrait, 0, 0);
}

void GeneralsPopupView::update(float seconds) {
    // The widgets below belong to the own page; another lord's figures are not refreshed.
    if (!m_isSelf) return;
    const int freePoints = generals()->getFreePointsOfLord();
    m_pointText->setString(CC_ITOA(freePoints));
    m_skillNumNode->setVisible(freePoints > 0);
    m_expTxt->setString(CC_CMDITOA(m_playerInfo->exp) + "/" + CC_CMDITOA(m_playerInfo->maxExp));
    const auto fill = [this](NineSlice* bar, float share) {
        // A nine-slice has end pieces that do not shrink to nothing, so an empty bar is hidden.
        bar->setVisible(share > 0);
        fillBar(bar, m_barWidth, share);
    };
    fill(m_expBar, fractionOf(m_playerInfo->exp, m_playerInfo->maxExp));
    m_stamineText->setString(text::format("%d/%d", stamina(), mostStamina()));
    fill(m_staminePro, fractionOf(stamina(), mostStamina()));
    // The tooltip does not schedule itself. Its countdown advances through this call, and only
    // while it is showing.
    if (m_staminaTip->isVisible()) m_staminaTip->update(seconds);
}

// Handling taps

bool GeneralsPopupView::ccTouchBegan(Touch* touch) {
    // Once a fade-out has begun, further taps are refused, so they cannot replace the step that is
    // waiting.
    if (m_afterFading) return false;
    // The tooltip appears on touching the stamina area and stays while the finger is down. What
    // else was hit is decided in ccTouchEnded.
    m_staminaTip->setVisible(isTouchOnShown(m_touchNode, touch));
    return true;
}

void GeneralsPopupView::ccTouchEnded(Touch* touch) {
    // A touch that showed the tooltip ends by hiding it and triggers nothing else.
    if (m_staminaTip->isVisible()) return m_staminaTip->setVisible(false);
    // Only vertical movement counts: from y 600 to 625 is a drag, while a sideways movement still
    // passes as a tap.
    if (std::abs(touch->getLocation().y - touch->getStartLocation().y) > steadyTap) return;
    m_isSelf ? onOwnTap(touch) : onOtherTap(touch);
}

void GeneralsPopupView::ccTouchCancelled(Touch*) { m_staminaTip->setVisible(false); }

void GeneralsPopupView::onOwnTap(const Touch* touch) {
    // The first area that matches wins, so the order of these checks decides where areas overlap.
    if (isTouchOnShown(m_clickNode7, touch)) {
        fadeThen(&GeneralsPopupView::openSkills);
        (new DataRecordCommand(buttonRecord, nullptr, numbersOf(std::vector{skillsButton})))->sendAndRelease();
    } else if (isTouchOnShown(m_nameTouch, touch)) {
        popups()->addPopupView(ChangeNickNameView::create(std::to_string(itemIds::rename)));
    } else if (isTouchOnShown(m_clickNode2, touch)) {
        popups()->addPopupView(ChangePicView::create());
    } else if (isTouchOnShown(m_clickNode8, touch)) {
        playTapSound();
        popups()->openPage(RoleKingdomInfoView::create(m_playerInfo));
    } else if (isTouchOnShown(m_kingNode, touch)) {
        popups()->openPage(ManagerKingdomView::create());
    }
}

void GeneralsPopupView::onOtherTap(const Touch* touch) {
    if (isTouchOnShown(m_clickNode7, touch)) {
        mailbox()->openMailDialogViewFirst(m_playerInfo->name, m_playerInfo->uid, "", conversation);
    } else if ((m_playerInfo->isInAlliance() || canInvite()) && isTouchOnShown(m_clickNode8, touch)) {
        playTapSound();
        onAllianceClick();
    } else if (isTouchOnShown(m_clickNode9, touch)) {
        playTapSound();
        popups()->openPage(RoleInfoView::create(m_playerInfo));
    }
}

void GeneralsPopupView::onAllianceClick() {
    if (!m_playerInfo->isInAlliance()) {
        if (canInvite()) request::inviteToAlliance(m_playerInfo->uid, Outcome(this).granted(&GeneralsPopupView::inviteFunc));
    } else if (m_playerInfo->getAllianceId() == data()->playerInfo.getAllianceId()) {
        popups()->openPage(AllianceInfoPopupView::create(m_playerInfo->allianceInfo));
    } else {
        popups()->openPage(CheckAllianceInfoView::create(m_playerInfo->allianceInfo));
    }
}

void GeneralsPopupView::inviteFunc(Object*) {
    // Runs after the invitation was granted: the alliance chat gets a notice, and the player sees
    // a short hint.
    AllianceManager::sendNotice(lang(texts::iInvitedPlayer, m_playerInfo->name), ChatInfo::AllianceNotice);
    flyHintById(texts::invitationSent);
}

// Leaving the page

void GeneralsPopupView::onSkillBtnClick(Object*, ControlEvent) { fadeThen(&GeneralsPopupView::openSkills); }

void GeneralsPopupView::fadeOut() { fadeThen(&GeneralsPopupView::goBack); }

void GeneralsPopupView::fadeThen(void (GeneralsPopupView::*next)()) {
    // std::exchange stores the new step and returns the previous one. The animation starts only if
    // no step was waiting; otherwise the running fade continues and ends with the newer step.
    if (!std::exchange(m_afterFading, next)) getAnimationManager()->runAnimationsForSequenceNamed("FadeOut");
}

void GeneralsPopupView::onFaded() {
    // The callback also fires after FadeIn, when no step is waiting. The step is cleared before it
    // is called, and a page that has left the scene does nothing; onEnter discards what remains.
    if (m_afterFading && isRunning()) (this->*std::exchange(m_afterFading, nullptr))();
}

void GeneralsPopupView::openSkills() { popups()->openPage(GeneralSkillListPopUpView::create(GeneralInfo::lord(), skillTree::war)); }

void GeneralsPopupView::goBack() {
    // Announces the same name for which getGuideNode returns the return button.
    post("guide_index_change", String::create("LE_back"));
    popups()->goBackPopupView();
}

}
