/*
 * Keeps one shared interface layer. getInstance creates it on first use, exists asks for it
 * without creating it, and purgeData lets it go. The lifecycle methods pass straight on to Layer,
 * and bindLayout passes the layout to bindNodes. updateGold is the one call here that changes the
 * player's data.
 */
#include "Classes/view/UIComponent.h"

#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"

namespace game {

namespace {
Ref<UIComponent> s_instance;
}

// If initialisation yields null, nothing is stored and the next call tries again. The caller gets
// a plain pointer, while s_instance keeps the reference.
UIComponent* UIComponent::getInstance() {
    if (!s_instance) s_instance = initialised(new UIComponent);
    return s_instance;
}

bool UIComponent::exists() { return s_instance != nullptr; }

// Drops the shared reference. A later getInstance creates a new layer, so fetch the pointer again
// rather than keep one from before this call.
void UIComponent::purgeData() { s_instance = nullptr; }

UIComponent::~UIComponent() = default;

bool UIComponent::init() { return Layer::init(); }
void UIComponent::onEnter() { Layer::onEnter(); }
void UIComponent::onExit() { Layer::onExit(); }

void UIComponent::bindLayout(LayoutBinder& layout) { bindNodes(layout); }

// Behind these the look is still to come.
void UIComponent::refreshInit(Object*) {}
void UIComponent::refreshUIComponent() {}
void UIComponent::upLoadRoleInfo() {}
// Returns null for each name, so callers must check the result before using it.
Node* UIComponent::getNodeByIndex(const std::string&) const { return {}; }
void UIComponent::loadBattleReportResource() {}
void UIComponent::showPopupViewByType(int) {}
void UIComponent::doSceneChanged(Object*) {}
void UIComponent::showCityScene() {}
void UIComponent::showWorldScene() {}
void UIComponent::showNormalPopup() {}
void UIComponent::doUIHide() {}
void UIComponent::doUIMove(bool) {}
void UIComponent::showResourceBar(bool) {}
void UIComponent::CheckGuideUIShow() {}
void UIComponent::onReturnBtnHide() {}
void UIComponent::setPopupTitleName(const std::string&, const std::string&) {}
void UIComponent::setCrossServiceNodeVisible(bool) {}
void UIComponent::updateFavoriteIconVisible(bool) {}
void UIComponent::setSerchCoordState() {}
void UIComponent::updateServerText(int) {}
void UIComponent::setActivityStatus() {}
void UIComponent::updateResStatus() {}
void UIComponent::updateUIGoldStatus(int) {}
void UIComponent::updateCityResourece(Object*) {}
void UIComponent::updateOldResource() {}
void UIComponent::onResBarShow() {}
void UIComponent::setUserData() {}
void UIComponent::controllerPowerAni() {}
void UIComponent::playAddPowerAni(Object*) {}
void UIComponent::refreshVIPStatus(Object*) {}
// The parameter type alone selects the overload: nullptr takes the one with Object*, 0.0f this
// one. A plain 0 converts equally well to both and does not compile.
void UIComponent::refreshVIPStatus(float) {}
void UIComponent::onUpdateStamine(Object*) {}
void UIComponent::onChangePic(Object*) {}
void UIComponent::playIconByType(int) {}
void UIComponent::onFlygoldShow() {}
void UIComponent::onPlayExpParticle(Object*) {}
void UIComponent::onPlayPowerParticle(Object*) {}
void UIComponent::updateBuildState(bool) {}
void UIComponent::openShowBuildQueue2() {}
void UIComponent::createCropSceneUI() {}
void UIComponent::onAddQueue(Object*) {}
void UIComponent::onCDExpansion(Object*, ControlEvent) {}
void UIComponent::updateQuestState(Object*) {}
void UIComponent::checkShowQuestPrc() {}
void UIComponent::showQuest() {}
void UIComponent::onClickTarget() {}
void UIComponent::updateChatInfo(int) {}
void UIComponent::updateMailCnt(Object*) {}
void UIComponent::changeMailDelState() {}
void UIComponent::updateHelpData(Object*) {}
void UIComponent::refreshAliNotify(Object*) {}
void UIComponent::resetGoldActivityBox(Object*) {}
void UIComponent::resetKingLastWishesBox(Object*) {}
void UIComponent::resetRepayActivity(Object*) {}
void UIComponent::resetKingsGiftNodePos() {}
void UIComponent::showFrameEff(Object*) {}
void UIComponent::hideFrameEff() {}
void UIComponent::cancelMoveBuild() {}
// Returns false, so the layer does not claim the touch, and the touch stays free for other
// delegates.
bool UIComponent::ccTouchBegan(Touch*) { return {}; }
void UIComponent::ccTouchEnded(Touch*) {}
void UIComponent::onWorldBtnClick() {}
void UIComponent::OnHomeBackBtnClick() {}
void UIComponent::onStoreBtnClick() {}
void UIComponent::onAllianceBtnClick() {}
void UIComponent::onConfigSetBtnClick() {}
void UIComponent::onChatBtnClick() {}
void UIComponent::onRechargeBtnClick() {}
void UIComponent::showAllianceHelp() {}
void UIComponent::showGoldBuyPanel() {}
void UIComponent::onClickEffShow(Point) {}
void UIComponent::onMoveAndPlay(int) {}
// Replaces the stored amount with `gold`, the new total and not a difference: with 500 stored,
// passing 20 leaves 20. Negative values are stored as they are, and the display is not touched.
void UIComponent::updateGold(int gold) { GlobalData::shared()->playerInfo.gold = gold; }

}
