/*
 * Carries out the use of the item selected in the bag. The button handler sends some items to the
 * chat, the gift mail or the amount dialog, and asks a yes-or-no question for the others.
 * Agreement leads through sureToUseTool to onUseTool, which picks the item's special action or
 * falls back to a plain request in sendUse. The item id travels as an argument through all these
 * steps, while the building chosen for a boost waits in m_boostBuildingId between question and
 * answer.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/chat/ChatInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/rules/boosts.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/guiExt/comingSoon.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/chat/ChatView.h"
#include "Classes/view/popup/mail/writing/MailWritePopUpView.h"
#include "Classes/view/popup/store/bag/StoreBagView.h"
#include "Classes/view/popup/store/bag/ToolNumSelectView.h"
#include "Classes/view/popup/store/bag/itemActions.h"

// Actions of the bag's use button for the selected item.

namespace game {

namespace {
constexpr int fasterGatheringKind = 8;

// With useAll at 1, a stack of 5 opens the amount dialog, but a single item takes the same path as
// other items.
bool isUsedInNumbers(const ToolInfo& item) { return item.useAll == 1 && item.getCNT() > 1; }

void callHerald() {
    popups()->removeLastPopupView();
    ChatView::openChannel(ChatInfo::Country, ChatView::Proclaiming);
}

// Only the alliance gift requires membership; the other gift items go straight to the mail, with
// no recipient filled in.
void writeGiftMail(int itemId) {
    if (itemId == itemIds::allianceGift && !data()->playerInfo.isInAlliance())
        YesNoDialog::showYesDialog(lang(texts::itemNeedsAnAlliance));
    else
        popups()->addPopupInViewWithAnim(MailWritePopUpView::createWithGift("", 0, itemId));
}

// While a world map exists, this shows only a hint and leaves the popups open.
void moveBuilding() {
    if (WorldMapView::instance()) return flyHintById(texts::worksOnlyInCity);
    popups()->removeAllPopupView();
    buildings()->OpenMoveBuild();
}
}

void StoreBagView::onClickUseBtn(Object*, ControlEvent) {
    // Keeps the view alive until the handler returns, because callHerald removes the last popup.
    const Ref<Node> self = this;
    const ToolInfo& item = toolInfo(items()->bagSelection);
    // The shield check comes last, so it is reached only for a usable item that the player still
    // has.
    if (item.use != 1 || item.getCNT() < 1 || ToolController::warnIfShieldRefused(item)) return;
    const int id = item.itemId;
    if (!isOfUse(id)) return sayComingSoon();
    if (id == itemIds::herald) {
        callHerald();
    } else if (id == itemIds::giftBox || id == itemIds::friendsGift || id == itemIds::allianceGift) {
        writeGiftMail(id);
    } else if (isUsedInNumbers(item)) {
        if (!ToolController::warnIfNotNeeded(item)) popups()->addPopupView(ToolNumSelectView::create(id, ToolNumSelectView::Use, m_useBtn));
    } else if (id == itemIds::welcome) {
        // The only item here that skips the question.
        sureToUseTool(id);
    } else {
        ask(lang(texts::askToUseItem, item.getName()), &StoreBagView::sureToUseTool, id);
    }
}

/// The dialog keeps the item's id, because another item may be selected by the time the player answers.
void StoreBagView::ask(const std::string& question, void (StoreBagView::*step)(int), int itemId) {
    YesNoDialog::show(question, Callback::create([this, step, itemId](Object*) { (this->*step)(itemId); }, this));
}

// Checks the item again because the count may have changed since the question: if it grew from 1
// to 2 and useAll is 1, nothing is used. The tutorial message is posted even if onUseTool has only
// asked a further question.
void StoreBagView::sureToUseTool(int itemId) {
    if (isUsedInNumbers(toolInfo(itemId))) return;
    onUseTool(itemId);
    post("guide_index_change", String::create("GD_use"));
}

// The first match wins, so an item with its own action never reaches the requests below. Faster
// gathering asks only while such an effect is running; otherwise it is sent unconfirmed like a
// plain item.
void StoreBagView::onUseTool(int itemId) {
    if (startOwnAction(itemId)) return;
    if (const int building = rules::boostedBy(itemId))
        askToBoost(itemId, building);
    else if (itemId == itemIds::moveBuilding)
        moveBuilding();
    else if (itemId == itemIds::fasterGathering && CCCommonUtils::hasSpeedEffect(fasterGatheringKind))
        ask(lang(texts::askToReplaceActiveEffect), &StoreBagView::replaceEffect, itemId);
    else
        sendUse(itemId, false);
}

void StoreBagView::sendUse(int itemId, bool isConfirmed) { items()->useTool(itemId, 1, true, isConfirmed, Outcome().blocking(m_useBtn)); }

// Boosting a building's output

void StoreBagView::askToBoost(int itemId, int buildingType) {
    const std::string name = CCCommonUtils::getNameById(std::to_string(buildingType));
    // Kept in a member because the step called after the question receives only the item id. Zero
    // means that no building qualifies.
    m_boostBuildingId = buildings()->getCanBoostBuild(buildingType);
    if (!m_boostBuildingId) return showHint(lang(texts::noBuildingToBoost, name));
    const FunBuildInfo& building = buildings()->getFunbuildById(m_boostBuildingId);
    ask(lang(texts::askToBoostForDay, std::to_string(building.level), name), &StoreBagView::onBoostBuild, itemId);
}

/// Starts the boost. The item is used up only when the server has agreed.
void StoreBagView::onBoostBuild(int itemId) {
    // Captures the id by value, since the function runs after this method has returned.
    const auto used = [itemId] { items()->consume(itemId); };
    buildings()->boostOutput(m_boostBuildingId, itemId, Outcome().blocking(m_useBtn).granted(used));
}

}
