// Checks that each item, research, skill, office and VIP level in the tables really improves what it promises.
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/alliance.h"
#include "DceAllianceOpt.pb.h"
#include "DceBaseModify.pb.h"
#include "DceUseItem.pb.h"
#include "DceWorldOpt.pb.h"
#include "DseAllianceOpt.pb.h"
#include "DseBaseModify.pb.h"
#include "DseUseItem.pb.h"
#include "DseWorldOpt.pb.h"
#include "engine/run/Clock.h"
#include "server/Tables.h"
#include "server/alliance/Cooperation.h"
#include "server/city/City.h"
#include "server/kingdom/Court.h"
#include "server/kingdom/Court.pb.h"
#include "server/lord/Skills.pb.h"
#include "server/store/Vip.pb.h"
#include "server/world/Battle.h"
#include "server/world/Land.h"
#include "server/world/Marches.h"
#include "server/world/OwnCity.h"
#include "server/worldTime.h"
#include "tests/support/CityClient.h"
#include "tests/support/GameStage.h"

using namespace server;

namespace {
constexpr int infantry = 107000, pitfalls = 107900, builders = 20000, rentedBuilders = 21000, farmland = 102;
// A distance in tile indices, not a tile itself: it is added to home() to get a target.
constexpr int farAway = 103 + 2 * Land::width;

// Measures one figure without and with a bonus and compares the two. SetUp builds a rich city in
// an alliance and keeps a copy of the realm; restore goes back to it, so that every measurement
// starts from the same state. The map `figures` links an effect id from the tables to the figure
// it should improve, and expectEffect runs the comparison. A test only supplies the step that
// grants the bonus. An effect id without an entry in the map makes the test fail.
class Benefits : public CityClient {
protected:
    using Step = std::function<void()>;

    void SetUp() override {
        CityClient::SetUp();
        DceAllianceOpt join;
        join.set_type(op::alliance::Join);
        // The alliance and the two target cities are read here, but the request is sent after
        // getReady.
        changeRealm([&](Realm& realm) {
            const kept::Alliances& alliances = realm.of<kept::Alliances>();
            join.set_allianceid(alliances.all(0).id());
            m_ally = alliances.all(0).members(0).pos();
            m_foe = alliances.loners(0).pos();
        });
        getReady();
        ASSERT_EQ(Granted, ask<DseAllianceOpt>(join).ret());
        // Resources are ample, so that no order fails for its price. Energy starts at 0, which
        // leaves room for it to grow in stamina().
        changeLord([](PlayerState& lord) {
            lord.gold = 100000;
            lord.resources = {1000000, 1000000, 1000000, 1000000, 0};
            lord.energy = 0;
            lord.army[infantry].set_free(5000);
            lord.traps[pitfalls].set_id(pitfalls);
            for (const auto& [type, plot, level] : {std::tuple{428000, 11, 3}, {426000, 4, 1}}) {
                ExBuilding& building = lord.buildings[plot + 100];
                // Building ids are the plot number plus 100, so plot 11 gets id 111 and plot 4
                // gets 104.
                building.set_id(plot + 100);
                building.set_type(type);
                building.set_pos(plot);
                building.set_level(level);
            }
        });
        // No time passes, but the request lets the server process the changed city before the copy
        // is made.
        wait(0);
        // This has to be the last step, because restore returns to exactly this state.
        changeRealm([this](Realm& realm) { m_realm = realm; });
    }

    void changeRealm(const std::function<void(Realm&)>& how) { servers.game().changeRealm(how); }
    void changeLord(const std::function<void(PlayerState&)>& how) { servers.game().changePlayer(LocalServers::uid, how); }
    void restore() {
        // The clock goes back first, so the restored times lie again in the same distance from the
        // present. It takes milliseconds.
        engine::clock::freeze(startTime * 1000);
        changeRealm([this](Realm& realm) {
            // Only this player and the realm's records go back; other players keep what has
            // happened to them.
            realm.players.at(LocalServers::uid) = m_realm.players.at(LocalServers::uid);
            // The cast limits the assignment to the base class, so the map of players is not
            // replaced.
            static_cast<Records&>(realm) = m_realm;
        });
    }
    /// Runs `step`, reads `figure`, restores the initial state and returns what was read.
    double measure(
        const std::function<double()>& figure, const Step& step = [] {}) {
        step();
        const double result = figure();
        // Restoring is needed even without a step, since many figures start jobs or marches
        // themselves.
        restore();
        return result;
    }

