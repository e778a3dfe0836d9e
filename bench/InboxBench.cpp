// An inbox of 1,000 mails. The budgets: 20 ms to open it, 1 ms for a frame while it scrolls.
#include <benchmark/benchmark.h>

#include "Classes/Ext/CCLoadSprite.h"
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
    CCLoadSprite::loadCommonResource();
    director->getRenderer()->setSubmitting(false);
    director->runWithScene(Scene::create());
    director->mainLoop(frameTime);
}

/// With the filing of the mails and the first frame.
MailPopUpView* openInbox() {
    MailPopUpView* inbox = MailPopUpView::create();
    Director::getInstance()->getRunningScene()->addChild(inbox);
    for (int id = 1; id <= mailCount; ++id) {
        const Dictionary* line = rowOf({{"uid", id}, {"type", static_cast<int>(MailInfo::Battle)}, {"createTime", now() - 60 * id}});
        MailController::getInstance()->addMail(line, true, false)->defUser = rowOf({{"name", "Lord " + std::to_string(id)}});
    }
    inbox->refreshView();
    Director::getInstance()->mainLoop(frameTime);
    return inbox;
}

void opening(benchmark::State& bench) {
    setStage();
    for (auto _ : bench) openInbox()->removeFromParent();
}
BENCHMARK(opening)->Unit(benchmark::kMillisecond);

void scrollingFrame(benchmark::State& bench) {
    setStage();
    MailPopUpView* inbox = openInbox();
    TableView* table = inbox->getTableView();
    float step = 50;
    for (auto _ : bench) {
        const Point offset = table->getContentOffset() + Point(0, step);
        if (offset.y > 0 || offset.y < table->minContainerOffset().y) step = -step;
        table->setContentOffset(offset);
        Director::getInstance()->mainLoop(frameTime);
    }
    inbox->removeFromParent();
}
BENCHMARK(scrollingFrame)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
