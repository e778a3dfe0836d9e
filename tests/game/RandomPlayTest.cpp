#include <deque>
#include <numeric>
#include <random>
#include <regex>
#include <typeindex>

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/mail.h"
#include "Classes/net/request/troops.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/world/moving/CityCrashView.h"
#include "Classes/view/transition/SceneTransition.h"
#include "engine/base/classOf.h"
#include "server/Refusal.h"
#include "server/alliance/Alliances.h"
#include "tests/support/WatchingStage.h"
#include "tests/support/letOthersAct.h"

namespace game {
namespace {
constexpr int rounds = 4, longOuting = 40, shortOuting = 10, screensOfARound = 8;
constexpr unsigned shareOfTaps = 62;
constexpr int mostBackKeys = 40, longestDelay = 12, longestPause = 1800;
/// A run that opens fewer screens than this has got stuck.
constexpr std::size_t fewestScreens = 40;
constexpr float longFrame = 0.15f, rowHeight = 50;
constexpr Rect window{0, 0, 640, 852};
constexpr const char* requests[] = {"DceBaseModify", "DceWorldOpt",   "DceAllianceOpt",  "DceMailOpt",      "DceUseItem",
                                    "DceBuyItem",    "DceTaskReward", "DcePlayerModify", "DceGetUserInfo",  "DceChat",
                                    "DceChatRecord", "DceSimpleRank", "DceScienceLst",   "DceActivityRank", "DceActivityThreeDays"};
constexpr const char* typings[] = {"0", "7", "99999999999", "-1", "Oak Wardens", " ", "%s {0} <b>", "Grüße 城"};

/// A place to tap, and the name by which `tapAgain` finds it.
struct Target {
    std::string name;
    Point place;
};

/// A tap, with what is needed to repeat it: the texts beside it, and the scroll offsets that the page had at that moment.
struct Step {
    std::string target;
    Point place;
    Look row;
    std::vector<Point> offsets;
};

/// Plays at random, while the server sometimes refuses a request or replies late. The test fails on error lines, on faults that the checks
/// of `WatchingStage` find, and when the back key does not lead to the city.
class RandomPlay : public WatchingStage, public testing::WithParamInterface<unsigned> {
protected:
    /// With an odd seed, the player is an alliance officer, who can reach other screens.
    RandomPlay() {
        servers.game().keepOrder();
        if (GetParam() % 2 == 0) return;
        servers.game().changeRealm([](server::Realm& realm) {
            using namespace server::alliances;
            admit(realm, *find(realm, 100001), lordOf(realm.players.at(server::LocalServers::uid)), Officer);
        });
    }

    /// Makes `gestures` random gestures from the current screen, then returns to the city with the back key and checks the state.
    void roam(int gestures) {
        for (int count = 0; count < gestures && isPlaying(); ++count) gesture();
        if (m_ornament) m_ornament->removeFromParent();
        ASSERT_TRUE(backKeyLeadsHome()) << trail();
        if (isPlaying() && !m_isMadeUp) {
            servers.game().behave();
            frames(2 * longestDelay, 1);
            note(disagreement());
            note(staleHud());
            if (below(4) == 0) note(miscounts());
        }
        ASSERT_THAT(takeErrors(), testing::IsEmpty()) << trail();
        if (!isPlaying()) {
            ASSERT_TRUE(enterCity());
        }
    }

    /// Opens a random screen through the view table and plays on from there. Random taps seldom reach most screens, because they need many
    /// steps or a rare state of the game.
    void roamFromAScreen() {
        const ViewTable::Entry& entry = *oneOf(ViewTable::all());
        if (entry.isScene) return;
        SCOPED_TRACE(entry.name);
        skipTutorial();
        m_trail.push_back("from the list of screens: " + entry.name);
        m_isMadeUp = true;
        if (!reach(entry)) {
            // An earlier tap may have logged the player out. The new log-in then waits on the loading scene, maybe for an answer to a
            // question.
            ASSERT_EQ(scenes()->getCurrentSceneId(), SCENE_ID_LOADING);
            ASSERT_TRUE(enterCity());
            skipTutorial();
            ASSERT_TRUE(reach(entry));
        }
        m_page = openEntry(entry);
        frames(3, longFrame);
        noteScreens();
        m_reopen = [this, &entry] { return openEntry(entry); };
        linger();
        makeTrouble();
        roam(shortOuting);
    }