    DseBaseModify inCity(int type, const std::string& fields) {
        DceBaseModify request;
        EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(fields, &request)) << fields;
        // The type is set after parsing, so the text only has to give the other fields.
        request.set_type(type);
        return ask<DseBaseModify>(request);
    }
    /// Returns the negative duration of the job that this request starts, so that a shorter job gives a larger value.
    double shortness(int type, const std::string& fields) {
        const DseBaseModify reply = inCity(type, fields);
        EXPECT_EQ(Granted, reply.ret()) << fields;
        // A job of 300 seconds gives -300 and one of 240 gives -240, which is larger and therefore
        // better.
        return worldTime() - reply.queue().updatetm();
    }
    bool isGranted(int type, const std::string& fields) { return inCity(type, fields).ret() == Granted; }

    bool setOut(MarchType type, int tile, int soldiers, int wood = 0) {
        DceWorldOpt request;
        request.set_type(op::world::StartMarch);
        request.set_gridid(tile);
        request.mutable_marchuse()->set_marchtype(type);
        // The first amount in the list is wood. It is left out when 0, as is the army when there
        // are no soldiers, so a trade can go without troops.
        if (wood) request.mutable_marchuse()->add_res(wood);
        if (soldiers) {
            ExMarchArmy& kind = *request.mutable_marchuse()->add_army();
            kind.set_armyid(infantry);
            kind.set_count(soldiers);
        }
        return ask<DseWorldOpt>(request).ret() == Granted;
    }
    // Reads the first march, so one must be under way.
    ExWorldMarch march() { return player().of<kept::Marches>().march(0).wire(); }
    int home() { return player().gridId; }
    /// Returns the index of the first tile in view of the city for which `fits` holds, or 0.
    int find(const std::function<bool(const ExWorldPoint&)>& fits) {
        DceWorldOpt look;
        look.set_type(op::world::Look);
        look.set_gridid(home());
        const auto view = ask<DseWorldOpt>(look);
        for (const ExWorldPoint& point : view.worldpt())
            if (fits(point)) return point.gridid();
        return 0;
    }
    void wait(int seconds) {
        engine::clock::advance(seconds);
        // The request makes the server handle the player at the new time; moving the clock alone
        // would not do that.
        inCity(op::city::ListBuildings, "");
    }

