#include <benchmark/benchmark.h>

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/popup/mail/writing/MailDialogView.h"
#include "engine/render/Renderer.h"

// A conversation of 500 lines. The budgets: 20 ms to open it, 1 ms for a frame while it scrolls.

namespace {

using namespace game;

constexpr float frameTime = 1.0f / 48;
constexpr int lineCount = 500;

MailInfo* longConversation() {
    Director* director = Director::getInstance();
    if (!director->getRunningScene()) {
        LocalController::shared();
        CCLoadSprite::loadCommonResource();
        director->getRenderer()->setSubmitting(false);
        director->runWithScene(Scene::create());
        director->mainLoop(frameTime);
    }
    MailInfo* mail = MailInfo::create();
    mail->parse(rowOf({{"uid", 1}, {"fromUid", 2}, {"fromName", "Ragnar"}}));
    for (int i = 0; i < lineCount; ++i) {
        std::string words = "Offer " + std::to_string(i) + ".";
        for (int more = i % 4; more > 0; --more) words += " The carts leave at dawn.";
        const std::string writer = i % 2 ? mail->fromUid : data()->playerInfo.uid;
        mail->dialogs->addObject(MailDialogInfo::create(rowOf({{"fromUid", writer}, {"contents", words}, {"createTime", 100 * i}})));
    }
    return mail;
}

/// Up to the first frame with the newest lines.
MailDialogView* openView(MailInfo* mail) {
    MailDialogView* view = MailDialogView::create(mail);
    Director::getInstance()->getRunningScene()->addChild(view);
    Director::getInstance()->mainLoop(frameTime);
    return view;
}

void opening(benchmark::State& bench) {
    const Ref<MailInfo> mail = longConversation();
    for (auto _ : bench) openView(mail)->removeFromParent();
}
BENCHMARK(opening)->Unit(benchmark::kMillisecond);

void scrollingFrame(benchmark::State& bench) {
    MailDialogView* view = openView(longConversation());
    TableView* table = view->getTableView();
    while (view->numberOfCellsInTableView(table) < lineCount) Director::getInstance()->mainLoop(frameTime);
    float step = -50;
    for (auto _ : bench) {
        const Point offset = table->getContentOffset() + Point(0, step);
        if (offset.y > 0 || offset.y < table->minContainerOffset().y) step = -step;
        table->setContentOffset(offset);
        Director::getInstance()->mainLoop(frameTime);
    }
    view->removeFromParent();
}
BENCHMARK(scrollingFrame)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
