/*
 * Fills a page about one alliance with its flag, introduction, figures and the buttons for
 * joining. What stays fixed is set up once in `init`, while the figures and the choice of button
 * are renewed each time the page enters the stage. The order in `init` matters: the layout is
 * stretched to the window before the introduction gets a scrolling list, since that list takes its
 * size from the stretched node.
 */
#include "Classes/view/popup/alliance/search/SearchAllianceInfoView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/GUI/titleRow.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/effects/ParticleFireAni.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/view/popup/alliance/AllianceFlagPar.h"
#include "Classes/view/popup/alliance/AllianceInfoPopupView.h"
#include "Classes/view/popup/alliance/allianceScreens.h"

namespace game {

SearchAllianceInfoView* SearchAllianceInfoView::create(AllianceInfo* alliance) { return initialised(new SearchAllianceInfoView, alliance); }

bool SearchAllianceInfoView::init(AllianceInfo* alliance) {
    // A null alliance fails before anything is loaded, so the other methods can use `m_alliance`
    // without a check.
    if (!alliance) return false;
    if (!initWithLayout("SearchAllianceInfoView")) return false;
    m_alliance = alliance;
    stretchToWindow({m_viewBg, m_funList}, {m_bottomNode});
    fitButtonTitle(m_joinAlliance, lang(texts::joinAllianceNow));
    fitButtonTitle(m_applyBtn, lang(texts::applyToAlliance));
    fitButtonTitle(m_rovkeBtn, lang(texts::cancelButton));
    setRowOfTitles(
        {{m_btnMail, lang(texts::mailTheirLeader)}, {m_btnMember, lang(texts::members)}, {m_btnComment, lang(texts::leaveNote)}});
    // A leader who looks at their own alliance cannot mail themselves.
    m_btnMail->setEnabled(data()->playerInfo.uid != alliance->leaderUid);
    addBtnPar(m_joinAlliance);
    addBtnPar(m_applyBtn);
    m_allianceIcon->addChild(AllianceFlagPar::create(alliance->getAllianceIcon()));
    m_fireNode1->addChild(ParticleFireAni::create());
    m_fireNode2->addChild(ParticleFireAni::create());
    showIntroduction();
    return true;
}

void SearchAllianceInfoView::bindLayout(LayoutBinder& layout) {
    JoiningPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_allianceIcon, m_viewBg, m_funList, m_bottomNode, m_fireNode1, m_fireNode2, m_smallFlagSpr, m_nameTxt,
                 m_leaderTxt, m_powerTxt, m_membersTxt, m_language, m_announceTxt);
}

// Puts a frame behind the button and sparks along its four edges. For a button of 200 by 60, the
// frame is 230 by 90, centred on (100, 30). Each call adds another set, so call it once per
// button.
void SearchAllianceInfoView::addBtnPar(Button* button) {
    constexpr float margin = 30, density = 0.3f;
    const Size size = button->getPreferredSize();
    const Point middle(size.width / 2, size.height / 2);
    NineSlice* frame = CCLoadSprite::createScale9Sprite("sel_general.png");
    frame->setContentSize(Size(size.width + margin, size.height + margin));
    frame->setPosition(middle);
    button->addChild(frame, -10);
    const auto addEdge = [button](const std::string& name, float length, Point position, Point spread) {
        // The amount grows with the edge, to keep long and short edges equally dense: 60 for a
        // length of 200, 18 for a length of 60.
        ParticleSystem* sparks = ParticleController::createParticle(name, {}, static_cast<int>(density * length));
        if (!sparks) return;
        sparks->setPosition(position);
        sparks->setPosVar(spread);
        button->addChild(sparks);
    };
    for (const std::string kind : {"1", "2"}) {
        // Despite their name, the `line_vertick_` effects run along the bottom and top edges, and
        // `line_horizontal_` along the sides. The spread is half the edge to either side of its
        // middle, which covers the full length.
        for (const float y : {-3.0f, size.height - 3}) addEdge("line_vertick_" + kind, size.width, {middle.x, y}, {middle.x, 0});
        for (const float x : {0.0f, size.width}) addEdge("line_horizontal_" + kind, size.height, {x, middle.y}, {0, middle.y});
    }
}

void SearchAllianceInfoView::showIntroduction() {
    constexpr float barHeight = 100;
    // Members see no button bar, so the text gets the bar's space.
    if (data()->playerInfo.isInAlliance())
        for (Node* node : {m_viewBg.get(), m_funList.get()})
            node->setContentSize(node->getContentSize().width, node->getContentSize().height + barHeight);
    m_announceTxt->setString(m_alliance->intro);
    // A node can have only one parent, so the label must leave the layout before the list takes it
    // as a row.
    m_announceTxt->removeFromParent(false);
    // The size is read after the growth above: for a member, a height of 500 has become 600 by
    // now.
    RowList* text = RowList::create(m_funList->getContentSize());
    text->setRows({m_announceTxt});
    m_funList->addChild(text);
}

void SearchAllianceInfoView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::allianceTitle));
    showFigures();
    chooseButton();
}

void SearchAllianceInfoView::showFigures() {
    constexpr Size leaderRoom{270, 0};
    allianceScreens::showName(m_nameTxt, *m_alliance);
    m_membersTxt->setString(allianceScreens::headCount(*m_alliance));
    // The layout leaves room for the leader's title before the name. Here the text contains both.
    m_leaderTxt->setMaxWidth(0);
    m_leaderTxt->setFittingString(lang(texts::leaderOfAlliance, m_alliance->leaderName), 22, leaderRoom);
    m_powerTxt->setString(CC_CMDITOAL(m_alliance->fightpower));
    // An empty language means that the alliance is open to all languages.
    m_language->setString(m_alliance->language.empty() ? lang(texts::allLanguages) : allianceScreens::languageOf(*m_alliance));
    allianceScreens::showLanguageFlag(m_smallFlagSpr, *m_alliance);
    // The member list can be opened only for alliances of the player's own kingdom.
    m_btnMember->setEnabled(isOfOwnKingdom());
}

// Opens the page for `ownAlliance()`, not for the `m_alliance` shown here.
void SearchAllianceInfoView::openOwnAlliance() { allianceScreens::open(AllianceInfoPopupView::create(&ownAlliance())); }

}
