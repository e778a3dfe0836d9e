/*
 * Lists deliveries of resources, each row showing the sender, the tile, the time and up to four
 * goods in two columns. The row draws itself in `show`, while the page calculates its height in
 * `heightOf`; both rely on `extraHeight` for the second line of goods.
 */
#include "Classes/view/popup/mail/groups/MailResourceHelpView.h"

#include "Classes/controller/quests/RewardController.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/mail/reading/mailParts.h"

namespace game {

namespace {
// Two goods fit into the first line. A third one starts a second line, which adds 80 once; a
// fourth adds nothing more.
float extraHeight(const MailResourceHelpInfo& delivery) { return countOf(delivery.reward) > 2 ? 80 : 0; }
}

MailResourceHelpCell* MailResourceHelpCell::create(MailResourceHelpInfo* delivery, MailResourceHelpCellInfo* group, int index) {
    MailResourceHelpCell* row = initialised(new MailResourceHelpCell);
    return row->initRow(delivery, group, index) ? row : nullptr;
}

void MailResourceHelpCell::bindLayout(LayoutBinder& layout) {
    // Without the call to the base class, the heading's labels that `loadEntry` fills would not be
    // bound.
    MailGroupRow::bindLayout(layout);
    BIND_MEMBERS(layout, m_totalNode, m_rewardNode, m_rewardBG);
}

void MailResourceHelpCell::show(MailEntryInfo& entry) {
    constexpr Point slots[] = {{68.8f, 53.3f}, {370, 53.3f}, {68.8f, -6.7f}, {370, -6.7f}};
    constexpr float nameWidth = 210, side = 50;
    const auto& delivery = static_cast<MailResourceHelpInfo&>(entry);
    if (!loadEntry("MailResourceHelpCell", delivery.pointId)) return;
    showCut(m_nameText, nameWithAlliance(delivery.fromName, delivery.traderAlliance), nameWidth);
    const std::vector<Dictionary*> goods = entriesOf(delivery.reward);
    // Stops at whichever runs out first, the goods or the slots, so a fifth good would not be
    // drawn.
    for (std::size_t i = 0; i < std::min(goods.size(), std::size(slots)); ++i) {
        const int amount = rewardValueOf(goods[i]);
        addPicture(m_rewardNode, prizes()->getPicByType(rewardTypeOf(goods[i]), amount), side)->setPosition(slots[i]);
        addLabel(m_rewardNode, "+ " + CC_CMDITOA(amount), 23, nameBrown, slots[i] + Point(52, 0));
    }
    growBy(m_rewardBG, extraHeight(delivery));
    // Lifts the content by as much as the background grows, so that the second line has room at
    // the bottom.
    m_totalNode->setPositionY(extraHeight(delivery));
}

float MailResourceHelpView::heightOf(const MailEntryInfo& entry) const {
    // Gives 142 for up to two goods and 222 for more.
    return 142 + extraHeight(static_cast<const MailResourceHelpInfo&>(entry));
}

MailGroupRow* MailResourceHelpView::createRow(MailEntryInfo* entry, int index) const {
    return MailResourceHelpCell::create(static_cast<MailResourceHelpInfo*>(entry),
                                        static_cast<MailResourceHelpCellInfo*>(m_groupMail.get()), index);
}

}
