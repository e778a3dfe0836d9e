/*
 * Builds made-up event records and registers views that show them. Small helpers make a reward, a
 * ranking or a run of days, and the `sampleEvent` functions combine these into an
 * `ActivityEventObj`. Views that read a controller rather than an argument have a function that
 * fills the controller first and creates the view afterwards. That state is shared, so it outlasts
 * the creation of the view. Start times are relative to `now()`, so a sample is equally far along
 * whenever it is opened.
 */
#include "player/samples/EventSamples.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/checksums.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/events/RepayController.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/model/quests/Reward.h"
#include "Classes/view/popup/CrossServiceActivity/CrossServiceActivityView.h"
#include "Classes/view/popup/CrossServiceActivity/CrossServiceTargetView.h"
#include "Classes/view/popup/events/EventLook.h"
#include "Classes/view/popup/events/banners/ActivityListAdView.h"
#include "Classes/view/popup/events/banners/ActivityTipView.h"
#include "Classes/view/popup/events/banners/ActivityView.h"
#include "Classes/view/popup/events/banners/ScriptEventViews.h"
#include "Classes/view/popup/events/hall/ActivityFirstOpenShowView.h"
#include "Classes/view/popup/events/hall/ActivityListView.h"
#include "Classes/view/popup/events/repay/RepayIcon.h"
#include "Classes/view/popup/events/repay/RepayView.h"
#include "Classes/view/popup/events/score/ActivityBeginView.h"
#include "Classes/view/popup/events/score/ActivityHistoryView.h"
#include "Classes/view/popup/events/score/ActivityRewardView.h"
#include "engine/device/Files.h"
#include "engine/device/Zip.h"
#include "player/samples/SampleEntry.h"
#include "player/samples/ViewPrecondition.h"

