#include "Classes/Ext/Shorthand.h"
#include "Classes/command/alliance/MembershipCommands.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/chat/ChatInfo.h"
#include "Classes/net/Outcome.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/popup/alliance/AllianceCommentView.h"
#include "Classes/view/popup/alliance/AllianceFunView.h"
#include "Classes/view/popup/alliance/AllianceUnlockView.h"
#include "Classes/view/popup/alliance/cooperation/AllianceHelpView.h"
#include "Classes/view/popup/alliance/cooperation/AllianceShopView.h"
#include "Classes/view/popup/alliance/cooperation/YuanJunDetailView.h"
#include "Classes/view/popup/alliance/cooperation/YuanJunTipView.h"
#include "Classes/view/popup/alliance/cooperation/YuanJunView.h"
#include "Classes/view/popup/alliance/members/AllianceApplyView.h"
#include "Classes/view/popup/alliance/members/AllianceMarketView.h"
#include "Classes/view/popup/alliance/research/AllianceDonateRankView.h"
#include "Classes/view/popup/alliance/research/AllianceScienceDonateView.h"
#include "Classes/view/popup/alliance/research/AllianceScienceView.h"
#include "Classes/view/popup/alliance/war/AllianceWarPopupView.h"
#include "Classes/view/popup/alliance/war/AllianceWarResultView.h"
#include "Classes/view/popup/alliance/war/AllianceWarView.h"
#include "Classes/view/popup/chat/ChatView.h"
#include "Classes/view/popup/events/siege/AllianceActivityView.h"
#include "player/samples/sampleMembership.h"

namespace game {

using namespace sampleMembership;

namespace {
/// Creates the page of reinforcements. The page does not request the alliance's members itself, so the function does.
Node* reinforcements() {
    YuanJunView* view = YuanJunView::create();
    if (!view) return nullptr;
    (new GetAllianceRankCommand(data()->playerInfo.getAllianceId()))->sendAndRelease(Outcome(view).granted(&YuanJunView::updateInfo));
    return view;
}

Node* wars() {
    // Make the page load the wars: a new member has not received the notification about them yet.
    world()->allianceWarDirty = true;
    return AllianceWarPopupView::create();
}

/// Shows made-up results of wars, because a new member has none.
Node* warResults() {
    const auto fight = [](bool isOwnAttack, const char* foe, bool isWon, int secondsAgo) {
        return rowOf({{isOwnAttack ? "attackAlliance" : "defenceAlliance", ownAlliance().abbr},
                      {isOwnAttack ? "attackUserName" : "defenceUserName", data()->playerInfo.name},
                      {isOwnAttack ? "defenceAlliance" : "attackAlliance", "GRY"},
                      {isOwnAttack ? "defenceUserName" : "attackUserName", foe},
                      {"result", isWon ? 1 : 0},
                      {"time", now() - secondsAgo}});
    };
    Array* fights = Array::create();
    fights->addObject(fight(true, "Morwen", true, 300));
    fights->addObject(fight(false, "Harold the Loud", false, 7200));
    fights->addObject(fight(false, "Edda", true, 200000));
    AllianceWarResultView* view = AllianceWarResultView::create();
    // The view has already sent a request, and its answer clears the list. To add the made-up results after that, wait for the answer to a
    // second request.
    if (view)
        request::warResults(ownAlliance().uid, Outcome(view).granted([view, fights = Ref<Array>(fights)] { view->getServerData(fights); }));
    return view;
}

Node* donation() {
    const auto& sciences = research()->allianceSciences;
    const int id = sciences.empty() ? 0 : sciences.begin()->first;
    research()->startDonateRefresh(id);
    return AllianceScienceDonateView::create(id);
}

const MemberSampleEntry s_entries[] = {
    {"YuanJunView", &reinforcements},
    {"YuanJunDetailView", [] { return YuanJunDetailView::create(); }},
    {"AllianceHelpView", [] { return AllianceHelpView::create(true); }},
    {"AllianceShopView", [] { return AllianceShopView::create(0, 1); }},
    {"AllianceWarPopupView", &wars},
    {"AllianceWarView", [] { return AllianceWarView::create(0); }},
    {"AllianceWarResultView", &warResults},
    {"AllianceScienceView", [] { return AllianceScienceView::create(); }},
    {"AllianceScienceDonateView", &donation, true},
    {"AllianceDonateRankView", [] { return AllianceDonateRankView::create(0); }},
    {"AllianceFunView", [] { return AllianceFunView::create(); }},
    {"AllianceMarketView", [] { return AllianceMarketView::create(); }},
    {"AllianceApplyView", [] { return AllianceApplyView::create(ownAlliance().uid, true); }},
    {"AllianceUnlockView", [] { return AllianceUnlockView::create(); }},
    {"ChatViewAlliance", [] { return ChatView::create(ChatInfo::Alliance); }},
    // Open this page as an officer, because only officers may call the monsters.
    {"AllianceActivityViewAsOfficer", [] { return AllianceActivityView::create(nullptr); }, true},
};

const SampleEntry s_march(
    "YuanJunTipView", [] { return YuanJunTipView::create(allysTile()); }, true);
const ViewPrecondition s_withAlly("YuanJunTipView", meetAlly);

// These pages are open to players who are not in the alliance, too.
const SampleEntry s_boards[] = {
    {"AllianceCommentView", [] { return AllianceCommentView::create(allianceId); }},
    {"ChatViewBoard", [] { return ChatView::create(ChatInfo::Board, allianceId); }},
};
}

}
