// Measures an inbox of 1,000 mails. Budget: 20 ms to open it, 1 ms per frame while it scrolls.
#include <benchmark/benchmark.h>

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/view/popup/mail/MailPopUpView.h"
#include "bench/bareStage.h"
#include "engine/render/Renderer.h"

using namespace game;

namespace {

constexpr int mailCount = 1000;

void fileMails() {
    for (int id = 1; id <= mailCount; ++id) {
        const Dictionary* line = rowOf({{"uid", id}, {"type", static_cast<int>(MailInfo::Battle)}, {"createTime", now() - 60 * id}});
        MailController::getInstance()->addMail(line, true, false)->defUser = rowOf({{"name", "Lord " + std::to_string(id)}});
    }
}

/// Opens the inbox and runs the first frame with rows. Creating the inbox removes all mails from the model, so this function puts them
/// back.
MailPopUpView* openInbox() {
    auto& mails = MailController::getInstance()->mails;
    auto held = std::move(mails);
    MailPopUpView* inbox = MailPopUpView::create();
    mails = std::move(held);
    Director::getInstance()->getRunningScene()->addChild(inbox);
    inbox->refreshView();
    runFrame();
    return inbox;
}

void opening(benchmark::State& bench) {
    bareStage();
    fileMails();
    for (auto _ : bench) openInbox()->removeFromParent();
}
BENCHMARK(opening)->Unit(benchmark::kMillisecond);

void scrollingFrame(benchmark::State& bench) {
    bareStage();
    fileMails();
    MailPopUpView* inbox = openInbox();
    TableView* table = inbox->getTableView();
    measureScrolling(bench, table, 50);
    bench.counters["rows"] = inbox->getDataList()->count();
    bench.counters["quads"] = Director::getInstance()->getRenderer()->statistics().quads;
    inbox->removeFromParent();
}
BENCHMARK(scrollingFrame)->Unit(benchmark::kMillisecond);

}
