/*
 * Builds and runs the controls that stay fixed over the minimap: the heading, the fading legend
 * and the buttons with their fold-out menu. actionAt turns a touch into a member function;
 * ccTouchBegan uses it to claim the touch, ccTouchEnded to run the result. The opacity of m_menu
 * doubles as its state, with 0 meaning closed. addButtons must run before addMenu, which reads the
 * position of m_backButton, and both before the first touch, because actionAt needs their nodes.
 */
#include <algorithm>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/nameWithAlliance.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/guiExt/labelRows.h"
#include "Classes/view/popup/world/MinimapView.h"
#include "Classes/view/popup/world/ServerListPopUpView.h"
#include "Classes/view/popup/world/mapViews.h"

namespace game {

namespace {
constexpr Color3 titleColor{255, 217, 145}, kingColor{255, 194, 3}, legendColor{221, 221, 221};
constexpr int legendTag = 10000;
constexpr float legendFade = 0.5f, legendTime = 5;

// Title, name and banner form one line. The name and the banner each start 5 units after the
// measured end of the part before, so the order of the steps matters. The title text gets an empty
// name because the name follows in its own, larger label.
void addKing(Node* view, const ServerListInfo& kingdom) {
    constexpr Size bar{312, 40};
    const float y = 150 - bar.height / 2;
    placePlate(view, "name_bg.png", {windowSize().width / 2, y}, bar);
    CCLabelZD* title = placeLabel(view, lang(texts::kingOfKingdom, ""), {200, y}, 18, kingColor, 0);
    CCLabelZDTTF* name = CCLabelZDTTF::create(nameWithAlliance(kingdom.kingName, kingdom.abbr), 24);
    name->setColor(kingColor);
    name->setAnchorPoint(0, 0.5f);
    name->setPosition(title->getPositionX() + drawnWidth(title) + 5, y);
    view->addChild(name);
    if (kingdom.banner.empty()) return;
    Sprite* banner = placeSprite(view, loadBanner(kingdom.banner), {name->boundingBox().getMaxX() + 5, y});
    banner->setAnchorPoint(0, 0.5f);
    banner->setScale(0.25f);
}

/// Adds a button to the menu and returns the area that receives its taps.
Node* addSwitch(Node* menu, const char* picture, Point place, float width, Sprite*& offMark) {
    placeSprite(menu, picture, place);
    offMark = placeSprite(menu, "word_ico_null.png", place + Point(18, -20), 1);
    offMark->setAnchorPoint(1, 0);
    Node* area = Node::create();
    area->setContentSize(width, 80);
    area->setAnchorPoint(0.5f, 0.5f);
    area->setPosition(place);
    menu->addChild(area);
    return area;
}
}

void MinimapView::showTitle(Object*) {
    // Clearing first lets this run again without stacking labels. The children made here are also
    // the area that isOnHeading tests, so the bar of a king enlarges it.
    m_heading->removeAllChildren();
    const Point middle(windowSize().width / 2, windowSize().height - 40);
    placePlate(m_heading, "word_img_01.png", middle, {windowSize().width, 80});
    CCLabelZD* title = placeLabel(m_heading, lang(texts::theKingdom), middle, 30, titleColor);
    for (const ServerListInfo& kingdom : world()->kingdoms) {
        if (kingdom.id != data()->playerInfo.currentServerId) continue;
        title->setString(kingdom.name);
        if (!kingdom.kingName.empty()) addKing(m_heading, kingdom);
    }
}

// The legend of the minimap

void MinimapView::addLegend() {
    struct Row {
        const char *picture, *textId;
        float size;
    };
    // Rows are stacked from the bottom up, so the first is the lowest. For an alliance member the
    // row heights are 38, 46 and 46: the centres lie at 29, 71 and 117, and the legend becomes 10
    // + 130 + 10 = 150 high.
    std::vector<Row> rows = {{"word_ico_wode.png", texts::myCity, 40}};
    if (data()->playerInfo.isInAlliance())
        rows.insert(rows.begin(), {{"word_ico_chengyuan.png", texts::members, 32}, {"word_ico_mengzhu.png", texts::leaderOnMap, 40}});
    addChild(m_legend = Node::create(), 0, legendTag);
    m_legend->setCascade(true);
    // The plate is added first so that the rows are drawn over it; it gets its size once they have
    // been measured.
    NineSlice* back = placePlate(m_legend, "word_img_02.png", {}, {});
    Size size(0, 10);
    for (const Row& row : rows) {
        const float height = row.size + 6, y = size.height + height / 2;
        CCCommonUtils::setSpriteMaxSize(placeSprite(m_legend, row.picture, {25, y}), row.size);
        CCLabelZD* label = placeLabel(m_legend, lang(row.textId), {50, y}, 24, legendColor, 0);
        label->setCascade(true);
        size = {std::max(size.width, row.size + drawnWidth(label) + 15), size.height + height};
    }
    size = size + Size(15, 10);
    back->setAnchorPoint(0, 0);
    back->setPreferredSize(size);
    m_legend->setPosition((windowSize().width - size.width) / 2, 20);
    showLegendEffect();
}

// Stopping the old sequence keeps it from hiding a legend that has just been shown again. With
// members on, the legend disappears after 0.5 + 5 + 0.5 = 6 seconds; with members off, a visible
// legend fades in 0.2 seconds.
void MinimapView::showLegendEffect() {
    m_legend->stopAllActions();
    Action* end = Callback::createWeak(this, &MinimapView::endShowLegendEffect);
    if (m_showsMembers) {
        m_legend->setVisible(true);
        m_legend->runAction(Sequence::create(FadeIn::create(legendFade), DelayTime::create(legendTime), FadeOut::create(legendFade), end));
    } else if (m_legend->isVisible()) {
        m_legend->runAction(Sequence::create(FadeTo::create(0.2f, 0), end));
    }
}

void MinimapView::endShowLegendEffect() {
    m_legend->setVisible(false);
    m_legend->setOpacity(255);
}

// The buttons of the minimap

void MinimapView::addButtons() {
    m_backButton = placeBackButton(this);
    m_serverButton = placeSprite(this, "word_button_shijie.png", m_backButton->getPosition() + Point(0, 120));
    m_loadingIcon = placeSprite(this, "loading_1.png", m_serverButton->getPosition());
    m_loadingIcon->setVisible(false);
}

// The menu is as wide as the toggle and ends at the right edge of the window. Without an alliance
// there is one switch instead of two: the plate shrinks from 262.4 to 164, and the resource switch
// takes the lower place at 110.
void MinimapView::addMenu() {
    const bool isMember = data()->playerInfo.isInAlliance();
    m_toggle = placeSprite(this, "word_button_open.png", {}, 1);
    const float width = m_toggle->getContentSize().width, middle = width / 2;
    addChild(m_menu = Node::create());
    m_menu->setPosition(windowSize().width - width, m_backButton->getPositionY() + 5);
    m_toggle->setPosition(m_menu->getPosition() + Point(middle, 0));
    placePlate(m_menu, "word_img_03.png", {middle, 0}, {width * 0.8f, 328 * (isMember ? 0.8f : 0.5f)})->setAnchorPoint(0.5f, 0);
    m_resourceArea = addSwitch(m_menu, "word_button_ziyuan.png", Point(middle, isMember ? 200 : 110), width, m_resourceOff);
    if (isMember) {
        m_allianceArea = addSwitch(m_menu, "word_button_lianmeng.png", {middle, 110}, width, m_allianceOff);
        m_allianceOff->setVisible(false);
    }
    m_menu->setCascade(true);
    m_menu->setOpacity(0);
}

// Where areas overlap, the first match wins. The switches keep their areas while the menu is
// closed, hence the test of the opacity. m_allianceArea stays null for a player without an
// alliance.
MinimapView::Handler MinimapView::actionAt(const Touch* touch) const {
    const bool isMenuOpen = m_menu->getOpacity() > 0;
    if (isMenuOpen && isTouchInside(m_resourceArea, touch)) return &MinimapView::clickResourceBtn;
    if (isTouchInside(m_serverButton, touch)) return &MinimapView::clickServerBtn;
    if (isTouchInside(m_backButton, touch)) return &MinimapView::doClickBackBtn;
    if (isMenuOpen && m_allianceArea && isTouchInside(m_allianceArea, touch)) return &MinimapView::doClickShowMember;
    return isTouchInside(m_toggle, touch) ? &MinimapView::showSettingNode : nullptr;
}

bool MinimapView::isOnHeading(const Touch* touch) const {
    const std::vector<Node*>& parts = m_heading->getChildren();
    return std::any_of(parts.begin(), parts.end(), [touch](const Node* part) { return isTouchInside(part, touch); });
}

// What counts is the point where the finger lifts, so sliding off a button cancels its action or
// picks another.
void MinimapView::ccTouchEnded(Touch* touch) {
    const Handler action = actionAt(touch);
    if (!action && isOnHeading(touch)) return;
    playTapSound();
    if (action) (this->*action)();
}

// The flag changes before the call, so code that reads m_showsMembers, such as showLegendEffect,
// already sees the new state.
void MinimapView::doClickShowMember() { setAllianceMemeberVisible(m_showsMembers = !m_showsMembers); }

void MinimapView::clickResourceBtn() { m_bands->getChildrenCount() ? hideResource() : openResourceWithAnimation(); }

// The exchange drops further taps until doClickServerBtn makes the button ready again. The short
// delay lets the loading icon appear before the page is created.
void MinimapView::clickServerBtn() {
    if (!std::exchange(m_isServerButtonReady, false)) return;
    loadingIconRun();
    runAction(Sequence::create(DelayTime::create(0.1f), Callback::createWeak(this, &MinimapView::doClickServerBtn)));
}

void MinimapView::doClickServerBtn() {
    loadingIconStopRun();
    m_isServerButtonReady = true;
    popups()->openPage(ServerListPopUpView::create());
}

void MinimapView::loadingIconRun() {
    m_loadingIcon->setVisible(true);
    m_loadingIcon->runAction(RepeatForever::create(RotateTo::create(0.5f, 720)));
}

void MinimapView::loadingIconStopRun() {
    m_loadingIcon->stopAllActions();
    m_loadingIcon->setVisible(false);
}

// Taps during the animation are dropped until resetSettingNode clears the flag. Closing squeezes
// the menu to height 0, so opening first sets the scale to 0.7 and then springs to 1; it takes
// 0.08 + 0.3 = 0.38 seconds.
void MinimapView::showSettingNode() {
    if (std::exchange(m_isMenuMoving, true)) return;
    const bool closes = m_menu->getOpacity() > 0;
    m_toggle->setSpriteFrame(CCLoadSprite::loadResource(closes ? "word_button_no.png" : "word_button_open.png"));
    m_menu->setVisible(true);
    if (!closes) m_menu->setScaleY(0.7f);
    Action* spring = Sequence::create(DelayTime::create(0.08f), EaseBackOut::create(ScaleTo::create(0.3f, 1)));
    Action* move = closes ? Spawn::create(ScaleTo::create(0.2f, 1, 0), FadeOut::create(0.2f)) : Spawn::create(FadeIn::create(0.1f), spring);
    m_menu->runAction(Sequence::create(move, Callback::createWeak(this, &MinimapView::resetSettingNode)));
}

void MinimapView::resetSettingNode() {
    m_isMenuMoving = false;
    m_menu->setVisible(m_menu->getOpacity() > 0);
}

}
