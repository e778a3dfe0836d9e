#include "Classes/scene/cropscene/ImperialScene.h"

#include "Classes/controller/SceneController.h"

namespace game {

ImperialScene* ImperialScene::create() { return initialised(new ImperialScene); }

ImperialScene* ImperialScene::current() { return dynamic_cast<ImperialScene*>(SceneController::getInstance()->findLayerByLevel(0)); }

Node* ImperialScene::getBuildById(int) { return nullptr; }
Node* ImperialScene::getBuildNameById(int, const std::string&) { return nullptr; }
int ImperialScene::findCanBuildTile(int) const { return -1; }
void ImperialScene::showBuildBtns(int) {}
void ImperialScene::doShowTmpBuild(int, int) {}
void ImperialScene::doHideTmpBuild(int) {}
void ImperialScene::onMoveToPos(float, float, int, float, float, bool) {}
void ImperialScene::onMoveToPosDir(float, float, float, float, float, bool) {}
void ImperialScene::onMoveToBuild(int, bool) {}
void ImperialScene::onMoveToBuildAndOpen(int, int, float, bool) {}
void ImperialScene::onMoveToBuildAndPlay(int, bool) {}
void ImperialScene::onMoveToSpeBuildAndPlay(int, bool) {}
void ImperialScene::makeCanPlayArrowPoint() {}
Point ImperialScene::getSceenPt(float x, float y) const { return {x, y}; }
float ImperialScene::getTouchLayerScale() const { return 1; }
void ImperialScene::setUnMoveScence(bool) {}
void ImperialScene::addToMovingLayer(Node*, int) {}
void ImperialScene::onShowBtnsView(float, float, int) {}
void ImperialScene::onResetLastBuildId() {}
void ImperialScene::doStopShadow(int) {}
void ImperialScene::onFlyOutPut(int, int, int) {}
void ImperialScene::flyBall(int, int, bool) {}
void ImperialScene::flyJianBall(int, int, bool) {}
void ImperialScene::onFlyTroopParticle(float, float, int) {}
void ImperialScene::reSetTalkTime() {}
void ImperialScene::bindLayout(LayoutBinder&) {}

}
