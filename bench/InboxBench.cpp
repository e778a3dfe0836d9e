// An inbox of 1,000 mails. The budgets: 20 ms to open it, 1 ms for a frame while it scrolls.
#include <benchmark/benchmark.h>

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/view/popup/mail/MailPopUpView.h"
#include "engine/render/Renderer.h"

using namespace game;

namespace {

constexpr float frameTime = 1.0f / 48;
constexpr int mailCount = 1000;

void setStage() {
    Director* director = Director::getInstance();
    if (director->getRunningScene()) return;
    LocalController::shared();
    CCLoadSprite::loadCommonResource();
    director->getRenderer()->setSubmitting(false);
    director->runWithScene(Scene::create());
    director->mainLoop(frameTime);
}

void fileMails() {
    for (int id = 1; id <= mailCount; ++id) {
        const Dictionary* line = rowOf({{"uid", id}, {"type", static_cast<int>(MailInfo::Battle)}, {"createTime", now() - 60 * id}});
        MailController::getInstance()->addMail(line, true, false)->defUser = rowOf({{"name", "Lord " + std::to_string(id)}});
    }
}

/// Up to the first frame with rows. The mails have come page by page before, so they are only handed back here.
MailPopUpView* openInbox() {
    auto& mails = MailController::getInstance()->mails;
    auto held = std::move(mails);
    MailPopUpView* inbox = MailPopUpView::create();
    mails = std::move(held);
    Director::getInstance()->getRunningScene()->addChild(inbox);
    inbox->refreshView();
    Director::getInstance()->mainLoop(frameTime);
    return inbox;
}

void opening(benchmark::State& bench) {
    setStage();
    fileMails();
    for (auto _ : bench) openInbox()->removeFromParent();
}
BENCHMARK(opening)->Unit(benchmark::kMillisecond);

void scrollingFrame(benchmark::State& bench) {
    setStage();
    fileMails();
    MailPopUpView* inbox = openInbox();
    TableView* table = inbox->getTableView();
    float step = 50;
    for (auto _ : bench) {
        const Point offset = table->getContentOffset() + Point(0, step);
        if (offset.y > 0 || offset.y < table->minContainerOffset().y) step = -step;
        table->setContentOffset(offset);
        Director::getInstance()->mainLoop(frameTime);
    }
    bench.counters["rows"] = inbox->getDataList()->count();
    bench.counters["quads"] = Director::getInstance()->getRenderer()->statistics().quads;
    inbox->removeFromParent();
}
BENCHMARK(scrollingFrame)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
