#include "tests/support/ScreenTrial.h"

#include <sstream>

#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "engine/base/classOf.h"
#include "player/samples/ViewPrecondition.h"

using namespace game;

namespace {
constexpr float longFrame = 0.1f;
/// At most this many buttons are tapped, and this many lists dragged, on each screen. Further rows of a list only repeat the same buttons.
constexpr std::size_t mostButtons = 20, mostLists = 3;
/// How often a screen is opened to find objects that it leaves behind. The animated city makes object counts rise and fall, but not rise
/// this many times in a row.
constexpr int growthRounds = 8;
constexpr float tapColumns[] = {70, 235, 405, 570}, tapRows[] = {140, 280, 420, 560, 700};

using Counts = std::map<std::string, int>;

Counts countLiving() {
    Counts counts;
    std::istringstream lines(living::report());
    int count;
    for (std::string name; lines >> count && std::getline(lines >> std::ws, name);) counts[name] = count;
    return counts;
}

void walk(Node* node, const std::function<void(Node*)>& visit) {
    if (!node) return;
    visit(node);
    for (Node* child : node->getChildren()) walk(child, visit);
}

template <class T>
std::vector<Ref<T>> shown(Node* view) {
    std::vector<Ref<T>> found;
    walk(view, [&](Node* node) {
        if (auto* each = dynamic_cast<T*>(node); each && each->isShown()) found.push_back(each);
    });
    return found;
}

/// Whether the text contains an unfilled placeholder, or a text id that begins with "client.".
bool isRaw(const std::string& text) {
    for (const char* mark : {"{0}", "{1}", "{2}", "{3}", "client."})
        if (text.find(mark) != std::string::npos) return true;
    return false;
}

/// Compares the title with the preferred size, because the button's content size grows with its title.
bool isTitleTooWide(const Button& button) {
    const auto* title = dynamic_cast<const TextNode*>(button.getTitleLabel());
    const float width = button.getPreferredSize().width;
    return title && width > 0 && title->getTextSize().width > width;
}

Node* topPopup() { return PopupViewController::getInstance()->getCurrentPopupView(); }
}

ScreenTrial::ScreenTrial() {
    log::setListener([this](log::Level level, const std::string& line) {
        if (level == log::Level::Error || line.rfind("missing ", 0) == 0) note(line);
    });
}

ScreenTrial::~ScreenTrial() { log::setListener(nullptr); }

std::string ScreenTrial::faultsOfStart() {
    if (!enterCity()) note("the city does not open");
    settle();
    live(3);
    inspect();
    return takeFaults();
}

std::string ScreenTrial::faultsOf(const ViewTable::Entry& entry) {
    m_entry = &entry;
    if (!reachScene()) return "its scene does not open\n" + takeFaults();
    // Discard errors that were logged on the way to the scene: they are not this screen's faults.
    if (!entry.isScene) takeFaults();
    if (!open()) return "it does not open\n" + takeFaults();
    if (entry.isOne && !entry.isOne(m_view)) note("it is not of its entry's class");
    live(2);
    inspect();
    close();
    if (!entry.isScene) lookForGrowth();

    tapButtons();
    dragLists();
    tapAllOver();
    close();
    lookForSurvivors();
    return takeFaults();
}

void ScreenTrial::note(const std::string& fault) {
    std::lock_guard lock(m_faultsMutex);
    m_faults.insert(fault);
}

std::string ScreenTrial::takeFaults() {
    std::lock_guard lock(m_faultsMutex);
    std::string lines;
    for (const std::string& fault : std::exchange(m_faults, {})) lines += fault + "\n";
    return lines;
}

void ScreenTrial::live(float seconds) { frames(static_cast<int>(std::lround(seconds / longFrame)), longFrame); }

// Opening and closing

bool ScreenTrial::reachScene() {
    // Log in again if a button of the previous screen has ended the game or logged out.
    if (Director::getInstance()->isEnded() || !GlobalData::shared()->isInitFinish) {
        if (!enterCity()) return false;
        settle();
        PopupViewController::getInstance()->removeAllPopupView();
    }
    return eventually([this] { return ViewTable::goToScene(m_entry->sceneId) && ViewPrecondition::reach(m_entry->name); });
}

Node* ScreenTrial::open() {
    if (m_view && m_view->isRunning() && topPopup() == m_topPopup) return m_view;
    close();
    if (!reachScene()) return nullptr;
    m_view = ViewTable::open(m_entry->name);
    m_topPopup = topPopup();
    const Ref<Node> held = m_view.get();
    if (!held) return nullptr;
    settle();
    live(0.5f);
    inspect();
    // Keep the view until the end of the frame, in case it has already closed itself.
    held->retain();
    held->autorelease();
    return held;
}

