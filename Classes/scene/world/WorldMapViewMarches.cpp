/*
 * Moves marches over the world map, lets them fight, and shows what they leave at their target.
 * updateMarchTarget works on one march at a time: from its actionMark and sType it chooses between
 * ending a fight, starting one, moving the figure, and handling arrival or departure. Figure,
 * route, button and marker belong to a MarchDrawing, which is kept in m_state->marches under the
 * march's tag and created on first use. The march data stays with the world controller, so
 * callbacks and panels hold a uuid and look the march up again.
 */
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/GUI/ButtonNode.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/effects/CCLineBatchedSprite.h"
#include "Classes/Ext/feedback.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/scene/world/formation/MarchArmy.h"
#include "Classes/view/popup/world/march/TroopInfoPanel.h"

namespace game {

namespace {
// Stands for "no such point": rimOr expects it from getCrossPointAtCity when there is no crossing,
// and getMarchPoint returns it for a march without a figure.
constexpr Point nowhere{-1, -1};
constexpr Size buttonSize{88, 88};
constexpr int buttonPriority = 3;
constexpr float lineWidth = 25, lineSpeed = 60, fightTime = 10, fightScale = 0.8f, markerScale = 0.8f;
constexpr int gathererAnimation = 2, scoutAnimation = 3, traderAnimation = 4;
/// Roughly the maximum distance between the position of a march and the last figures of its formation. Marches farther than this from the
/// view are hidden.
constexpr float formationDepth = 400;

Point placeOf(int index) { return DynamicTiledMap::positionOfTile(index); }

bool isHelp(const MarchInfo& march) {
    return march.mType == MethodTrade || march.mType == MethodJoinRally || march.mType == MethodReinforce;
}

/// Returns whether the march stops outside the walls of a city. Scouts and helpers enter the city instead.
bool staysOutside(const MarchInfo& march) { return march.mType != MethodScout && !isHelp(march); }

// False for empty land, camps and resource fields. Marches to those walk to the tile's own
// position, and moveMarch does not start a fight for them on its own.
bool isHeldTarget(const MarchInfo& march) {
    return march.tType != OriginTile && march.tType != CampTile && march.tType != ResourceFieldTile;
}

/// Returns whether the march is shown as a single figure instead of a formation.
bool isTraveller(const MarchInfo& march) {
    return march.mType == MethodScout || march.mType == MethodTrade || march.tType == ResourceFieldTile;
}

// Returns the point where the route meets the edge of the city, or the position of the tile
// `index` if there is no such point.
Point rimOr(const MarchInfo& march, int index) {
    const Point rim = WorldController::getCrossPointAtCity(march, -1);
    return rim == nowhere ? placeOf(index) : rim;
}

// Only the way out can end at the rim. A returning march walks right up to the position of its
// home tile.
Point goalOf(const MarchInfo& march) {
    return march.sType == MarchInfo::Out && isHeldTarget(march) && staysOutside(march) ? rimOr(march, march.dp) : placeOf(march.dp);
}

// Only marches that return from the throne begin at the rim; others begin at the position of their
// tile.
Point startOf(const MarchInfo& march) {
    return march.sType == MarchInfo::Back && march.tType == ThroneSeatTile ? rimOr(march, march.sp) : placeOf(march.sp);
}

// Green is decided first, so the tests below only see marches that are neither the player's own
// nor an ally's. Red marks those that come to or go from the player's city, strangers on their way
// to the player or the alliance, and marches whose `tali` is the player's alliance, with
// exceptions for helpers. The rest are blue.
WorldMapLayers::LineColor colorOf(const MarchInfo& march) {
    if (march.oType == MarchInfo::Own || march.oType == MarchInfo::Ally) return WorldMapLayers::Green;
    const PlayerInfo& player = data()->playerInfo;
    // Without the check for membership, a player who is in no alliance could match marches whose
    // alliance is empty too.
    const auto isOurs = [&](const std::string& alliance) { return player.isInAlliance() && alliance == player.getAllianceId(); };
    const int city = WorldController::getIndexByPoint(world()->cityPoint);
    const bool isOut = march.sType == MarchInfo::Out;
    const bool comes = isOut && march.dp == city && !isHelp(march);
    const bool goes = march.sType == MarchInfo::Back && march.sp == city && march.mType != MethodTrade && march.mType != MethodReinforce;
    const bool isAgainstUs = isOut && march.oType == MarchInfo::Stranger && (march.targetUserId == player.uid || isOurs(march.targetAlnId));
    return comes || goes || isAgainstUs || (isOurs(march.tali) && !isHelp(march)) ? WorldMapLayers::Red : WorldMapLayers::Blue;
}

Sprite* travellerOf(const MarchInfo& march) {
    // Turns the angle around by half a circle and keeps its sign: a faceAngle of 30 becomes 150,
    // and -30 becomes -150.
    const float turn = (march.faceAngle < 0 ? -180 : 180) - march.faceAngle;
    // Rounds to the nearest eighth of a circle, symmetrically for both signs. A turn of 100 gives
    // 122.5 / 45 = 2.7, so sector 2; a turn of -150 gives sector -3.
    const int sector = static_cast<int>(std::copysign(std::trunc((std::abs(turn) + 22.5f) / 45), turn));
    const bool isMirrored = std::abs(sector) >= 3;
    // Pictures are only used for directions from -90 to 90; the others are mirrored ones. Sector 2
    // gives 90 directly, while sector 3 becomes 4 - 3 = 1, the flipped picture for 45, and sector
    // -3 becomes the flipped one for -45.
    const int direction = 45 * (!isMirrored ? sector : sector > 0 ? 4 - sector : -4 - sector);
    const bool isScout = march.mType == MethodScout, isTrader = march.mType == MethodTrade;
    Sprite* figure = CCLoadSprite::createSprite(text::format("%s_%d_0.png",
                                                             isScout    ? "ZC_body"
                                                             : isTrader ? "JY_body"
                                                                        : "CJ_shadow",
                                                             direction));
    figure->setFlipX(isMirrored);
    figure->runAction(WorldMapView::createMarchAni(isScout    ? scoutAnimation
                                                   : isTrader ? traderAnimation
                                                              : gathererAnimation,
                                                   direction, 1));
    return figure;
}

/// Returns the march's position according to its start and end times.
Point placeByTime(const MarchInfo& march, Point start, Point goal) {
    const double wholeWay = world()->getMarchTime(march.sp, march.dp, static_cast<WorldCityType>(march.tType),
                                                  static_cast<MarchMethodType>(march.mType), false, false);
    // A march that was recalled, or whose city has moved, begins its leg part of the way along the route. The leg's duration `mt` is then
    // shorter than the time for the whole route, and the position follows from the remaining time. Speed-ups do not change `mt`.
    if (!march.isOwn() || march.lineTimes.size() > 1 || march.mt >= wholeWay) return march.getCurrentPos(start, goal);
    // With 30 of 100 seconds left, the march stands 30% of the route away from the goal. The clamp
    // keeps it on the route if the remaining time is negative or longer than the whole way. The
    // return above has already handled a wholeWay of 0, as long as `mt` is not negative.
    return goal + (start - goal) * static_cast<float>(std::clamp((march.et - world()->getTime()) / wholeWay, 0.0, 1.0));
}

// Tells moveMarch whether a figure that has passed its goal is put back there. Marches on their
// way to the throne are the exception: they are held back only while the fight for it has begun,
// its tile is known, and it is not the player's own side that holds it.
bool isHeldBackAtGoal(const MarchInfo& march) {
    if (march.sType == MarchInfo::Back || march.tType != ThroneSeatTile) return true;
    const WorldCityInfo* throne = world()->findTile(ways::frontTileOf(march.dp));
    return world()->getKingActivityStateByType(FIGHT_OF_KING) == WorldActivityInfo::Begun && throne &&
           !WorldController::isSelfThrone(*throne);
}

/// Returns whether the tile of the player's camp is still shown as empty land. That happens if the server sent the tile before the soldiers
/// arrived.
bool isCampMissing(const MarchInfo& march) {
    const WorldCityInfo* site =
        march.tType == CampTile && march.sType == MarchInfo::AtTarget && march.isOwn() ? world()->findTile(march.dp) : nullptr;
    return site && site->type == OriginTile;
}

/// Returns the remaining seconds of a march's fight; 0 or less if it ended while the map was closed.
double fightTimeLeft(const MarchInfo& march) {
    const double now = world()->getTime();
    // Until the server has sent the times of the way home, `st` is unknown. The fight then lasts until `et`, which is estimated.
    const double end = march.endEstimated ? march.et : (march.sType == MarchInfo::Back ? march.st : march.et) + double{fightTime};
    // On the way home with `st` = 1000, the fight ends at 1010, so at 1004 there are 6 seconds
    // left. The upper limit matters if the fight is shown before its expected start: it then still
    // lasts no longer than fightTime.
    return std::min<double>(fightTime, end - now);
}

/// Starts the fight and the way home without waiting for the server's push.
void fightAndTurnBack(MarchInfo& march, double now) {
    const double distance = WorldController::getPointByIndex(march.sp).distance(WorldController::getPointByIndex(march.dp));
    march.actionMark = MarchInfo::Fight;
    // From here on, `sp` is the place of the fight and `dp` is home, as for any returning march.
    // startFight relies on this when it chooses the field.
    std::swap(march.sp, march.dp);
    march.sType = MarchInfo::Back;
    march.st = static_cast<int>(now);
    march.et = march.st + static_cast<int>(WorldController::getMarchTime(distance, WorldCityType(march.tType), MethodBattle, 1));
    // Must agree with the new `st` and `et`, because placeByTime and addRoute compare `mt` with
    // the length of the leg.
    march.mt = march.et - march.st;
}
}

// Movement of marches in each frame

bool WorldMapView::updateMarchTarget(MarchInfo& march, double now, float seconds) {
    if (!data()->playerInfo.isInSelfServer()) return false;
    MarchDrawing& drawing = drawingOf(march);
    // A fight that is due has nothing to show at a resource field or after its time is over. A
    // march marked as Fighting whose drawing is not can no longer be ended by the figure's own
    // action, for example after doClearAllMarch discarded the drawing, so it is ended here.
    const bool hasNothingToShow = march.actionMark == MarchInfo::Fight ? march.tType == ResourceFieldTile || fightTimeLeft(march) <= 0
                                                                       : march.actionMark == MarchInfo::Fighting && !drawing.isFighting;
    // This comes before the checks of actionMark because it resets the mark to NoAction. The march
    // can then go on walking in the same call instead of starting a fight that is already over.
    if (hasNothingToShow) onBattleAniFinish(String::create(march.uuid));
    if (march.actionMark == MarchInfo::Fighting) return false;
    if (march.actionMark == MarchInfo::Fight) {
        startFight(march);
        return false;
    }
    if (march.sType != MarchInfo::AtTarget) drawing.removeMarker();
    // A march that would arrive within this frame is no longer moved. It falls through to the code
    // below, which takes its figure away, as do marches at their target and those with a pending
    // mark.
    if (march.actionMark == MarchInfo::NoAction && march.sType != MarchInfo::AtTarget && march.et > now + seconds)
        return moveMarch(march, now, seconds);

    drawing.removeFigure();
    if (march.actionMark == MarchInfo::Arrive || isCampMissing(march)) occupyTarget(march);
    if (march.actionMark == MarchInfo::Leave || march.actionMark == MarchInfo::LeaveEmptied) leaveTarget(march);
    if (march.sType == MarchInfo::AtTarget) markGathering(march);
    // Arrival and departure are handled once; without this reset the tile would be changed again
    // in the next frame.
    march.actionMark = MarchInfo::NoAction;
    return false;
}

bool WorldMapView::moveMarch(MarchInfo& march, double now, float seconds) {
    MarchDrawing& drawing = drawingOf(march);
    const bool hadFigure = drawing.holder;
    const Point start = startOf(march), goal = goalOf(march);
    // The figure normally goes on from where it is drawn, so that new times from the server change
    // its speed and do not make it jump. The exchange stands first in the condition because `||`
    // would otherwise skip it and leave the flag set for a march without a figure.
    const bool isPlacedByTime = std::exchange(march.returnedFromTarget, false) || !hadFigure;
    // The position has to be read before the next line, which may remove the holder.
    const Point here = isPlacedByTime ? placeByTime(march, start, goal) : drawing.holder->getPosition();
    if (std::exchange(march.pushed, false) || drawing.isFighting) drawing.removeFigure();

    // The map's clock counts whole seconds. Subtract the part of the current second that has passed, so that the figures move smoothly.
    const double timeLeft = std::max<double>(march.getCurrentLineTimeLeft() - std::fmod(clock::now(), 1), 2 * seconds + 0.001);
    const Point way = march.calculateCurrentLineLeft(start, goal, here);
    march.lineSpeedX = way.x / timeLeft;
    march.lineSpeedY = way.y / timeLeft;
    march.faceAngle = -CCMathUtils::getAngle({}, way);
    // The figure is created after faceAngle is set, since travellerOf chooses its picture by that
    // angle. Marches of a kind that has no figure get no route either.
    if (!drawing.holder) {
        if (!createMarchSprite(march)) return false;
        addRoute(march);
    }

    // With frames of 0.02 seconds and 10 seconds left, the figure covers 1/500 of the remaining
    // way. The lower limit of timeLeft keeps this fraction below one half and the divisions above
    // away from zero.
    Point next = here + way * static_cast<float>(seconds / timeLeft);
    // Compares distances from the start, with a tolerance of one point: if the goal is 500 points
    // away, a figure at 502 is set back to it. `start` and `goal` are copies, so they stay valid
    // when fightAndTurnBack swaps the ends of the march.
    if (staysOutside(march) && next.distance(start) > goal.distance(start) + 1 && isHeldBackAtGoal(march)) {
        next = goal;
        if (march.sType == MarchInfo::Out && isHeldTarget(march)) fightAndTurnBack(march, now);
    }
    drawing.holder->setPosition(next);
    // Tests a square with sides of twice formationDepth around the figure, so that a formation
    // stays visible while its last figures may still reach into the view.
    drawing.holder->setVisible(
        m_state->nearWindow.intersectsRect(Rect(next - Point(formationDepth, formationDepth), Size(2, 2) * formationDepth)));
    if (drawing.button) drawing.button->setPosition(next);
    if (followedMarch == march.uuid) {
        const Size half = windowSize() / 2;
        // Puts the figure in the middle of the window. With half a window of (320, 480), a scale
        // of 1 and the figure at (1000, 500), the map moves to (-680, -20).
        m_state->viewport->updatePosition(Point(half.width, half.height) - next * m_state->map->getScale());
    }
    return !hadFigure;
}

// Figures and routes of marches

MarchDrawing& WorldMapView::drawingOf(const MarchInfo& march) {
    const auto [entry, isNew] = m_state->marches.try_emplace(march.marchTag);
    if (isNew) entry->second.uuid = march.uuid;
    return entry->second;
}

// Returns null for methods beyond MethodOccupy, and callers must expect that. Otherwise the holder
// is in the layer that fits the march, under its tag.
Node* WorldMapView::createMarchSprite(MarchInfo& march) {
    if (march.mType > MethodOccupy) return nullptr;
    MarchDrawing& drawing = drawingOf(march);
    const WorldMapLayers& layers = m_state->layers;
    // An existing army keeps its holder, so a formation can change from walking to fighting
    // without being built anew. Travellers have no army and get a new holder at each call.
    if (!drawing.army) {
        drawing.removeFigure();
        drawing.holder = Sprite::create();
    }
    if (isTraveller(march)) {
        drawing.holder->addChild(travellerOf(march));
        layers.travellers->addChild(drawing.holder, 0, march.marchTag);
        return drawing.holder;
    }
    const bool fights = march.actionMark == MarchInfo::Fight;
    if (!drawing.army) drawing.army = MarchArmy::create(march, drawing.holder);
    drawing.army->setMarch(march);
    Node* layer = fights && march.tType == ThroneSeatTile ? layers.groundFights : layers.formations;
    if (drawing.holder->getParent() != layer) layer->addChild(drawing.holder, 0, march.marchTag);
    if (fights) {
        drawing.army->attck();
        playSound("world_attack");
    } else {
        drawing.army->walk();
    }
    return drawing.holder;
}

void WorldMapView::addRoute(const MarchInfo& march) {
    MarchDrawing& drawing = drawingOf(march);
    // At least 1, so that a leg without duration does not lead to a division by zero.
    const int legTime = std::max(1, march.et - march.st);
    // The line runs faster if the leg was shortened: with an `mt` of 600 and 300 seconds between
    // `st` and `et`, the speed is 600 * 60 / 300 = 120.
    const float speed = march.mt > 0 ? static_cast<float>(march.mt) * lineSpeed / legTime : lineSpeed;
    const WorldMapLayers::LineColor color = colorOf(march);
    if (auto* line =
            CCLineBatchedSprite::create(placeOf(march.sp), placeOf(march.dp), lineWidth, speed, WorldMapLayers::linePictures[color])) {
        line->setTag(march.marchTag);
        m_state->layers.lines[color]->addChild(line);
        drawing.line = line;
    }
    if (!isTraveller(march)) return;
    ButtonNode* button = ButtonNode::create(buttonSize);
    button->setPriority(buttonPriority);
    button->setSwallow(true);
    // Captures a copy of the uuid rather than the march, which may be gone when the button is
    // pressed. Presses are ignored while a popup is open.
    button->doEnd = [this, uuid = march.uuid](bool isInside) {
        if (isInside && !popups()->getCurrViewCount()) onTroopInfoShow(uuid);
    };
    m_state->layers.marchButtons->addChild(button, 0, march.marchTag);
    drawing.button = button;
}

Point WorldMapView::getMarchPoint(const MarchInfo& march) const {
    const auto drawing = m_state->marches.find(march.marchTag);
    return drawing != m_state->marches.end() && drawing->second.holder ? drawing->second.holder->getPosition() : nowhere;
}

void WorldMapView::onTroopInfoShow(const std::string& uuid) {
    if (uuid.empty() || uuid == followedMarch || !world()->findMarch(uuid)) return;
    Node* panel = TroopInfoPanel::create(uuid);
    if (!panel) return;
    // Set only once the panel exists, because moveMarch keeps the view on this march from now on.
    followedMarch = uuid;
    addPopupView4(panel);
}

// Does nothing unless clearOnNextFrame is set, so callers that want the marches cleared at once
// set it first. The flag is not reset here.
void WorldMapView::doClearAllMarch() {
    if (!clearOnNextFrame) return;
    for (auto& [tag, drawing] : m_state->marches) drawing.removeFigure();
    m_state->marches.clear();
    // The drawings were discarded without removeMarker, so their markers are removed together
    // here.
    m_state->layers.markers->removeAllChildren();
    while (!m_state->walkParticles.empty()) removeWalkParticle(m_state->walkParticles.begin()->first);
}

/// Removes the figures of marches that no longer exist. Not all code that removes a march informs the map: see
/// `ResourceTile::forgetGatherers`.
void WorldMapView::removeLostMarches(float) {
    for (auto next = m_state->marches.begin(); next != m_state->marches.end();) {
        // Advance before the entry may be erased, as erasing makes its iterator invalid.
        const auto entry = next++;
        const MarchInfo* march = world()->findMarch(entry->second.uuid);
        // A march that is still there under another tag loses its old drawing as well.
        if (march && march->marchTag == entry->first) continue;
        entry->second.removeFigure();
        entry->second.removeMarker();
        m_state->marches.erase(entry);
    }
}

// Fights, occupying and gathering at the target

void WorldMapView::startFight(MarchInfo& march) {
    MarchDrawing& drawing = drawingOf(march);
    // Start each fight only once: the map may have started it before the server's push arrived.
    if (!drawing.isFighting && createMarchSprite(march)) {
        // A march that has already turned back has the place of the fight as its start.
        const int field = march.sType == MarchInfo::Back ? march.sp : march.dp;
        drawing.removeRoute();
        drawing.isFighting = true;
        drawing.holder->setVisible(true);
        drawing.holder->setScale(fightScale);
        drawing.holder->setPosition(staysOutside(march) ? rimOr(march, field) : placeOf(field));
        Callback* finish = Callback::create(this, &WorldMapView::onBattleAniFinish, String::create(march.uuid));
        drawing.holder->runAction(Sequence::create(DelayTime::create(static_cast<float>(fightTimeLeft(march))), finish->weakCopy()));
    }
    // Changed last because createMarchSprite chooses the attack by the mark Fight. If there was no
    // figure, isFighting stays false and updateMarchTarget ends the fight at its next call.
    march.actionMark = MarchInfo::Fighting;
}

// Reached both from the action of the fighting figure and directly from updateMarchTarget. A march
// that has been removed in the meantime is ignored.
void WorldMapView::onBattleAniFinish(Object* uuid) {
    const auto* value = dynamic_cast<Value*>(uuid);
    MarchInfo* march = value ? world()->findMarch(value->stringValue()) : nullptr;
    if (!march) return;
    march->actionMark = MarchInfo::NoAction;
    // An estimated end must not be used for walking. A value this far in the past makes
    // updateMarchTarget treat the leg as over until real times replace it.
    if (march->endEstimated) march->et = 1;
    const bool isOwnReturn = march->isOwn() && march->sType == MarchInfo::Back;
    if (isOwnReturn) queues()->addMarchQueueInfo(march->uuid);
    if (isOwnReturn || march->sType == MarchInfo::AtTarget) world()->updateTroop(march->uuid);
    drawingOf(*march).removeFigure();
}

// Updates the tile in the map's own data when soldiers arrive. A camp may turn any tile into a
// camp, whereas a resource field must already be known as one; other targets are left unchanged.
void WorldMapView::occupyTarget(const MarchInfo& march) {
    WorldCityInfo* tile = march.tType == CampTile ? &world()->tileAt(march.dp) : world()->findTile(march.dp);
    if (march.tType == CampTile) {
        tile->type = CampTile;
        tile->subKind = WorldCityInfo::Camp;
    } else if (march.tType != ResourceFieldTile || !tile || tile->type != ResourceFieldTile) {
        return;
    }
    if (!march.o.empty()) tile->owner = march.o;
    onCreateCity(*tile);
}

// The march has already turned back, so the tile it leaves is `sp`.
void WorldMapView::leaveTarget(const MarchInfo& march) {
    WorldCityInfo* tile = world()->findTile(march.sp);
    const bool isCamp = march.tType == CampTile && march.actionMark == MarchInfo::Leave;
    if (!tile || (!isCamp && march.tType != ResourceFieldTile)) return;
    tile->owner.clear();
    // A field that still has something left only loses its owner; a camp or an emptied field is
    // vacated.
    if (isCamp || march.actionMark == MarchInfo::LeaveEmptied) tile->vacate();
    onCreateCity(*tile);
}

// Called again for as long as the march is at its target; an existing marker ends the call before
// the tile is looked up. updateMarchTarget removes the marker once the march is under way.
void WorldMapView::markGathering(const MarchInfo& march) {
    MarchDrawing& drawing = drawingOf(march);
    const WorldCityInfo* field = march.tType == ResourceFieldTile && !drawing.marker ? world()->findTile(march.dp) : nullptr;
    if (!field || field->type != ResourceFieldTile) return;
    drawing.marker = CCLoadSprite::createSprite(march.isOwn()                    ? "biaoji_me.png"
                                                : march.oType == MarchInfo::Ally ? "biaoji_lianmeng.png"
                                                                                 : "biaoji_difang.png");
    drawing.marker->setAnchorPoint(0.5f, 0);
    drawing.marker->setScale(markerScale);
    drawing.marker->setPosition(placeOf(march.dp));
    m_state->layers.markers->addChild(drawing.marker, 0, march.marchTag);
}

}
