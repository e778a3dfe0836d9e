/*
 * Lets the player choose an amount with a slider and passes it on, either as a request to use the
 * items or as a message to the gift mail. The mode decides both this outcome and the limit that
 * mostToUse calculates. The buttons only change the slider, whose callback brings the texts up to
 * date. When item counts or stamina change, countAnew compares the limit again and replaces the
 * slider or closes the dialog.
 */
#include "Classes/view/popup/store/bag/ToolNumSelectView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/rules/limits.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/view/guiExt/labelRows.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/store/CountSlider.h"

namespace game {

namespace {
constexpr int mostInGift = 15;

/// Creates a sample of the dialog, for the first item found that the player has and can use several of at once. The sample has no fixed
/// item, because the player may have used that up.
Node* sample() {
    for (const auto& [id, item] : items()->items)
        if (item.useAll == 1 && item.getCNT() > 0) return ToolNumSelectView::create(id);
    // Without a suitable item there is no sample to show.
    return nullptr;
}

const ViewEntry<ToolNumSelectView> s_entry("ToolNumSelectView", &sample, true);

}

ToolNumSelectView* ToolNumSelectView::create(int itemId, int mode, Node* waiting) {
    return initialised(new ToolNumSelectView, itemId, mode, waiting);
}

bool ToolNumSelectView::init(int itemId, int mode, Node* waiting) {
    if (toolInfo(itemId).getCNT() < 1 || !initWithLayout("ToolNumSelect")) return false;
    onTapBeside(m_touchNode);
    m_itemId = itemId;
    m_mode = mode;
    m_waiting = waiting;
    m_nameLabel->setString(lang(texts::askToChooseAmount));
    m_useCountText->setString(lang(texts::useItem));
    CCCommonUtils::setButtonTitle(m_useBtn, lang(mode == Gift ? texts::ok : texts::useItem));
    CCCommonUtils::createGoodsIcon(itemId, m_picNode, Size(90, 90), m_numLabel, m_itemNameText);
    // Must follow the assignments above, because mostToUse reads the item id and the mode.
    addSlider(1);
    return true;
}

// A gift is limited by countToGive and by 15, so 40 available items give a maximum of 15. Other
// uses are limited by the count and mostItemsAtOnce. Stamina items round the need up: with 120
// missing and 50 from each, (120 + 49) / 50 gives 3. With nothing missing the result is raised to
// 1, so the dialog stays usable. A missing or zero third parameter counts as 1, which also
// prevents division by zero.
int ToolNumSelectView::mostToUse() const {
    const ToolInfo& item = toolInfo(m_itemId);
    if (m_mode == Gift) return std::min(items()->countToGive(m_itemId, itemIds::friendsGift), mostInGift);
    const int most = std::min(item.getCNT(), rules::mostItemsAtOnce);
    if (m_itemId != itemIds::stamina) return most;
    // Offer no more items than the missing stamina needs.
    const int each = item.params.size() > 2 ? std::max(1, item.params[2]) : 1,
              missing = data()->worldConfig.monsterCount - world()->stamina;
    return std::min(most, std::max(1, (missing + each - 1) / each));
}

void ToolNumSelectView::addSlider(int count) {
    m_barNode->removeAllChildren();
    // The slider's maximum is given at creation, so a new limit needs a new slider. The count is
    // set only after m_slider is assigned, because showCount reads the maximum from it.
    m_slider = CountSlider::addTo(m_barNode, mostToUse(), [this](int count) { showCount(count); });
    m_slider->setCount(count);
}

void ToolNumSelectView::onEnter() {
    PopupBaseView::onEnter();
    // The two messages cover what mostToUse depends on: the item count and the stamina.
    for (const char* name : {"msg.tool.change", "msg_currentStamine"}) news()->addObserver(this, &ToolNumSelectView::countAnew, name);
}

/// Updates the number of items that the player has and the slider's maximum. Both can change while the dialog is open: an earlier request
/// may have used items although its answer was lost, and stamina recovers by itself.
void ToolNumSelectView::countAnew(Object*) {
    // The count label is refreshed every time, but the slider is rebuilt only for a different
    // maximum, and then takes over the chosen count.
    m_numLabel->setString(CC_CMDITOA(toolInfo(m_itemId).getCNT()));
    if (mostToUse() < 1)
        closeSelf();
    else if (mostToUse() != m_slider->getMaximum())
        addSlider(m_slider->getCount());
}

void ToolNumSelectView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_touchNode, m_barNode, m_picNode, m_useBtn, m_numLabel, m_itemNameText, m_nameLabel, m_useCountText, m_numNowText,
                 m_numMaxText);
    layout.selector("onUseClick", this, &ToolNumSelectView::onUseClick);
    layout.selector("onSubClick", this, &ToolNumSelectView::onSubClick);
    layout.selector("onAddClick", this, &ToolNumSelectView::onAddClick);
    layout.selector("onMaxClick", this, &ToolNumSelectView::onMaxClick);
    // Both names that the layout may use lead to the same handler.
    for (const char* name : {"onClickCloseBtn", "onCloseClick"}) layout.selector(name, this, &ToolNumSelectView::onCloseClick);
}

void ToolNumSelectView::showCount(int count) {
    m_numNowText->setString(CC_CMDITOA(count));
    m_numMaxText->setString("/" + CC_CMDITOA(m_slider->getMaximum()));
    // The order matters: the maximum is placed after the current number, so that number must
    // already have its text and position.
    placeAfter(m_numNowText, m_useCountText, 10);
    placeAfter(m_numMaxText, m_numNowText, 0);
}

// The step buttons do no range check of their own; keeping the count within range is left to
// CountSlider.
void ToolNumSelectView::onSubClick(Object*, ControlEvent) { m_slider->setCount(m_slider->getCount() - 1); }

void ToolNumSelectView::onAddClick(Object*, ControlEvent) { m_slider->setCount(m_slider->getCount() + 1); }

void ToolNumSelectView::onMaxClick(Object*, ControlEvent) { m_slider->setCount(m_slider->getMaximum()); }

void ToolNumSelectView::onUseClick(Object*, ControlEvent) {
    // Reads the amount before the dialog closes.
    const int count = m_slider->getCount();
    closeSelf();
    if (m_mode == Use) {
        // The node to shade is held weakly, so it may already be gone by now.
        items()->useTool(m_itemId, count, true, false, Outcome().blocking(m_waiting));
        return;
    }
    // Receivers get the item id first and the count second.
    Array* choice = Array::create();
    for (int number : {m_itemId, count}) choice->addObject(Integer::create(number));
    post("msg.mail.gift.choose", choice);
}

}