    /// Returns the strength of an army with soldiers of all four kinds.
    double strength() {
        double sum = 0;
        changeRealm([&](Realm& realm) {
            Soldiers soldiers;
            // A thousand of each kind, so a bonus for only one kind still raises the sum.
            for (const int kind : {107000, 107100, 107200, 107300}) {
                soldiers.Add()->set_armyid(kind);
                soldiers.rbegin()->set_count(1000);
            }
            ExLiteUser lord;
            lord.set_userid(LocalServers::uid);
            Side side(lord, 0, soldiers);
            Beds beds;
            // The side is given only the lord's id and his soldiers. It gets the realm here, where
            // the lord's bonuses are kept, so the strength is read afterwards.
            side.prepare(realm, beds);
            sum = side.strength();
        });
        return sum;
    }
    /// Returns how many resources the city produces in an hour.
    double output() {
        // All changes are made to a copy, so the server's state stays as it is.
        PlayerState lord = player();
        const std::int64_t stone = lord.resources[3];
        for (auto& [id, each] : lord.buildings) {
            // Each building looks as if it had last been emptied an hour earlier than it was, so
            // what it holds now is an hour's work more.
            each.set_producerestime(each.producerestime() - hour);
            each.set_store(0);
        }
        const City city(lord);
        // Stone is compared from before to after the City is made from this copy, so any that is
        // credited directly to the lord counts as well as what lies in the buildings.
        double sum = double(lord.resources[3] - stone);
        for (const auto& [id, each] : lord.buildings) sum += double(city.output(each));
        return sum;
    }
    double foodAfterADay() {
        PlayerState lord = player();
        // The copy is last fed a day earlier, so settle takes a day's upkeep. Lower upkeep leaves
        // more food.
        lord.fedUntil -= day;
        City::settle(lord);
        return double(lord.resources[1]);
    }
    double gatheringSpeed() {
        setOut(Gather, find([](const ExWorldPoint& point) { return point.pttype() == FieldPoint && !point.has_user(); }), 10);
        // Waits exactly until the march arrives, because the speed is read from the tile where it
        // is gathering.
        wait(march().finishtm() - worldTime());
        return march().tarpt().res().speed();
    }
    double stamina() {
        // Energy starts at 0 and grows for 4 hours and 5 minutes; faster recovery gives a higher
        // value.
        wait(14700);
        return player().energy;
    }
    double woodAfterHealing() {
        EXPECT_TRUE(isGranted(op::city::Heal, "optArmy { id: 107000 count: 120 }"));
        // Healing is paid in wood among others, so more wood is left if the price is lower.
        return double(player().resources[0]);
    }
    double alliesInRally() {
        EXPECT_TRUE(setOut(Rally, m_foe, 10));
        // The 160 seconds pass in ten steps with a request each, so that allies can join one by
        // one.
        for (int i = 0; i < 10; ++i) wait(16);
        return march().submarch_size();
    }
    double marches() {
        // Each march goes to a tile of its own, four apart. The count stops at the first refusal,
        // which is the limit, or at ten.
        int count = 0;
        while (count < 10 && setOut(Occupy, home() + farAway + 4 * count, 10)) ++count;
        return count;
    }
    double marchPace() {
        EXPECT_TRUE(setOut(Occupy, home() + farAway, 10));
        // The travel time is negated, so a faster march gives a larger value.
        return -march().marchneedtm();
    }
    int defence() {
        ExWorldPoint point;
        player().fillCity(point);
        return point.city().citydefvalue();
    }
    // The number of soldiers that a march may have without a bonus. Effect 100 is measured by
    // sending one more: refused without it, granted with it, that is 0 and 1.
    int mostSoldiers() { return int(1000 + tables::row("building", 427003).number("para1")); }
    // Works in the same way with a trade that carries one unit of wood more than the table allows
    // for this building.
    bool sendsMoreThanUsual() { return setOut(Trade, m_ally, 0, 1 + pairs(tables::row("building", 402003).text("para4"))[0].first); }
    /// Returns the sum of everything that a used item can give: stamina, VIP time and points, builders' time, resources and items.
    double belongings() {
        const PlayerState lord = player();
        // The sum mixes units, so only its change has a meaning. The used item itself lowers it by
        // one, so its content has to be worth more than that.
        double sum = lord.energy + lord.queues.at(rentedBuilders).endtm() + lord.of<kept::Vip>().points() + lord.of<kept::Vip>().endtime();
        for (const std::int64_t amount : lord.resources) sum += double(amount);
        for (const auto& [id, count] : lord.items) sum += count;
        return sum;
    }

