#include "tests/support/FaultTrial.h"

#include <regex>

#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/effects.h"
#include "Classes/net/MessageIds.h"
#include "Classes/net/NetController.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/world.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/scene/cropscene/buildings/FunBuildBtnsView.h"
#include "Classes/scene/cropscene/places/SpeBuildBtnsView.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/view/guiExt/CCFloatingText.h"
#include "Classes/view/guiExt/FlyHint.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/WaitInterface.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "engine/run/Application.h"
#include "player/samples/ViewPrecondition.h"
#include "server/Prices.h"
#include "server/Refusal.h"
#include "server/Tables.h"
#include "server/alliance/Alliances.h"
#include "server/city/City.h"
#include "server/world/Marches.h"
#include "server/worldTime.h"
#include "tests/support/Facts.h"

namespace game {

namespace {
constexpr float longFrame = 0.1f, longestFrame = 1;
constexpr float untilAnswered = 2, untilSceneStands = 3, untilAllIsQuiet = 20;
constexpr Rect window{0, 0, 640, 852};
/// Requests that do not count as the effect of a tap: those at log-in, by timers and by the test itself, and reports for statistics.
const std::set<std::pair<std::string, int>> unasked{{"DceHeartbeat", 0},
                                                    {"DceInit", 0},
                                                    {"DceVersion", 0},
                                                    {"login.init", 0},
                                                    {"stat.log", 0},
                                                    {"stat.tt", 0},
                                                    {"DceBaseModify", op::city::ReportBuilt},
                                                    {"DceBaseModify", op::city::Researched},
                                                    {"DcePlayerModify", op::player::ListStatuses}};

/// The main HUD repeats this request by itself. So it does not count as the effect of a tap in the city or on the map.
const std::pair<std::string, int> allianceNews{"DceAllianceOpt", op::alliance::State};

const std::string typedWord = "Acorns";

std::string nameOfPlace(Point at) { return text::format("at %.0f,%.0f", at.x, at.y); }

std::string textIn(Node* node) {
    for (const TextNode* label : allShown<TextNode>(node))
        if (!label->getString().empty()) return label->getString();
    return "";
}

std::string kindOf(const WorldCityInfo& tile) {
    const bool isOwned = !tile.owner.empty(), isMine = tile.owner == data()->playerInfo.name;
    return text::format("tile %d%s", tile.type, isMine ? " of mine" : isOwned ? " of a lord" : "");
}

/// Returns the times at which city jobs end and marches arrive.
std::map<std::string, int> endsOfJobs(const server::PlayerState& player) {
    std::map<std::string, int> ends;
    for (const auto& [id, queue] : player.queues)
        if (server::City::isBusy(queue)) ends["queue " + std::to_string(id)] = queue.updatetm();
    for (const kept::March& march : player.of<kept::Marches>().march())
        ends["march " + std::to_string(march.wire().id())] = march.wire().finishtm();
    return ends;
}

std::string joined(const std::set<std::string>& texts) {
    std::string line;
    for (const std::string& text : texts) line += (line.empty() ? "" : ", ") + text;
    return line.empty() ? "none" : line;
}

bool isPlaying() { return !Director::getInstance()->isEnded() && data()->isInitFinish; }
bool isCommand(const std::string& request) { return request.rfind("Dce", 0) != 0; }

}

std::string describe(const SentRequest& request) {
    std::string line = request.screen;
    for (const std::string& tap : request.taps) line += " > " + tap;
    line += ": " + request.name;
    return request.operation ? line + " " + std::to_string(request.operation) : line;
}

// Finding requests, and the taps that lead to them

bool FaultTrial::startAnew() {
    quit();
    // Reset the language: an earlier trial of the settings screens may have changed it.
    defaults()->setStringForKey("preferred-language", "en");
    startServers({});
    servers.serveNamedCommands();
    Settings::set("web", servers.web().address());
    if (isBusy) {
        servers.game().changeRealm([](server::Realm& realm) {
            using namespace server::alliances;
            admit(realm, *find(realm, 100001), lordOf(realm.players.at(server::LocalServers::uid)), Officer);
        });
    }
    if (prepare) servers.game().changeRealm([this](server::Realm& realm) { prepare(realm.players.at(server::LocalServers::uid)); });
    if (!enterCity()) return false;
    settle();
    if (isBusy) keepBusy();
    popups()->removeAllPopupView();
    return true;
}

void FaultTrial::keepBusy() {
    const int site = WorldController::getIndexByPoint(world()->cityPoint + Point(-1, 40));
    request::startMarch({site, request::March::Occupy, -1, "", {{107000, 50}}});
    // Wait for the reply, which updates the city's resources on the client. The next job is paid from them.
    settle();
    buildings()->startUpFunBuild(FUN_BUILD_CASTLE_ID, 0, false);
    research()->doResearchScience(700100, 0);
    settle();
}

bool FaultTrial::reachScreen(const std::string& name) {
    if (!eventually([&] { return ViewTable::goToScene(ViewTable::find(name)->sceneId) && ViewPrecondition::reach(name); })) return false;
    settle();
    return true;
}

bool FaultTrial::openScreen(const std::string& name) {
    const ViewTable::Entry& entry = *ViewTable::find(name);
    popups()->removeAllPopupView();
    if (m_view && !entry.isScene) m_view->removeFromParent();
    if (!reachScreen(name)) return false;
    m_isGround = entry.isScene;
    m_view = ViewTable::open(name);
    // Return to the player's city, because an earlier tap may have scrolled the map to another place.
    if (map()) map()->gotoTilePoint(world()->cityPoint, false);
    m_screen = top();
    frames(10, longFrame);
    return m_view;
}

bool FaultTrial::goThere(const std::string& screen, const std::vector<std::string>& taps) {
    if (!openScreen(screen)) return false;
    return std::all_of(taps.begin(), taps.end(), [this](const std::string& name) { return tapTarget(name); });
}

Node* FaultTrial::front() const {
    if (top()) return top();
    if (!m_isGround) return m_view;
    // The ring of buttons around a building or a tile.
    if (Node* ring = shown<FunBuildBtnsView>()) return ring;
    if (Node* ring = shown<SpeBuildBtnsView>()) return ring;
    if (map() && map()->getTilePopup()) return map()->getTilePopup();
    return UIComponent::exists() ? hud() : nullptr;
}

std::vector<FaultTrial::Target> FaultTrial::targets() const {
    constexpr float nearest = 28, largest = 420;
    // A tap target is named by its text. A number up to this limit is probably a badge, which changes during the game: such a target is
    // named by its position instead.
    constexpr int highestBadge = 99;
    std::vector<Target> found;
    std::set<std::string> names;
    const auto add = [&](std::string name, Point at) {
        const auto isSame = [at](const Target& each) { return each.place.distance(at) < nearest; };
        if (!window.containsPoint(at) || std::any_of(found.begin(), found.end(), isSame)) return;
        const bool isBadge = !name.empty() && std::to_string(text::toInt(name)) == name && text::toInt(name) <= highestBadge;
        if (name.empty() || isBadge || !names.insert(name).second) name = nameOfPlace(at);
        found.push_back({name, at});
    };
    const std::vector<Node*> nodes = allShown<Node>(front());
    const auto captionOf = [&nodes](Node* button) {
        const std::string text = textIn(button);
        if (!text.empty()) return text;
        // Some captions are not children of their button, so search for a label at the place of the button.
        for (Node* each : nodes)
            if (const auto* label = dynamic_cast<TextNode*>(each); label && middleOf(each).distance(middleOf(button)) < nearest)
                return label->getString();
        return text;
    };
    // Go backwards: the node drawn last is on top and receives the tap.
    for (auto each = nodes.rbegin(); each != nodes.rend(); ++each)
        if (dynamic_cast<Button*>(*each)) add(captionOf(*each), middleOf(*each));
    for (auto each = nodes.rbegin(); each != nodes.rend(); ++each) {
        const Size size = (*each)->getContentSize();
        const bool isSeen = dynamic_cast<TextNode*>(*each) || dynamic_cast<Sprite*>(*each) || dynamic_cast<NineSlice*>(*each);
        if (isSeen && size.width < window.size.width && size.height < largest) add(textIn(*each), middleOf(*each));
    }
    return found;
}

/// Returns names that `placeOf` understands: for one building of each type in the city, or for each kind of tile on the map.
std::vector<std::string> FaultTrial::placesOnGround() const {
    std::set<std::string> kinds;
    std::vector<std::string> names;
    if (map())
        for (const auto& [index, tile] : world()->tiles) kinds.insert(kindOf(tile));
    else
        for (const FunBuild* building : allShown<FunBuild>(scene()))
            if (kinds.insert(std::to_string(building->getType())).second) names.push_back(text::format("building %d", building->getId()));
    if (map()) names.assign(kinds.begin(), kinds.end());
    return names;
}

std::optional<Point> FaultTrial::placeOf(const std::string& name) {
    Point at;
    int id = 0;
    if (std::sscanf(name.c_str(), "at %f,%f", &at.x, &at.y) == 2) return at;
    if (std::sscanf(name.c_str(), "building %d", &id) == 1) {
        if (!findBuilding(id)) return std::nullopt;
        const auto place = [this, id] { return middleOf(findBuilding(id)->getTouchNode()); };
        dragIntoView(place);
        return place();
    }
    if (name.rfind("tile ", 0) == 0 && map()) {
        std::map<double, int> fitting;
        for (const auto& [index, tile] : world()->tiles)
            if (kindOf(tile) == name) fitting.emplace(world()->getDistance(tile), index);
        if (fitting.empty()) return std::nullopt;
        const auto place = [index = fitting.begin()->second] {
            return map()->getMap()->convertToWorldSpace(DynamicTiledMap::positionOfTile(index));
        };
        dragIntoView(place);
        return place();
    }
    const std::vector<Target> all = targets();
    const auto found = std::find_if(all.begin(), all.end(), [&](const Target& each) { return each.name == name; });
    return found == all.end() ? std::nullopt : std::optional(found->place);
}

void FaultTrial::fillField() {
    constexpr int longest = 20;
    auto* field = dynamic_cast<Node*>(TextInput::shared()->getAttached());
    // Keep an amount that the field already suggests.
    if (!field || text::toInt(textIn(field)) > 0) return;
    for (int i = 0; i < longest; ++i) TextInput::shared()->deleteBackward();
    frames();
    TextInput::shared()->insertText(typedWord);
}

bool FaultTrial::tapTarget(const std::string& name) {
    const std::optional<Point> at = placeOf(name);
    if (!at) return false;
    tap(*at);
    fillField();
    frames(6, longFrame);
    return true;
}

std::string FaultTrial::priceOnButton(const std::string& name) {
    if (dialog()) return dialog()->getPrice();
    const std::optional<Point> at = placeOf(name);
    if (!at) return "";
    const auto isOn = [](const Button* button, Point place) {
        return Rect{{}, button->getContentSize()}.containsPoint(button->convertToNodeSpace(place));
    };
    for (const Button* button : allShown<Button>(front())) {
        if (!isOn(button, *at)) continue;
        // Some price labels are not children of their button, so search for a number at the place of the button.
        for (const TextNode* label : allShown<TextNode>(front())) {
            const std::string text = label->getString();
            const bool isNumber = !text.empty() && text.find_first_not_of("0123456789,") == std::string::npos;
            if (isNumber && isOn(button, middleOf(dynamic_cast<const Node*>(label)))) return text;
        }
    }
    return "";
}

FaultTrial::Requests FaultTrial::newRequests(const Counts& before) const {
    Requests found;
    const Counts now = servers.game().requestCounts();
    for (auto each = now.begin(); each != now.end(); ++each) {
        const auto& [request, count] = *each;
        const auto known = before.find(request), next = std::next(each);
        if (known != before.end() && known->second == count) continue;
        const bool isSum = !request.second && next != now.end() && next->first.first == request.first;
        const bool isByClock = unasked.count(request) || unasked.count({request.first, 0}) || (m_isGround && request == allianceNews);
        if (!isSum && !isByClock) found.push_back(request);
    }
    return found;
}

bool FaultTrial::noteRequests(const Counts& before, const std::string& screen, const std::vector<std::string>& taps) {
    const Requests sent = newRequests(before);
    for (const auto& [name, operation] : sent) {
        const SentRequest request{name, operation, screen, taps};
        const auto isSame = [&](const SentRequest& each) { return each.name == request.name && each.operation == request.operation; };
        if (std::none_of(m_found.begin(), m_found.end(), isSame)) m_found.push_back(request);
    }
    return !sent.empty();
}

std::vector<std::string> FaultTrial::fields() const {
    std::vector<std::string> names;
    for (Node* node : allShown<Node>(front()))
        if (dynamic_cast<EditBox*>(node) || dynamic_cast<InputFieldMultiLine*>(node)) names.push_back(nameOfPlace(middleOf(node)));
    return names;
}

void FaultTrial::explore(const std::string& screen, std::vector<std::string> way, std::set<std::string> known) {
    constexpr std::size_t mostSteps = 2;
    const bool isDeep = way.size() >= mostSteps, isGround = m_isGround && !top();
    // Fill in the text fields first: the buttons may need their texts.
    for (const std::string& field : fields()) {
        const Counts before = servers.game().requestCounts();
        tapTarget(field);
        way.push_back(field);
        noteRequests(before, screen, way);
    }
    std::vector<std::string> names;
    for (const Target& target : targets()) names.push_back(target.name);
    if (isGround && way.empty())
        for (const std::string& name : placesOnGround()) names.push_back(name);
    std::set<std::string> here(names.begin(), names.end());
    here.insert(known.begin(), known.end());
    Weak<Node> start = top();
    bool isThere = true;
    for (const std::string& name : names) {
        if (known.count(name)) continue;
        if (!isThere) {
            if (((isGround || !isPlaying()) && !startAnew()) || !goThere(screen, way)) return;
            start = top();
        }
        const Counts before = servers.game().requestCounts();
        const Node* shownBefore = front();
        if (!tapTarget(name)) continue;
        std::vector<std::string> taps = way;
        taps.push_back(name);
        const bool isOpen = isGround ? front() == shownBefore : m_view && m_view->isRunning();
        isThere = !noteRequests(before, screen, taps) && isPlaying() && top() == start.get() && isOpen;
        // Explore only dialogs and button rings further: other screens have their own entries in the view table.
        const bool isRing = isGround && isPlaying() && !top() && m_isGround && front() != shownBefore;
        if (isDeep || !isPlaying() || !(dialog() || isRing)) continue;
        explore(screen, taps, here);
        isThere = false;
    }
}

std::vector<SentRequest> FaultTrial::requestsOf(const ViewTable::Entry& entry) {
    m_found.clear();
    if (!startAnew() || !reachScreen(entry.name)) return {};
    const Counts before = servers.game().requestCounts();
    if (!openScreen(entry.name)) return {};
    noteRequests(before, entry.name, {});
    explore(entry.name, {}, {});
    return m_found;
}

// Failures of a request

bool FaultTrial::isSentByTyping(const SentRequest& request) const {
    const std::vector<std::string> all = fields();
    return !request.taps.empty() && std::find(all.begin(), all.end(), request.taps.back()) != all.end();
}

void FaultTrial::send(const SentRequest& request) {
    if (request.taps.empty()) {
        m_view = ViewTable::open(request.screen);
    } else if (const std::optional<Point> at = placeOf(request.taps.back())) {
        touchDown(*at);
        frames();
        touchUp(*at);
        if (!isSentByTyping(request)) return;
        frames();
        fillField();
        frames();
    }
}

std::set<std::string> FaultTrial::listen(float seconds) {
    std::set<std::string> words;
    for (float time = 0; time < seconds; time += longFrame) {
        frames(1, longFrame);
        for (FlyHint* hint : allShown<FlyHint>(scene())) words.insert(textIn(hint));
        for (CCFloatingText* text : allShown<CCFloatingText>(scene())) words.insert(textIn(text));
        if (dialog()) words.insert(question());
    }
    return words;
}

std::string FaultTrial::faultsOf(const SentRequest& request) {
    std::string faults;
    for (const Chain& chain : chainsFor(request)) {
        if (!startAnew()) return "the city does not open";
        std::istringstream lines(faultsOf(request, chain));
        for (std::string line; std::getline(lines, line);) faults += describe(request) + " | " + line + "\n";
    }
    return faults;
}

std::string FaultTrial::staleLinesAfter(const SentRequest& request) {
    if (!startAnew() || !openScreen(request.screen)) return "";
    rest();
    const Ref<Node> page = m_view.get();
    // A screen with text fields shows the result for the typed text, which is missing after it was opened again.
    if (m_isGround || !page || !page->isRunning() || !fields().empty()) return "";
    const Look atFirst = lookOf(page);
    for (const std::string& name : request.taps)
        if (!tapTarget(name)) return "";
    rest();
    if (!isPlaying() || !page->isRunning() || top() != m_screen.get()) return "";
    return staleLinesOf(page, atFirst, [&] { return openScreen(request.screen) ? m_view.get() : nullptr; });
}

std::string FaultTrial::wrongPricesOf(const SentRequest& request) {
    if (!startAnew() || !goBefore(request)) return "the taps before the last one fail\n";
    haltClock(true);
    settle();
    const std::set<std::string> written = writtenAmounts();
    const std::string price = priceOnButton(request.taps.back());
    const Facts before = factsOnServer(player());
    server::prices::areExact = true;
    send(request);
    settle();
    server::prices::areExact = false;
    Facts paid = paidBetween(before, factsOnServer(player()));
    std::string lines = paid.empty() ? "nothing is paid\n" : "";
    if (!price.empty()) {
        if (price != CC_CMDITOA(paid["gold"]) && price != CC_ITOA(paid["gold"]))
            lines += "the button shows " + price + " gold, but " + CC_ITOA(paid["gold"]) + " are paid\n";
        paid.erase("gold");
    }
    lines += unaskedAmong(paid, written);
    haltClock(false);
    // Wait for the city's next update, which shows a new building. It runs once a second.
    seconds(1.1f);
    settle();
    return lines + differences(factsInGame(), factsOnServer(player()));
}

void FaultTrial::giveBonuses(server::PlayerState& lord) {
    constexpr int plenty = 1000000;
    std::fill(lord.resources.begin(), lord.resources.end(), plenty);
    // The tested research page upgrades this science, which must therefore stay at its lowest level.
    constexpr int masonry = 700100, levels = 100;
    for (const auto& [id, row] : server::tables::rows("science")) {
        const int type = id - id % levels;
        // Skip these effects: they unlock further soldiers and traps, which would change the tested pages.
        if (row.number("para1") == effects::SoldierLevel || row.number("para1") == effects::TrapLevel) continue;
        lord.sciences[type].set_id(type);
        lord.sciences[type].set_level(type == masonry ? 0 : 1);
    }
    constexpr int arms = 4, trapArms = 3, percent = 7;
    std::vector<int> others{effects::HuntSpeed, effects::TrainingDiscount, effects::TrapDiscount};
    for (int arm = 0; arm < arms; ++arm) others.push_back(effects::FirstArmTrainingSpeed + arm);
    for (int arm = 0; arm < trapArms; ++arm) others.push_back(effects::FirstTrapArmDiscount + arm);
    for (const int id : others) {
        ExState& state = lord.states[id];
        state.set_id(id);
        state.set_val(percent);
        state.set_endtime(server::worldTime() + server::day);
    }
}

std::set<std::string> FaultTrial::writtenTimes() const {
    static const std::regex duration(R"((\d+d )?\d\d:\d\d:\d\d)");
    std::set<std::string> times;
    for (const TextNode* label : allShown<TextNode>(scene())) {
        const std::string text = label->getString();
        for (std::sregex_iterator each(text.begin(), text.end(), duration), end; each != end; ++each) times.insert(each->str());
    }
    return times;
}

std::string FaultTrial::wrongTimeOf(const SentRequest& request) {
    if (!startAnew() || !goBefore(request)) return "the taps before the last one fail\n";
    haltClock(true);
    settle();
    const std::set<std::string> times = writtenTimes();
    const std::map<std::string, int> before = endsOfJobs(player());
    send(request);
    settle();
    haltClock(false);
    for (const auto& [job, end] : endsOfJobs(player())) {
        if (before.count(job)) continue;
        const std::string time = CC_SECTOA(end - now());
        return times.count(time) ? "" : job + " takes " + time + ", but the screen shows " + joined(times) + "\n";
    }
    return "no job has begun\n";
}

int FaultTrial::timesHeard(const SentRequest& request) {
    constexpr double slowAnswer = 20;
    if (!startAnew() || !goBefore(request)) return -1;
    server::GameServer& server = servers.game();
    const int before = server.requestCount(request.name, request.operation);
    server.answerLate(request.name, slowAnswer, request.operation);
    send(request);
    const auto times = [&] { return server.requestCount(request.name, request.operation) - before; };
    for (float time = 0; !times(); time += longFrame) {
        if (time > untilAnswered) return -1;
        frames(1, longFrame);
    }
    if (!m_isGround) {
        popups()->removeAllPopupView();
        m_view = ViewTable::open(request.screen);
        frames(10, longFrame);
    }
    for (const std::string& name : request.taps)
        if (!tapTarget(name)) break;
    frames(static_cast<int>(untilAnswered / longFrame), longFrame);
    return times();
}

/// Returns sequences of failures, each of which runs in a new game. Only the last failure of a sequence lets the server carry out the
/// request, because most requests cannot be repeated after that.
std::vector<FaultTrial::Chain> FaultTrial::chainsFor(const SentRequest& request) {
    if (isCommand(request.name)) return {{Trouble::Refusal, Trouble::Silence, Trouble::Background}};
    Chain first{Trouble::Refusal, Trouble::LostBefore, Trouble::Background};
    // A request without a reply cannot be refused.
    if (!messageIds::answerTo(messageIds::of(request.name))) first.erase(first.begin());
    return {first, {Trouble::LostAfter}, {Trouble::Oblivion}};
}

std::string FaultTrial::faultsOf(const SentRequest& request, const Chain& chain) {
    m_faults.clear();
    m_words.clear();
    m_isAlone = true;
    for (std::size_t step = 0; step < chain.size() && isPlaying(); ++step) {
        // If the last tap also sent other requests, they may have succeeded and cannot be repeated: start a new game.
        if (!m_isAlone && !startAnew()) break;
        // Repeating the request also checks that the failure before it has left a way to try again.
        if (!goBefore(request)) {
            m_faults += "the taps before the last one fail\n";
            break;
        }
        if (!meet(request, chain[step])) {
            // A request that waits for another one's reply may stay unsent after the app has gone to the background: this is no fault.
            if (!m_isAlone && chain[step] == Trouble::Background) break;
            step&& m_isAlone ? note(chain[step - 1], "the same tap sends nothing") : note(chain[step], "nothing is sent");
            break;
        }
    }
    if (!leadsHome())
        note(chain.back(), "the back key does not lead home");
    else if (isPlaying())
        note(chain.back(), staleHud());
    m_view = nullptr;
    return std::exchange(m_faults, "");
}

bool FaultTrial::goBefore(const SentRequest& request) {
    if (request.taps.empty()) {
        popups()->removeAllPopupView();
        return reachScreen(request.screen);
    }
    const std::vector<std::string> before(request.taps.begin(), std::prev(request.taps.end()));
    const bool isOpen = m_view && m_view->isRunning() && !m_isGround;
    if (isOpen && m_lastFront && front() == m_lastFront.get()) {
        // Fill in the text fields again: a refused text may have been removed.
        for (const std::string& name : fields())
            if (std::find(before.begin(), before.end(), name) != before.end()) tapTarget(name);
        return true;
    }
    if (!isOpen || top() != m_screen.get()) return goThere(request.screen, before);
    return std::all_of(before.begin(), before.end(), [this](const std::string& name) { return tapTarget(name); });
}

void FaultTrial::note(Trouble trouble, const std::string& faults) {
    static const char* const names[] = {"refused",  "connection lost before", "connection lost after", "in the background",
                                        "no reply", "reply much too late"};
    std::istringstream lines(faults);
    for (std::string line; std::getline(lines, line);) m_faults += names[static_cast<int>(trouble)] + (": " + line) + "\n";
}

void FaultTrial::noteWaiting(Trouble trouble, const std::vector<Weak<Button>>& buttons) {
    if (const WaitInterface* wait = findShown<WaitInterface>(scene())) {
        const Node& waiting = *wait->getParent();
        note(trouble, std::string("a spinner keeps turning in ") + typeid(waiting).name());
    }
    for (const Weak<Button>& each : buttons)
        if (each && each->isRunning() && each->isShown() && !each->isEnabled())
            note(trouble, "a button stays disabled: " + textIn(each.get()));
}

bool FaultTrial::meet(const SentRequest& request, Trouble trouble) {
    m_lastFront = front();
    // A page may disable its button while the server has not accepted the typed text. The next failure repeats the typing, which must send
    // the request again.
    const bool mayDisableButtons = isSentByTyping(request);
    std::vector<Weak<Button>> buttons, chosenTabs;
    for (Button* each : allShown<Button>(front())) (each->isEnabled() ? buttons : chosenTabs).emplace_back(each);
    const auto isOn = [](const Weak<Button>& each) { return each && each->isRunning() && each->isEnabled(); };
    // The button of the selected tab is disabled. If it becomes enabled, the last tap has selected another tab.
    const auto hasOtherTab = [&] { return std::any_of(chosenTabs.begin(), chosenTabs.end(), isOn); };

    server::GameServer& server = servers.game();
    const Counts before = server.requestCounts();
    const int count = server.requestCount(request.name, request.operation);
    // The client sends `DceScienceLst` after each log-in, so a higher count means that it has logged in again.
    const int loggedIn = server.requestCount("DceScienceLst", 0);
    if (trouble == Trouble::Refusal) server.refuseNext(request.name, server::NotNow, request.operation);
    if (trouble == Trouble::LostBefore) server.closeInsteadOfHearing(request.name, request.operation);
    if (trouble == Trouble::LostAfter) server.closeInsteadOfAnswering(request.name, request.operation);
    if (trouble == Trouble::Oblivion) server.answerLate(request.name, WaitInterface::longestWait + untilAllIsQuiet / 2, request.operation);
    if (trouble == Trouble::Silence) NetController::shared()->setAnswerer(nullptr);
    send(request);
    const bool isWritten = m_lastFront && m_lastFront->isRunning() && findText(m_lastFront.get(), typedWord);
    if (trouble == Trouble::Background) {
        Application::getInstance()->applicationDidEnterBackground();
        engine::clock::advance(5);
        Application::getInstance()->applicationWillEnterForeground();
    }
    std::set<std::string> words = listen(m_isGround ? untilSceneStands : untilAnswered);
    if (trouble == Trouble::Silence)
        servers.serveNamedCommands();
    else if (server.requestCount(request.name, request.operation) == count)
        return false;

    if (trouble == Trouble::Oblivion) {
        noiseDuring(WaitInterface::longestWait, longestFrame);
        if (isPlaying() && question() != lang(texts::connectionLost) && !hasOtherTab()) noteWaiting(trouble, buttons);
    }
    // After a log-out, no connection dialog is expected.
    const bool leaves = request.name == "DceLogout";
    const bool isLost = trouble == Trouble::LostBefore || trouble == Trouble::LostAfter;
    if (!leaves && (isLost || (trouble == Trouble::Oblivion && question() == lang(texts::connectionLost)))) {
        if (question() != lang(texts::connectionLost)) return note(trouble, "the dialog for a lost connection does not open"), true;
        tap(findText(dialog(), dialog()->getYesTitle()));
        if (!eventually([&] { return server.requestCount("DceScienceLst", 0) > loggedIn; }))
            return note(trouble, "the dialog for a lost connection does not react to a tap"), true;
        words.merge(listen(untilAnswered));
    }
    const bool isUndone = trouble == Trouble::Refusal || trouble == Trouble::LostBefore;
    // If the tap sent other requests, too, the game may rightly report their success. With `Silence`, the tested request does not reach the
    // server, so none is counted.
    m_isAlone = newRequests(before).size() == (trouble == Trouble::Silence ? 0 : 1);
    if (isUndone && m_isAlone)
        for (const std::string& word : words) m_words.emplace(word, trouble);
    if (trouble == Trouble::Background)
        for (const auto& [word, when] : m_words)
            // Ignore floating texts with a negative number: the game shows a price as paid at once, and gives it back after a failure.
            if (words.count(word) && text::toInt(word) >= 0 && word != lang(std::to_string(server::NotNow))) note(when, "says: " + word);

    note(trouble, noiseDuring(untilAllIsQuiet, longestFrame));
    if (!isPlaying()) {
        if (!leaves) note(trouble, "the game has ended");
        return true;
    }
    if (leaves && server.requestCount("DceScienceLst", 0) == loggedIn) note(trouble, "the player is not logged out");
    // Requests that were sent only just now may still show a spinner: let them finish.
    settle();
    noteWaiting(trouble, {});
    note(trouble, differences(factsInGame(), factsOnServer(player())));
    note(trouble, buriedPopup());
    // After a lost connection the typed text must stay; only a refused text may be removed.
    if (trouble == Trouble::LostBefore && isWritten && m_lastFront && m_lastFront->isRunning() && !findText(m_lastFront.get(), typedWord))
        note(trouble, "the typed text is gone");
    if (hasOtherTab()) {
        // The last tap has opened another tab, so the next failure has to start from a newly opened screen.
        m_view = nullptr;
    } else if (isUndone && !mayDisableButtons) {
        noteWaiting(trouble, buttons);
    }
    // Close the dialog that reports the failure.
    if (dialog() && !request.taps.empty()) pressBack();
    frames(3, longFrame);
    return true;
}

bool FaultTrial::leadsHome() {
    constexpr int mostSteps = 12;
    for (int step = 0; step < mostSteps && isPlaying() && (top() || !isInCity()); ++step) {
        pressBack();
        frames(8, longFrame);
    }
    return !isPlaying() || (isInCity() && !top());
}

}
