#include "tests/support/WatchingStage.h"

#include <optional>
#include <regex>

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/operations.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/account/start/OpeningView.h"
#include "Classes/view/popup/alliance/AllianceInfoPopupView.h"
#include "Classes/view/popup/alliance/settings/AllianceChangeFunCell.h"
#include "Classes/view/popup/alliance/war/WarDetailPage.h"
#include "Classes/view/popup/alliance/war/warScreens.h"
#include "Classes/view/popup/mail/MailPopUpView.h"
#include "Classes/view/popup/quests/AchievementNewPopUpView.h"
#include "Classes/view/popup/troops/CountChooser.h"
#include "Classes/view/popup/troops/ProductTrapView.h"
#include "Classes/view/popup/troops/ProductionSoldiersSelectList.h"
#include "Classes/view/popup/world/march/BattleView.h"
#include "Classes/view/popup/world/tiles/BaseTileInfo.h"
#include "Classes/view/popup/world/tiles/ScoutInfo.h"
#include "engine/base/classOf.h"

namespace game {

namespace {
constexpr float longFrame = 0.1f;

/// Returns the outermost popup around the node, which is the one that the popup stack manages.
const PopupBaseView* popupAround(const Node* node) {
    const PopupBaseView* found = nullptr;
    for (; node; node = node->getParent())
        if (const auto* popup = dynamic_cast<const PopupBaseView*>(node)) found = popup;
    return found;
}

/// Whether the popup is only the empty frame in which `ViewTable` shows a single list row. The frame may cover pages that the row opens, so
/// checks ignore the frame.
bool isFrame(const PopupBaseView* popup) { return typeid(*popup) == typeid(PopupBaseView); }

/// Whether the popup is a dialog of the world map, such as the one that renames a favourite. These dialogs are drawn above all pages, so
/// they may receive touches while a page is the top popup.
bool isMapDialog(const PopupBaseView* popup) { return dynamic_cast<const BaseTileInfo*>(popup); }

std::vector<int> chosenCounts(Node* page) {
    std::vector<int> counts;
    for (const CountChooser* chooser : allShown<CountChooser>(page)) counts.push_back(chooser->getCount());
    return counts;
}

void chooseCounts(Node* page, const std::vector<int>& counts) {
    const std::vector<CountChooser*> choosers = allShown<CountChooser>(page);
    for (std::size_t i = 0; i < std::min(choosers.size(), counts.size()); ++i) choosers[i]->choose(counts[i]);
}

/// Returns the number of soldiers of each kind that are chosen for a march.
std::map<std::string, int> marchersOn(Node* page) {
    return dynamic_cast<BattleView*>(page) ? troops()->battleSoldiers : std::map<std::string, int>();
}

void chooseMarchers(Node* page, std::map<std::string, int> chosen) {
    for (const auto& [id, count] : marchersOn(page)) troops()->updateTmpBattleData(id, chosen[id], id);
    if (!chosen.empty()) post("armyNumChange");
}

/// Returns the list in which arrows select a kind of soldier or trap; null if the page has none.
ProductionSoldiersSelectList* pagerIn(Node* page) {
    const std::vector<ProductionSoldiersSelectList*> pagers = allShown<ProductionSoldiersSelectList>(page);
    return pagers.empty() ? nullptr : pagers.front();
}

std::vector<std::string> wordsIn(Node* page) {
    std::vector<std::string> words;
    for (const EditBox* field : allShown<EditBox>(page)) words.push_back(field->getText());
    for (const InputFieldMultiLine* field : allShown<InputFieldMultiLine>(page)) words.push_back(field->getText());
    return words;
}

void writeAgain(Node* page, const std::vector<std::string>& words) {
    auto next = words.begin();
    const auto fill = [&](const auto& fields) {
        for (auto* field : fields)
            if (next != words.end()) field->setText(*next++);
    };
    fill(allShown<EditBox>(page));
    fill(allShown<InputFieldMultiLine>(page));
}

/// Returns the scroll offset of each list, measured from its top.
std::vector<Point> scrolledIn(Node* page) {
    std::vector<Point> ways;
    for (const ScrollView* each : allShown<ScrollView>(page)) ways.push_back(each->getContentOffset() - each->minContainerOffset());
    return ways;
}

void scrollAgain(Node* page, const std::vector<Point>& ways) {
    const std::vector<ScrollView*> lists = allShown<ScrollView>(page);
    for (std::size_t i = 0; i < std::min(lists.size(), ways.size()); ++i)
        lists[i]->setContentOffset(lists[i]->minContainerOffset() + ways[i]);
}

/// Returns the sections of the alliance settings that are unfolded.
std::set<int> unfoldedIn(Node* page) {
    std::set<int> sections;
    for (const AllianceChangeFunCell* row : allShown<AllianceChangeFunCell>(page))
        if (row->getHeight() > row->getHeaderHeight()) sections.insert(row->getSection());
    return sections;
}

void unfold(Node* page, const std::set<int>& sections) {
    for (AllianceChangeFunCell* row : allShown<AllianceChangeFunCell>(page)) {
        if (!sections.count(row->getSection()) || row->getHeight() > row->getHeaderHeight()) continue;
        row->open();
        post("msg_alliance_fun_position", Integer::create(row->getSection()));
    }
}

/// Returns the kind of trap whose order form is unfolded.
std::string trapIn(Node* page) {
    const auto* traps = dynamic_cast<ProductTrapView*>(page);
    return traps ? traps->getKind() : "";
}

/// Returns the ids of the marches whose soldiers are listed, if the page shows a war.
std::set<std::string> marchesIn(Node* page) {
    const auto* war = dynamic_cast<WarDetailPage*>(page);
    return war ? war->getUnfolded() : std::set<std::string>();
}

struct Tab {
    Point place;
    /// Whether the button is disabled, as that of the selected tab is.
    bool isOn;
    /// The number on the tab's badge; empty without a badge.
    std::string news;
};

std::string badgeOn(const Button* button, Node* page) {
    const Rect box{{}, button->getContentSize()};
    for (const TextNode* label : allShown<TextNode>(page)) {
        const std::string text = label->getString();
        const auto* node = dynamic_cast<const Node*>(label);
        if (std::to_string(text::toInt(text)) == text && box.containsPoint(button->convertToNodeSpace(middleOf(node)))) return text;
    }
    return "";
}

std::vector<Tab> tabsOf(Node* page) {
    std::vector<Tab> tabs;
    for (const Button* each : allShown<Button>(page)) tabs.push_back({middleOf(each), !each->isEnabled(), badgeOn(each, page)});
    return tabs;
}

/// A tab may be drawn some points away from its place while it is selected. Buttons closer than this count as the same tab.
constexpr float nearby = 10;
bool isSamePlace(const Tab& one, const Tab& other) { return one.place.distance(other.place) < nearby; }

/// Returns the place of the tab that was selected on the `open` page, if another tab is selected on the `fresh` one.
std::optional<Point> tabToChoose(const std::vector<Tab>& open, const std::vector<Tab>& fresh) {
    const auto hasSwitched = [&](const Tab& tab) {
        return std::any_of(open.begin(), open.end(), [&](const Tab& each) { return isSamePlace(each, tab) && each.isOn != tab.isOn; });
    };
    for (const Tab& wanted : fresh) {
        const auto isChosenInstead = [&](const Tab& each) {
            return each.isOn && std::abs(each.place.y - wanted.place.y) < nearby && hasSwitched(each);
        };
        if (!wanted.isOn && hasSwitched(wanted) && std::any_of(fresh.begin(), fresh.end(), isChosenInstead)) return wanted.place;
    }
    return std::nullopt;
}

/// Removes the badge of the first tab from `look`. The badge may have counted new entries while another tab was open, but opening the page
/// again marks these entries as read.
void strikeNewsOfFirstTab(Look& look, const std::vector<Tab>& open, const std::vector<Tab>& fresh) {
    const auto isFirst = [&](const Tab& tab) {
        return !tab.isOn && std::any_of(fresh.begin(), fresh.end(), [&](const Tab& each) { return each.isOn && isSamePlace(each, tab); });
    };
    const auto first = std::find_if(open.begin(), open.end(), isFirst);
    if (first == open.end()) return;
    const auto badge = std::find(look.begin(), look.end(), first->news);
    if (badge != look.end()) look.erase(badge);
}

/// Counts the rewards to collect, including those in rows outside the visible part of the list.
int rewardsOn(AchievementNewPopUpView& page) {
    const auto countIn = [](Node* node) {
        const std::vector<Button*> buttons = allShown<Button>(node);
        return std::count_if(buttons.begin(), buttons.end(), [](Button* each) {
            return each->getCurrentTitle() == lang(texts::claimQuestReward) || each->getCurrentTitle() == lang(texts::sayThanks);
        });
    };
    TableView* list = findShown<TableView>(&page);
    auto count = countIn(&page) - countIn(list);
    for (long row = 0; row < page.numberOfCellsInTableView(list); ++row) count += countIn(page.tableCellAtIndex(list, row));
    return static_cast<int>(count);
}

std::string nameOf(const Node* node) { return node ? classOf(*node) : "the ground"; }

/// Whether the page may rightly look different after it is opened again.
bool opensOtherwise(Node* page) {
    // The view table can open a single list row in an empty popup. Such a row is not updated, because the list that would do it is
    // missing.
    if (typeid(*page) == typeid(PopupBaseView)) return true;
    // The opening story shows another text at each moment.
    if (dynamic_cast<OpeningView*>(page)) return true;
    // The inbox puts unread mails first, but only among the mails loaded so far. So their order depends on how many are loaded.
    if (ViewTable::isA(page, "MailPopUpView") && mailbox()->getPages().hasMore()) return true;
    // The list of alliances may be filtered by a search. A newly opened page shows all of them.
    const EditBox* words = ViewTable::isA(page, "JoinAllianceView") ? findShown<EditBox>(page) : nullptr;
    if (words && !words->getText().empty()) return true;
    constexpr const char* names[] = {
        "AllianceInviteView",         // no push reports which players have joined an alliance
        "AllianceWarResultView",      // no push reports the fights of an alliance
        "RoleKingdomInfoView",        // no push reports changes of other players
        "AllianceWarView",            // an old page that the player cannot open
        "BuildingHospitalPopUpView",  // the page selects all wounded when it opens
        "ConfirmDialogView",          // the dialog lists the resources that were missing when it opened
        "ChatView",                   // the chat opens the channel with the latest message
        "MODManagerPopUpView",        // the page opens at the first kingdom
        "MoveToView",                 // the dialog shows the map's position at the moment when it opens
        "NewEnemyInfoMoreView",       // the page estimates the attackers' numbers anew when it opens
        "QuestionReview",             // no push reports a reply from the support
        "ShieldUnlockPopUpView",      // the page's sample data always contains a blocked player
        "TroopTotalTmpInfoCell",      // no screen of the game contains this list row
        "YesNoDialog",                // the dialog may show the result of a tap that cannot be repeated
    };
    return std::any_of(std::begin(names), std::end(names),
                       [page](const char* name) { return ViewTable::isA(page, name) || classOf(*page) == std::string("game::") + name; });
}
}

std::string WatchingStage::staleLinesOf(Node* page, const Look& atFirst, const std::function<Node*()>& reopen) {
    constexpr int longestPause = 6;
    if (opensOtherwise(page)) return "";
    settle();
    haltClock(true);
    // Pages update the food supply only once a minute. This notification makes them do so now.
    post("city_resources_update");
    // Give the page time to send the requests that it has postponed.
    frames(longestPause, 1);
    settle();
    Look open = lookOf(page);
    const std::vector<int> chosen = chosenCounts(page);
    const std::map<std::string, int> marchers = marchersOn(page);
    const std::vector<std::string> words = wordsIn(page);
    const std::vector<Tab> tabs = tabsOf(page);
    const std::set<int> unfolded = unfoldedIn(page);
    const std::string trap = trapIn(page);
    const std::set<std::string> marches = marchesIn(page);
    const std::vector<Point> scrolled = scrolledIn(page);
    const int kind = pagerIn(page) ? pagerIn(page)->getCurrentPage() : 0;
    const auto lookAnew = [&] {
        const Ref<Node> fresh = reopen();
        if (fresh) rest();
        // Return an empty look if the page cannot be opened any more, or has closed itself.
        if (!fresh || !fresh->isRunning()) return Look();
        const std::vector<Tab> freshTabs = tabsOf(fresh);
        if (const auto tab = tabToChoose(tabs, freshTabs)) {
            strikeNewsOfFirstTab(open, tabs, freshTabs);
            tap(*tab);
            rest();
        }
        unfold(fresh, unfolded);
        if (trapIn(fresh) != trap) post("showTrapBuildFun", String::create(trap));
        for (const std::string& march : marches)
            if (!marchesIn(fresh).count(march)) post(warScreens::rowTapped, String::create(march));
        if (auto* pager = pagerIn(fresh); pager && pager->getCurrentPage() != kind) {
            pager->gotoPage(kind);
            rest();
        }
        // The suggested amounts depend on the player's resources, so choose those of the open page again.
        chooseCounts(fresh, chosen);
        chooseMarchers(fresh, marchers);
        writeAgain(fresh, words);
        const Look top = lookOf(fresh);
        if (differences(open, top).empty()) return top;
        scrollAgain(fresh, scrolled);
        const Look same = lookOf(fresh);
        const auto endsInMore = [](const Look& look) { return std::count(look.begin(), look.end(), lang(texts::pullUpForMore)) > 0; };
        // The open page has loaded more rows of its list than the new one, so they cannot be compared.
        if (endsInMore(same) && !endsInMore(open)) return open;
        return differences(open, same).empty() ? same : top;
    };
    const Look fresh = lookAnew();
    std::string lines = fresh.empty() ? "" : differences(open, fresh);
    // Some pages show additional texts only when they open, and some show a random text each time. Ignore such differences.
    if (!lines.empty() && (differences(atFirst, fresh).empty() || lookAnew() != fresh)) lines = "";
    haltClock(false);
    return lines;
}

std::string WatchingStage::staleHud() {
    UIComponent* hud = UIComponent::getInstance();
    haltClock(true);
    // Wait for pending replies, and for numbers that count up to their new value.
    constexpr int countingFrames = 30;
    settle();
    frames(countingFrames, longFrame);
    const auto timesAsked = [this] { return servers.game().requestCount("DceAllianceOpt", op::alliance::State); };
    const int asked = timesAsked();
    const Look open = lookOf(hud);
    hud->refreshInit();
    frames(countingFrames, longFrame);
    const std::string lines = differences(open, lookOf(hud));
    haltClock(false);
    // The main HUD requests the alliance's state only now and then. If it did so between the two looks, they cannot be compared.
    return lines.empty() || timesAsked() > asked ? "" : "the main HUD differs\n" + lines;
}

std::string WatchingStage::playedUid() const {
    const std::string& uid = data()->playerInfo.uid;
    return uid.empty() ? server::LocalServers::uid : uid;
}

std::string WatchingStage::disagreement() {
    constexpr int longGame = 200;
    const auto compare = [this] {
        settle();
        return differences(factsInGame(), factsOnServer(servers.game().player(playedUid())), longGame);
    };
    if (compare().empty()) return "";
    // A push may still have been on its way: compare once more.
    frames(2, 1);
    return compare();
}

std::string WatchingStage::buriedPopup() const {
    const PopupBaseView *latest = top(), *highest = nullptr;
    if (!latest || isFrame(latest) || popups()->isSliding()) return "";
    for (const PopupBaseView* each : allShown<PopupBaseView>(Director::getInstance()->getRunningScene()))
        if (!isFrame(each) && (popups()->getPopupView(each->getViewID()) == each || popups()->getKeptOnTop() == each)) highest = each;
    return highest == latest ? "" : nameOf(latest) + " was opened last, but lies below " + nameOf(highest) + "\n";
}

std::string WatchingStage::miscounts() {
    const auto countOf = [](const Node* badge, const CCLabelZD* label) { return badge->isShown() ? text::toInt(label->getString()) : 0; };
    const UIComponent* hud = UIComponent::getInstance();
    // Halt the clock, so that nothing changes between the counts.
    haltClock(true);
    settle();
    std::string lines;
    const int unread = countOf(hud->m_mailBGFlag2, hud->m_mailBtnTimes);
    press(hud->m_mailBG);
    if (const auto* inbox = top<MailPopUpView>()) {
        int sum = 0;
        for (const auto& badge : inbox->m_badges) sum += countOf(badge.node, badge.count);
        if (sum != unread) lines += text::format("%d mails on the main screen, %d in the inbox\n", unread, sum);
    }
    goHome();
    const int rewards = text::toInt(hud->m_questTipNum->getString());
    press(hud->m_questBG2);
    if (auto* page = top<AchievementNewPopUpView>(); page && rewardsOn(*page) != rewards)
        lines += text::format("%d rewards on the main screen, %d among the quests\n", rewards, rewardsOn(*page));
    goHome();
    press(hud->m_alliance);
    int news = 0;
    const bool isMember = top<AllianceInfoPopupView>();
    if (isMember) {
        // Labels that consist of a number alone are badges.
        for (const std::string& line : lookOf(top()))
            if (std::to_string(text::toInt(line)) == line) news += text::toInt(line);
    }
    goHome();
    haltClock(false);
    // Read the main HUD's badge last: it is updated with the state that the alliance page requested.
    const int shown = countOf(hud->m_helpNumNode, hud->m_helpNum);
    if (isMember && shown != news) lines += text::format("%d news of the alliance on the main screen, %d on its page\n", shown, news);
    return lines;
}

std::string WatchingStage::noiseDuring(float seconds, float frame) {
    constexpr int mostAtOnce = 3;
    constexpr float secondsBetween = 4;
    const auto before = servers.game().requestCounts();
    for (float time = 0; time < seconds; time += frame) frames(1, frame);
    std::string lines;
    const Counts asked = requestsSince(before);
    for (auto [request, count] : asked) {
        // The count without an operation code includes all operations, which are checked separately: subtract them.
        for (const auto& [other, part] : asked)
            if (!request.second && other.second && other.first == request.first) count -= part;
        if (count > mostAtOnce + seconds / secondsBetween)
            lines += text::format("asks %s %d %d times in %g s\n", request.first.c_str(), request.second, count, seconds);
    }
    return lines;
}

WatchingStage::Counts WatchingStage::requestsSince(const Counts& before) const {
    Counts counts = servers.game().requestCounts();
    for (const auto& [request, count] : before) counts[request] -= count;
    return counts;
}

std::string WatchingStage::touchWatched(Point place) {
    const auto litButtons = [] {
        std::set<const Button*> lit;
        for (const Button* each : allShown<Button>(Director::getInstance()->getRunningScene()))
            if (each->isHighlighted()) lit.insert(each);
        return lit;
    };
    const PopupBaseView* front = top();
    const std::set<const Button*> before = litButtons();
    touchDown(place);
    for (const Button* button : litButtons()) {
        const PopupBaseView* owner = popupAround(button);
        if (front && !before.count(button) && owner && owner != front && !isFrame(owner) && !isMapDialog(owner))
            return nameOf(owner) + " receives a touch that belongs to " + nameOf(front) + "\n";
    }
    return "";
}

std::string WatchingStage::tapWatched(Point place, int times) {
    // Halt the clock, so that resources change only by the tap.
    haltClock(true);
    const std::set<std::string> written = writtenAmounts();
    const std::string uid = playedUid();
    const Facts owned = factsOnServer(servers.game().player(uid));
    const Counts heard = servers.game().requestCounts();
    std::string lines;
    const Look before = lookOf(front());
    // The player may send scouts before the page has received their price, so that price may be missing on the screen.
    ScoutInfo* scouting = findShown<ScoutInfo>(scene());
    const bool isPriceUnknown = scouting && !findText(scouting, lang(texts::scoutingTime) + ":");
    holdWire(2 * times + 1);
    const double guard = std::exchange(DoubleTapGuard::seconds, DoubleTapGuard::usualSeconds);
    for (int count = 0; count < times; ++count) {
        lines += touchWatched(place);
        frames();
        touchUp(place);
        frames();
    }
    DoubleTapGuard::seconds = guard;
    hasTapShown = lookOf(front()) != before;
    frames(2);
    haltClock(false);
    Facts paid = paidBetween(owned, factsOnServer(servers.game().player(uid)));
    Counts asked = requestsSince(heard);
    // Each operation of a wire request has its own count, and a count without an operation code is their sum: skip the sums. Named commands
    // have only one count.
    const auto isOne = [](const auto& request) {
        return request.second || (request.first.rfind("Dce", 0) && request.first.rfind("stat.", 0));
    };
    for (const auto& [request, count] : asked)
        if (!paid.empty() && isOne(request) && count > 1)
            lines += text::format("pays with %s %d, which is sent %d times\n", request.first.c_str(), request.second, count);
    if (isPriceUnknown && asked[{"DceWorldOpt", op::world::StartMarch}]) paid.erase("resource 3");
    // If a resource does not suffice, the server takes all of it, and gold for the rest. The screen need not show that amount: skip it.
    bool isShort = false;
    for (const auto& [name, amount] : owned)
        if (const auto spent = paid.find(name); name.rfind("resource", 0) == 0 && spent != paid.end() && spent->second == amount) {
            paid.erase(spent);
            isShort = true;
        }
    // The price of finishing a job, or of missing resources, falls with the time: accept up to 5 % more gold on the screen than was paid.
    const bool hasFallen = isShort || asked[{"DceBaseModify", op::city::SpeedUpWithGold}] || asked[{"al.science.donate.cd", 0}];
    if (hasFallen && paid.count("gold"))
        for (std::int64_t price = paid["gold"] + 1, highest = price + price / 20; price <= highest; ++price)
            if (unaskedAmong({{"gold", price}}, written).empty()) paid.erase("gold");
    return lines + unaskedAmong(paid, written);
}

std::set<std::string> WatchingStage::writtenAmounts() const {
    static const std::regex amount(R"(\d([\d,.]*\d)?[KMG]?)");
    std::set<std::string> amounts;
    for (const TextNode* label : allShown<TextNode>(scene())) {
        const std::string text = label->getString();
        for (std::sregex_iterator each(text.begin(), text.end(), amount), end; each != end; ++each) amounts.insert(each->str());
    }
    return amounts;
}

std::string WatchingStage::unaskedAmong(const Facts& paid, const std::set<std::string>& written) {
    std::string lines;
    for (const auto& [name, amount] : paid) {
        const bool isOneItem = amount == 1 && name.rfind("item", 0) == 0;
        if (!isOneItem && !written.count(CC_ITOA(amount)) && !written.count(CC_CMDITOA(amount)) && !written.count(CC_ITOA_K(amount)))
            lines += text::format("%lld of %s are paid, but the screen did not show this amount\n", static_cast<long long>(amount),
                                  name.c_str());
    }
    return lines;
}

}
