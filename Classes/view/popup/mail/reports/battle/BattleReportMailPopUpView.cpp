/*
 * Builds a battle report as a column of blocks, worded and arranged for one player, the viewer.
 * init() settles m_viewerUid before the content is shown, because the result, the banner, the
 * order of the two sides and the shared message are worked out from it and the mail whenever they
 * are needed. addSections() chooses between a siege, a lone hint when there is no army info, and
 * the full report with both sides and their bonuses. Sections place their blocks at m_cursorY and
 * lower it, so the order of the calls is the order on the page.
 */
#include "Classes/view/popup/mail/reports/battle/BattleReportMailPopUpView.h"

#include <algorithm>
#include <map>

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/mail/MailGroups.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/shortened.h"
#include "Classes/view/popup/mail/mailButtons.h"
#include "Classes/view/popup/mail/reports/BattleSide.h"
#include "Classes/view/popup/mail/reports/DetectBgCell.h"
#include "Classes/view/popup/mail/reports/battle/MailBattleDetailView.h"

namespace game {

namespace {
constexpr float bannerHeight = 300, gap = 10;

// Flattens the list of effects into one map from effect id to value. Entries that aren't strings
// or aren't above 0 are dropped, and if an id occurs in several effects, the last one replaces the
// others instead of being added to them.
std::map<int, int> effectValuesOf(const Array* effects) {
    std::map<int, int> values;
    for (const Dictionary* effect : entriesOf(effects))
        for (const std::string& id : effect->keys())
            if (effect->get<String>(id) && effect->doubleForKey(id) > 0) values[text::toInt(id)] = effect->intForKey(id);
    return values;
}

/// Returns the sum of the values of these effects. `ids` are joined by "|"; in each one, the text after ";" is ignored.
float sumOfEffects(const std::string& ids, const std::map<int, int>& values) {
    float sum = 0;
    // With `ids` of "12;3|15" and values of 5 for 12 and 7 for 15, the pieces give the ids "12"
    // and "15" and the sum is 12. An id with no value adds nothing.
    for (const std::string& piece : CCCommonUtils::splitString(ids, "|")) {
        const std::string id = piece.substr(0, piece.find(';'));
        const auto value = values.find(text::toInt(id));
        // The check for digits keeps out pieces that aren't plain numbers, whatever toInt() makes
        // of them.
        if (id.find_first_not_of("0123456789") == std::string::npos && value != values.end()) sum += value->second;
    }
    return sum;
}

std::string leaderName(const Dictionary* user) { return nameWithAlliance(user->stringForKey("name"), user->stringForKey("alliance")); }
}

bool BattleReportMailPopUpView::init(MailInfo* mail) {
    if (!initPage(mail, "BattleReportMailCCB")) return false;
    // A shared report is told from the side of the player who shared it, not of the player who
    // reads it.
    m_viewerUid = mail->battleParsed ? mail->shareSource : data()->playerInfo.uid;
    // The hint's node leaves the layout here because addHint() later puts it into a frame of its
    // own, and a node can have only one parent.
    m_failNode->removeFromParent();
    append(m_upNode, bannerHeight);
    if (mail->battleParsed) hideButtons();
    showOrFetch();
    return true;
}

void BattleReportMailPopUpView::bindLayout(LayoutBinder& layout) {
    ReportView::bindLayout(layout);
    BIND_MEMBERS(layout, m_mailTitle, m_upNode, m_battlePicNode, m_upTitle, m_attackText, m_failNode, m_hintBG, m_hintText, m_hintLine);
    layout.selector("onShareClick", this, &BattleReportMailPopUpView::onShareClick);
}

// The battle from the viewer's point of view

bool BattleReportMailPopUpView::viewerFoughtOn(bool attackingSide) const {
    const BattleSide side(*m_mail, attackingSide);
    for (int i = 0; i < countOf(side.helpers); ++i)
        if (side.helpers->stringAt(i) == m_viewerUid) return true;
    return side.user->stringForKey("uid") == m_viewerUid;
}

// A helper wins along with the leader. If the viewer B helped the attacker A and `winner` is A's
// uid, the second comparison finds A as the leader of B's side and the result is Won. Any other
// uid that isn't empty means Lost.
BattleReportMailPopUpView::Result BattleReportMailPopUpView::getReportResult() const {
    const std::string& winner = m_mail->winner;
    if (winner.empty()) return NoWinner;
    return winner == m_viewerUid || winner == BattleSide(*m_mail, viewerAttacks()).user->stringForKey("uid") ? Won : Lost;
}

// The order of the checks matters: a shared report keeps its own title whatever the result, and
// the result is consulted only once the content has been fetched.
std::string BattleReportMailPopUpView::title() const {
    if (m_mail->battleParsed) return lang(texts::sharedBattleReport);
    if (!m_mail->contentFetched) return lang(texts::mailTitle);
    if (m_mail->msReport == 1) return lang(texts::monsterSiegeReport);
    const Result result = getReportResult();
    return lang(result == Won ? texts::victory : result == Lost ? texts::defeat : texts::draw);
}

// Returns what the headline calls one side. The special cases come before the player's name: for
// attacking monsters the uid serves as the id of a name, and for guards the npcId does. A side
// with allies is named after its leader even if the viewer is that leader. "You" or "my city"
// remains for a viewer who led the side alone, except for the defender in a monster siege, who is
// named.
std::string BattleReportMailPopUpView::headlineName(bool isAttacker) const {
    constexpr int longest = 48;
    const Dictionary* user = BattleSide(*m_mail, isAttacker).user;
    const std::string uid = user->stringForKey("uid"), npcId = user->stringForKey("npcId"), name = shortened(leaderName(user), longest);
    if (isAttacker && user->boolForKey("monster")) return CCCommonUtils::getNameById(uid);
    if (!isAttacker && !npcId.empty()) return CCCommonUtils::getNameById(npcId);
    if (isAttacker ? m_mail->atkAlliance : m_mail->defAlliance) return lang(texts::playerAndAllies, name);
    if (uid != m_viewerUid || (!isAttacker && m_mail->battleType == MonsterSiege)) return name;
    return lang(!isAttacker && m_mail->battleType == ForCityOrThrone ? texts::myCity : texts::you);
}

BattleReportMailPopUpView::Banner BattleReportMailPopUpView::banner() const {
    const bool won = getReportResult() == Won, attacks = viewerAttacks();
    const char* picture = won ? "Mail_gongcheng_succeed.png" : "Mail_gongcheng_Failure.png";
    const char* outcome = won ? texts::victory : texts::defeat;
    // Picks a text by outcome and role: a winning attacker gets `taken`, a winning defender
    // `held`, a losing attacker `failed` and a losing defender `broken`.
    const auto byRole = [&](const char* taken, const char* held, const char* failed, const char* broken) {
        return won ? (attacks ? taken : held) : (attacks ? failed : broken);
    };
    switch (m_mail->battleType) {
        case ForCity: return {picture, byRole(texts::cityStormed, texts::defenceHeld, texts::attackFailed, texts::defenceBroken)};
        case ForCityOrThrone:
            if (m_mail->pointType == MailInfo::ThroneTarget)
                return {"Mail_darksoil.png", byRole(texts::throneTaken, texts::throneHeld, texts::attackOnThroneFailed, texts::throneLost)};
            // Without army info viewerAttacks() is true, so a victory reads `victory` and a defeat
            // `crushingDefeat`.
            return {picture, hasNoArmyInfo() ? byRole(texts::victory, texts::defenceHeld, texts::crushingDefeat, texts::overrun)
                                             : byRole(texts::victory, texts::defenceHeld, texts::defeat, texts::defenceBroken)};
        case ForScouts: return {won ? "Mail_zhencha_succeed.png" : picture, outcome};
        case MonsterSiege: return {"Mail_monster.png", texts::monsterSiegeReport};
        case ForFort:
            return {picture, byRole(texts::fortressTaken, texts::fortressHeld, texts::attackOnFortressFailed, texts::fortressLost)};
        default: return m_mail->msReport == 1 ? Banner{"Mail_monster.png", texts::siegeHasEnded} : Banner{picture, outcome};
    }
}

// Sections of the report

void BattleReportMailPopUpView::addSections() {
    constexpr float belowHint = 25;
    showHeadline();
    m_shareBtn->setVisible(data()->playerInfo.isInAlliance() && !m_mail->battleParsed && !isSiege());
    // Sieges must be tested before hasNoArmyInfo(). That method exempts only the battle type
    // MonsterSiege, so a siege summary, which is recognised by `msReport`, could otherwise end up
    // with nothing but the hint about lost troops.
    if (isSiege()) {
        handleMonsterBattleInfo();
        if (m_mail->battleType == MonsterSiege) addMonsterAndUserInfo();
    } else if (hasNoArmyInfo()) {
        addHint(lang(texts::noTroopsCameBack));
    } else {
        // The hint about protected resources takes the place of the rewards, while the rest of the
        // report stays the same.
        if (m_mail->isResourceShieldState) {
            addHint(lang(texts::resourcesWereProtected));
            m_cursorY -= belowHint;
        } else if (m_mail->battleType != ForFort) {
            addRewards();
        }
        addUserInfo();
        addUserEffect();
        addDetailButton();
    }
    m_cursorY -= gap;
}

void BattleReportMailPopUpView::showHeadline() {
    constexpr float width = 600, twoLines = 56;
    addPicture(m_battlePicNode, banner().picture);
    m_upTitle->setString(lang(banner().textId));
    if (m_mail->msReport != 1) {
        m_mailTitle->setString(lang(texts::battleAt, CC_ITOA(m_mail->warPoint.x), CC_ITOA(m_mail->warPoint.y)));
        showCut(m_attackText, lang(texts::attackerVersusDefender, headlineName(true), headlineName(false)), width, twoLines);
    }
    // This comes last because it has to replace the coordinates that were set above.
    if (m_mail->battleParsed) m_mailTitle->setString(lang(texts::sharedBattleReport));
}

// Shows a hint in a frame without border or title. m_failNode is moved into that frame, so this
// can run only once for a page; addSections() calls it in branches that exclude each other.
void BattleReportMailPopUpView::addHint(const std::string& hint) {
    constexpr float aroundText = 40, aroundHint = 60;
    m_hintText->setString(hint);
    // The background grows only if the text needs it. A text 100 high on a background of 80 gives
    // 100 + 40 - 80 = 60, and the line moves up by 30. A short text gives 0, so the background
    // never shrinks.
    const float growth = std::max(0.0f, drawnSize(m_hintText).height + aroundText - m_hintBG->getContentSize().height);
    growBy(m_hintBG, growth);
    raiseBy(m_hintLine, growth / 2);

    DetectBgCell* frame = DetectBgCell::create("");
    frame->setBgHeight(m_hintBG->getContentSize().height + aroundHint);
    frame->m_kuangbg->setVisible(false);
    frame->m_titleBG->setVisible(false);
    m_failNode->setPosition(frame->getContentSize().width / 2, frame->getBgCellHeight() / 2.0f);
    frame->addChild(m_failNode);
    append(frame, frame->getBgCellHeight(), gap);
}

void BattleReportMailPopUpView::handleMonsterBattleInfo() {
    constexpr float growth = 80, fontSize = 20, left = 30, textWidth = 530, lineGap = 5;
    DetectBgCell* frame = DetectBgCell::create(lang(texts::siegeResult));
    frame->setBgHeight(frame->getBgCellHeight() + growth);
    append(frame, frame->getBgCellHeight(), gap);
    const bool isSummary = m_mail->msReport == 1;
    float y = isSummary ? 145 : 130;
    // Writes one line and moves `y` down by the caption's drawn height plus lineGap: a caption 24
    // high at 145 puts the next line at 116. A caption without a number may wrap, and its width is
    // set before the height is measured so that every wrapped line counts.
    const auto addLine = [&](const char* captionId, const std::string& number) {
        CCLabelZD* caption = addLabel(frame->m_bg, lang(captionId), fontSize, captionBrown, {left, y});
        if (number.empty())
            caption->setDimensions(textWidth, 0);
        else
            addLabel(frame->m_bg, number, fontSize, figureRed, {left + gap + drawnSize(caption).width, y});
        y -= drawnSize(caption).height + lineGap;
    };
    if (isSummary) {
        addLine(texts::citySiegeIsOver, "");
        addLine(texts::wavesRepelled, CC_ITOA(m_mail->killRound));
    }
    addLine(texts::yourPoints, CC_CMDITOA(m_mail->userScore));
    addLine(texts::holdOutForPoints, "");
}

void BattleReportMailPopUpView::addMonsterAndUserInfo() {
    for (MonsterInfoCell* block : {MonsterInfoCell::create(m_mail->atkUser, m_mail->atkGen, m_mail),
                                   MonsterInfoCell::create(m_mail->defUser, m_mail->defGen, m_mail)}) {
        append(block, block->getContentSize().height, gap);
        // The background reaches below the block's own size, so the cursor has to pass that part
        // too, or the next block would overlap it.
        m_cursorY -= block->getOverhang();
    }
}

void BattleReportMailPopUpView::addRewards() {
    constexpr float pitch = 40, left = 60, loneRow = 60, belowFrame = 15;
    const auto rewards = entriesOf(m_mail->reward);
    // Leaving early avoids a frame with a title and no rows.
    if (rewards.empty()) return;
    DetectBgCell* frame = DetectBgCell::create(lang(texts::resources));
    frame->makeRoomFor(static_cast<int>(rewards.size()), pitch);
    append(frame, frame->getBgCellHeight(), gap);
    // Rows are stacked upwards, so the first reward is the lowest: three rewards sit at 40, 80 and
    // 120. A single one is put at 60 instead.
    float y = rewards.size() == 1 ? loneRow : pitch;
    for (const Dictionary* reward : rewards) {
        frame->addRow(DetectRewardPreviewCell::create(rewardTypeOf(reward), rewardValueOf(reward), 0, true), {left, y});
        y += pitch;
    }
    m_cursorY -= belowFrame;
}

void BattleReportMailPopUpView::addUserInfo() {
    constexpr float indent = 8, overlap = 15;
    Node* left = PlayerInfoCell::create(m_mail->atkUser, m_mail->atkGen, m_mail);
    Node* right = PlayerInfoCell::create(m_mail->defUser, m_mail->defGen, m_mail);
    if (!viewerAttacks()) std::swap(left, right);
    // Both blocks share one level. The left one uses up the room, and the right one is appended
    // with a height of 0 so that the cursor stays where it is. The x coordinates are set
    // afterwards, once both are placed.
    append(left, left->getContentSize().height - overlap);
    append(right, 0);
    left->setPositionX(indent);
    right->setPositionX(m_listContainer->getContentSize().width / 2 + indent);
}

// Goes through the attributes that are meant for mails and for this role, and adds up the effects
// that each one names. Attributes whose sum is 0 or whose name has no text are left out.
std::vector<BattleReportWarEffect> BattleReportMailPopUpView::generateWarEff(const Array* effects, bool isAttacker) {
    const std::map<int, int> values = effectValuesOf(effects);
    std::vector<BattleReportWarEffect> bonuses;
    for (const auto& [id, attribute] : generals()->attributes) {
        if (!attribute.inMail || !(isAttacker ? attribute.attack : attribute.defend)) continue;
        const float sum = sumOfEffects(attribute.effect, values);
        if (sum > 0 && !lang(attribute.name).empty()) bonuses.push_back({lang(attribute.name), sum, attribute.show, attribute.mailOrder});
    }
    // The sort is stable, so bonuses with the same `mailOrder` keep the order of the attributes.
    std::stable_sort(bonuses.begin(), bonuses.end(), [](const auto& a, const auto& b) { return a.mailOrder > b.mailOrder; });
    return bonuses;
}

// Puts the bonuses of both sides next to each other with their tops aligned. The cursor stays put
// until both are placed, then passes the taller one. From -500, blocks 100 and 160 high get y
// coordinates of -620 and -680, and the cursor ends at -690. If neither side has bonuses, no room
// is used.
void BattleReportMailPopUpView::addUserEffect() {
    constexpr float above = 20;
    float tallest = 0;
    for (const bool isAttacker : {true, false}) {
        const auto bonuses = generateWarEff(BattleSide(*m_mail, isAttacker).effects, isAttacker);
        if (bonuses.empty()) continue;
        Node* block = PlayerEffectCell::create(bonuses);
        const float height = block->getContentSize().height;
        block->setPosition(isAttacker == viewerAttacks() ? 0 : m_listContainer->getContentSize().width / 2, m_cursorY - height - above);
        m_contentNode->addChild(block);
        tallest = std::max(tallest, height);
    }
    if (tallest > 0) m_cursorY -= tallest + above + gap;
}

void BattleReportMailPopUpView::addDetailButton() {
    constexpr float width = 300, height = 64, above = 30;
    Button* button = Button::create(CCLoadSprite::createScale9Sprite("Mail_btn04.png"));
    button->setPreferredSize({width, height});
    CCCommonUtils::setButtonTitle(button, lang(texts::battleDetails));
    button->addTarget(this, &BattleReportMailPopUpView::onBattleDetailClick, ControlEventTouchUpInside);
    append(button, height, above);
    // The button is positioned by its middle, so it goes half its height above the cursor, which
    // append() has left at its lower edge.
    button->setPosition(m_listContainer->getContentSize().width / 2, m_cursorY + height / 2);
}

// Handling taps

void BattleReportMailPopUpView::tapped(Touch* touch) {
    // The first side block under the finger takes the tap. Blocks of other kinds are skipped by
    // the cast.
    for (Node* block : m_contentNode->getChildren())
        if (auto* side = dynamic_cast<BattleSideCell*>(block); side && isTouchInside(side, touch)) return side->cellTouch(touch);
}

void BattleReportMailPopUpView::onBattleDetailClick(Object*, ControlEvent) { popups()->addPopupView(MailBattleDetailView::create(m_mail)); }

void BattleReportMailPopUpView::onShareClick(Object*, ControlEvent) {
    const Result result = getReportResult();
    // viewerAttacks() is also true when there is no army info. After a defeat the defending side
    // is therefore searched directly, so that a beaten defender still gets the defender's message.
    const bool attacked = result == Lost ? !viewerFoughtOn(false) : viewerAttacks();
    // Text ids of the chat message that shares the report. The first index is the result; the second is 0 for a defender and 1 for an
    // attacker.
    static const char* const textIds[][2] = {{texts::iHaveRepelled, texts::iHaveDefeated},
                                             {texts::playersAttackWasDraw, texts::myAttackWasDraw},
                                             {texts::playerBrokeMyDefence, texts::myAttackFailed}};
    // The values of Result index the rows of `textIds`, so the two must keep the same order. The
    // name in the message is that of the opposing leader.
    mailButtons::share(*m_mail, lang(textIds[result][attacked], leaderName(BattleSide(*m_mail, !attacked).user)));
}

}
