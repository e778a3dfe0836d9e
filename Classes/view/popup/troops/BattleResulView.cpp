/*
 * Shows who fought and how the battle ended, reading both from the shared BattleObjectManager
 * once, in init. From there the player either replays the battle, which posts a message and closes
 * this popup, or goes back, which rebuilds the HUD and changes to the scene that BattleManager
 * names.
 */
#include "Classes/view/popup/troops/BattleResulView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/troops/BattleManager.h"
#include "Classes/model/troops/BattleObjectManager.h"
#include "Classes/view/hud/UIComponent.h"

namespace game {

namespace {
const ViewEntry<BattleResulView> s_entry("BattleResulView", [] {
    // The report has to be parsed before the view is created, because init reads its result and
    // does not update the texts later.
    BattleManager::shared()->parseBattleReport();
    return BattleResulView::create();
});
}

BattleResulView* BattleResulView::create() { return initialised(new BattleResulView); }

bool BattleResulView::init() {
    Node* root = PopupBaseView::init() ? CCBLoadFile("BattleResult", this, this) : nullptr;
    if (!root) return false;
    setContentSize(root->getContentSize());
    // Move the layout down by half of the extra height, while the background is stretched to the
    // whole window.
    root->setPositionY(root->getPositionY() - getExtendHeight() / 2);
    m_viewBg->setContentSize(windowSize());
    const BattleObjectManager* battle = BattleObjectManager::shared();
    // Either side may be absent, in which case its label keeps the text from the layout.
    if (battle->attacker) m_attTxt->setString(battle->attacker->playername);
    if (battle->defender) m_defTxt->setString(battle->defender->playername);
    // 0 means victory and 2 a draw; every other value counts as defeat.
    m_resultTxt->setString(lang(battle->winside == 0 ? texts::victory : battle->winside == 2 ? texts::draw : texts::defeat));
    fitButtonTitle(m_replayBtn, lang("client.watchAgain"));
    fitButtonTitle(m_backBtn, lang("client.back"));
    return true;
}

void BattleResulView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_viewBg, m_replayBtn, m_backBtn, m_resultTxt, m_attTxt, m_defTxt);
    layout.selector("onReplayClick", this, &BattleResulView::onReplayClick).selector("onBackClick", this, &BattleResulView::onBackClick);
}

// The outcome is the label's translated text, so it varies with the language and is no stable
// value to compare with.
std::string BattleResulView::getOutcome() const { return m_resultTxt->getString(); }

void BattleResulView::onReplayClick(Object*, ControlEvent) {
    post("battle_replay_battle");
    popups()->removePopupView(this);
}

void BattleResulView::onBackClick(Object*, ControlEvent) {
    // The HUD has to be added first, since the next call fills it.
    scenes()->addGUI();
    // Fill the list of marches in the new HUD, because the world map does not do that.
    hud()->createCropSceneUI();
    scenes()->gotoSceneById(BattleManager::shared()->getReturnSceneId());
}

}