    void startAnew() {
        ASSERT_TRUE(enterCity());
        m_isMadeUp = false;
    }

    void play() {
        for (int round = 0; round < rounds; ++round) {
            ASSERT_NO_FATAL_FAILURE(startAnew());
            ASSERT_NO_FATAL_FAILURE(roam(longOuting));
            tap(UIComponent::getInstance()->m_homeBG);
            eventually([] { return !SceneTransition::isUnderWay(); });
            ASSERT_NO_FATAL_FAILURE(roam(longOuting));
            for (int count = 0; count < screensOfARound; ++count) ASSERT_NO_FATAL_FAILURE(roamFromAScreen());
        }
    }

    /// The names of the screens that were opened, as in the view table.
    std::set<std::string> screens;
    /// The faults found, each with the taps that led to it. The key is the fault without its numbers, so that each appears once.
    std::map<std::string, std::string> faults;

private:
    /// Goes to the scene of the screen. Waits for a running log-in, because the main HUD exists only after it.
    bool reach(const ViewTable::Entry& entry) {
        return eventually([&] { return scenes()->getCurrentSceneId() != SCENE_ID_LOADING && ViewTable::goToScene(entry.sceneId); });
    }

    /// Opens the screen; closes it first if it is open.
    Node* openEntry(const ViewTable::Entry& entry) {
        popups()->removeAllPopupView();
        if (m_ornament) m_ornament->removeFromParent();
        frames(4, longFrame);
        if (!reach(entry)) return nullptr;
        // Sample data for map screens needs the map's tiles, which may not have arrived yet.
        for (int second = 0; map() && !world()->hasTilesArrived && second < longestDelay; ++second) frames(1, 1);
        // Close any dialog that a late refusal has opened meanwhile.
        popups()->removeAllPopupView();
        Node* view = ViewTable::open(entry.name);
        m_ornament = top() ? nullptr : view;
        return top() ? top() : view;
    }

    void note(const std::string& found) {
        const std::string fault = nameOfFront() + ": " + found;
        if (!found.empty()) faults.emplace(std::regex_replace(fault, std::regex("[0-9][0-9,.]*"), "#"), fault + trail());
    }

    /// Waits while other players act, then checks that the open page has been updated.
    void linger() {
        constexpr unsigned mostHappenings = 4, longestLook = 200;
        const Look atFirst = lookOf(m_page.get());
        const Point city = world()->cityPoint;
        servers.game().behave();
        // Wait for late replies to the page's requests.
        if (std::exchange(m_isLate, false)) frames(longestDelay, 1);
        for (unsigned count = below(mostHappenings + 1); count > 0; --count) m_trail.push_back(letOthersAct(m_dice()));
        const bool mayLack = std::exchange(m_isRefusing, false);
        note(noiseDuring(static_cast<float>(longestDelay + below(below(4) ? longestDelay : longestLook))));
        note(buriedPopup());
        // Sample data refers to places beside the city. After the city has moved, a reopened page shows other places and cannot be
        // compared.
        if (m_isMadeUp && world()->cityPoint != city) m_page = nullptr;
        // A page lacks data if its request was refused, so it cannot be compared.
        if (mayLack) m_page = nullptr;
        holdAgainstFresh(atFirst);
    }

    void holdAgainstFresh(const Look& atFirst) {
        const Ref<Node> page = m_page.get();
        if (!page || !page->isRunning() || (top() && top() != page.get())) return;
        const std::string lines = staleLinesOf(page, atFirst, [this] {
            m_trail.push_back("opened again");
            Node* fresh = m_reopen();
            m_page = fresh;
            return fresh;
        });
        // The comparison taps the page's tabs. They receive no taps below the "city destroyed" screen, so ignore the result.
        if (!CityCrashView::isShown()) note(lines);
    }