    /// The value that each effect changes, by effect id. Larger is better.
    const std::map<int, std::function<double()>> figures = {
        {10, [this] { return strength(); }},
        {11, [this] { return strength(); }},
        {12, [this] { return strength(); }},
        {14, [this] { return strength(); }},
        {18, [this] { return strength(); }},
        {22, [this] { return strength(); }},
        {26, [this] { return strength(); }},
        {60,
         [this] {
             // With 1900 traps in place the order for 20 more has to exceed the usual limit and
             // fit into the raised one.
             changeLord([](PlayerState& lord) { lord.traps[pitfalls].set_count(1900); });
             return isGranted(op::city::BuildTraps, "bldType: 419000 armyType: 107900 count: 20");
         }},
        {100, [this] { return setOut(Occupy, home() + farAway, mostSoldiers() + 1); }},
        {102, [this] { return marches(); }},
        {103, [this] { return marchPace(); }},
        {200, [this] { return output(); }},
        {202, [this] { return output(); }},
        {203, [this] { return output(); }},
        {204, [this] { return output(); }},
        {205, [this] { return output(); }},
        {206, [this] { return output(); }},
        {211, [this] { return gatheringSpeed(); }},
        {212, [this] { return gatheringSpeed(); }},
        {222,
         [this] {
             // City works on a player state that it can change, so it gets a named copy.
             PlayerState lord = player();
             return City(lord).safeAmount(0);
         }},
        {223, [this] { return loadOf(player(), garrisonOf(5)); }},
        {300, [this] { return shortness(op::city::Upgrade, "queueID: 20000 bldID: " + std::to_string(buildingOn(farmland))); }},
        {301, [this] { return shortness(op::city::Research, "scienceID: 730100 queueID: 20109"); }},
        {310, [this] { return shortness(op::city::Train, "bldType: 423000 armyType: 107000 count: 60"); }},
        {316, [this] { return foodAfterADay(); }},
        {318, [this] { return isGranted(op::city::Train, "bldType: 423000 armyType: 107002 count: 1"); }},
        {319, [this] { return isGranted(op::city::BuildTraps, "bldType: 419000 armyType: 107903 count: 1"); }},
        {320,
         [this] {
             PlayerState lord = player();
             return City(lord).freeBeds();
         }},
        {321,
         [this] {
             PlayerState lord = player();
             return City(lord).freeBeds();
         }},
        {323, [this] { return shortness(op::city::Heal, "optArmy { id: 107000 count: 120 }"); }},
        {324, [this] { return woodAfterHealing(); }},
        {330, [this] { return shortness(op::city::BuildTraps, "bldType: 419000 armyType: 107900 count: 300"); }},
        {340, [this] { return isShielded(player()); }},
        {344, [this] { return defence(); }},
        {345, [this] { return defence(); }},
        {402, [this] { return stamina(); }},
        {504, [this] { return sendsMoreThanUsual(); }},
        {506, [this] { return alliesInRally(); }},
    };

    // The figures without a bonus, by effect id. They are measured once per effect, which is valid
    // because every measurement starts from the restored state.
    std::map<int, double> usual;
    /// Checks that this step raises the value of the effect. If the tables give a negative number for the effect, the value must not rise.
    void expectEffect(int effect, double value, const Step& step) {
        const auto figure = figures.find(effect);
        // The failure ends only this method, so the test goes on with the next row.
        ASSERT_NE(figure, figures.end()) << "no rule uses effect " << effect;
        if (!usual.count(effect)) usual[effect] = measure(figure->second);
        const double changed = measure(figure->second, step);
        if (value > 0)
            EXPECT_GT(changed, usual[effect]) << "effect " << effect;
        else
            EXPECT_LE(changed, usual[effect]) << "effect " << effect;
    }

private:
    // The state at the end of SetUp, to which restore returns.
    Realm m_realm;
    // The tile of an ally, who receives trades, and the tile of a lord without an alliance, who is
    // the target of rallies.
    int m_ally = 0, m_foe = 0;
};
}

TEST_F(Benefits, ResearchHasItsEffect) {
    for (const auto& [id, row] : tables::rows("science")) {
        // The last two digits of an id are the level: 730105 is level 5 of research 730100. Only
        // the row of the highest level is tested.
        if (row.number("max_lv") != id % 100) continue;
        SCOPED_TRACE(id);
        // The init captures copy the values, since structured bindings could not be captured by
        // name before C++20.
        expectEffect(int(row.number("para1")), double(row.number("para2")), [this, type = id - id % 100, level = id % 100] {
            changeLord([&](PlayerState& lord) {
                lord.sciences[type].set_id(type);
                lord.sciences[type].set_level(level);
            });
        });
    }
}

