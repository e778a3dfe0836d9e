/*
 * Lists the gifts that a king has given, with rows as high as their wrapped text. The server's
 * answer is turned into finished lines once, and a spare label measures their heights before the
 * list is reloaded. Cells then only copy text from m_lines and shift their content by the same
 * extra height.
 */
#include "Classes/view/popup/kingdom/GiftGiveHistoryView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CellList.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/kingdom/KingdomCommands.h"
#include "Classes/net/answerOf.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/emptyNote.h"

namespace game {

namespace {
const ViewEntry<GiftGiveHistoryView> s_entry(
    "GiftGiveHistoryView", [] { return GiftGiveHistoryView::create(); }, true);

// A row of 60 has room for one text line of 24.
constexpr float rowHeight = 60, lineHeight = 24;

// Height beyond the first line: a label 72 high gives 48. A label of 24 or less gives 0, so a row
// never shrinks below its normal height.
float extraHeight(const Node* label) { return std::max(0.0f, label->getContentSize().height - lineHeight); }
}

KingsGiftHistoryCell* KingsGiftHistoryCell::create() { return initialised(new KingsGiftHistoryCell); }

bool KingsGiftHistoryCell::init() { return TableViewCell::init() && CCBLoadFile("KingsGiftHistoryCell", this, this); }

void KingsGiftHistoryCell::setData(const std::string& line, const std::string& time) {
    m_contentTxt->setString(line);
    m_timeTxt->setString(time);
    // Must come after setString, which changes the label's height. Moving the content up by the
    // extra height keeps the first line at the top of the taller row.
    m_mainNode->setPositionY(extraHeight(m_contentTxt));
}

void KingsGiftHistoryCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_mainNode, m_contentTxt, m_timeTxt); }

GiftGiveHistoryView* GiftGiveHistoryView::create() { return initialised(new GiftGiveHistoryView); }

bool GiftGiveHistoryView::init() {
    if (!initWithLayout("GiftGiveHistoryView")) return false;
    onTapBeside(m_touchNode);
    m_titleText->setString(lang(texts::giftsGivenTitle));
    m_list = CellList::addTo<KingsGiftHistoryCell>(
        m_listNode, {505, rowHeight}, [this] { return m_lines.size(); },
        [this](auto* cell, int index) { cell->setData(m_lines[index].text, m_lines[index].time); });
    // The table asks for heights by index, so m_lines must be complete before a reload.
    m_list->setHeights([this](long index) { return m_lines[index].height; });
    // Comes last because getDataBack needs m_list.
    askServer();
    return true;
}

void GiftGiveHistoryView::askServer() {
    (new GetKingsGiftHistoryCommand)->sendAndRelease(Outcome(this).granted(&GiftGiveHistoryView::getDataBack));
}

void GiftGiveHistoryView::getDataBack(Object* result) {
    const Dictionary* history = answerOf(result);
    const std::string king = nameWithAlliance(history->stringForKey("kingName"), history->stringForKey("kingAbbr"));
    // Used only for measuring and never added to the page. Its font size and width must match the
    // cell's label, or the text would wrap differently and the row heights would not fit.
    CCLabelZDTTF* measure = CCLabelZDTTF::create("", 20, {400, 0}, TextAlign::Left, VerticalAlign::Top);
    // The old lines are dropped only when an answer arrives, so asking again replaces them and
    // does not add them twice.
    m_lines.clear();
    const Array* list = history->arrayForKey("list");
    // A missing list counts as an empty one and leads to the note below.
    for (long i = 0; list && list->dictAt(i); ++i) {
        const Dictionary* gift = list->dictAt(i);
        const std::string receiver = nameWithAlliance(gift->stringForKey("toUserName"), gift->stringForKey("abbr"));
        measure->setString(lang(texts::kingGaveGift, king, receiver, lang(gift->stringForKey("pDialogId"))));
        // The height is stored with the text: a line that measures 72 gives a row of 60 + 48 =
        // 108.
        m_lines.push_back(
            {measure->getString(), CCCommonUtils::timeStampToDHM(gift->longForKey("sendTime")), rowHeight + extraHeight(measure)});
    }
    m_list->reloadInPlace();
    showEmptyNote(m_listNode, m_lines.empty() ? lang("client.noGiftsGiven") : "");
}

void GiftGiveHistoryView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_touchNode, m_titleText, m_listNode);
    // onCloseClick is inherited; this page does not declare it.
    layout.selector("onCloseClick", this, &GiftGiveHistoryView::onCloseClick);
}

}
