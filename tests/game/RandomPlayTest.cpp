#include <deque>
#include <numeric>
#include <random>
#include <regex>
#include <typeindex>

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/mail/MailController.h"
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
#include "tests/support/Happenings.h"
#include "tests/support/WatchingStage.h"

namespace game {
namespace {
constexpr int rounds = 4, longOuting = 40, shortOuting = 10, screensOfARound = 8;
constexpr unsigned shareOfTaps = 62;
constexpr int mostBackKeys = 40, longestDelay = 12, longestPause = 1800;
/// A finger that is stuck somewhere reaches fewer.
constexpr std::size_t fewestScreens = 40;
constexpr float longFrame = 0.15f, rowHeight = 50;
constexpr Rect window{0, 0, 640, 852};
constexpr const char* requests[] = {"DceBaseModify", "DceWorldOpt",   "DceAllianceOpt",  "DceMailOpt",      "DceUseItem",
                                    "DceBuyItem",    "DceTaskReward", "DcePlayerModify", "DceGetUserInfo",  "DceChat",
                                    "DceChatRecord", "DceSimpleRank", "DceScienceLst",   "DceActivityRank", "DceActivityThreeDays"};
constexpr const char* typings[] = {"0", "7", "99999999999", "-1", "Oak Wardens", " ", "%s {0} <b>", "Grüße 城"};

/// A place that is worth a tap, under a name that it has again when its screen is opened again.
struct Target {
    std::string name;
    Point place;
};

/// A tap, what its row of a list said, and where the page's contents stood: they may still have been gliding.
struct Step {
    std::string target;
    Point place;
    Look row;
    std::vector<Point> offsets;
};

/// A curious finger without a plan, against a server that now and then refuses or is late. Error lines and the sanitizers
/// fail it, and so do a lie of the screen and a place from which the back key does not lead to the city.
class RandomPlay : public WatchingStage, public testing::WithParamInterface<unsigned> {
protected:
    /// Odd seeds play an officer of an alliance, who has other screens.
    RandomPlay() {
        servers.game().keepOrder();
        if (GetParam() % 2 == 0) return;
        servers.game().changeRealm([](server::Realm& realm) {
            using namespace server::alliances;
            admit(realm, *find(realm, 100001), lordOf(realm.players.at(server::LocalServers::uid)), Officer);
        });
    }

    /// So many gestures from where the player is, and then home.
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