TEST_F(Benefits, SkillsHaveTheirEffect) {
    for (const auto& [id, row] : tables::rows("talent")) {
        SCOPED_TRACE(id);
        // Only the sign of the table's value matters here: it decides whether the figure must
        // rise. The skill is set to its highest level, where the effect is largest.
        expectEffect(int(row.number("para1")), double(row.number("base")), [this, skill = id, level = int(row.number("max_lv"))] {
            changeLord([&](PlayerState& lord) { (*lord.of<kept::Skills>().mutable_levels())[skill] = level; });
        });
    }
}

TEST_F(Benefits, AllianceResearchHasItsEffect) {
    for (const auto& [id, row] : tables::rows("alliancescience")) {
        SCOPED_TRACE(id);
        expectEffect(int(row.number("effect")), double(row.number("step")), [this, research = id, level = int(row.number("max_lv"))] {
            // The levels are written into the player's own record of the alliance's cooperation,
            // without donations or waiting.
            changeLord([&](PlayerState& lord) { (*lord.of<kept::Cooperation>().mutable_research())[research].set_level(level); });
        });
    }
}

TEST_F(Benefits, OfficesHaveTheirEffect) {
    for (const auto& [id, row] : tables::rows("office")) {
        // The two columns are parallel lists separated by semicolons: the second value belongs to
        // the second effect. The size checks come first because the loop uses one index for both.
        const auto effects = split(row.text("para1"), ';'), values = split(row.text("para2"), ';');
        ASSERT_EQ(3u, effects.size()) << id;
        ASSERT_EQ(3u, values.size()) << id;
        for (size_t i = 0; i < effects.size(); ++i) {
            SCOPED_TRACE(id);
            expectEffect(std::stoi(effects[i]), std::stod(values[i]), [this, office = id] {
                changeRealm([&](Realm& realm) {
                    // The court is one of the realm's records, so restore removes the new holder
                    // again and the next office starts with the initial court.
                    kept::Court& court = realm.of<kept::Court>();
                    court.set_is_seated(true);
                    court.add_holders()->set_office(office);
                    court.mutable_holders()->rbegin()->mutable_lord()->set_userid(LocalServers::uid);
                });
                // A request without any delay lets the server take the new office into account
                // before the figure is read.
                wait(0);
            });
        }
    }
}

TEST_F(Benefits, VipLevelsHaveTheirEffect) {
    // Returns a step instead of acting at once, so that measure can run it after each restore. The
    // end time is calculated only when the step runs.
    const auto reach = [this](int points) {
        return [this, points] {
            changeLord([&](PlayerState& lord) {
                lord.of<kept::Vip>().set_points(points);
                lord.of<kept::Vip>().set_endtime(worldTime() + day);
            });
        };
    };
    // The columns in which the VIP table lists its bonuses, by the effect id that each stands for.
    const std::map<int, std::string> columns = {{206, "resource"}, {402, "vitality"}, {10, "attack"}, {11, "defense"},
                                                {12, "health"},    {321, "hospital"}, {102, "troop"}};
    for (const auto& [id, row] : tables::rows("vip")) {
        SCOPED_TRACE(id);
        std::map<int, int> told, held;
        // A column with 0 is left out, because the "effect" list does not mention bonuses that a
        // level lacks.
        for (const auto& [effect, column] : columns)
            if (const auto value = int(row.number(column))) told[effect] = value;
        for (const auto& [effect, value] : pairs(row.text("effect"))) held[effect] = value;
        EXPECT_EQ(told, held) << "the listed bonuses differ from the effects of the level";
    }
    // The rows are sorted by id, so the last one is the highest level.
    const Row& highest = tables::rows("vip").rbegin()->second;
    const Step best = reach(int(highest.number("point")));
    for (const auto& [effect, value] : pairs(highest.text("effect"))) expectEffect(effect, value, best);

    const auto freeWishes = [this] { return double(inCity(op::city::ListWishes, "").pray().praycountfree()); };
    // The table's number comes on top of the usual free wishes, so the two sides must be exactly
    // equal.
    EXPECT_EQ(measure(freeWishes) + double(highest.number("wish")), measure(freeWishes, best));
    const auto endsForFree = [this, minutes = int(highest.number("speedup"))] {
        changeLord([&](PlayerState& lord) {
            ExQueue& queue = lord.queues[builders];
            queue.set_itemid(413000);
            queue.set_bldpos(farmland);
            // The job has exactly as much time left as the highest level may skip. If that is 10
            // minutes, a job with 600 seconds left is refused without VIP and ended with it.
            queue.set_updatetm(worldTime() + minutes * minute);
        });
        return double(isGranted(op::city::SpeedUpForFree, "queueID: 20000"));
    };
    EXPECT_EQ(0, measure(endsForFree));
    EXPECT_EQ(1, measure(endsForFree, best));
}

