/*
 * Adds and removes the extras drawn on a tile, such as shields, name plates, flags, health bars
 * and fires. A request is first checked for a valid index and a duplicate; then it becomes a
 * monster figure, a single image or a group of particles. Image types are described by offset,
 * drawing order and layer, and a type without an image falls through to the particles. Type and
 * tile index together form the tag under which an item is added, found and deleted.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/scene/world/WorldMapView.h"

namespace game {

namespace {
// Kinds of animation for `createMarchAni`. The waiting one repeats forever, while the shot plays
// once.
constexpr int trebuchetWait = 9, trebuchetShot = 10;
constexpr float arrowTime = 5;
constexpr Point cityMiddle{0, 72}, officePlace{0, 160};

/// An image that is drawn on a tile, with its offset and its layer.
struct Item {
    Sprite* sprite = nullptr;
    // The offset from the tile's position, which `doAddBatchItem` adds.
    Point shift;
    int zOrder = 0;
    // A pointer to a member, so that an item can name its layer without access to the map's state.
    Node* WorldMapLayers::*layer = &WorldMapLayers::covers;
};

Sprite* picture(const std::string& name, float scale = 1, Point anchor = {0.5f, 0.5f}, Action* action = nullptr) {
    Sprite* sprite = CCLoadSprite::createSprite(name);
    sprite->setScale(scale);
    sprite->setAnchorPoint(anchor);
    if (action) sprite->runAction(action);
    return sprite;
}

const PlayerTileInfo& ownerOf(const WorldCityInfo& tile) { return world()->players[tile.owner]; }

// Titles numbered above the last officer are those of slaves. This selects both the title's image
// and its particles.
bool isSlave(const WorldCityInfo& tile) { return text::toInt(ownerOf(tile).officer) > OfficeInfo::lastOfficer; }

Sprite* namePlate(const WorldCityInfo& tile) {
    return picture(ownerOf(tile).relation == PlayerTileInfo::Self ? "world_cityname_them_bg.png" : "world_cityname_me_bg.png");
}

// The throne's shield is drawn smaller than others, at scale 2 instead of 3, and 40 higher.
Item shield(const WorldCityInfo& tile) {
    constexpr Point leftFoot{0.278f, 0.22f};
    Sprite* dome = Sprite::create();
    CCCommonUtils::makeEffectSpr(dome, "Cover_0%d.png", 11, 0.07f);
    dome->setAnchorPoint(leftFoot);
    dome->setScale(tile.type == ThroneSeatTile ? 2 : 3);
    return {dome, Point(-120, tile.type == ThroneSeatTile ? 40 : 0)};
}

Item resourceShield() {
    constexpr int faint = 155;
    // One round takes 3.6 seconds and ends at the faint opacity. The image must start with the
    // same opacity, or the first round would begin with a jump.
    Action* pulse =
        Sequence::create(DelayTime::create(1.2f), FadeTo::create(0.6f, 255), DelayTime::create(0.6f), FadeTo::create(1.2f, faint));
    Sprite* dome = picture("Cover_01.png", 3, {0.5f, 0.5f}, RepeatForever::create(pulse));
    dome->setOpacity(faint);
    return {dome, {0, 144}};
}

Item allianceFlag(const WorldCityInfo& tile) {
    const std::string& icon = ownerOf(tile).allianceIcon;
    // An empty item is returned if there is no icon, if its name contains "Alliance" or if the
    // image is not available. The tile then simply gets no flag.
    if (icon.empty() || icon.find("Alliance") != std::string::npos || !CCLoadSprite::getSF(icon + ".png")) return {};
    return {picture(icon + ".png", 0.3f), tile.type == ThroneSeatTile ? Point(-156, -150) : Point(-153, -24), 0, &WorldMapLayers::flags};
}

Item healthBar(const WorldCityInfo& tile) {
    Sprite* bar = picture("world_enemy_tiao_se.png", 1, {0, 0.5f});
    // The maximum is raised to at least 1 to avoid a division by zero, and the result is kept
    // between 0 and 1. A life of 30 out of 120 gives 0.25.
    bar->setScaleX(std::clamp(static_cast<float>(tile.monsterLife) / std::max(1, tile.monsterMaxLife), 0.0f, 1.0f));
    // The anchor is on the left edge, so the bar shrinks from the right. Subtracting half the
    // unscaled width lines it up with the frame, which is centred at 9. Its drawing order puts it
    // above the frame.
    return {bar, {9 - bar->getContentSize().width / 2, -48}, 2, &WorldMapLayers::plates};
}

Item guideArrow() {
    Action* bounce = RepeatForever::create(Sequence::create(MoveBy::create(0.5f, {0, 50}), MoveBy::create(0.5f, {0, -50})));
    return {picture("zhishi_arrow.png", 0.7f, {0.5f, 0}, bounce), {0, 20}, 3, &WorldMapLayers::plates};
}

Item placedName(const WorldCityInfo& tile, const Dictionary* place) {
    if (!place) return {};
    Sprite* plate = namePlate(tile);
    plate->setScaleX(0.8f);
    // The dictionary holds a position on the map, but `doAddBatchItem` adds the tile's position
    // again, so it is subtracted here. For a place at (500, 300) and a tile at (400, 250) the
    // shift is (100, 50).
    return {plate, Point(place->floatForKey("x"), place->floatForKey("y")) - DynamicTiledMap::positionOfTile(tile.cityIndex)};
}

Item trebuchet(Action* animation) { return {picture("dj_1.png", 1, {0, 0}, animation), {-151, 46}}; }

/// Returns the image for an item of this type. The sprite is null if the item is not a single image, but particles, for example.
Item itemOf(BatchTagType type, const WorldCityInfo& tile, Object* object) {
    constexpr auto plates = &WorldMapLayers::plates;
    switch (type) {
        case LevelTag: return {picture("world_building_level_bg.png"), {0, -65}, 3, plates};
        case ProtectTag: return shield(tile);
        case ResourceProtectTag: return resourceShield();
        case NameTag: return {namePlate(tile), Point(0, tile.type == CityTile ? -15 : -50), 2, plates};
        case TitlePlateTag: return {picture("name_bg_title.png"), {}, 2};
        case MonsterLevelTag: return {picture("world_monster_level_bg.png"), {-66, -46}, 3, plates};
        case AllianceFlagTag: return allianceFlag(tile);
        case ShadowTag: return {picture("shadow.png"), {0, 15}, 0, &WorldMapLayers::shadows};
        case TrebuchetWaitTag: return trebuchet(WorldMapView::createMarchAni(trebuchetWait, 0, 4));
        case TrebuchetAttackTag: return trebuchet(WorldMapView::createMarchAni(trebuchetShot, tile.direction, 2));
        case OfficerTitleTag: return {picture(isSlave(tile) ? "title_slave.png" : "title_officer.png", 1.2f), officePlace, 1};
        // Shares its place with the title's image and needs the higher drawing order to lie on top
        // of it.
        case OfficerIconTag: return {picture("icon_" + ownerOf(tile).officer + ".png", 0.8f), officePlace, 2};
        case PlacedNameTag:
        case SecondPlacedNameTag:
        case ThirdPlacedNameTag: return placedName(tile, dynamic_cast<Dictionary*>(object));
        case PromptTag: return {picture("prompt.png"), {128, 288}};
        case HealthFrameTag: return {picture("world_enemy_tiao.png"), {9, -48}, 1, plates};
        case HealthBarTag: return healthBar(tile);
        case GuideArrowTag: return guideArrow();
        default: return {};
    }
}
}

// Adding 1 to the type keeps even type 0 apart from the plain indices that serve as tags
// elsewhere. With a step of 1000000, type 2 on tile 34 gives 3000034. Tags are unique only while
// each index is smaller than the step.
int WorldMapView::getBatchTag(BatchTagType type, int index) { return index + (type + 1) * WorldMapState::tagStep; }

// An item that is already there is left as it is, so a changed one must be deleted before it is
// added again. `object` matters only for the placed names.
void WorldMapView::doAddBatchItem(BatchTagType type, int index, Object* object) {
    const int tag = getBatchTag(type, index);
    if (!WorldController::isIndex(index) || m_state->findItem(tag)) return;
    const WorldCityInfo& tile = world()->tileAt(index);
    if (type == MonsterAttackTag || type == MonsterDeadTag || type == MonsterStandTag) return addMonsterFigure(type, tile);
    const Item item = itemOf(type, tile, object);
    if (!item.sprite) return addParticleItem(type, tile);
    m_state->put(item.sprite, m_state->layers.*item.layer, DynamicTiledMap::positionOfTile(index) + item.shift, item.zOrder, tag);
    // The throne's particles have a tag of their own, so deleting the shield does not delete them.
    if (type == ProtectTag && tile.type == ThroneSeatTile) doAddBatchItem(ThroneProtectTag, index);
    if (type == GuideArrowTag) scheduleOnce(&WorldMapView::hideFlyArrow, arrowTime);
}

// Types without particles end in the default case and add nothing. This includes image types whose
// item came back empty.
void WorldMapView::addParticleItem(BatchTagType type, const WorldCityInfo& tile) {
    // Ordered by the tile's `direction`.
    constexpr std::pair<const char*, Point> relicSides[] = {{"Collapse_L_", {}},
                                                            {"Collapse_D_", {-20, 676}},
                                                            {"Collapse_R_", {974, 130}},
                                                            {"Collapse_U_", {0, -432}},
                                                            {"Collapse_L_", {-974, 130}}};
    // Entry i - 1 is the place of effect number i. All five are used in state 1, otherwise only
    // the first two.
    constexpr Point bossLights[] = {{-7, 190}, {-7, 190}, {20, 20}, {20, 20}, {-32, 102}};
    const int tag = getBatchTag(type, tile.cityIndex);
    const Point place = DynamicTiledMap::positionOfTile(tile.cityIndex), middle = place + (tile.type == CityTile ? cityMiddle : Point());
    switch (type) {
        case FireTag: return addParticles("attack_fire_", 1, 4, place + cityMiddle, tag);
        case SmokeTag: return addParticles("CitySmoke_", 1, 2, place, tag);
        case GatheredTag: return addParticles("Collection_Out_", 1, 9, place + cityMiddle, tag);
        case BattleFireTag: return addParticles("attack_fire_", 1, 4, middle, tag);
        case OfficerParticleTag: return addParticles(isSlave(tile) ? "Slave_" : "Official_", 1, 3, place + officePlace, tag);
        case ThroneProtectTag: return addParticles("KingCityProtect_", 1, 2, place, tag);
        case TerritoryTag: return addParticleToBatch(ParticleController::createParticle("AllianceTerritory", place), tag);
        case CollapseTag:
        case SecondCollapseTag:
        case ThirdCollapseTag:
            // The effects are added one by one so that each gets its own random offset around the
            // middle.
            for (int i = 1; i <= 6; ++i)
                addParticles("CityCollapse_", i, i, middle + Point(CCMathUtils::getRandomInt(-59, 60), CCMathUtils::getRandomInt(-19, 60)),
                             tag);
            return;
        case RelicCollapseTag: {
            // As an unsigned number, a negative direction becomes very large, so one comparison
            // catches both ends. For example, -1 and 5 both use entry 0.
            const auto& [name, shift] = relicSides[static_cast<unsigned>(tile.direction) < std::size(relicSides) ? tile.direction : 0];
            addParticles(name, 1, 4, place + shift, tag);
            return addParticles("Collapse_", 6, 8, place + shift, tag);
        }
        case CityBossTag:
            for (int i = 1; i <= (tile.mcState == 1 ? 5 : 2); ++i) addParticles("CityBoss_", i, i, place + bossLights[i - 1], tag);
            return;
        default: return;
    }
}

void WorldMapView::doDelBatchItem(BatchTagType type, int index) {
    const auto entry = m_state->tileNodes.find(index);
    if (entry == m_state->tileNodes.end()) return;
    std::vector<Ref<Node>>& nodes = entry->second;
    for (Node* node : nodes)
        if (node->getTag() == getBatchTag(type, index)) node->removeFromParent();
    // Erasing waits until the loop is over, because it would invalidate the loop's iterators. This
    // also drops nodes that have left the map by themselves, such as finished particles. The list
    // holds references, so their parent can still be asked for.
    nodes.erase(std::remove_if(nodes.begin(), nodes.end(), [](const Node* node) { return !node->getParent(); }), nodes.end());
    if (nodes.empty()) m_state->tileNodes.erase(entry);
}

// The timer passes no tile, so the index is read when it fires. It must still be that of the tile
// on which the arrow was placed.
void WorldMapView::hideFlyArrow(float) { doDelBatchItem(GuideArrowTag, quests()->arrowTileIndex); }

}
