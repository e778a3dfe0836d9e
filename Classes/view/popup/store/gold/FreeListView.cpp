/*
 * Shows the gold and the entries of one pack, looked up by its id, and closes on the collect
 * button.
 */
#include "Classes/view/popup/store/gold/FreeListView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/view/popup/store/gold/OfferNode.h"
#include "Classes/view/popup/store/gold/PackRows.h"

namespace game {

namespace {
// Opened by name, the dialog shows pack 9101.
const ViewEntry<FreeListView> s_entry(
    "FreeListView", [] { return FreeListView::create("9101"); }, true);
}

FreeListView* FreeListView::create(const std::string& packId) { return initialised(new FreeListView, packId); }

bool FreeListView::init(const std::string& packId) {
    // Called before the layout is loaded, as the layout may need these pictures.
    useOfferPictures(this);
    if (!initWithLayout("FreeListView")) return false;
    CCCommonUtils::setButtonTitle(m_okBtn, lang(texts::ok));
    // An unknown id does not make the setup fail: the dialog still opens, with its button but
    // without amount, title and entries.
    if (const GoldExchangeItem* pack = GoldExchangeItem::find(packId)) {
        m_goldNumText->setString(pack->gold_doller);
        m_goldTitleText->setString(lang(texts::congratulations));
        listEntries(m_infoList, entriesOf(*pack), RechargeLargeCell::create, 80);
    }
    return true;
}

void FreeListView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_okBtn, m_infoList, m_goldNumText, m_goldTitleText);
    layout.selector("onClickCollectBtn", this, &FreeListView::onClickCollectBtn);
}

}
