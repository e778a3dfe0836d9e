#include "Neighbours.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>

#include "DseGetUserInfo.pb.h"
#include "DseWorldOpt.pb.h"
#include "engine/run/Clock.h"
#include "server/PlayerState.h"

namespace server {

namespace {
constexpr int width = 1001, height = 2001;
constexpr int firstUid = 10000000;
/// Each block of 4 × 4 tiles holds one thing at most, so that nothing overlaps.
constexpr int block = 4;
constexpr int viewWidth = 9, viewHeight = 28;
constexpr int throneX = 501, throneY = 1000, throneLand = 12;
enum PointType { City = 1, Field = 3, Throne = 8 };

std::uint32_t chance(int gridId) {
    std::uint32_t value = std::uint32_t(gridId) * 2654435761u;
    value ^= value >> 15;
    return value * 2246822519u >> 8;
}

bool isCity(int gridId) {
    const int x = gridId % width, y = gridId / width;
    return x % block == 1 && y % block == 2 && chance(gridId) % 8 < 2;
}

const std::string& nameAt(int gridId) { return neighbourNames()[chance(gridId + 1) % neighbourNames().size()]; }

int levelAt(int gridId) { return 1 + int(chance(gridId + 2) % 10); }

void fillCity(int gridId, ExWorldPoint& point) {
    point.set_pttype(City);
    ExLiteUser& lord = *point.mutable_user();
    lord.set_userid(std::to_string(firstUid + gridId));
    lord.set_nickname(nameAt(gridId));
    lord.set_level(levelAt(gridId) + 2);
    lord.set_pic(int(chance(gridId + 3) % 12));
    lord.set_citylv(levelAt(gridId));
    point.mutable_city()->set_citylv(levelAt(gridId));
}

void fillField(int gridId, ExWorldPoint& point) {
    point.set_pttype(Field);
    ExWPResMine& field = *point.mutable_res();
    field.set_restype(int(chance(gridId + 1) % 4));
    field.set_level(levelAt(gridId) / 2 + 1);
    field.set_initvalue(20000 * field.level());
    field.set_speed(100);
    field.set_finishtm(int(engine::clock::seconds()) + 86400);
}
}

const std::vector<std::string>& neighbourNames() {
    static const std::vector<std::string> names = {"Aldric", "Berengar", "Cedany", "Doran", "Edda",   "Falk",   "Gisela", "Hadwin",
                                                   "Isolde", "Joris",    "Kunrad", "Lioba", "Magnus", "Nerina", "Oswin",  "Petra"};
    return names;
}

std::vector<std::string> neighbours(int count) {
    std::vector<std::string> found;
    for (int gridId = 1; int(found.size()) < count && gridId < width * height; ++gridId)
        if (isCity(gridId)) found.push_back(std::to_string(firstUid + gridId));
    return found;
}

void fillNeighbour(const std::string& uid, DseGetUserInfo& profile) {
    const int gridId = std::atoi(uid.c_str()) - firstUid;
    if (gridId <= 0 || gridId >= width * height || !isCity(gridId)) return;
    profile.set_userid(uid);
    profile.set_name(nameAt(gridId));
    profile.set_level(levelAt(gridId) + 2);
    profile.set_pic(int(chance(gridId + 3) % 12));
    profile.set_region(PlayerState::region);
    profile.mutable_lord()->set_totalpower(1000 * levelAt(gridId) * levelAt(gridId));
}

void fillTiles(int gridId, DseWorldOpt& view) {
    const int centreX = gridId % width, centreY = gridId / width;
    const auto add = [&](int x, int y) {
        ExWorldPoint& point = *view.add_worldpt();
        point.set_gridid(x + y * width);
        return &point;
    };
    for (int y = std::max(0, centreY - viewHeight) / block * block; y <= std::min(height - block, centreY + viewHeight); y += block) {
        for (int x = std::max(0, centreX - viewWidth) / block * block; x <= std::min(width - block, centreX + viewWidth); x += block) {
            if (std::abs(x - throneX) < throneLand && std::abs(y - throneY) < throneLand) continue;
            // Cities stand on odd columns of even rows, fields where both are odd.
            const int city = x + 1 + (y + 2) * width;
            if (isCity(city)) {
                fillCity(city, *add(x + 1, y + 2));
            } else if (chance(city) % 8 < 5) {
                fillField(city, *add(x + 1, y + 1));
            }
        }
    }
    if (std::abs(centreX - throneX) <= viewWidth && std::abs(centreY - throneY) <= viewHeight) add(throneX, throneY)->set_pttype(Throne);
}

}
