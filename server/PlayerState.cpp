#include "PlayerState.h"

#include "DseInit.pb.h"
#include "engine/run/Clock.h"

namespace server {

namespace {
constexpr std::int64_t region = 1;
constexpr int mapWidth = 1001;

ExBuilding building(int id, int type, int plot, int level) {
    ExBuilding building;
    building.set_id(id);
    building.set_type(type);
    building.set_pos(plot);
    building.set_level(level);
    return building;
}
}

void PlayerState::fillInit(DseInit& init) const {
    init.set_srvtime(int(engine::clock::seconds()));
    init.set_userid(uid);
    init.set_openid(openId);
    init.set_name(name);
    init.set_username(name);
    init.set_pic(pic);
    init.set_level(level);
    init.set_levelup(level);
    init.set_exp(exp);
    init.set_expmax(1000);
    init.set_region(region);
    init.set_guidestep(3079999);
    init.add_money(gold);
    for (const std::int64_t amount : resources) init.add_res(amount);
    for (int i = 0; i < 3; ++i) init.add_unreadmail(0);
    for (const auto& [id, each] : buildings) *init.add_building() = each;
    for (const auto& [id, each] : queues) *init.add_queue() = each;
    ExWorldPoint& city = *init.mutable_userworld();
    city.set_gridid(301 + 302 * mapWidth);
    city.set_pttype(1);
    city.mutable_city()->set_citylv(buildings.at(1).level());
    init.mutable_energy()->set_speed(300);
    init.mutable_energy()->set_energy(100);
}

PlayerState samplePlayer(const std::string& uid, const std::string& openId) {
    PlayerState player;
    player.uid = uid;
    player.openId = openId;
    player.resources = {50000, 50000, 20000, 10000, 0};
    player.buildings[1] = building(1, 400000, 0, 5);
    player.buildings[2] = building(2, 419000, 1, 5);
    return player;
}

}
