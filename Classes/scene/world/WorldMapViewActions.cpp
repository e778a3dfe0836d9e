/*
 * Turns what a player decides on the world map into server requests: sending, hastening and
 * recalling marches, moving the city, and saving favourite places. The order methods read a
 * dictionary of named values, refuse what the client can already rule out, and hand the rest to a
 * function in `request`, mostly with an `Outcome` for the answer. State that an answer's handler
 * relies on is stored before the request goes out. The last two methods send nothing; they find
 * the picture of a tile that the tutorial or a quest points at and move the view there.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/NetResult.h"
#include "Classes/net/request/world.h"
#include "Classes/receive/world/WorldMapMoves.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/world/tiles/ResourceTile.h"

namespace game {

namespace {
constexpr int effectLevel = 4;

// The curve leaves sideways and arrives from above or below, because both control points have the
// target's x. From (50, 590) to (480, 320) they are (480, 590) and (480, 455). The node removes
// itself after 0.6 seconds, so the caller only has to add it.
Node* staminaStars(Point from, Point to) {
    Node* stars = Node::create();
    for (int i = 1; i <= 4; ++i) stars->addChild(ParticleController::createParticle("Collection_Star_" + CC_ITOA(i)));
    stars->setRotation(165);
    stars->setPosition(from);
    stars->runAction(Sequence::create(BezierTo::create(0.6f, {{to.x, from.y}, {to.x, (from.y + to.y) / 2}, to}), RemoveSelf::create()));
    return stars;
}

// Blinks once, rises by 150 and then removes itself. The text starts at half the unscaled width of
// the icon, which leaves a gap: for an image 50 wide, the drawn half is 15 and the text starts at
// 25.
Node* staminaCost(Point place) {
    Sprite* icon = CCLoadSprite::createSprite("tongyong_daguai_tili.png");
    icon->setScale(0.6f);
    CCLabelZD* cost = CCLabelZD::create("-" + CC_ITOA(data()->worldConfig.monsterDecrement), 24);
    cost->setColor(RED);
    cost->setAnchorPoint(0, 0.5f);
    cost->setPositionX(icon->getContentSize().width / 2);
    Node* note = Node::create();
    note->addChild(icon);
    note->addChild(cost);
    note->setPosition(place);
    note->runAction(Sequence::create(Blink::create(1.2f, 1), MoveBy::create(0.5f, {0, 150}), RemoveSelf::create()));
    return note;
}

// Plays as soon as the order is given, without waiting for the server. Both nodes remove
// themselves, so nothing has to be cleaned up here.
void showStaminaSpent() {
    Layer* layer = scenes()->getCurrentLayerByLevel(effectLevel);
    const Size window = windowSize();
    const Point middle(window.width / 2, window.height / 2);
    layer->addChild(staminaStars({50, window.height - 50}, middle));
    layer->addChild(staminaCost(middle));
}

// The dictionary's keys are ids written as text, and its values become the second half of each
// pair. Null gives an empty list.
request::Troops troopsOf(const Dictionary* soldiers) {
    request::Troops troops;
    if (!soldiers) return troops;
    for (const std::string& id : soldiers->keys()) troops.emplace_back(text::toInt(id), soldiers->intForKey(id));
    return troops;
}

/// Returns whether the city may be moved to a random place now; otherwise shows the reason.
bool mayMoveAtRandom() {
    // Severities 0 to 3 and 6 forbid the move; 4, 5 and negative values allow it. Marches are
    // tested first, so their hint wins if both reasons apply.
    const int threat = watchtower()->severity;
    const char* reason = world()->getCurrentMarchCount()               ? texts::recallMarchesBeforeMoving
                         : (threat >= 0 && threat <= 3) || threat == 6 ? texts::troopsHeadForCity
                                                                       : nullptr;
    if (reason) flyHintById(reason);
    return !reason;
}
}

// Orders for marches

void WorldMapView::doAfterMarchDeploy(Dictionary* march, int marchType, const std::string& text, int) {
    // `text` has two meanings: the gathering time if a rally is started, and the rally's id if one
    // is joined. For other kinds of march it is ignored.
    request::March order;
    order.tile = march->intForKey("targetIndex");
    const WorldCityInfo* target = world()->findTile(order.tile);
    // The tile counts too, because `marchType` may be -1 even if the target is a monster.
    const bool isMonster = marchType == MethodMonster || (target && target->type == FieldMonsterTile);
    // This test must precede the effect and the request. A refused hunt also drops the saved
    // battle, and the view does not go home.
    if (isMonster && !world()->canAttackMonster()) {
        troops()->cancelSaveBattle();
        return flyHintById(texts::noStaminaToHunt);
    }
    if (isMonster) showStaminaSpent();
    // The target was looked up by the index that the player chose; only the order gets the main
    // index.
    if (target) order.tile = target->mainIndex();
    // -1 means that the caller has not chosen a kind. A monster's tile then gives AttackMonster
    // and any other tile ByTarget. Other values are cast unchecked, so they must be values of
    // `March::Kind`.
    order.kind = marchType != -1 ? request::March::Kind(marchType) : isMonster ? request::March::AttackMonster : request::March::ByTarget;
    if (order.kind == request::March::StartRally) order.gatheringTime = text::toInt(text);
    if (order.kind == request::March::JoinRally) order.rallyId = text;
    order.troops = troopsOf(march->dictForKey("soldier"));
    // The outcome is told the stamina cost, which is 0 unless the target is a monster.
    request::startMarch(order, world()->outcomeOfMarch({}, isMonster ? data()->worldConfig.monsterDecrement : 0));
    goHome();
}

void WorldMapView::doAfterMarchSpeedUp(Object* order, const Outcome& outcome) {
    const Dictionary* values = CCCommonUtils::castDict(order);
    request::speedUpMarch(values->stringForKey("marchId"), values->intForKey("itemId"), outcome);
}

void WorldMapView::doAfterMarchCancel(Object* order, const Outcome& outcome) {
    const Dictionary* values = CCCommonUtils::castDict(order);
    // The presence of the key decides, not its value. Without "goodsId" this is a plain recall.
    // With it, the item request is sent even if the player owns none of the item; the item is then
    // given as 0.
    if (!values->has("goodsId")) return request::recallMarch(values->stringForKey("marchId"), outcome);
    const int item = values->intForKey("goodsId");
    request::recallMarchWithItem(values->stringForKey("marchId"), items()->getToolInfoById(item).getCNT() > 0 ? item : 0, outcome);
}

// Reacts only to refusals. The answer may name a tile in "point", around which the map is then
// updated; 0 means that there is none.
void WorldMapView::onMarchCallback(Object* result) {
    const auto* answer = dynamic_cast<NetResult*>(result);
    if (!answer || answer->getErrorCode() != NetResult::Refused) return;
    const int index = CCCommonUtils::castDict(answer->getData())->intForKey("point");
    if (index) m_state->map->updateDynamicMap(DynamicTiledMap::getTilePointByViewPoint(DynamicTiledMap::positionOfTile(index)));
}

// Moves of the player's city

void WorldMapView::doAfterCityMove(Object* order) {
    const Dictionary* values = CCCommonUtils::castDict(order);
    const int item = values->intForKey("goodsId");
    // Only the random move is checked here; other items go straight to the request.
    if (item == itemIds::randomMove && !mayMoveAtRandom()) return;
    // The server's answer does not say which item it has used up. Its handler finds the item by the kind of move that is stored here.
    items()->setCityMoveType(item == itemIds::randomMove   ? CityMoveType::Random
                             : item == itemIds::chosenMove ? CityMoveType::Chosen
                                                           : CityMoveType::None);
    // A failed move resets the stored kind, so that it cannot be taken for the kind of a later
    // move.
    request::moveCityWithItem(values->intForKey("point"), item, Outcome().failed([] { items()->setCityMoveType(CityMoveType::None); }));
}

// Scrolling and touches are locked once the request is sent, and this method does not release
// them. If the move fails, `worldMoves::stayed` is called.
void WorldMapView::doAfterCrossCityMove(Object* order) {
    const Dictionary* values = CCCommonUtils::castDict(order);
    const int kingdom = values->intForKey("kingdom"), point = values->intForKey("point");
    const Outcome outcome = Outcome().failed(&worldMoves::stayed);
    if (values->boolForKey("useGold"))
        request::moveToKingdomForGold(kingdom, point, outcome);
    else
        request::moveToKingdomWithItem(kingdom, point, values->intForKey("goodsId"), outcome);
    m_state->viewport->setForceStopScroll(true);
    isTouchLocked = true;
}

// Favourite places

void WorldMapView::doFavoriteAdd(const std::string& name, int index, int type, bool isEdit, int kingdom) {
    // The kingdom is passed on only when an existing favourite is changed.
    isEdit ? request::changeFavourite(index, type, name, kingdom) : request::addFavourite(index, type, name);
}

void WorldMapView::onAddFavoriteCallback(Object* favorite) {
    // The shared handler takes a list, so the single row is wrapped in one. The entry is marked as
    // new only after the handler has run, and its key combines tile and server.
    Array* rows = Array::create();
    rows->addObject(CCCommonUtils::castDict(favorite));
    world()->onFavoriteInfoCallback(rows);
    if (const Dictionary* row = rows->dictAt(0))
        world()->favorites[WorldController::getFavoriteKey(row->intForKey("point"), row->intForKey("server"))].isNew = true;
    post("world_favo_add");
}

// Nodes that the tutorial and quests highlight

Node* WorldMapView::getNodeByType(const std::string& kind) {
    // The attack button belongs to the open tile popup, not to the map. Scrolling is released even
    // if no resource popup is open and the result is null.
    if (kind == "attack") {
        m_state->viewport->setForceStopScroll(false);
        const auto* field = dynamic_cast<ResourceTile*>(getTilePopup());
        return field ? field->getNodeByType(kind) : nullptr;
    }
    const int index = kind == "food" ? guide()->foodTileIndex : kind == "monster" ? guide()->monsterTileIndex : -1;
    if (index == -1) return nullptr;
    Node* picture = m_state->layers.pictures->getChildByTag(index);
    // The view glides once per request: the flag is cleared, so repeated calls do not pull the
    // view back. It glides even if the tile has no picture yet, but scrolling is locked only if
    // there is a picture to point at.
    if (guide()->worldCameraFollow) glideTo(index);
    guide()->worldCameraFollow = false;
    m_state->viewport->setForceStopScroll(picture != nullptr);
    return picture;
}

// `index` is written only on success; otherwise the caller's value stays. Unlike `getNodeByType`,
// this needs a picture that is currently shown, and it leaves the scroll lock alone.
Node* WorldMapView::getNodeByTyeInQuest(const std::string& kind, int& index) {
    const int tile = kind == "food"      ? quests()->foodTileIndex
                     : kind == "wood"    ? quests()->woodTileIndex
                     : kind == "monster" ? quests()->monsterTileIndex
                                         : -1;
    Node* picture = world()->findTile(tile) ? m_state->layers.pictures->getChildByTag(tile) : nullptr;
    if (!picture || !picture->isShown()) return nullptr;
    index = tile;
    glideTo(tile);
    return picture;
}

}