TEST_F(Benefits, SoldItemsHaveTheirEffect) {
    constexpr int ticketType = 1, materialType = 7, ofMarches = 2;
    // These items are not used with the general request for items. Each has its own request, for example to move the city or to rename the
    // lord.
    const std::set<int> tickets = {200001, 200002, 200003, 200006, 200010, 200011, 200013, 200014, 200020, 200021, 200026, 200032, 200040};
    // Each of these boosts works on a certain kind of building, so each is tried on a plot where
    // one stands.
    const std::map<int, int> plotsOfBoosts = {{200027, 100}, {200028, 101}, {200029, 104}, {200030, 10}};
    // The second type of a speed-up tells which queue it may shorten; the kinds 1 and 7 both go to
    // the builders.
    const std::map<int, int> queuesOfKinds = {{1, builders}, {3, 20101}, {4, 20106}, {5, 20105}, {6, 20109}, {7, builders}};

    for (const auto& [entry, row] : tables::rows("ShopItem")) {
        // Skips rows for items that cannot be used and rows without a group.
        if (row.number("isUse") != 1 || !row.number("group")) continue;
        const auto item = int(row.number("shopItemID"));
        const Row& rules = tables::row("goods", item);
        const auto kind = int(rules.number("type2"));
        SCOPED_TRACE(item);
        // Needed by the speed-ups, which are spent through their own requests and do not run
        // `use`.
        changeLord([&](PlayerState& lord) { lord.items[item] = 1; });
        const Step use = [&] {
            // The item is given again here, because expectEffect restores the state before it runs
            // the step, which takes away the one given above.
            changeLord([&](PlayerState& lord) { lord.items[item] = 1; });
            DceUseItem request;
            request.set_itemid(item);
            request.set_itemcnt(1);
            EXPECT_EQ(Granted, ask<DseUseItem>(request).ret());
        };
        switch (rules.number("type")) {
            case ticketType:
            case materialType: EXPECT_TRUE(tickets.count(item)); break;
            case game::ITEM_SPEED_UP:
                if (kind == ofMarches) {
                    EXPECT_TRUE(setOut(Occupy, home() + farAway, 10));
                    // The arrival is noted before the speed-up, since march() reads the state anew
                    // on each call.
                    const int end = march().finishtm();
                    DceWorldOpt request;
                    request.set_type(op::world::SpeedUp);
                    request.set_marchid(march().id());
                    request.set_itemid(item);
                    EXPECT_EQ(Granted, ask<DseWorldOpt>(request).ret());
                    EXPECT_LT(march().finishtm(), end);
                } else {
                    const int queue = queuesOfKinds.at(kind), end = worldTime() + day;
                    changeLord([&](PlayerState& lord) {
                        // Any item id will do for the job; the queue only has to be busy until the
                        // given end.
                        lord.queues[queue].set_itemid(infantry);
                        lord.queues[queue].set_updatetm(end);
                    });
                    const std::string order = "queueID: " + std::to_string(queue) + " itemID: " + std::to_string(item);
                    // The job must be shortened by exactly the table's seconds: with 3600 it ends
                    // 23 hours from now instead of 24.
                    EXPECT_EQ(end - rules.number("para3"), inCity(op::city::SpeedUpWithItem, order).queue().updatetm());
                }
                break;
            case game::ITEM_SUPPLIES:
            case game::ITEM_CHEST: {
                const double before = belongings();
                use();
                EXPECT_GT(belongings(), before);
                break;
            }
            case game::ITEM_STATUS:
                // Drops the item given above, so that the usual value, which may be measured now
                // and kept, comes from the initial state.
                restore();
                if (const auto plot = plotsOfBoosts.find(item); plot != plotsOfBoosts.end()) {
                    const std::string order = "bldID: " + std::to_string(buildingOn(plot->second)) + " itemID: " + std::to_string(item);
                    // The 1 is not an amount; it only says that the figure must rise. A boost has
                    // to raise the output of the city.
                    expectEffect(200, 1, [&] {
                        changeLord([&](PlayerState& lord) { lord.items[item] = 1; });
                        EXPECT_TRUE(isGranted(op::city::Boost, order));
                    });
                } else {
                    // The item names a row of the status table, whose text begins with the effect
                    // id. stoi reads that number and ignores the rest.
                    expectEffect(std::stoi(tables::row("status", int(rules.number("para1"))).text("effect")), 1, use);
                }
                break;
            default: ADD_FAILURE() << "the item has no use";
        }
        // Jobs, marches and gifts of one item must not influence the next.
        restore();
    }
}

