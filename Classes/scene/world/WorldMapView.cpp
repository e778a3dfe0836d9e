#include "Classes/scene/world/WorldMapView.h"

#include "Classes/app/notBuilt.h"

namespace game {

struct WorldMapState {};

WorldMapView::~WorldMapView() = default;
WorldMapView* WorldMapView::create(Point) {
    notBuilt("WorldMapView::create");
    return {};
}
WorldMapView* WorldMapView::instance() { return {}; }
void WorldMapView::setInstance(WorldMapView*) { notBuilt("WorldMapView::setInstance"); }
bool WorldMapView::init(Point) {
    notBuilt("WorldMapView::init");
    return {};
}
void WorldMapView::onEnter() { notBuilt("WorldMapView::onEnter"); }
void WorldMapView::onExit() { notBuilt("WorldMapView::onExit"); }
void WorldMapView::update(float) { notBuilt("WorldMapView::update"); }
DynamicTiledMap* WorldMapView::getMap() const {
    notBuilt("WorldMapView::getMap");
    return {};
}
HFViewport* WorldMapView::getViewport() const {
    notBuilt("WorldMapView::getViewport");
    return {};
}
void WorldMapView::gotoTilePoint(Point, bool) { notBuilt("WorldMapView::gotoTilePoint"); }
void WorldMapView::gotoTilePoint(Point, int, bool) { notBuilt("WorldMapView::gotoTilePoint"); }
void WorldMapView::doChangeServer(int) { notBuilt("WorldMapView::doChangeServer"); }
void WorldMapView::doAddCover() { notBuilt("WorldMapView::doAddCover"); }
void WorldMapView::doRemoveCover() { notBuilt("WorldMapView::doRemoveCover"); }
void WorldMapView::onWorldLeave() { notBuilt("WorldMapView::onWorldLeave"); }
void WorldMapView::onPopupViewClear() { notBuilt("WorldMapView::onPopupViewClear"); }
void WorldMapView::doGUIUpdate(bool) { notBuilt("WorldMapView::doGUIUpdate"); }
void WorldMapView::updateDirection() { notBuilt("WorldMapView::updateDirection"); }
void WorldMapView::updateSelfName() { notBuilt("WorldMapView::updateSelfName"); }
void WorldMapView::onCityMoveCallback(Object*) { notBuilt("WorldMapView::onCityMoveCallback"); }
Point WorldMapView::getViewCenterTilePoint() const {
    notBuilt("WorldMapView::getViewCenterTilePoint");
    return {};
}
bool WorldMapView::askForTiles(int, int) {
    notBuilt("WorldMapView::askForTiles");
    return {};
}
void WorldMapView::showCoordinates(Point) { notBuilt("WorldMapView::showCoordinates"); }
void WorldMapView::hideWhatIsOffScreen() { notBuilt("WorldMapView::hideWhatIsOffScreen"); }
void WorldMapView::onShowAAreaLb(bool) { notBuilt("WorldMapView::onShowAAreaLb"); }
bool WorldMapView::isMiniMapModel() const {
    notBuilt("WorldMapView::isMiniMapModel");
    return {};
}
bool WorldMapView::ccTouchBegan(Touch*) {
    notBuilt("WorldMapView::ccTouchBegan");
    return {};
}
void WorldMapView::ccTouchEnded(Touch*) { notBuilt("WorldMapView::ccTouchEnded"); }
void WorldMapView::onSingleTouchBegin(Point) { notBuilt("WorldMapView::onSingleTouchBegin"); }
void WorldMapView::onSingleTouchEnd(Point) { notBuilt("WorldMapView::onSingleTouchEnd"); }
void WorldMapView::onEndScroll(Point) { notBuilt("WorldMapView::onEndScroll"); }
void WorldMapView::onEndZoom(float) { notBuilt("WorldMapView::onEndZoom"); }
void WorldMapView::callBackMapInfo(Dictionary*) { notBuilt("WorldMapView::callBackMapInfo"); }
void WorldMapView::asyncCityInfoParse(Object*) { notBuilt("WorldMapView::asyncCityInfoParse"); }
void WorldMapView::addCityInMainThread(Object*) { notBuilt("WorldMapView::addCityInMainThread"); }
void WorldMapView::onCreateCity(WorldCityInfo&) { notBuilt("WorldMapView::onCreateCity"); }
void WorldMapView::onReleaseCity(WorldCityInfo&) { notBuilt("WorldMapView::onReleaseCity"); }
std::set<int> WorldMapView::getCurrentTile(Point, int, int, int) {
    notBuilt("WorldMapView::getCurrentTile");
    return {};
}
void WorldMapView::setGroundTile(Point, bool) { notBuilt("WorldMapView::setGroundTile"); }
void WorldMapView::refreshMonster(Object*) { notBuilt("WorldMapView::refreshMonster"); }
void WorldMapView::resetTrebuchet(Object*) { notBuilt("WorldMapView::resetTrebuchet"); }
void WorldMapView::trebuchetAttack(Dictionary*) { notBuilt("WorldMapView::trebuchetAttack"); }
void WorldMapView::onHideSameBoard(int) { notBuilt("WorldMapView::onHideSameBoard"); }
void WorldMapView::updateAAreaInfo(int, int) { notBuilt("WorldMapView::updateAAreaInfo"); }
void WorldMapView::initAAreaBlankInfo(int, int, bool) { notBuilt("WorldMapView::initAAreaBlankInfo"); }
void WorldMapView::onRefreshAAreaBuilding(int, int, bool, bool) { notBuilt("WorldMapView::onRefreshAAreaBuilding"); }
void WorldMapView::doAddAllianceArea(int, bool) { notBuilt("WorldMapView::doAddAllianceArea"); }
void WorldMapView::doAddConflictArea(const std::vector<int>&) { notBuilt("WorldMapView::doAddConflictArea"); }
void WorldMapView::onSAHaAreaParcital(int) { notBuilt("WorldMapView::onSAHaAreaParcital"); }
void WorldMapView::doTilePanelOpen(int) { notBuilt("WorldMapView::doTilePanelOpen"); }
void WorldMapView::addPopupView(Node*) { notBuilt("WorldMapView::addPopupView"); }
void WorldMapView::addPopupView1(Object*) { notBuilt("WorldMapView::addPopupView1"); }
void WorldMapView::addPopupView2(Object*) { notBuilt("WorldMapView::addPopupView2"); }
void WorldMapView::addPopupView3(NewBaseTileInfo*) { notBuilt("WorldMapView::addPopupView3"); }
void WorldMapView::addPopupView4(Node*) { notBuilt("WorldMapView::addPopupView4"); }
bool WorldMapView::removeWorldPopup(int) {
    notBuilt("WorldMapView::removeWorldPopup");
    return {};
}
void WorldMapView::removeTouchEffect() { notBuilt("WorldMapView::removeTouchEffect"); }
void WorldMapView::updateClickState() { notBuilt("WorldMapView::updateClickState"); }
void WorldMapView::addUnderNode(int) { notBuilt("WorldMapView::addUnderNode"); }
void WorldMapView::delUnderNode(int) { notBuilt("WorldMapView::delUnderNode"); }
void WorldMapView::doAddBatchItem(BatchTagType, int, Object*) { notBuilt("WorldMapView::doAddBatchItem"); }
void WorldMapView::doDelBatchItem(BatchTagType, int) { notBuilt("WorldMapView::doDelBatchItem"); }
int WorldMapView::getBatchTag(BatchTagType, int) {
    notBuilt("WorldMapView::getBatchTag");
    return {};
}
Array* WorldMapView::getCityPicArr(int, int, bool, int) {
    notBuilt("WorldMapView::getCityPicArr");
    return {};
}
Array* WorldMapView::getCityPicArr(const WorldCityInfo&, int, int) {
    notBuilt("WorldMapView::getCityPicArr");
    return {};
}
std::string WorldMapView::getSpriteName(const WorldCityInfo&) {
    notBuilt("WorldMapView::getSpriteName");
    return {};
}
std::string WorldMapView::getResNameByType(int) {
    notBuilt("WorldMapView::getResNameByType");
    return {};
}
int WorldMapView::getThroneIndex(int) {
    notBuilt("WorldMapView::getThroneIndex");
    return {};
}
Action* WorldMapView::createMarchAni(int, int, float, const std::string&) {
    notBuilt("WorldMapView::createMarchAni");
    return {};
}
void WorldMapView::addParticleToBatch(Node*, int) { notBuilt("WorldMapView::addParticleToBatch"); }
void WorldMapView::addWalkParticleToBatch(Node*, int) { notBuilt("WorldMapView::addWalkParticleToBatch"); }
void WorldMapView::removeWalkParticle(int) { notBuilt("WorldMapView::removeWalkParticle"); }
void WorldMapView::playFreshResAni(int) { notBuilt("WorldMapView::playFreshResAni"); }
void WorldMapView::doMonsterDeathCB(Object*) { notBuilt("WorldMapView::doMonsterDeathCB"); }
void WorldMapView::addAttackParticle(Object*) { notBuilt("WorldMapView::addAttackParticle"); }
void WorldMapView::addCityMoveParticle(Object*) { notBuilt("WorldMapView::addCityMoveParticle"); }
void WorldMapView::hideFlyArrow(float) { notBuilt("WorldMapView::hideFlyArrow"); }
bool WorldMapView::updateMarchTarget(MarchInfo&, double, float) {
    notBuilt("WorldMapView::updateMarchTarget");
    return {};
}
Node* WorldMapView::createMarchSprite(MarchInfo&) {
    notBuilt("WorldMapView::createMarchSprite");
    return {};
}
void WorldMapView::onBattleAniFinish(Object*) { notBuilt("WorldMapView::onBattleAniFinish"); }
void WorldMapView::doClearAllMarch() { notBuilt("WorldMapView::doClearAllMarch"); }
Point WorldMapView::getMarchPoint(const MarchInfo&) const {
    notBuilt("WorldMapView::getMarchPoint");
    return {};
}
void WorldMapView::onTroopInfoShow(const std::string&) { notBuilt("WorldMapView::onTroopInfoShow"); }
void WorldMapView::doAfterMarchDeploy(Dictionary*, int, const std::string&, int) { notBuilt("WorldMapView::doAfterMarchDeploy"); }
void WorldMapView::onMarchAnswered(bool) { notBuilt("WorldMapView::onMarchAnswered"); }
void WorldMapView::doAfterMarchSpeedUp(Object*) { notBuilt("WorldMapView::doAfterMarchSpeedUp"); }
void WorldMapView::doAfterMarchCancel(Object*) { notBuilt("WorldMapView::doAfterMarchCancel"); }
void WorldMapView::doAfterCityMove(Object*) { notBuilt("WorldMapView::doAfterCityMove"); }
void WorldMapView::doAfterCrossCityMove(Object*) { notBuilt("WorldMapView::doAfterCrossCityMove"); }
void WorldMapView::doFavoriteAdd(const std::string&, int, int, bool) { notBuilt("WorldMapView::doFavoriteAdd"); }
void WorldMapView::onAddFavoriteCallback(Object*) { notBuilt("WorldMapView::onAddFavoriteCallback"); }
void WorldMapView::onMarchCallback(Object*) { notBuilt("WorldMapView::onMarchCallback"); }
void WorldMapView::doTeleport(int, int, const std::string&) { notBuilt("WorldMapView::doTeleport"); }
void WorldMapView::onTeleportFinish(Object*) { notBuilt("WorldMapView::onTeleportFinish"); }
Node* WorldMapView::getNodeByType(const std::string&) {
    notBuilt("WorldMapView::getNodeByType");
    return {};
}
Node* WorldMapView::getNodeByTyeInQuest(const std::string&, int&) {
    notBuilt("WorldMapView::getNodeByTyeInQuest");
    return {};
}
void WorldMapView::doGUIShow(Object*) { notBuilt("WorldMapView::doGUIShow"); }
void WorldMapView::doGUIHide(Object*) { notBuilt("WorldMapView::doGUIHide"); }
}