    /// Most screens lie too deep for chance, or wait for a rare state of the game: the view table opens them.
    void roamFromAScreen() {
        const ViewTable::Entry& entry = *oneOf(ViewTable::all());
        if (entry.isScene) return;
        SCOPED_TRACE(entry.name);
        skipTutorial();
        m_trail.push_back("from the list of screens: " + entry.name);
        m_isMadeUp = true;
        if (!reach(entry)) {
            // A log-out was late, and its log-in may have a question.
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

    /// One name of the view table for each class.
    std::set<std::string> screens;
    /// The lies of the screen, each with the trail that led to it.
    std::map<std::string, std::string> lies;

private:
    /// Not out of a log-in, without whose end there is no main HUD.
    bool reach(const ViewTable::Entry& entry) {
        return eventually([&] { return scenes()->getCurrentSceneId() != SCENE_ID_LOADING && ViewTable::goToScene(entry.sceneId); });
    }

    /// Anew, if it is open.
    Node* openEntry(const ViewTable::Entry& entry) {
        popups()->removeAllPopupView();
        if (m_ornament) m_ornament->removeFromParent();
        frames(4, longFrame);
        if (!reach(entry)) return nullptr;
        // Samples stand on the map's tiles.
        for (int second = 0; map() && !world()->hasTilesArrived && second < longestDelay; ++second) frames(1, 1);
        // A late refusal may have come up on the way.
        popups()->removeAllPopupView();
        Node* view = ViewTable::open(entry.name);
        m_ornament = top() ? nullptr : view;
        return top() ? top() : view;
    }

    void note(const std::string& found) {
        const std::string lie = nameOfFront() + ": " + found;
        if (!found.empty()) lies.emplace(std::regex_replace(lie, std::regex("[0-9][0-9,.]*"), "#"), lie + trail());
    }

    /// Looks on while others act, and then whether the page has kept up.
    void linger() {
        constexpr unsigned mostHappenings = 4, longestLook = 200;
        const Look atFirst = lookOf(m_page.get());
        const Point city = world()->cityPoint;
        servers.game().behave();
        // What the page has asked for is on its way.
        if (std::exchange(m_isLate, false)) frames(longestDelay, 1);
        for (unsigned count = below(mostHappenings + 1); count > 0; --count) m_trail.push_back(letOthersAct(m_dice()));
        const bool mayLack = std::exchange(m_isRefusing, false);
        note(noiseDuring(static_cast<float>(longestDelay + below(below(4) ? longestDelay : longestLook))));
        note(buriedPopup());
        // The places of the samples lie beside the city.
        if (m_isMadeUp && world()->cityPoint != city) m_page = nullptr;
        // What it was refused, it still lacks later.
        if (mayLack) m_page = nullptr;
        holdAgainstFresh(atFirst);
    }

    /// Pages that say something else when they are opened anew, and may.
    static bool opensOtherwise(Node* page) {
        // Rows in a bare popup lack the list that tells them of news.
        if (typeid(*page) == typeid(PopupBaseView)) return true;
        // The unread mails that stand first are those of the pages that have come so far.
        if (ViewTable::isA(page, "MailPopUpView") && mailbox()->getPages().hasMore()) return true;
        // A list that was searched opens whole.
        const EditBox* words = ViewTable::isA(page, "JoinAllianceView") ? findShown<EditBox>(page) : nullptr;
        if (words && !words->getText().empty()) return true;
        constexpr const char* names[] = {
            "AllianceInviteView",         // no news tells which strangers have found an alliance,
            "AllianceWarResultView",      // of an alliance's fights,
            "RoleKingdomInfoView",        // or of a lord's
            "AllianceWarView",            // the old list of wars, to which no way leads
            "BuildingHospitalPopUpView",  // all are chosen at first, but not who comes later
            "ConfirmDialogView",          // names what was missing when it opened
            "ChatView",                   // opens where somebody has written last
            "MODManagerPopUpView",        // opens at the player's own kingdom
            "MoveToView",                 // opens where the map stands
            "NewEnemyInfoMoreView",       // the watchtower guesses anew
            "QuestionReview",             // no news tells of an answer from the support
            "ShieldUnlockPopUpView",      // among the samples, somebody is always blocked
            "TroopTotalTmpInfoCell",      // no screen holds it
            "YesNoDialog",                // may tell what the tap has done, and a second tap does something else
        };
        return std::any_of(std::begin(names), std::end(names), [page](const char* name) {
            return ViewTable::isA(page, name) || classOf(*page) == std::string("game::") + name;
        });
    }

    void holdAgainstFresh(const Look& atFirst) {
        const Ref<Node> page = m_page.get();
        if (!page || !page->isRunning() || (top() && top() != page.get()) || opensOtherwise(page)) return;
        m_trail.push_back("opened anew");
        const std::string lines = staleLinesOf(page, atFirst, [this] {
            Node* fresh = m_reopen();
            m_page = fresh;
            return fresh;
        });
        // A city that has just fallen covers all, and no tab hears a finger.
        if (!CityCrashView::isShown()) note(lines);
    }

    /// A tap has opened the popup on top. The same taps from the same place open it again.
    void noteWay(const Weak<Node>& from, const std::vector<Step>& steps) {
        constexpr auto isOnMap = [](const Step& step) { return step.target.rfind("world tile", 0) == 0; };
        // The map glides to a place first, so that the page may be that of an earlier tap.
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

    /// False when the list has another row there by now, or one that reads the same elsewhere.
    bool tapAgain(const Step& step) {
        const std::vector<Target> all = targets();
        constexpr float near = 4;
        const auto isSame = [&](const Target& each) {
            // The ground moves.
            return each.name == step.target && (!top() || each.place.distance(step.place) < near) && rowAt(each.place) == step.row;
        };
        const auto found = std::find_if(all.begin(), all.end(), isSame);
        if (found == all.end() || hasTwin(found->place) || offsetsOfContents() != step.offsets) return false;
        tap(found->place);
        frames(6, longFrame);
        return true;
    }

    /// Without lists, whose rows are known by their words.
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
        // Some cells have no size of their own.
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

    /// Such as the report of a second raid.
    static bool hasTwin(Point place) {
        TableViewCell* row = cellAt(place);
        const std::vector<TableViewCell*> rows = allShown<TableViewCell>(top());
        return row && std::any_of(rows.begin(), rows.end(), [row](auto* each) { return each != row && namesIn(each) == namesIn(row); });
    }

    /// What stands beside a place of a page, and the names in the row of a list that holds it.
    static Look rowAt(Point place) {
        Look row = namesIn(cellAt(place));
        for (Node* node : allShown<Node>(top()))
            if (const auto* label = dynamic_cast<TextNode*>(node); label && std::abs(middleOf(node).y - place.y) < rowHeight)
                row.push_back(withoutTimes(label->getString()));
        return row;
    }

    /// A button may have ended the game or logged out.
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

    /// With it, a new account begins. It keeps the back key to itself.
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

    /// The last taps and what is on top, for whoever looks for a failure's cause.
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
        // Most of the main HUD are plain pictures.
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

    /// Of a few, the one that was tapped least; now and then twice.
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

    /// Of those that a tap sends.
    int questionCount() const {
        int sum = 0;
        for (const auto& [request, count] : servers.game().requestCounts())
            if (!request.second && request.first != "DceHeartbeat" && request.first.rfind("stat.", 0) != 0) sum += count;
        return sum;
    }

    void tapAnywhere() {
        // A tile's page comes after a moment, maybe after the next tap.
        if (map() && !top()) m_steps.push_back({"world tile", {}, {}, {}});
        tap(anywhere());
    }

    void dragSomewhere() {
        const Point from = anywhere();
        drag(from, anywhere(), 3);
    }

    void makeTrouble() {
        // One at a time: what is refused twice in a row waits for the player's next step.
        servers.game().behave();
        const char* request = oneOf(requests);
        // The list of research has no word for a refusal, and without one it says that nothing was researched.
        const bool isRefused = below(2) && request != std::string("DceScienceLst");
        (isRefused ? m_isRefusing : m_isLate) = true;
        m_trail.push_back(request + std::string(isRefused ? " is refused next" : " is answered late next"));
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
    /// What the view table has opened outside the popups; the back key does not know it.
    Weak<Node> m_ornament;
    /// What was opened last, and how to open it again.
    Weak<Node> m_page;
    std::function<Node*()> m_reopen;
    /// The taps since the front has changed.
    std::vector<Step> m_steps;
    /// The latest tap has sent something.
    bool m_hasAsked = false;
    /// Samples of the view table may hold what the server knows nothing of.
    bool m_isMadeUp = false;
    /// What is open may have been refused what it shows.
    bool m_isRefusing = false;
    /// An answer may still be on its way.
    bool m_isLate = false;
    std::map<std::string, int> m_taps;
    std::deque<std::string> m_trail;
    std::set<std::type_index> m_classes;
};

TEST_P(RandomPlay, HarmsNothingAndTheBackKeyLeadsHome) {
    defaults()->setBoolForKey("isMiniMapOpened", true);
    play();
    for (const auto& [kind, trail] : lies) ADD_FAILURE() << trail;
    EXPECT_TRUE(screens.count("WorldMapView"));
    EXPECT_GE(screens.size(), fewestScreens);
}

/// With PLAY_SEED and PLAY_GAMES in the environment so many others, from that one on.
std::vector<unsigned> seeds() {
    const auto setting = [](const char* name, int usual) { return std::getenv(name) ? std::atoi(std::getenv(name)) : usual; };
    std::vector<unsigned> seeds(setting("PLAY_GAMES", std::getenv("PLAY_SEED") ? 1 : 2));
    std::iota(seeds.begin(), seeds.end(), setting("PLAY_SEED", 1));
    return seeds;
}

INSTANTIATE_TEST_SUITE_P(, RandomPlay, testing::ValuesIn(seeds()), testing::PrintToStringParamName());
}
}