namespace game {

namespace {

Dictionary* gold(int amount) { return rowOf({{"type", int{REWARD_GOLD}}, {"value", amount}}); }

// The value of goods is a record with id and count, while `gold` puts the amount there directly.
Dictionary* item(int id, int count) { return rowOf({{"type", int{REWARD_GOODS}}, {"value", rowOf({{"itemId", id}, {"num", count}})}}); }

Array* ranking() {
    Array* places = Array::create();
    for (const char* name : {"Aldric", "Berta", "Cedric", "Dagny", "Edmund", "Freya"}) {
        // The rank is taken from the count before the row is added, so it starts at 1. The score
        // falls with it: 9000, 4500, 3000 and so on down to 1500.
        const int rank = static_cast<int>(places->count()) + 1;
        places->addObject(rowOf({{"rank", rank}, {"score", 9000 / rank}, {"name", name}, {"abbr", rank % 2 ? "OAK" : ""}}));
    }
    return places;
}

// One second is taken off the end, so that a run of one day ends just before the next one starts.
Dictionary* run(int name, int start, int days) {
    return rowOf({{"name", name},
                  {"startTime", start},
                  {"endTime", start + days * secondsPerDay - 1},
                  {"score", 1400},
                  {"rank", 12},
                  {"rankLst", ranking()},
                  {"rewardLst", sampleRankRewards(days)},
                  {"rewardRank", "1|2|3|10|20|50|100|"}});
}

// Phases follow each other at intervals of a day, so phase 2 starts one day after `start` and has
// the name 260222. The number must be 1 to 3, because it also picks the icon.
Dictionary* phase(int number, int start) {
    Dictionary* row = run(260220 + number, start + (number - 1) * secondsPerDay, 1);
    const char* const icons[] = {"huodong_icon_jianzao", "huodong_icon_troops", "huodong_icon_science"};
    fill(row, {{"scorePanel", number},
               {"actIcon", icons[number - 1]},
               {"reward", arrayOf({rowOf({{"score", 500}, {"reward", arrayOf({item(200202, 2)})}}),
                                   rowOf({{"score", 2000}, {"reward", arrayOf({item(200203, 2)})}}),
                                   rowOf({{"score", 6000}, {"reward", arrayOf({gold(200)})}})})}});
    return row;
}

void installSampleScripts() {
    const std::string version = "1.0.2";
    const Files* files = Files::shared();
    // If the archive cannot be unpacked, the stored version and the loaded scripts stay as they
    // are.
    if (!Zip::unpack(files->fullPathForFilename("downloads/lua_" + version + ".zip"), files->getWritablePath())) return;
    checksums::note(files->getWritablePath() + "lua");
    defaults()->setStringForKey("lua_client_version", version);
    // The old script state is dropped only after the new files and their version are in place.
    // Then the package is set up again for that version.
    LuaController::purgeData();
    LuaController::getInstance()->initPackageInfo(rowOf({{"luaVersion", version}}));
}
}

// Rewards fall in equal steps: with three days, rank 0 gets 50 * 3 * 7 = 1050 gold and 7 items,
// and rank 6 gets 150 gold and 1 item. Ranks count from 0 here, but from 1 in `ranking`.
Array* sampleRankRewards(int days) {
    constexpr int brackets = 7, goldOfDay = 50;
    Array* rows = Array::create();
    for (int rank = 0; rank < brackets; ++rank)
        rows->addObject(
            rowOf({{"rank", rank}, {"reward", arrayOf({gold(goldOfDay * days * (brackets - rank)), item(200203, brackets - rank)})}}));
    return rows;
}

ActivityEventObj* sampleEventOfType(int panelType) {
    const bool isSiege = panelType == ActivityEventObj::MonsterSiege, isWar = panelType == ActivityEventObj::CrossServer;
    Dictionary* row = run(isSiege ? 133003 : isWar ? 138000 : 260212, now(), 3);
    fill(row, {{"id", 57003}, {"panelType", panelType}});
    ActivityEventObj* event = ActivityEventObj::create(row);
    event->Advertise_pic = "event_banner_dark";  // A dark banner, because its text is light.
    if (isSiege || isWar) event->desc_info = texts::whatMonsterSiegeIs;
    if (isWar) event->desc = lang(texts::whatWarTicketsDo);
    return event;
}

ActivityEventObj* sampleScriptEvent() {
    Dictionary* row = run(260216, now(), 3);
    fill(row, {{"id", 57900}, {"panelType", int{ActivityEventObj::Script}}});
    ActivityEventObj* event = ActivityEventObj::create(row);
    // The check takes a finished event, so the event is created before the scripts are known to be
    // there.
    if (!LuaController::getInstance()->checkActLuaValid(event)) installSampleScripts();
    return event;
}

// With the default of -100000 the event started 100000 seconds ago. Phase 1 took 86400 of them, so
// phase 2 is now running, 13600 seconds in.
ActivityEventObj* sampleEvent(int startsIn) {
    const int start = now() + startsIn;
    Dictionary* row = run(260210, start, 3);
    Array* past = ranking();
    // The first row of a past ranking holds only its time, so the places start at index 1.
    past->insertObject(rowOf({{"time", start}}), 0);
    fill(row, {{"id", 57001},
               {"panelType", int{ActivityEventObj::Score}},
               {"rankLstData", arrayOf({past})},
               {"listAct", arrayOf({phase(1, start), phase(2, start), phase(3, start)})}});
    return ActivityEventObj::create(row);
}

namespace {
/// Precondition for pages that need an event with Lua scripts: installs sample scripts, as an update of the game would.
bool haveScripts() { return sampleScriptEvent(); }
const ViewPrecondition s_scripted[] = {{"ActivityRwdView", &haveScripts}, {"ActivityDetailView", &haveScripts}};

ActivityEventObj* warOfKingdoms() { return sampleEventOfType(ActivityEventObj::CrossServer); }

Node* banners() {
    using Event = ActivityEventObj;
    // This is a reference, so the assignment below replaces the controller's own list. It has to
    // happen before the view is created, because `create` gets no events as an argument.
    auto& events = ActivityController::getInstance()->eventList;
    events = {sampleEvent(), sampleEvent(3600)};
    for (const int type : {Event::MonsterSiege, Event::CrossServer, Event::Timeless, Event::Script})
        events.push_back(sampleEventOfType(type));
    return ActivityListAdView::create();
}

/// Shows the banners in place of the list in the hall of events, because some banners open their event only there.
void showInHall(Node* banners) {
    ActivityListView* hall = ActivityListView::create();
    hall->showInPlaceOfList(banners);
    popups()->addPopupInView(hall);
}

Node* placesOfAlliances() {
    // The view gets only the event as an argument, so the rewards have to be in the controller
    // first.
    ActivityController::getInstance()->allianceRewards = sampleRankRewards();
    return CrossServiceRankView::create(warOfKingdoms());
}

/// Starts a repay event in which the player has just reached a tier.
void startRepay() {
    constexpr int tierCount = 10;
    Array* tiers = Array::create();
    // Tiers lie 500 points apart, from 500 to 5000. The event starts with 2100 points, between
    // tier 4 at 2000 and tier 5 at 2500.
    for (int tier = 1; tier <= tierCount; ++tier) {
        Array* rewards = arrayOf({gold(50 * tier), rowOf({{"type", int{REWARD_WOOD}}, {"value", 5000 * tier}})});
        // Tier 1 has one kind of goods and tier 10 has six. The remainder keeps the ids within
        // 200201 to 200205, so the sixth repeats the first.
        for (int i = 0; i < tier / 2 + 1; ++i)
            rewards->addObject(rowOf({{"type", int{REWARD_GOODS}}, {"value", rowOf({{"id", 200201 + i % 5}, {"num", tier}})}}));
        tiers->addObject(rowOf({{"point", 500 * tier}, {"reward", rewards}}));
    }
    RepayController* repay = RepayController::getInstance();
    // Times are in milliseconds here. `1000LL` makes the product 64 bits wide, because the present
    // time in milliseconds does not fit into 32 bits.
    repay->initRepayInfo(rowOf({{"startTime", (now() - secondsPerDay) * 1000LL},
                                {"endTime", (now() + secondsPerDay / 2) * 1000LL},
                                {"payPoint", 2100},
                                {"payRewards", tiers}}));
    repay->addPoint(3200);
}

Node* targets() {
    ActivityController::getInstance()->allianceRewards = sampleRankRewards();
    return CrossServiceTargetView::create();
}

constexpr bool dialog = true;
// The 93784 seconds of the first entry are 1 day, 2 hours, 3 minutes and 4 seconds, so each part
// of a countdown has a different number.
const SampleEntry s_entries[] = {
    {"ActivityFirstOpenShowView", [] { return ActivityFirstOpenShowView::create(sampleEvent(93784)); }, dialog},
    {"ActivityView", [] { return ActivityView::create(sampleEvent()); }},
    {"ActivityTipView", [] { return ActivityTipView::create(sampleEvent(3600)); }, dialog},
    {"ActivityListAdView", &banners, false, &showInHall},
    {"ActivityRwdView", [] { return ActivityRwdView::create(sampleScriptEvent()); }, dialog},
    {"ActivityDetailView", [] { return ActivityDetailView::create(sampleScriptEvent()); }, dialog},
    {"ActivityBeginView", [] { return ActivityBeginView::create(sampleEvent()); }},
    {"ActivityHistoryView", [] { return ActivityHistoryView::create(ActivityHistoryView::AsKnown, sampleEvent()); }, dialog},
    {"ActivityRewardView", [] { return ActivityRewardView::create(sampleRankRewards(), ActivityRewardView::OfEvent, usualRewardRanks); },
     dialog},
    {"CrossServiceActivityView", [] { return CrossServiceActivityView::create(warOfKingdoms()); }, dialog},
    {"CrossServiceRankView", &placesOfAlliances, dialog},
    {"CrossServiceTargetView", &targets},
};
// Both repay entries call `startRepay` at each opening, so neither needs the other to have run
// before.
const ViewEntry<RepayView> s_repay("RepayView", [] {
    startRepay();
    return RepayView::create();
});
const ViewEntry<RepayIcon> s_repayIcon("RepayIcon", [] {
    startRepay();
    return RepayIcon::create();
});
}
}
