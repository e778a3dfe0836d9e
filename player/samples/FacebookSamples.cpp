/*
 * Registers two views whose functions first pass one sample record to the shared social controller
 * and then create the view. The record is parsed at each opening, so neither entry depends on the
 * other having been opened before.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/facebook/SocialController.h"
#include "Classes/view/popup/facebook/mine/FacebookCollectView.h"
#include "Classes/view/popup/facebook/mine/FacebookMineView.h"
#include "player/samples/SampleEntry.h"

namespace game {

namespace {
/// Gives the gold mine a level and miners, which the log-in does not contain.
void stockMine() {
    SocialController::getInstance()->parse(
        rowOf({{"level", 1}, {"exp", 40}, {"xml_exp", 100}, {"xml_gold", 20}, {"xml_miner", 3}, {"miner", 2}}));
}

const ViewEntry<FacebookMineView> s_mine("FacebookMineView", [] {
    stockMine();
    return FacebookMineView::create();
});
const ViewEntry<FacebookCollectView> s_collect("FacebookCollectView", [] {
    stockMine();
    return FacebookCollectView::create();
});
}

}
