/*
 * Lists gathering marches, each row showing either what was brought home or a text that explains
 * an empty return. A null `reward` selects the second form, both when the row is drawn in `show`
 * and when its height is calculated. `panelHeight` serves both purposes and counts the lines with
 * `linesOf`, the same function that supplies the lines to draw, so height and content agree.
 */
#include "Classes/view/popup/mail/groups/MailResourcePopUpView.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/texts.h"
#include "Classes/view/guiExt/RewardIcon.h"
#include "Classes/view/popup/mail/reading/mailParts.h"

namespace game {

namespace {
constexpr float pitch = 55, leastHeight = 135, emptyHeight = 200, fontSize = 24, textLeft = 50;

/// Returns the gathered resources, then the items found.
std::vector<Reward> linesOf(const MailResourceInfo& trip) {
    std::vector<Reward> lines;
    for (const Dictionary* load : entriesOf(trip.reward)) lines.push_back(rewardOfEntry(load));
    // Drops of a type other than `REWARD_GOODS` get no line, and therefore no height either.
    for (const Reward& found : rewardsOf(trip.drop))
        if (found.type == REWARD_GOODS) lines.push_back(found);
    return lines;
}

// One line fits into the least height, and each further one adds 55: three lines need 135 + 2 * 55
// = 245. The size is unsigned, so it is raised to at least 1 before the subtraction; otherwise an
// empty list would wrap round to a huge height.
float panelHeight(const MailResourceInfo& trip) {
    return trip.reward ? leastHeight + pitch * (std::max<std::size_t>(linesOf(trip).size(), 1) - 1) : emptyHeight;
}
}

MailResourceCell* MailResourceCell::create(MailResourceInfo* trip, MailResourceCellInfo* group, int index) {
    MailResourceCell* row = initialised(new MailResourceCell);
    return row->initRow(trip, group, index) ? row : nullptr;
}

void MailResourceCell::bindLayout(LayoutBinder& layout) {
    MailGroupRow::bindLayout(layout);
    BIND_MEMBERS(layout, m_node1, m_PicNode, m_rewardBG);
}

void MailResourceCell::show(MailEntryInfo& entry) {
    const auto& trip = static_cast<MailResourceInfo&>(entry);
    if (!loadEntry("MailResourceCell", trip.pointId)) return;
    setHeight(m_rewardBG, panelHeight(trip));
    // Keeps the heading at the top of a taller panel: 245 - 135 = 110 for three lines, and 65 for
    // the empty form.
    m_node1->setPositionY(panelHeight(trip) - leastHeight);
    if (trip.reward)
        showLoads(trip);
    else
        showEmptyHanded();
}

// Requires a `reward` that isn't null, which `show` has checked. The title names the mine by the
// first resource; if there is no first entry, the title is not set.
void MailResourceCell::showLoads(const MailResourceInfo& trip) {
    constexpr float side = 50;
    if (const Dictionary* first = trip.reward->dictAt(0)) m_nameText->setString(mineTitle(trip.level, rewardTypeOf(first)));
    float y = 0;
    for (const Reward& line : linesOf(trip)) {
        addRewardPicture(m_PicNode, line, side, {0, y});
        addLabel(m_PicNode, " " + nameOfReward(line) + " + " + CC_CMDITOA(line.amount), fontSize, nameBrown, {textLeft, y});
        // Lines run downwards from 0 to -55, -110 and so on, in the same pitch that `panelHeight`
        // counts with.
        y -= pitch;
    }
}

void MailResourceCell::showEmptyHanded() {
    addPicture(m_PicNode, "mail_icon5.png", 94);
    // The explanation can be long, so it wraps at a width of 450.
    addLabel(m_PicNode, lang(texts::targetIsProtected), fontSize, nameBrown, {textLeft, 0})->setDimensions(450, 0);
    raiseBy(m_PicNode, -pitch / 2);
}

bool MailResourcePopUpView::init(MailResourceCellInfo* group) {
    // The table exists only after `initList` has succeeded, so the clean-up function can't be set
    // earlier.
    if (!initList(group, texts::gatheringReport, "Mail_caiji.png")) return false;
    // Release the pictures of items together with the table. The page has only one clean-up function, which already releases another sheet.
    getTableView()->setCleanFunction([] { CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS); });
    return true;
}

float MailResourcePopUpView::heightOf(const MailEntryInfo& entry) const {
    constexpr float gap = 10;
    const auto& trip = static_cast<const MailResourceInfo&>(entry);
    // Rows with loads are set 10 apart: three lines take 245 + 10 = 255. The empty form takes
    // exactly 200.
    return panelHeight(trip) + (trip.reward ? gap : 0);
}

MailGroupRow* MailResourcePopUpView::createRow(MailEntryInfo* entry, int index) const {
    return MailResourceCell::create(static_cast<MailResourceInfo*>(entry), static_cast<MailResourceCellInfo*>(m_groupMail.get()), index);
}

}
