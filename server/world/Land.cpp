#include "server/world/Land.h"

#include <cmath>

#include "server/Neighbours.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/alliance/Alliances.h"
#include "server/world/Marches.h"
#include "server/world/OwnCity.h"
#include "server/world/Throne.h"
#include "server/worldTime.h"

namespace server {

namespace {
/// The map is divided into blocks of 4 × 4 tiles. Each has one place for a city or field and one for a monster, so that they never
/// overlap.
constexpr int block = 4;
/// Half the size of the widest client view, plus the distance by which the view moves before the client sends the next request.
constexpr int windowX = 14, windowY = 30;
/// Distances from the throne, in steps along the two axes. Tiles closer than `throneHall` belong to the throne's building. Closer than
/// `throneLand`, there are no cities, fields or monsters.
constexpr int throneHall = 4, throneLand = 12;
constexpr int secondsToHeal = 3600;
constexpr int monsterLives = 3;
/// Offsets from a city's main tile to the other four that it covers.
constexpr int corners[] = {-Land::width, -1, 1, Land::width};

int stepsToThrone(int tile) {
    return std::abs(tile % Land::width - Land::throne % Land::width) + std::abs(tile / Land::width - Land::throne / Land::width);
}

bool covers(int city, int tile) { return tile == city || std::count(std::begin(corners), std::end(corners), tile - city); }

/// Returns a level from 1 to `levels`. Low levels are more frequent.
int levelOf(int seed, int levels) { return 1 + int(std::min(Land::chance(seed + 4) % levels, Land::chance(seed + 5) % levels)); }

/// Returns the level of a field. It rises towards the throne, in the rings that the minimap shows.
int fieldLevelAt(int tile, int seed) {
    constexpr int levels = 6;
    constexpr double tileWidth = 1280.0 / Land::width, tileHeight = 1440.0 / Land::height, innerRing = 150, ringWidth = 90;
    const double away = std::hypot((tile % Land::width - Land::throne % Land::width) * tileWidth,
                                   (tile / Land::width - Land::throne / Land::width) * tileHeight);
    const int usual = std::max(1, levels - int(std::max(0.0, away - innerRing) / ringWidth));
    return std::clamp(usual - 1 + int(Land::chance(seed + 4) % 3), 1, levels);
}

void growField(int seed, int level, int taken, ExWorldPoint& point) {
    constexpr int amountForALevel = 20000;
    // Resource codes. Wood (0) and food (1) are more frequent than iron (2) and stone (3).
    constexpr int kinds[] = {0, 0, 0, 1, 1, 1, 2, 3};
    if (taken >= amountForALevel * level) return;
    point.set_pttype(FieldPoint);
    ExWPResMine& field = *point.mutable_res();
    field.set_restype(kinds[Land::chance(seed + 1) % std::size(kinds)]);
    field.set_level(level);
    field.set_initvalue(amountForALevel * level);
    field.set_costvalue(taken);
    field.set_finishtm(worldTime() + day);
}

void growMonster(int seed, int taken, ExWorldPoint& point) {
    const auto& kinds = tables::rows("monster");
    if (kinds.empty() || taken >= monsterLives) return;
    const auto& [id, row] = *std::next(kinds.begin(), levelOf(seed, int(kinds.size())) - 1);
    point.set_pttype(MonsterPoint);
    ExWPMonster& monster = *point.mutable_monster();
    monster.set_monsterid(id);
    monster.set_level(int(row.number("level")));
    monster.set_hp(int(row.number("hp")));
    monster.set_lifecnt(monsterLives - taken);
    monster.set_maxlifecnt(monsterLives);
    monster.set_finishtm(worldTime() + day);
}

const kept::Land::Change& changeAt(const kept::Land& land, int key) {
    const auto found = land.changes().find(key);
    const bool holds = found != land.changes().end() && found->second.heals_at() > worldTime();
    return holds ? found->second : kept::Land::Change::default_instance();
}

kept::Land::Change& changeAnew(kept::Land& land, int key) {
    auto& changes = *land.mutable_changes();
    for (auto each = changes.begin(); each != changes.end();)
        each = each->second.heals_at() <= worldTime() ? changes.erase(each) : std::next(each);
    changes[key].set_heals_at(worldTime() + secondsToHeal);
    return changes[key];
}
}

const std::vector<std::string>& Land::kingdoms() {
    static const std::vector<std::string> names = {"Eastmere", "Westmere"};
    return names;
}

double Land::distance(int from, int to) { return std::hypot(from % width - to % width, from / width - to / width); }

std::uint32_t Land::chance(int seed) {
    std::uint32_t value = std::uint32_t(seed) * 2654435761u;
    value ^= value >> 15;
    return value * 2246822519u >> 8;
}

Land::Land(Session& session) : Land(session, kingdomOf(session.player())) {}

// Contents of tiles

ExWorldPoint Land::at(int tile) const {
    if (stepsToThrone(tile) < throneHall) return anchoredAt(throne);
    for (const int corner : corners)
        if (ExWorldPoint city = anchoredAt(tile - corner); city.pttype() == CityPoint) return city;
    return anchoredAt(tile);
}

std::vector<ExWorldPoint> Land::around(int centre) const {
    std::vector<ExWorldPoint> found;
    const int centreX = centre % width, centreY = centre / width;
    for (int y = std::max(1, centreY - windowY); y <= std::min(height - 1, centreY + windowY); ++y)
        for (int x = std::max(1, centreX - windowX); x <= std::min(width - 1, centreX + windowX); ++x)
            if (ExWorldPoint point = anchoredAt(x + y * width); point.pttype() != EmptyPoint) found.push_back(std::move(point));
    return found;
}

bool Land::isRival(const ExWorldPoint& point) const {
    const kept::Alliance* own = alliances::own(m_session);
    const std::string& holder = point.user().userid();
    return !m_session.realm().players.count(holder) && (!own || alliances::allianceOf(m_session.realm(), holder) != own);
}

std::vector<ExWorldPoint> Land::rivals(int centre) const {
    std::vector<ExWorldPoint> cities;
    for (ExWorldPoint& point : around(centre))
        if (point.pttype() == CityPoint && isRival(point)) cities.push_back(std::move(point));
    std::stable_sort(cities.begin(), cities.end(), [centre](const ExWorldPoint& a, const ExWorldPoint& b) {
        return distance(centre, a.gridid()) < distance(centre, b.gridid());
    });
    return cities;
}

ExWorldPoint Land::anchoredAt(int tile) const {
    ExWorldPoint point;
    if (const PlayerState* player = playerOver(tile)) {
        if (player->gridId == tile) fillHome(*player, point);
    } else if (tile == throne) {
        fillThrone(m_session.realm(), m_kingdom, point);
    } else if (isTile(tile) && stepsToThrone(tile) >= throneLand) {
        point = grownAt(tile);
    }
    point.set_gridid(tile);
    addHolder(point);
    alliances::markTile(m_session.realm(), point);
    return point;
}

ExWorldPoint Land::grownAt(int tile) const {
    ExWorldPoint point;
    const int x = tile % width % block, y = tile / width % block, seed = keyOf(m_kingdom, tile);
    const kept::Land::Change& change = changeAt(m_session.realm().of<kept::Land>(), seed);
    if (isNeighbour(m_kingdom, tile)) {
        fillNeighbourCity(m_kingdom, tile, point);
        point.mutable_city()->set_firetime(change.burns_until());
    } else if (x == 1 && y == 1 && !isNeighbour(m_kingdom, tile + width) && chance(seed) % 3 > 0) {
        growField(seed, fieldLevelAt(tile, seed), change.taken(), point);
        if (point.has_res()) point.mutable_res()->set_speed(gatheringSpeed(m_session.player(), point.res()));
    } else if (x == 3 && y == 3 && chance(seed) % 3 == 0) {
        growMonster(seed, change.taken(), point);
    }
    return point;
}

const PlayerState* Land::playerOver(int tile) const {
    for (const auto& [uid, player] : m_session.realm().players)
        if (player.gridId && covers(player.gridId, tile) && kingdomOf(player) == m_kingdom) return &player;
    return nullptr;
}

/// Marks the player as the holder of a tile on which his soldiers stay.
void Land::addHolder(ExWorldPoint& point) const {
    const kept::March* march = stationedAt(m_session.player(), point.gridid());
    // The holder of the throne is the king, no matter whose soldiers guard it.
    if (!march || point.pttype() == CityPoint || point.pttype() == ThronePoint || kingdomOf(m_session.player()) != m_kingdom) return;
    const ExWorldMarch& wire = march->wire();
    point.set_pttype(wire.tartype());
    fillOwner(m_session.player(), point);
    if (wire.tarpt().has_res()) *point.mutable_res() = wire.tarpt().res();
}

// Finding room for a city

bool Land::hasRoom(int tile) const {
    const int x = tile % width, y = tile / width;
    const bool fitsTheGround = x % 2 == 1 && y % 2 == 0;
    if (!fitsTheGround || stepsToThrone(tile) < throneLand) return false;
    return std::all_of(std::begin(corners), std::end(corners), [&](int corner) {
        const ExWorldPoint there = at(tile + corner);
        const bool isOwnCity = there.pttype() == CityPoint && there.user().userid() == m_session.player().uid;
        return isTile(tile + corner) && (there.pttype() == EmptyPoint || isOwnCity);
    });
}

int Land::findRoom(int from) const {
    constexpr int inner = (width - 2 * block) / block;
    for (int step = 0;; ++step) {
        const int column = (from % width / block + step) % inner + 1, row = (from / width / block + step / inner) % (2 * inner) + 1;
        const int tile = column * block + 1 + (row * block + 2) * width;
        if (hasRoom(tile)) return tile;
    }
}

// Changes of the generated map

void Land::take(int tile, int amount) {
    kept::Land::Change& change = changeAnew(m_session.realm().of<kept::Land>(), keyOf(m_kingdom, tile));
    change.set_taken(change.taken() + amount);
}

void Land::setOnFire(int tile, int until) { changeAnew(m_session.realm().of<kept::Land>(), keyOf(m_kingdom, tile)).set_burns_until(until); }

}