    /// Remembers the taps that have opened the top popup, so that `m_reopen` can repeat them from the same screen.
    void noteWay(const Weak<Node>& from, const std::vector<Step>& steps) {
        constexpr auto isOnMap = [](const Step& step) { return step.target.rfind("world tile", 0) == 0; };
        // After a tap on a tile, the map first scrolls there. So after several such taps, it is unknown which one has opened the page: do
        // not compare it.
        m_page = std::count_if(steps.begin(), steps.end(), isOnMap) > 1 ? nullptr : top();
        m_reopen = [this, from, steps, kind = nameOfFront()]() -> Node* {
            constexpr std::size_t mostSteps = 2;
            pressBack();
            rest();
            for (std::size_t count = 1; count <= std::min(mostSteps, steps.size()) && isPlaying() && front() == from.get(); ++count)
                for (std::size_t step = steps.size() - count; step < steps.size(); ++step)
                    if (!tapAgain(steps[step])) return nullptr;
            return nameOfFront() == kind ? top() : nullptr;
        };
    }

    /// Repeats a tap. False if it is not certain that the tap would hit the same target.
    bool tapAgain(const Step& step) {
        const std::vector<Target> all = targets();
        constexpr float near = 4;
        const auto isSame = [&](const Target& each) {
            // The city and the map may have scrolled, so the place counts only in popups.
            return each.name == step.target && (!top() || each.place.distance(step.place) < near) && rowAt(each.place) == step.row;
        };
        const auto found = std::find_if(all.begin(), all.end(), isSame);
        if (found == all.end() || hasTwin(found->place) || offsetsOfContents() != step.offsets) return false;
        tap(found->place);
        frames(6, longFrame);
        return true;
    }

    /// Returns the offsets of the scroll views. Lists are left out: their rows are recognised by their texts.
    static std::vector<Point> offsetsOfContents() {
        std::vector<Point> offsets;
        for (const ScrollView* each : allShown<ScrollView>(top()))
            if (!dynamic_cast<const TableView*>(each)) offsets.push_back(each->getContentOffset());
        return offsets;
    }

    static TableViewCell* cellAt(Point place) {
        const auto isIn = [place](const Node* cell, Size size) { return Rect{{}, size}.containsPoint(cell->convertToNodeSpace(place)); };
        for (TableViewCell* cell : allShown<TableViewCell>(top()))
            if (isIn(cell, cell->getContentSize())) return cell;
        // Some cells have no size of their own: use the size that the list gives them.
        for (TableView* list : allShown<TableView>(top()))
            for (TableViewCell* cell : list->getVisibleCells())
                if (isIn(cell, list->getDataSource()->tableCellSizeForIndex(list, cell->getIdx()))) return cell;
        return nullptr;
    }

    static Look namesIn(TableViewCell* cell) {
        Look names;
        if (!cell) return names;
        for (const TextNode* label : allShown<TextNode>(cell))
            if (label->getString().find_first_of("0123456789") == std::string::npos) names.push_back(label->getString());
        return names;
    }

    /// Whether another row has the same texts, not counting those with numbers. For example, the reports of two raids differ only in their
    /// numbers.
    static bool hasTwin(Point place) {
        TableViewCell* row = cellAt(place);
        const std::vector<TableViewCell*> rows = allShown<TableViewCell>(top());
        return row && std::any_of(rows.begin(), rows.end(), [row](auto* each) { return each != row && namesIn(each) == namesIn(row); });
    }

    /// Returns the texts that identify what is at this place: those of its list row, and those at about the same height.
    static Look rowAt(Point place) {
        Look row = namesIn(cellAt(place));
        for (Node* node : allShown<Node>(top()))
            if (const auto* label = dynamic_cast<TextNode*>(node); label && std::abs(middleOf(node).y - place.y) < rowHeight)
                row.push_back(withoutTimes(label->getString()));
        return row;
    }

    /// A random tap may end the game or log the player out.
    static bool isPlaying() { return !Director::getInstance()->isEnded() && data()->isInitFinish; }

    static int popupCount() { return popups()->getCurrViewCount() + popups()->getGoBackViewCount(); }

    void gesture() {
        const Weak<Node> before = front();
        const int popupsBefore = popupCount();
        m_hasAsked = false;
        const unsigned share = below(100);
        if (share < shareOfTaps)
            tapATarget();
        else if (share < 74)
            tapAnywhere();
        else if (share < 82)
            dragSomewhere();
        else if (share < 88)
            makeTrouble();
        else if (share < 89)
            frames(static_cast<int>(below(longestPause)) / 5, 5);
        else if (top())
            pressBack();
        if (TextInput::shared()->getAttached() && below(2)) TextInput::shared()->insertText(oneOf(typings));
        frames(static_cast<int>(below(5)), longFrame);
        noteScreens();
        if (!isPlaying()) return;
        note(buriedPopup());
        if (front() == before.get()) {
            if (m_hasAsked && m_page && top() == m_page.get() && below(3) == 0) linger();
            return;
        }
        if (share < shareOfTaps && top() && popupCount() > popupsBefore) {
            noteWay(before, std::exchange(m_steps, {}));
            if (below(2)) linger();
        }
        m_steps.clear();
    }

