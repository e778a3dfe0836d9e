#include <deque>
#include <random>
#include <typeindex>

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/transition/SceneTransition.h"
#include "server/Refusal.h"
#include "server/alliance/Alliances.h"
#include "tests/support/RoadStage.h"

namespace game {
namespace {
constexpr int rounds = 6, longOuting = 40, shortOuting = 10, screensOfARound = 7;
constexpr int mostBackKeys = 40, longestDelay = 12, longestPause = 1800;
/// A finger that is stuck somewhere reaches fewer.
constexpr std::size_t fewestScreens = 40;
constexpr float longFrame = 0.15f;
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

Point middleOf(const Node* node) {
    return node->convertToWorldSpace({node->getContentSize().width / 2, node->getContentSize().height / 2});
}

/// A curious finger without a plan, against a server that now and then refuses or is late. Error lines and the sanitizers
/// fail it, and so does a place from which the back key does not lead to the city.
class RandomPlay : public RoadStage, public testing::WithParamInterface<unsigned> {
protected:
    /// Odd seeds play an officer of an alliance, who has other screens.
    RandomPlay() {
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
        ASSERT_TRUE(eventually([&] { return ViewTable::goToScene(entry.sceneId); }));
        makeTrouble();
        Node* view = ViewTable::open(entry.name);
        m_ornament = top() ? nullptr : view;
        frames(3, longFrame);
        noteScreens();
        roam(shortOuting);
    }

    /// One name of the view table for each class.
    std::set<std::string> screens;

private:
    /// A button may have ended the game or logged out.
    static bool isPlaying() { return !Director::getInstance()->isEnded() && data()->isInitFinish; }

    void gesture() {
        const unsigned share = below(100);
        if (share < 62)
            tapATarget();
        else if (share < 74)
            tap(anywhere());
        else if (share < 82)
            dragSomewhere();
        else if (share < 88)
            makeTrouble();
        else if (share < 89)
            frames(1, static_cast<float>(below(longestPause)));
        else if (top())
            pressBack();
        if (TextInput::shared()->getAttached() && below(2)) TextInput::shared()->insertText(oneOf(typings));
        frames(static_cast<int>(below(5)), longFrame);
        noteScreens();
    }

    bool backKeyLeadsHome() {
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
        return popup ? typeid(*popup).name() : map() ? "world" : "city";
    }

    std::vector<Target> targets() const {
        std::vector<Target> found;
        const auto add = [&](const std::string& name, Point place) {
            if (window.containsPoint(place)) found.push_back({nameOfFront() + " " + name, place});
        };
        const auto addNode = [&](const Node* node) {
            const Point place = node->getPosition();
            add(typeid(*node).name() + (" " + std::to_string(int(place.x)) + "," + std::to_string(int(place.y))), middleOf(node));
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
            add("tile " + std::to_string(tile.type), map()->getMap()->convertToWorldSpace(DynamicTiledMap::positionOfTile(index)));
        return found;
    }

    /// Of a few, the one that was tapped least; now and then twice.
    void tapATarget() {
        constexpr int candidates = 6, doubleTapOdds = 10;
        constexpr std::size_t trailLength = 12;
        const std::vector<Target> all = targets();
        if (all.empty()) return tap(anywhere());
        Target chosen = oneOf(all);
        for (int count = 1; count < candidates; ++count)
            if (const Target other = oneOf(all); m_taps[other.name] < m_taps[chosen.name]) chosen = other;
        ++m_taps[chosen.name];
        m_trail.push_back(chosen.name);
        if (m_trail.size() > trailLength) m_trail.pop_front();
        tap(chosen.place);
        if (below(doubleTapOdds) == 0 && isPlaying()) tap(chosen.place);
    }

    void dragSomewhere() {
        const Point from = anywhere();
        drag(from, anywhere(), 3);
    }

    void makeTrouble() {
        const char* request = oneOf(requests);
        if (below(2))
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
    std::map<std::string, int> m_taps;
    std::deque<std::string> m_trail;
    std::set<std::type_index> m_classes;
};

TEST_P(RandomPlay, HarmsNothingAndTheBackKeyLeadsHome) {
    ASSERT_TRUE(enterCity());
    for (int round = 0; round < rounds; ++round) {
        ASSERT_NO_FATAL_FAILURE(roam(longOuting));
        tap(UIComponent::getInstance()->m_homeBG);
        eventually([] { return !SceneTransition::isUnderWay(); });
        ASSERT_NO_FATAL_FAILURE(roam(longOuting));
        for (int count = 0; count < screensOfARound; ++count) ASSERT_NO_FATAL_FAILURE(roamFromAScreen());
    }
    EXPECT_TRUE(screens.count("WorldMapView"));
    EXPECT_GE(screens.size(), fewestScreens);
}

INSTANTIATE_TEST_SUITE_P(, RandomPlay, testing::Values(1u, 2u));
}
}
