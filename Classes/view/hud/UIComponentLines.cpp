/*
 * Shows the teams of builders, the marches, the recommended quest and the newest chat message on
 * the main HUD. The lists are rebuilt from the model instead of being patched. When one quest
 * replaces another, a chain of actions runs: `questBGHideAction` folds the line, `questBGAction`
 * unfolds it, `showQuestText` shows the name again, and `playQuestRect` makes it glow until
 * `hideQuestRect`. Some state lives only in nodes: the visibility of `m_sprExpansion` tells
 * whether the list of marches is collapsed, and the scale of `m_questContextBG` whether the quest
 * line is open.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/GUI/RollingText.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/nameWithAlliance.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/quests/notifyTutorial.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/view/hud/BuildQueueCell.h"
#include "Classes/view/hud/BuildQueueView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/alliance/AllianceAni.h"
#include "Classes/view/popup/quests/AchievementNewPopUpView.h"

// Builders, marches, the quest line and the chat line on the main HUD.

namespace game {

namespace {
constexpr int gold = 5;  // the reward type that stands for gold

// Moves the hand to and fro for 7 seconds, 7 times 2 moves of half a second. That is as long as
// the glow in `playQuestRect`, whose end hides the hand.
void pointAtQuest(Node* hand) {
    constexpr Point away{-77, 127}, close{-93, 118};
    constexpr float seconds = 0.5f;
    constexpr int times = 7;
    hand->stopAllActions();
    hand->setPosition(away);
    hand->setVisible(true);
    hand->runAction(Repeat::create(Sequence::create(MoveTo::create(seconds, close), MoveTo::create(seconds, away)), times));
}

/// Adds a team of builders to the HUD. Returns null if the player does not have this team.
BuildQueueCell* addBuilders(Node* place, int number) {
    constexpr int teams[] = {QueueController::builders, QueueController::secondBuilders, QueueController::thirdBuilders};
    constexpr Point first{50, 50};
    constexpr float distance = 120;
    if (!queues()->checkQueueisOpen(teams[number], QUEUE_BUILDING)) return nullptr;
    BuildQueueCell* cell = BuildQueueCell::create(teams[number]);
    if (!cell) return nullptr;
    // The teams stand below each other: number 0 at y = 50, 1 at -70, 2 at -190.
    cell->setPosition(first - Point(0, distance * static_cast<float>(number)));
    place->addChild(cell);
    return cell;
}
}

// Teams of builders

void UIComponent::updateBuildState(bool visible) {
    m_buildNode->removeAllChildren();
    // `m_buildNode` owned the cells, so the pointers must be cleared together with its children,
    // also if nothing is shown afterwards. Otherwise they would point to removed cells.
    for (BuildQueueCell*& cell : m_builders) cell = nullptr;
    if (!visible) return;
    m_builders[0] = addBuilders(m_buildNode, 0);
    openShowBuildQueue2();
}

/// In the city, shows all teams of builders that the player has. Does nothing on the world map, where the list of marches takes their
/// place.
void UIComponent::openShowBuildQueue2() {
    // Without the first team the builders count as hidden, and the others are not added either.
    if (!m_builders[0]) return;
    // Fills only the empty places, so repeated calls add no second cell for a team.
    for (int i = 1; i < builderTeams; ++i)
        if (!m_builders[i]) m_builders[i] = addBuilders(m_buildNode, i);
}

// List of marches

void UIComponent::createCropSceneUI() {
    constexpr int shownAtOnce = 3;
    constexpr float rowHeight = 59, belowRows = 79;
    m_queueCell->removeAllChildren();
    // A march needs at least one more second to be listed: at time 1000, its end must be 1001 or
    // later.
    const double soonest = world()->getTime() + 1;
    // The pointers refer to entries of `queueList` and are used only during this call.
    std::vector<const QueueInfo*> marches;
    for (const auto& [qid, queue] : data()->queueList) {
        const bool isMarch = queue.type == QUEUE_MARCH || (queue.type >= QUEUE_MARCH_COLLECT && queue.type <= 22);
        if (isMarch && queue.updateTime >= soonest) marches.push_back(&queue);
    }
    // `hidden` is zero or negative if there are at most three marches; the list then needs no
    // button to expand it.
    const int count = static_cast<int>(marches.size()), hidden = count - shownAtOnce;
    m_marchCntTTF->setString(lang(texts::troops) + ": " + CC_ITOA(count) + "/" + CC_ITOA(WorldController::getMaxMarchCount()));

    const bool isCollapsed = m_sprExpansion->isVisible();
    const int rows = isCollapsed ? std::min(count, shownAtOnce) : count;
    for (int i = 0; i < rows; ++i) {
        BuildQueueView* row = BuildQueueView::create(marches[i]->key, marches[i]->qid, marches[i]->type);
        row->setPosition(0, -rowHeight * static_cast<float>(i));
        // The rows are added from top to bottom. `getMarchRows` relies on this order when it takes
        // the last child as the lowest row.
        m_queueCell->addChild(row, 0, marches[i]->qid);
    }
    m_expansionNode->setVisible(hidden > 0);
    m_mapButtonsNode->setVisible(true);
    if (hidden <= 0) return;
    m_lbExpansion->setString(isCollapsed ? CC_ITOA(hidden) + " " + lang(texts::more) : lang(texts::showLess));
    // The button moves below the last row. With five marches, it is at y = -79 while the list is
    // collapsed, and at -59 * 2 - 79 = -197 when all rows are shown.
    m_expansionNode->setPosition(0, (isCollapsed ? 0 : -rowHeight * static_cast<float>(hidden)) - belowRows);
    // The nodes are compared in window coordinates, since their own positions are relative to
    // their parents. The map buttons disappear when the expanded list reaches down to the top of
    // `m_miniBG`.
    const float lowerEdge = m_expansionNode->convertToWorldSpace({}).y - m_cdExpansion->getContentSize().height / 2;
    m_mapButtonsNode->setVisible(lowerEdge > m_miniBG->convertToWorldSpace({0, m_miniBG->getContentSize().height}).y);
}

Rect UIComponent::getMarchRows() const {
    constexpr Size row{204, 59};
    const auto& rows = m_queueCell->getChildren();
    // Without this check, `back()` would be called on an empty list.
    if (rows.empty()) return {};
    const Point lowest = rows.back()->convertToWorldSpace({}), top = m_queueNode->convertToWorldSpace({});
    return {lowest, {row.width, top.y - lowest.y}};
}

void UIComponent::onAddQueue(Object*) { createCropSceneUI(); }

void UIComponent::onCDExpansion(Object*, ControlEvent) {
    cancelMoveBuild();
    // The two pictures are swapped before the list is rebuilt, because `createCropSceneUI` reads
    // the new state from `m_sprExpansion`.
    const bool wasCollapsed = m_sprExpansion->isVisible();
    m_sprExpansion->setVisible(!wasCollapsed);
    m_sprPack->setVisible(wasCollapsed);
    createCropSceneUI();
}

// The quest line, which shows the recommended quest

void UIComponent::updateQuestState(Object*) {
    constexpr int lineWidth = 390;
    constexpr Color3 textColor{254, 220, 165};
    QuestInfo* quest = quests()->getRecommendQuest(false);
    // Has to be compared before `m_quest` is overwritten. The first quest after none does not
    // count as a change, so it appears without sparks and folding.
    const bool isChanged = m_quest && quest != m_quest;
    m_quest = quest;
    m_questNameNode->removeAllChildren();
    m_questGoldNode->removeAllChildren();
    m_questBG->setVisible(quest != nullptr);
    if (quest) {
        Array* line = Array::create();
        line->addObject(String::create(quest->name));
        m_questNameNode->addChild(RollingText::create(line, lineWidth, textColor));
        checkShowQuestPrc();
        if (AllianceAni* coin = quest->rewards(gold) ? AllianceAni::create() : nullptr) {
            coin->m_alliance->setVisible(false);
            m_questGoldNode->addChild(coin);
        }
        // Does not restart the glow while its picture is visible, as this function can run again
        // for the same quest.
        if (!m_questContextBG1->isVisible()) playQuestRect();
    }
    showCompletedQuests(quests()->getCompleteQuestNum());
    if (!isChanged) return;
    constexpr int sparks = 6;
    m_questAnimNode->removeAllChildren();
    for (int i = 1; i <= sparks; ++i)
        m_questAnimNode->addChild(ParticleController::createParticle("Capacity_" + CC_ITOA(i), Point(150, 0)));
    questBGHideAction();
}

void UIComponent::showCompletedQuests(int count) {
    // Stopping can catch the node in the middle of a hop, so it is put back to its place before a
    // new animation starts or the count drops to zero.
    m_questTipNode->stopAllActions();
    m_questTipNode->setPosition(questTipPlace);
    m_questTipBG->setVisible(count > 0);
    m_questTipNum->setString(count > 0 ? CC_ITOA(count) : "");
    if (count > 0) playQusetTiAnim();
}

void UIComponent::playQusetTiAnim() {
    constexpr float time = 0.2f, pause = 5;
    constexpr Point up{0, 10};
    const auto hop = [&] {
        return Sequence::create(EaseExponentialIn::create(MoveTo::create(time, questTipPlace + up)), MoveTo::create(time, questTipPlace),
                                EaseExponentialIn::create(MoveTo::create(time, questTipPlace - up)), MoveTo::create(time, questTipPlace));
    };
    // One hop takes 4 * 0.2 = 0.8 seconds. Three hops and the pause give a cycle of 2.4 + 5 = 7.4
    // seconds.
    m_questTipNode->runAction(RepeatForever::create(Sequence::create(Repeat::create(hop(), 3), DelayTime::create(pause))));
}

void UIComponent::questBGHideAction() {
    m_questNameNode->setVisible(false);
    m_questContextBG->runAction(Sequence::create(ScaleTo::create(0.3f, 1, 0), Callback::createWeak(this, &UIComponent::questBGAction)));
}

// Restores both scales, so it can finish `questBGHideAction`, which has set the height to 0, as
// well as `questIconAction`, which has set the width to 0.
void UIComponent::questBGAction() {
    m_questContextBG->runAction(Sequence::create(ScaleTo::create(0.3f, 1, 1), Callback::createWeak(this, &UIComponent::showQuestText)));
}

// Runs when the line has its full width again, which `playQuestRect` requires.
void UIComponent::showQuestText() {
    m_questNameNode->setVisible(true);
    playQuestRect();
}

// Opens the line from its icon: the icon turns upright within 0.3 seconds, and then the background
// grows from width 0. Until it is fully open, `playQuestRect` does nothing.
void UIComponent::questIconAction() {
    m_questContextBG1->setVisible(false);
    m_questTipNpcNode->setVisible(false);
    m_questContextBG->setScaleX(0);
    m_questNameNode->setVisible(false);
    m_questIcon->setRotation(-90);
    m_questIcon->runAction(Sequence::create(RotateTo::create(0.3f, 0), Callback::createWeak(this, &UIComponent::questBGAction)));
}

void UIComponent::checkShowQuestPrc() {
    m_questPrompt = 0;
    m_questRecSpr->setVisible(false);
}

void UIComponent::playQuestRect() {
    constexpr int glows = 5;
    constexpr float glowTime = 0.7f;
    // The glow needs a quest and a line of full width, and it stays off during the tutorial.
    if (!m_quest || guide()->isInTutorial() || m_questContextBG->getScaleX() != 1) return;
    m_questContextBG1->stopAllActions();
    // Starts transparent because the first step of each glow fades in. Five glows of 1.4 seconds
    // take 7 seconds.
    m_questContextBG1->setOpacity(0);
    m_questContextBG1->setVisible(true);
    if (CCCommonUtils::isTestPlatformAndServer("guide_skip_1")) pointAtQuest(m_questTipNpcNode);
    m_questContextBG1->runAction(
        Sequence::create(Repeat::create(Sequence::create(FadeIn::create(glowTime), FadeOut::create(glowTime)), glows),
                         Callback::createWeak(this, &UIComponent::hideQuestRect)));
}

void UIComponent::hideQuestRect() {
    // The time without activity starts again from zero after the highlight.
    m_questPrompt = 0;
    m_questRecSpr->stopAllActions();
    m_questRecSpr->setVisible(false);
    m_questRecNode->removeAllChildren();
    m_questTipNpcNode->setVisible(false);
}

void UIComponent::showQuest() {
    playSound("ui_open");
    popups()->openPage(AchievementNewPopUpView::create());
    notifyTutorial("UI_achievement");
}

// Follows the quest stored by the last `updateQuestState`, so the tap belongs to the quest on
// display even if the recommendation has changed since.
void UIComponent::onClickTarget() {
    playTapSound();
    notifyTutorial("UI_target");
    quests()->followQuest(m_quest);
}

// The chat line, which shows the newest message

void UIComponent::updateChatInfo(int channel) {
    if (ChatServiceLumo::coversGame()) return;
    m_chatName->setString("");
    // Once `KeptChat` is stored, later calls no longer change the stored channel. The message
    // shown still depends on the argument.
    if (m_chatChannel != KeptChat) m_chatChannel = channel;
    const bool isAllied = data()->playerInfo.isInAlliance();
    if (channel != CountryChat && channel != AllianceChat) return;
    const std::vector<ChatInfo>& lines = channel == CountryChat ? chat()->countryChats : chat()->allianceChats;
    // Alliance messages may still be in the list when the player has no alliance; they are not
    // shown then.
    if (lines.empty() || (channel == AllianceChat && !isAllied)) {
        // The name is empty here, so the text moves to the place where the name would begin.
        m_messageText->setPositionX(m_chatName->getPositionX());
        m_messageText->setString(lang(texts::noNewsSayHello));
    } else {
        showChatLine(lines.back());
    }
}

void UIComponent::showChatLine(const ChatInfo& line) {
    constexpr float gap = 4;
    // A player can have the same name as the herald who speaks for the game, but never the same colour.
    constexpr Color3 playerColor{255, 213, 122}, heraldColor{226, 160, 255};
    m_chatName->setColor(line.senderUid == ChatInfo::systemSender ? heraldColor : playerColor);
    std::string name = nameWithAlliance(line.name, line.asn, " ");
    if (line.vip > 0) name = lang(texts::vipLevelPrefix, CC_ITOA(line.vip)) + name;
    m_chatName->setString(name + ": ");
    // The width is known only after the name has been set, so the message is placed after that.
    m_messageText->setPositionX(m_chatName->getPositionX() + m_chatName->getContentSize().width + gap);
    m_messageText->setString(line.msg);
    shortenChatLine(line.msg);
}

// Expects the whole text to be in the label already, at its final position, because the first
// check measures the label as it is. The text must end left of x = -80 and be at most 30 high.
void UIComponent::shortenChatLine(const std::string& text) {
    constexpr float rightEdge = -80, lineHeight = 30;
    const auto fits = [this] {
        const Size size = m_messageText->getContentSize();
        return m_messageText->getPositionX() + size.width < rightEdge && size.height <= lineHeight;
    };
    if (fits()) return;
    // Search for the longest beginning of the text that fits together with the three dots.
    int shortest = 0, longest = utf8::length(text);
    while (shortest < longest) {
        // Rounding up makes the search end. With 4 and 5 left, it tries 5 and then settles on 5 or
        // 4; rounding down would try 4 again and again.
        const int length = (shortest + longest + 1) / 2;
        m_messageText->setString(CCCommonUtils::subStrByUtf8(text, 0, length) + "...");
        if (fits())
            shortest = length;
        else
            longest = length - 1;
    }
    // The last attempt may have been too long, so the best length is set once more. If not even
    // one character fits, only the dots remain.
    m_messageText->setString(CCCommonUtils::subStrByUtf8(text, 0, shortest) + "...");
}

}
