#include "Neighbours.h"

#include <algorithm>

#include <cstdlib>

#include "DseGetUserInfo.pb.h"
#include "server/Tables.h"
#include "server/world/Land.h"

namespace server {

namespace {
/// A lord's user id is the key of his tile; these are the steps from one kingdom to the next.
const int kingdomStep = Land::keyOf(1, 0);
constexpr int block = 4;
constexpr int portraits = 12, levels = 10, wall = 419000;

std::uint32_t chanceOf(int kingdom, int tile, int trait) { return Land::chance(Land::keyOf(kingdom - 1, tile) + trait); }

/// The halves of the houses' names.
constexpr const char* heads[] = {"Ash", "Elm", "Fen", "Holt", "Mor", "Oak", "Red", "Win"};
constexpr const char* tails[] = {"by",  "cot",  "den", "ford", "ham", "ley",  "low",  "mere",
                                 "ton", "wick", "ing", "dale", "ney", "shaw", "well", "ward"};

/// Clients tell lords apart by name, so no two within sight of each other are of the same house.
std::string nameOf(int kingdom, int tile) {
    const size_t column = size_t(tile % Land::width / block), row = size_t(tile / Land::width / block);
    const std::string& first = neighbourNames()[chanceOf(kingdom, tile, 1) % neighbourNames().size()];
    return first + " " + heads[column % std::size(heads)] + tails[row % std::size(tails)];
}

ExLiteUser lordOf(int kingdom, int tile) {
    ExLiteUser lord;
    lord.set_userid(std::to_string(Land::keyOf(kingdom, tile)));
    lord.set_nickname(nameOf(kingdom, tile));
    lord.set_citylv(1 + int(chanceOf(kingdom, tile, 2) % levels));
    lord.set_level(lord.citylv() + 2);
    lord.set_pic(int(chanceOf(kingdom, tile, 3) % portraits));
    return lord;
}
}

const std::vector<std::string>& neighbourNames() {
    static const std::vector<std::string> names = {"Aldric", "Berengar", "Cedany", "Doran", "Edda",   "Falk",   "Gisela", "Hadwin",
                                                   "Isolde", "Joris",    "Kunrad", "Lioba", "Magnus", "Nerina", "Oswin",  "Petra"};
    return names;
}

bool isNeighbourName(const std::string& name) {
    const std::string first = name.substr(0, name.find(' '));
    if (std::find(neighbourNames().begin(), neighbourNames().end(), first) == neighbourNames().end()) return false;
    for (const char* head : heads)
        for (const char* tail : tails)
            if (name == first + " " + head + tail) return true;
    return name == first;
}

std::vector<std::string> neighbours(int count) {
    std::vector<std::string> found;
    for (int tile = 1; int(found.size()) < count && tile < Land::width * Land::height; ++tile)
        if (isNeighbour(1, tile)) found.push_back(lordOf(1, tile).userid());
    return found;
}

int tileOfNeighbour(const std::string& uid) { return std::atoi(uid.c_str()) % kingdomStep; }

void fillNeighbour(const std::string& uid, DseGetUserInfo& profile) {
    const int kingdom = std::atoi(uid.c_str()) / kingdomStep, tile = tileOfNeighbour(uid);
    if (!Land::isKingdom(kingdom) || !isNeighbour(kingdom, tile)) return;
    const ExLiteUser lord = lordOf(kingdom, tile);
    profile.set_userid(uid);
    profile.set_name(lord.nickname());
    profile.set_level(lord.level());
    profile.set_pic(lord.pic());
    profile.set_region(kingdom);
    profile.mutable_lord()->set_totalpower(1000 * lord.citylv() * lord.citylv());
}

bool isNeighbour(int kingdom, int tile) {
    // Cities stand on odd columns of even rows.
    return Land::isTile(tile) && tile % Land::width % block == 1 && tile / Land::width % block == 2 && chanceOf(kingdom, tile, 0) % 8 < 2;
}

void fillNeighbourCity(int kingdom, int tile, ExWorldPoint& point) {
    point.set_gridid(tile);
    point.set_pttype(CityPoint);
    *point.mutable_user() = lordOf(kingdom, tile);
    point.mutable_city()->set_citylv(point.user().citylv());
    point.mutable_city()->set_citydefvalue(int(tables::row("building", wall + point.user().citylv()).number("para2")));
}

}