void ScreenTrial::close() {
    if (Director::getInstance()->isEnded()) return;
    PopupViewController::getInstance()->removeAllPopupView();
    if (m_view && !m_entry->isScene) m_view->removeFromParent();
    m_view = nullptr;
    live(0.4f);
}

void ScreenTrial::inspect() {
    const auto read = [this](Node* node) {
        const auto* label = dynamic_cast<TextNode*>(node);
        if (label && node->isShown() && isRaw(label->getString()))
            note("a place holder or a text's name is left in: " + label->getString());
        const auto* button = dynamic_cast<Button*>(node);
        if (button && button->isShown() && isTitleTooWide(*button)) note("a title is wider than its button: " + button->getCurrentTitle());
    };
    walk(m_view, [&](Node* node) {
        read(node);
        m_nodes[node] = node;
    });
    for (int level = m_entry ? 1 : 0; Node* node = SceneController::getInstance()->getNodeByLevel(level); ++level) walk(node, read);
}

// Objects that are not released

/// Opens and closes the screen repeatedly, and notes each class of which more objects remain every time. The first opening, which fills the
/// caches, does not count.
void ScreenTrial::lookForGrowth() {
    Counts growing = countLiving();
    for (int round = 0; round < growthRounds && !growing.empty(); ++round) {
        if (!open()) return note("it does not open again");
        close();
        Counts now = countLiving();
        for (auto each = growing.begin(); each != growing.end();) {
            const bool hasGrown = std::exchange(each->second, now[each->first]) < now[each->first];
            each = hasGrown ? std::next(each) : growing.erase(each);
        }
    }
    for (const auto& [name, count] : growing) note("each opening leaves behind: " + name);
}

void ScreenTrial::lookForSurvivors() {
    if (m_entry->isScene && m_entry->sceneId == SCENE_ID_CITY) return;
    if (Director::getInstance()->isEnded() || !GlobalData::shared()->isInitFinish) return;
    if (m_entry->isScene && !eventually([] { return ViewTable::goToScene(SCENE_ID_CITY); })) note("it does not lead back to the city");
    // Wait for pending replies: they keep the screen that asked for them alive, and may open another dialog.
    settle();
    close();
    const auto isAlive = [](const auto& each) { return each.second.get() != nullptr; };
    if (std::any_of(m_nodes.begin(), m_nodes.end(), isAlive)) live(5);
    for (const auto& [address, node] : m_nodes)
        if (node && !node->getParent()) note("it stays after closing: " + classOf(*node));
}

// Touches

bool ScreenTrial::touch(const std::string& name, const std::function<void(Node*)>& gesture) {
    const Ref<Node> view = open();
    if (!view) {
        note("it does not open again after " + m_lastTouch);
        return false;
    }
    m_lastTouch = name;
    gesture(view);
    live(0.3f);
    if (Director::getInstance()->isEnded() || !GlobalData::shared()->isInitFinish)
        m_view = nullptr;
    else
        inspect();
    return true;
}

void ScreenTrial::tapButtons() {
    bool isDone = false;
    for (std::size_t i = 0; i < mostButtons && !isDone; ++i) {
        const bool opens = touch("button " + std::to_string(i), [&](Node* view) {
            const auto buttons = shown<Button>(view);
            isDone = i + 1 >= buttons.size();
            if (i < buttons.size()) tap(buttons[i].get());
        });
        if (!opens) return;
    }
}

void ScreenTrial::dragLists() {
    bool isDone = false;
    for (std::size_t i = 0; i < mostLists && !isDone; ++i) {
        const bool opens = touch("list " + std::to_string(i), [&](Node* view) {
            const auto lists = shown<ScrollView>(view);
            isDone = i + 1 >= lists.size();
            const Size size = i < lists.size() ? lists[i]->getViewSize() : Size();
            // Without a list, drag across the middle of the screen.
            const Point middle = i < lists.size() ? lists[i]->convertToWorldSpace({size.width / 2, size.height / 2}) : Point(320, 426);
            for (const Point way : {Point(0, 400), Point(0, 400), Point(0, -900), Point(-300, 0), Point(300, 0)}) {
                drag(middle, middle + way, 3);
                live(0.2f);
            }
        });
        if (!opens) return;
    }
}

void ScreenTrial::tapAllOver() {
    for (const float y : tapRows)
        for (const float x : tapColumns)
            if (!touch(text::format("a tap at %g, %g", x, y), [&](Node*) { tap(Point(x, y)); })) return;
}