    /// Ends the tutorial, with which a new account begins: it would block the back key.
    static void skipTutorial() {
        if (guide()->isInTutorial()) guide()->setGuide("");
    }

    bool backKeyLeadsHome() {
        skipTutorial();
        const auto isHome = [this] { return !isPlaying() || (isInCity() && !top() && !SceneTransition::isUnderWay()); };
        for (int count = 0; count < mostBackKeys && !isHome(); ++count) {
            pressBack();
            frames(4, longFrame);
            if (isPlaying()) eventually([] { return !SceneTransition::isUnderWay(); });
        }
        return isHome();
    }

    /// Returns the last taps and the top screen, for failure messages.
    std::string trail() const {
        std::string lines;
        for (const std::string& name : m_trail) lines += name + "\n";
        return lines + "on top: " + nameOfFront();
    }

    unsigned below(std::size_t limit) { return m_dice() % static_cast<unsigned>(limit); }
    template <class List>
    auto oneOf(const List& list) -> std::decay_t<decltype(list[0])> {
        return list[below(std::size(list))];
    }
    Point anywhere() { return {static_cast<float>(below(window.size.width)), static_cast<float>(below(window.size.height))}; }
    static std::string nameOfFront() {
        const Node* popup = top();
        return popup ? classOf(*popup) : map() ? "world" : "city";
    }

    std::vector<Target> targets() const {
        std::vector<Target> found;
        const auto add = [&](const std::string& name, Point place) {
            if (window.containsPoint(place)) found.push_back({nameOfFront() + " " + name, place});
        };
        const auto addNode = [&](const Node* node) {
            const Point place = node->getPosition();
            add(classOf(*node) + (" " + std::to_string(int(place.x)) + "," + std::to_string(int(place.y))), middleOf(node));
        };
        for (Node* node : allShown<Node>(front())) {
            if (auto* button = dynamic_cast<Button*>(node))
                add("button " + button->getCurrentTitle() + " at " + std::to_string(int(middleOf(node).x)), middleOf(node));
            else if (auto* building = dynamic_cast<FunBuild*>(node))
                add("building " + std::to_string(building->getType()), middleOf(building->getTouchNode()));
            else if (dynamic_cast<EditBox*>(node) || dynamic_cast<TableViewCell*>(node) || (top() && dynamic_cast<TouchDelegate*>(node)))
                addNode(node);
        }
        if (top() || !UIComponent::exists()) return found;
        // Most parts of the main HUD that react to taps are not buttons.
        const UIComponent* hud = UIComponent::getInstance();
        const Node* signs[] = {hud->m_playerBG, hud->m_vipNode,  hud->m_woodBarNode, hud->m_nodeGoldIcon,   hud->m_store,
                               hud->m_mailBG,   hud->m_alliance, hud->m_MenuMore,    hud->m_chatBG,         hud->m_questBG,
                               hud->m_faveBG,   hud->m_miniBG,   hud->m_coordBG,     hud->m_lastWishesNode, hud->m_activityEntryNode};
        for (std::size_t number = 0; number < std::size(signs); ++number)
            if (signs[number]->isShown()) add("sign " + std::to_string(number), middleOf(signs[number]));
        if (!map()) return found;
        for (const auto& [index, tile] : world()->tiles)
            add("tile " + std::to_string(tile.type) + " #" + std::to_string(index),
                map()->getMap()->convertToWorldSpace(DynamicTiledMap::positionOfTile(index)));
        return found;
    }

    static std::string kindOf(const Target& target) { return target.name.substr(0, target.name.find(" #")); }

