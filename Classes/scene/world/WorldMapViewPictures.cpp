/*
 * Builds the sprites and labels that show a map tile, from the tile's record and the property
 * tables. addUnderNode chooses the drawing by tile type, and the helpers file the nodes under the
 * tile's index in the shared map state, from where delUnderNode takes them all off again. A city
 * or the throne covers several tiles: each tile draws its own piece of the image, while the front
 * tile alone adds names, numbers and status. Redrawing a tile therefore needs delUnderNode first,
 * because addUnderNode leaves a tile alone that already has nodes.
 */
#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CCLabelBatch.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/nameWithAlliance.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/scene/world/WorldMapView.h"

namespace game {

namespace {
/// The offset from the middle of a tile to the lower left corner of its image.
constexpr Point toCorner{-128, -72};
// A level is added to firstCitySkin to get the id of its skin, so level 5 uses 44104. All kings
// share one id, whatever their level.
constexpr int firstCitySkin = 44099, kingSkin = 44999, firstCityPicture = 41;
constexpr Color3 nameColors[] = {
    {0, 255, 0}, {0, 253, 255}, {242, 237, 222}};  // colours of players' names, indexed by PlayerTileInfo::Relation
constexpr Color3 monsterColor{249, 231, 176}, throneColor{255, 180, 0}, allianceColor{242, 245, 244};
// Names wider than nameWidth are narrowed to fit. corpseTime is the number of seconds for which a
// defeated monster stays on the map.
constexpr float nameWidth = 184, corpseTime = 8;

Point placeOf(const WorldCityInfo& tile) { return DynamicTiledMap::positionOfTile(tile.cityIndex); }

Dictionary* piece(int picture, int x, int y) { return rowOf({{"pic", text::format("%d.png", picture)}, {"x", x}, {"y", y}}); }

/// Adds the images from a list of the form "number:x,y|number:x,y".
void addExtraPieces(Array* pieces, const std::string& list) {
    for (const std::string& entry : CCCommonUtils::splitString(list, "|")) {
        // An entry without exactly three values is skipped. "57:10,20" becomes 57.png at (138,
        // 164); addPicture then adds toCorner, which leaves (10, 92) from the middle of the tile.
        const std::vector<std::string> values = CCCommonUtils::splitString(entry, ":,");
        if (values.size() == 3)
            pieces->addObject(piece(text::toInt(values[0]), text::toInt(values[1]) + 128, text::toInt(values[2]) + 144));
    }
}

// The number is added to the order value but not to the last argument: the pieces of one tile get
// rising order values in the sequence of their list, yet all stay filed under the same tile.
void addPicture(WorldMapState& state, const WorldCityInfo& tile, const std::string& name, Point shift = {}, int number = 0) {
    Sprite* picture = CCLoadSprite::createSprite(name);
    picture->setAnchorPoint(0, 0);
    state.put(picture, state.layers.pictures, placeOf(tile) + toCorner + shift, tile.cityIndex + number, tile.cityIndex);
}

// The label receives its layer on creation and does not pass through put. It must be entered in
// tileNodes by hand, or delUnderNode would leave it on the map.
void addNumber(WorldMapState& state, const WorldCityInfo& tile, const std::string& number, Point shift, float scale, Color3 color = WHITE) {
    CCLabelBatch* label = CCLabelBatch::create(number, state.layers.numbers);
    label->setScale(scale);
    label->setColor(color);
    label->setPosition(placeOf(tile) + shift);
    state.tileNodes[tile.cityIndex].push_back(label);
}

CCLabelZD* addText(WorldMapState& state, const WorldCityInfo& tile, const std::string& words, Point shift, float size, Color3 color) {
    CCLabelZD* label = state.put(CCLabelZD::create(words, size), state.layers.texts, placeOf(tile) + shift, 0, tile.cityIndex);
    label->setColor(color);
    // Texts carry no tag, so that in addThroneStatus the remaining time alone can be found by the
    // tile's index.
    label->setTag(Node::noTag);
    return label;
}

void addThroneStatus(WorldMapState& state, const WorldCityInfo& tile, bool isAtWar) {
    // The caption starts at (-103, -57) from the middle of the tile.
    constexpr Point plate{0, -30}, caption = plate - Point(103, 27);
    state.put(CCLoadSprite::createSprite(isAtWar ? "guowangzhan_baohu.png" : "guowangzhan_zhengchang.png"), state.layers.throneStatus,
              placeOf(tile) + plate, 0, tile.cityIndex);
    CCLabelZD* title = addText(state, tile, lang(isAtWar ? texts::atWar : texts::atPeace) + ":", caption, 20, throneColor);
    // The time follows the title, whose width depends on the language. A title 80 points wide on
    // the screen puts the time at -103 + 80 + 4 = -19. This works because both labels are anchored
    // at their left edge below.
    const float titleWidth = title->getContentSize().width * title->getOriginScaleX();
    CCLabelZD* time = addText(state, tile, CC_SECTOA(data()->kingParam), caption + Point(titleWidth + 4, 0), 20, WHITE);
    time->setTag(tile.cityIndex);
    for (CCLabelZD* label : {title, time}) label->setAnchorPoint(0, 0.5f);
}

void addKingsName(WorldMapState& state, const WorldCityInfo& tile) {
    constexpr Size size{335, 83};
    // A quarter of the height is 20.75, so the alliance stands at -123.25 and the king at -164.75,
    // each in the middle of its half of the plate.
    constexpr Point middle{0, -144}, quarter{0, size.height / 4};
    state.put(CCLoadSprite::createScale9Sprite("bg_7.png"), state.layers.unbatched, placeOf(tile) + middle, 1, tile.cityIndex)
        ->setPreferredSize(size);
    addText(state, tile, tile.allianceName, middle + quarter, 26, allianceColor);
    addText(state, tile, tile.owner, middle - quarter, 26, throneColor);
}
}

// Names of images

Array* WorldMapView::getCityPicArr(int part, int level, bool isKing, int skin) {
    // An explicit skin takes precedence over the king's skin, and that over the skin for the
    // level. -1 means that no skin is given.
    const std::string id = std::to_string(skin != -1 ? skin : isKing ? kingSkin : firstCitySkin + level);
    const std::string basics = CCCommonUtils::getPropById(id, "Basics"), style = CCCommonUtils::getPropById(id, "isNewStyle");
    Array* pieces = Array::create();
    if (!basics.empty() && basics != "-1") {
        // Each look has four consecutive images, one for each part: basics 3 and part 2 give 41 +
        // 3 * 4 + 2 = 55, so 55.png. A missing style counts as the old one only if the caller gave
        // no skin.
        if (style == "0" || (style.empty() && skin == -1))
            pieces->addObject(piece(firstCityPicture + text::toInt(basics) * 4 + part, 0, 0));
        // Extra pieces are placed relative to the front tile, so they are added with part 0 only.
        // Otherwise, they would appear once for each tile.
        if (part == 0) addExtraPieces(pieces, CCCommonUtils::getPropById(id, "addPic"));
    }
    // This is reached with style 0 only if basics is missing or -1, and then gives the first look,
    // 41.png to 44.png. In other cases the list may stay empty, and callers draw nothing.
    if (!pieces->count() && style == "0") pieces->addObject(piece(firstCityPicture + part, 0, 0));
    return pieces;
}

Array* WorldMapView::getCityPicArr(const WorldCityInfo& tile, int level, int skin) {
    const std::vector<int> parts = ways::tilesOfCity(tile.parentCityIndex);
    // If the tile is not among the city's tiles, the search ends at parts.size(), which the
    // remainder below turns into part 0.
    const auto part = std::find(parts.begin(), parts.end(), static_cast<int>(tile.cityIndex)) - parts.begin();
    return getCityPicArr(part % parts.size(), level, OfficeInfo::isKings(world()->players[tile.owner].officer), skin);
}

std::string WorldMapView::getSpriteName(const WorldCityInfo& tile) {
    constexpr const char* fields[] = {"0017.png", "0020.png", "0019.png", "0018.png", "0041.png"};
    constexpr unsigned goldField = std::size(fields);
    // As an unsigned number, a negative type becomes very large, so the one comparison with
    // goldField rejects it too. Type 2 gives 0019.png, while -1 gives 0022.png, the image that
    // camps also get.
    const auto kind = static_cast<unsigned>(tile.resourceType);
    if (tile.type != ResourceFieldTile || kind > goldField) return "0022.png";
    if (kind < goldField) return fields[kind];
    // The image for type 5 comes from the property table, with a fixed image if the table names
    // none.
    const std::string name = CCCommonUtils::getPropById("100101", "resource");
    return name.empty() ? "0021.png" : name + ".png";
}

std::string WorldMapView::getResNameByType(int resourceType) {
    // Types without an entry, such as 3, give an empty text.
    static const std::map<int, const char*> names = {
        {0, texts::territorySawmill}, {1, texts::territoryFarm}, {2, texts::territoryIronMine}, {4, texts::territorySilverMine}};
    return names.count(resourceType) ? lang(names.at(resourceType)) : "";
}

// Ids other than 301 to 304 and 309 fall back to 302; 305, for example, gives 302.
int WorldMapView::getThroneIndex(int id) { return (id >= 301 && id <= 304) || id == 309 ? id : 302; }

// Drawing of a tile's image and labels

void WorldMapView::addUnderNode(int index) {
    WorldCityInfo* tile = world()->findTile(index);
    // A tile that already has nodes is not drawn twice. To show changed data, release the tile
    // before calling this.
    if (!tile || m_state->findItem(index)) return;
    switch (tile->type) {
        case CityTile: return drawCity(*tile);
        case CampTile: return addPicture(*m_state, *tile, getSpriteName(*tile));
        case ResourceFieldTile:
            addPicture(*m_state, *tile, getSpriteName(*tile));
            doAddBatchItem(LevelTag, index);
            return addNumber(*m_state, *tile, CC_ITOA(tile->resourceLevel), {0, -65}, 1);
        case FieldMonsterTile: return drawMonster(*tile);
        case ThroneSeatTile: return drawThrone(*tile);
    }
}

void WorldMapView::delUnderNode(int index) {
    // Taking the entry out of the map first makes a second call harmless: it finds nothing and
    // returns.
    const auto nodes = m_state->tileNodes.extract(index);
    if (nodes.empty()) return;
    for (Node* node : nodes.mapped()) node->removeFromParent();
}

void WorldMapView::drawCity(const WorldCityInfo& tile) {
    const int index = tile.cityIndex;
    const PlayerTileInfo& owner = world()->players[tile.owner];
    const Array* pieces = getCityPicArr(tile, owner.level, -1);
    for (unsigned i = 0; i < pieces->count(); ++i) {
        const Dictionary* each = pieces->dictAt(i);
        addPicture(*m_state, tile, each->stringForKey("pic"), Point(each->intForKey("x"), each->intForKey("y")), i);
    }
    // The other tiles of the city end here, or name, level and effects would appear four times.
    if (index != ways::frontTileOf(tile.parentCityIndex)) return;

    addNumber(*m_state, tile, CC_ITOA(owner.level), {114, -12}, 0.8f);
    const std::string name = owner.relation == PlayerTileInfo::Self ? lang(texts::myCity) : tile.owner;
    addText(*m_state, tile, nameWithAlliance(name, owner.allianceShortName), {0, -12}, 20, nameColors[owner.relation])
        ->setMaxScaleXByWidth(nameWidth);
    doAddBatchItem(NameTag, index);
    const double now = world()->getTime();
    if (owner.fireEnd > now) doAddBatchItem(FireTag, index);
    // Full protection hides the protection of resources. At time 1000, ends of 900 and 1200 show
    // the resource shield; ends of 1100 and 1200 show the full one.
    if (std::max(owner.protectEnd, owner.resourceProtectEnd) > now)
        doAddBatchItem(owner.protectEnd > now ? ProtectTag : ResourceProtectTag, index);
    doAddBatchItem(AllianceFlagTag, index);
    if (owner.officer.empty()) return;
    for (const BatchTagType item : {OfficerTitleTag, OfficerIconTag, OfficerParticleTag}) doAddBatchItem(item, index);
}

void WorldMapView::drawMonster(WorldCityInfo& tile) {
    const int index = tile.cityIndex;
    addPicture(*m_state, tile, CCCommonUtils::getPropById(tile.monsterId, "monster") + ".png");
    for (const BatchTagType item : {MonsterLevelTag, HealthFrameTag, HealthBarTag}) doAddBatchItem(item, index);
    addNumber(*m_state, tile, CCCommonUtils::getPropById(tile.monsterId, "level"), {-68, -50}, 0.8f, monsterColor);
    addNumber(*m_state, tile, CC_ITOA(tile.monsterLife) + "/" + CC_ITOA(tile.monsterMaxLife), {0, -48}, 0.8f, monsterColor);
    // Only a monster whose life has just changed to zero goes on from here; living ones are
    // finished.
    if (!tile.monsterLifeChanged || tile.monsterLife > 0) return;
    // The tile is empty land at once, but the monster stays visible until the fight has been shown.
    tile.vacate();
    // The callback gets the index, not the record, which may be removed during the wait.
    // refreshMonster looks the tile up again and does nothing if it is gone; otherwise,
    // onCreateCity removes the monster's nodes.
    runAction(
        Sequence::create(DelayTime::create(corpseTime), Callback::create(this, &WorldMapView::refreshMonster, Integer::create(index))));
}

void WorldMapView::drawThrone(const WorldCityInfo& tile) {
    const int index = tile.cityIndex;
    // The parts are numbered from 101 but the images from 1, so part 116 shows 16.png. The sprite
    // is placed by its middle and needs no toCorner.
    m_state->put(CCLoadSprite::createSprite(text::format("%d.png", text::toInt(tile.thronePicture) - 100)), m_state->layers.throne,
                 placeOf(tile), index, index);
    if (index != ways::frontTileOf(tile.parentCityIndex)) return;
    const bool isAtWar = world()->getThroneWarState() == WorldActivityInfo::Begun;
    addThroneStatus(*m_state, tile, isAtWar);
    if (!isAtWar) drawThroneProtection(index);
    if (!tile.owner.empty()) addKingsName(*m_state, tile);
    doAddBatchItem(AllianceFlagTag, index);
}

void WorldMapView::drawThroneProtection(int index) {
    constexpr Point lights[] = {{307.2f, 72},  {-307.2f, 72},  {0, 216},       {384, 0},        {-384, 0},
                                {256, -28.8f}, {-256, -28.8f}, {128, -115.2f}, {-128, -115.2f}, {0, -216}};
    const Point place = DynamicTiledMap::positionOfTile(index);
    // The ten lights and both animations share this tag instead of the plain index, which groups
    // them as the throne's protection.
    const int tag = getBatchTag(ProtectTag, index);
    for (const Point light : lights) addParticles("Protece_", 1, 2, place + light, tag);
    // The order -1 puts both animations below the status plate, which has order 0 in the same
    // layer.
    CCBLoadFile("ThroneProtectCCB2", m_state->put(Node::create(), m_state->layers.throneStatus, place + Point(0, 188), -1, tag));
    CCBLoadFile("ThroneProtectCCB", m_state->put(Node::create(), m_state->layers.throneStatus, place - Point(0, 50), -1, tag));
}

}
