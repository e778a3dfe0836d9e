#include "Neighbours.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/model/city/cityTypes.h"
#include "DseGetUserInfo.pb.h"
#include "server/Tables.h"
#include "server/world/Land.h"

namespace server {

namespace {
/// A neighbour's user id is `Land::keyOf` of his kingdom and tile. The ids for the same tile in successive kingdoms therefore differ by
/// this number.
const int kingdomStep = Land::keyOf(1, 0);
constexpr int block = 4, columns = Land::width / block + 1, rows = Land::height / block + 1;

enum Trait { LivesHere = 0, CastleLevel = 2, Face = 3, LordsLevel = 5, Strength = 6, Kills = 7 };
std::uint32_t chanceOf(int kingdom, int tile, Trait trait) { return Land::chance(Land::keyOf(kingdom - 1, tile) + trait); }

int tileOf(const std::string& uid) { return std::atoi(uid.c_str()) % kingdomStep; }

// The neighbours' names. Each block of tiles in each kingdom has a name of its own, so that the tile can be found by the name. Letters need
// this: they may be addressed by name alone.

constexpr unsigned words = 64, names = words * words * words, menOfThem = 44;
using Words = std::vector<std::string>;

const Words& firstNames() {
    static const Words list = split(
        "Aldric Anselm Arno Baldwin Bertram Conrad Corin Doran Eckart Edmund Egon Falk Gawain Gerold Godric Gunther Hadwin Harald Hector "
        "Hugo Ivo Joris Kunrad Lambert Leofric Ludolf Magnus Merten Odo Oswin Otmar Perrin Ragnar Roland Ruben Sigurd Tancred Theo Ulric "
        "Volker Walter Warin Wolfram Yorick "
        "Adela Beatrix Cedany Edda Elfrida Gisela Hilda Ida Isolde Jutta Lioba Matilda Nerina Odila Petra Rosalin Sunniva Thea Ursula Yrsa",
        ' ');
    return list;
}

/// Beginnings of family names. `tails` has their endings.
const Words& heads() {
    static const Words list = split(
        "Ald Arn Ash Bar Beck Birk Brae Bram Cald Carn Col Crow Dal Dun East Eld Elm Farn Fen Fox Gar Glen Gold Grey Hart Hath Hawk Hem "
        "Holt Kel Kirk Lang Lark Lin Lock Mar Mel Mill Mor Nor Oak Orm Penn Pike Rav Red Ren Rook Rush Sal Sel Sil Stan Stow Swan Tarn "
        "Thor Tor Wal Whit Win Wolf Wren Yar",
        ' ');
    return list;
}

const Words& tails() {
    static const Words list = split(
        "bank bern bold bury burg burn by cot dale den don down edge fell ford gard gate hall ham heim hill holm ing land lea ley low "
        "man mark mere mond moor more ney over pool port rick rode scar shaw side tree ton vale ward wath way well wick wold wood yard "
        "bach bay lake crag dean fold cote gill head mead rise",
        ' ');
    return list;
}

constexpr unsigned spread = 0x2c9277;

constexpr unsigned inverseOf(unsigned factor) {
    unsigned inverse = factor;
    for (int i = 0; i < 5; ++i) inverse *= 2 - factor * inverse;
    return inverse;
}

/// Returns another number below `names`, so that adjacent blocks get unrelated names. No two numbers have the same result. A second call
/// with the inverse factor returns the original number.
constexpr unsigned shuffled(unsigned number, unsigned factor) {
    constexpr int halfTheBits = 9;
    number = number * factor % names;
    number ^= number >> halfTheBits;
    return number * factor % names;
}
static_assert(shuffled(shuffled(4711, spread), inverseOf(spread)) == 4711);

unsigned nameNumberOf(int kingdom, int tile) {
    const int number = tile % Land::width / block + columns * (tile / Land::width / block + rows * (kingdom - 1));
    return shuffled(unsigned(number), spread);
}

/// Joins the halves of a family name, without three equal letters in a row.
std::string houseOf(unsigned number) {
    const std::string &head = heads()[number / words % words], &tail = tails()[number % words];
    const bool isThrice = head[head.size() - 2] == tail[0] && head.back() == tail[0];
    return head + tail.substr(isThrice);
}

std::string nameOf(unsigned number) { return firstNames()[number / words / words] + " " + houseOf(number); }

int faceOf(unsigned name, unsigned chance) {
    constexpr int ofMen[] = {3, 4, 6, 7, 8, 10, 11}, ofWomen[] = {2, 5, 9};
    const bool isMan = name / words / words < menOfThem;
    return isMan ? ofMen[chance % std::size(ofMen)] : ofWomen[chance % std::size(ofWomen)];
}

// The neighbours' levels, power and places

/// Size of the area around the settlers' tile: tiles from its centre to each edge.
constexpr int sight = 44;

bool isNearSettlers(int tile) {
    return std::abs(tile % Land::width - Land::settlers % Land::width) <= sight &&
           std::abs(tile / Land::width - Land::settlers / Land::width) <= sight;
}

/// Strong neighbours live only around the place where players settle, so that rankings need not search the whole kingdom.
int castleLevelOf(int kingdom, int tile) {
    constexpr int highest = 10, highestFarAway = 4;
    return 1 + int(chanceOf(kingdom, tile, CastleLevel) % (isNearSettlers(tile) ? highest : highestFarAway));
}

ExLiteUser lordOf(int kingdom, int tile) {
    ExLiteUser lord;
    const unsigned name = nameNumberOf(kingdom, tile);
    lord.set_userid(std::to_string(Land::keyOf(kingdom, tile)));
    lord.set_nickname(nameOf(name));
    lord.set_citylv(castleLevelOf(kingdom, tile));
    lord.set_level(lord.citylv() + 1 + int(chanceOf(kingdom, tile, LordsLevel) % 3));
    lord.set_pic(faceOf(name, chanceOf(kingdom, tile, Face)));
    return lord;
}
}

int kingdomOfNeighbour(const std::string& uid) { return std::atoi(uid.c_str()) / kingdomStep; }

ExLiteUser neighbour(const std::string& uid) {
    constexpr int powerOfLevel = 220;
    const int kingdom = kingdomOfNeighbour(uid), tile = tileOf(uid);
    if (!Land::isKingdom(kingdom) || !isNeighbour(kingdom, tile)) return {};
    ExLiteUser lord = lordOf(kingdom, tile);
    const int level = lord.citylv(), next = 2 * level + 1;
    lord.set_power(powerOfLevel * level * level + int(chanceOf(kingdom, tile, Strength) % unsigned(powerOfLevel * next)));
    lord.set_embassylv(level);
    lord.set_pos(tile);
    return lord;
}

std::string neighbourNamed(const std::string& name) {
    const size_t space = name.find(' ');
    if (space == std::string::npos) return "";
    const Words& known = firstNames();
    const unsigned first = unsigned(std::find(known.begin(), known.end(), name.substr(0, space)) - known.begin());
    const std::string house = name.substr(space + 1);
    unsigned number = first * words * words;
    const unsigned end = first < words ? number + words * words : number;
    while (number < end && houseOf(number) != house) ++number;
    if (number == end) return "";
    const int place = int(shuffled(number, inverseOf(spread)));
    const int tile = place % columns * block + 1 + (place / columns % rows * block + 2) * Land::width;
    const int kingdom = place / columns / rows + 1;
    return Land::isKingdom(kingdom) && isNeighbour(kingdom, tile) ? std::to_string(Land::keyOf(kingdom, tile)) : "";
}

std::vector<std::string> neighbours(int count, int kingdom) {
    std::vector<int> tiles;
    for (int y = -sight; y <= sight; ++y)
        for (int x = -sight; x <= sight; ++x)
            if (const int tile = Land::settlers + x + y * Land::width; tile != Land::settlers && isNeighbour(kingdom, tile))
                tiles.push_back(tile);
    std::stable_sort(tiles.begin(), tiles.end(),
                     [](int a, int b) { return Land::distance(Land::settlers, a) < Land::distance(Land::settlers, b); });
    std::vector<std::string> found;
    for (size_t i = 0; i < std::min(tiles.size(), size_t(count)); ++i) found.push_back(std::to_string(Land::keyOf(kingdom, tiles[i])));
    return found;
}

void fillNeighbour(const std::string& uid, DseGetUserInfo& profile) {
    constexpr int killsOfLevel = 120, killsOfBattle = 250;
    const ExLiteUser lord = neighbour(uid);
    if (lord.userid().empty()) return;
    const int kills = int(chanceOf(kingdomOfNeighbour(uid), tileOf(uid), Kills) % unsigned(killsOfLevel * lord.citylv() * lord.citylv()));
    const int battles = (kills + killsOfBattle - 1) / killsOfBattle;
    profile.set_userid(uid);
    profile.set_name(lord.nickname());
    profile.set_level(lord.level());
    profile.set_pic(lord.pic());
    profile.set_region(kingdomOfNeighbour(uid));
    ExUserArea& deeds = *profile.mutable_lord();
    deeds.set_totalpower(lord.power());
    deeds.set_armykill(kills);
    deeds.set_armydead(kills / 2);
    deeds.set_armycure(kills / 3);
    deeds.set_battleswin(battles);
    deeds.set_attackswin(battles / 2);
    deeds.set_defenseswin(battles - deeds.attackswin());
    deeds.set_battleslose(battles / 2);
    deeds.set_attackslose(battles / 3);
    deeds.set_detectcnt(battles);
}

bool isNeighbour(int kingdom, int tile) {
    // Each block has one place for a neighbour. It is on an odd column of an even row, because a city can stand only there.
    return Land::isTile(tile) && tile % Land::width % block == 1 && tile / Land::width % block == 2 &&
           chanceOf(kingdom, tile, LivesHere) % 8 < 2;
}

void fillNeighbourCity(int kingdom, int tile, ExWorldPoint& point) {
    point.set_gridid(tile);
    point.set_pttype(CityPoint);
    *point.mutable_user() = lordOf(kingdom, tile);
    point.mutable_city()->set_citylv(point.user().citylv());
    point.mutable_city()->set_citydefvalue(int(tables::row("building", game::FUN_BUILD_WALL + point.user().citylv()).number("para2")));
}

}