    /// Taps the least tapped of a few random targets, sometimes twice.
    void tapATarget() {
        constexpr int candidates = 6, doubleTapOdds = 4;
        constexpr std::size_t trailLength = 12;
        const std::vector<Target> all = targets();
        if (all.empty()) return tap(anywhere());
        Target chosen = oneOf(all);
        for (int count = 1; count < candidates; ++count)
            if (const Target other = oneOf(all); m_taps[kindOf(other)] < m_taps[kindOf(chosen)]) chosen = other;
        ++m_taps[kindOf(chosen)];
        m_trail.push_back(chosen.name);
        m_steps.push_back({chosen.name, chosen.place, rowAt(chosen.place), offsetsOfContents()});
        while (m_trail.size() > trailLength) m_trail.pop_front();
        const int asked = questionCount();
        note(tapWatched(chosen.place, below(doubleTapOdds) ? 1 : 2));
        m_hasAsked = questionCount() > asked && !hasTapShown;
    }

    /// Returns how many requests the server has received, without heartbeats and statistics.
    int questionCount() const {
        int sum = 0;
        for (const auto& [request, count] : servers.game().requestCounts())
            if (!request.second && request.first != "DceHeartbeat" && request.first.rfind("stat.", 0) != 0) sum += count;
        return sum;
    }

    void tapAnywhere() {
        // The popup of a tapped tile opens with a delay, maybe only after the next tap. So note each tap on the map.
        if (map() && !top()) m_steps.push_back({"world tile", {}, {}, {}});
        tap(anywhere());
    }

    void dragSomewhere() {
        const Point from = anywhere();
        drag(from, anywhere(), 3);
    }

    void makeTrouble() {
        // Only one failure at a time: after two refusals in a row, the game waits for the player's next step.
        servers.game().behave();
        const char* request = oneOf(requests);
        // Never refuse `DceScienceLst`: the game does not report that to the player, who then seems to have no research.
        const bool isRefused = below(2) && request != std::string("DceScienceLst");
        (isRefused ? m_isRefusing : m_isLate) = true;
        m_trail.push_back(request + std::string(isRefused ? " will be refused" : " will be answered late"));
        if (isRefused)
            servers.game().refuseNext(request, server::NotNow);
        else
            servers.game().answerLate(request, 1 + below(longestDelay));
    }

    void noteScreens() {
        for (const Node* node : allShown<Node>(front())) {
            if (!m_classes.insert(typeid(*node)).second) continue;
            const auto entries = ViewTable::all();
            const auto first =
                std::find_if(entries.begin(), entries.end(), [node](const auto* entry) { return entry->isOne && entry->isOne(node); });
            if (first != entries.end()) screens.insert((*first)->name);
        }
    }

    std::mt19937 m_dice{GetParam()};
    /// A view that the view table has opened outside the popup stack. The back key does not close it.
    Weak<Node> m_ornament;
    /// The page to compare with a newly opened one.
    Weak<Node> m_page;
    /// Opens `m_page` again.
    std::function<Node*()> m_reopen;
    /// The taps since the top screen has changed.
    std::vector<Step> m_steps;
    /// Whether the last tap has sent a request and changed nothing on the screen before the reply.
    bool m_hasAsked = false;
    /// Whether the client may contain sample data that the server does not know.
    bool m_isMadeUp = false;
    /// Whether a request of the open page may have been refused.
    bool m_isRefusing = false;
    /// Whether a late reply may still be pending.
    bool m_isLate = false;
    std::map<std::string, int> m_taps;
    std::deque<std::string> m_trail;
    std::set<std::type_index> m_classes;
};

TEST_P(RandomPlay, RandomTouchesCauseNoFaults) {
    defaults()->setBoolForKey("isMiniMapOpened", true);
    play();
    for (const auto& [kind, trail] : faults) ADD_FAILURE() << trail;
    EXPECT_TRUE(screens.count("WorldMapView"));
    EXPECT_GE(screens.size(), fewestScreens);
}

/// Returns the seeds of the games to play: 1 and 2 by default. The environment variable PLAY_SEED sets the first seed, and PLAY_GAMES the
/// number of games, which is 1 if only PLAY_SEED is set.
std::vector<unsigned> seeds() {
    const auto setting = [](const char* name, int usual) { return std::getenv(name) ? std::atoi(std::getenv(name)) : usual; };
    std::vector<unsigned> seeds(setting("PLAY_GAMES", std::getenv("PLAY_SEED") ? 1 : 2));
    std::iota(seeds.begin(), seeds.end(), setting("PLAY_SEED", 1));
    return seeds;
}

INSTANTIATE_TEST_SUITE_P(, RandomPlay, testing::ValuesIn(seeds()), testing::PrintToStringParamName());
}
}