/// Client and server both calculate prices and times, so they must agree on all effects.
using SharedSums = GameStage;
TEST_F(SharedSums, EffectsAreEqualInGameAndServer) {
    const std::string uid = LocalServers::uid;
    int alliance = 0;
    // All bonuses except alliance research are set before the login, so the game learns of them
    // with its first data.
    servers.game().changeRealm([&](Realm& realm) {
        alliance = realm.of<kept::Alliances>().all(0).id();
        enthrone(realm, uid);
        PlayerState& lord = realm.players.at(uid);
        for (const auto& [id, row] : tables::rows("science")) {
            // Every level of a research has its own row, and all write to the same entry; each
            // sets the highest level.
            lord.sciences[id - id % 100].set_id(id - id % 100);
            lord.sciences[id - id % 100].set_level(int(row.number("max_lv")));
        }
        for (const auto& [id, row] : tables::rows("talent")) (*lord.of<kept::Skills>().mutable_levels())[id] = int(row.number("max_lv"));
        lord.of<kept::Vip>().set_points(1000000);
        lord.of<kept::Vip>().set_endtime(worldTime() + day);
        // If several states have the same effect, the last row wins; their values are not added.
        for (const auto& [id, row] : tables::rows("status"))
            for (const auto& [effect, value] : pairs(row.text("effect"))) {
                lord.states[effect].set_id(effect);
                lord.states[effect].set_val(value);
                lord.states[effect].set_endtime(worldTime() + day);
            }
    });
    ASSERT_TRUE(logIn());
    game::request::joinAlliance(std::to_string(alliance));
    settle();
    // Alliance research is added only after the player has joined. The game has its first data by
    // then, so it learns of the levels through the request for the alliance's state below.
    servers.game().changePlayer(uid, [](PlayerState& lord) {
        for (const auto& [id, row] : tables::rows("alliancescience"))
            (*lord.of<kept::Cooperation>().mutable_research())[id].set_level(int(row.number("max_lv")));
    });
    game::request::allianceState();
    settle();
    const PlayerState lord = player();
    int count = 0;
    // Goes through the whole range of ids, so an effect that only one side knows is found as well.
    for (int id = 1; id < 1000; ++id) {
        EXPECT_NEAR(game::CCCommonUtils::getEffectValueByNum(id), lord.effect(id), 0.001) << "effect " << id;
        // Counts the effects that are really active. Without the check below the test would also
        // pass if both sides returned 0 for everything.
        count += lord.effect(id) > 0;
    }
    EXPECT_GT(count, 30);
}
