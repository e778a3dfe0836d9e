// Measures a conversation of 500 lines. Budget: 20 ms to open it, 1 ms per frame while it scrolls.
#include <benchmark/benchmark.h>

#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/popup/mail/writing/MailDialogView.h"
#include "bench/bareStage.h"

namespace {

using namespace game;

constexpr int lineCount = 500;

// Sets up the stage as well, so it must run before `openView`, which needs a running scene.
MailInfo* longConversation() {
    bareStage();
    MailInfo* mail = MailInfo::create();
    mail->parse(rowOf({{"uid", 1}, {"fromUid", 2}, {"fromName", "Ragnar"}}));
    for (int i = 0; i < lineCount; ++i) {
        std::string words = "Offer " + std::to_string(i) + ".";
        for (int more = i % 4; more > 0; --more) words += " The carts leave at dawn.";
        // Even lines come from the player and odd ones from the other side, so both kinds of rows
        // are measured.
        const std::string writer = i % 2 ? mail->fromUid : data()->playerInfo.uid;
        mail->dialogs->addObject(MailDialogInfo::create(rowOf({{"fromUid", writer}, {"contents", words}, {"createTime", 100 * i}})));
    }
    return mail;
}

/// Opens the conversation and runs the first frame, which shows the newest lines.
MailDialogView* openView(MailInfo* mail) {
    MailDialogView* view = MailDialogView::create(mail);
    Director::getInstance()->getRunningScene()->addChild(view);
    runFrame();
    return view;
}

void opening(benchmark::State& bench) {
    // The reference keeps the mail alive while one view after another is opened and removed.
    const Ref<MailInfo> mail = longConversation();
    for (auto _ : bench) openView(mail)->removeFromParent();
}
BENCHMARK(opening)->Unit(benchmark::kMillisecond);

void scrollingFrame(benchmark::State& bench) {
    MailDialogView* view = openView(longConversation());
    TableView* table = view->getTableView();
    while (view->numberOfCellsInTableView(table) < lineCount) runFrame();
    measureScrolling(bench, table, -50);
    view->removeFromParent();
}
BENCHMARK(scrollingFrame)->Unit(benchmark::kMillisecond);

}
