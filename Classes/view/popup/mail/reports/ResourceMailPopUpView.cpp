/*
 * Builds the page for a gathering report: the place where the troops gathered, and below it one
 * row for each resource they brought. `addSections` takes the tile, rewards and mine level either
 * from the first march of a grouped mail or from the mail itself. It keeps the tile in `m_tile`,
 * which a tap on the position uses later.
 */
#include "Classes/view/popup/mail/reports/ResourceMailPopUpView.h"

#include "Classes/Ext/texts.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/model/mail/MailGroups.h"
#include "Classes/view/guiExt/jumpToTile.h"
#include "Classes/view/popup/mail/reading/mailParts.h"

namespace game {

ResourceRewardPreviewCell* ResourceRewardPreviewCell::create(int type, int amount) {
    ResourceRewardPreviewCell* cell = initialised(new ResourceRewardPreviewCell);
    cell->setData(type, amount);
    return cell;
}

void ResourceRewardPreviewCell::setData(int type, int amount) {
    constexpr float middle = 30, side = 50, fontSize = 22;
    // Lets `setData` be called again on the same cell without drawing the new row over the old
    // one.
    removeAllChildren();
    addPicture(this, prizes()->getPicByType(type, amount), side)->setPositionY(middle);
    addLabel(this, prizes()->getNameByType(type), fontSize, captionBrown, {40, middle});
    addLabel(this, " + " + CC_CMDITOA(amount), fontSize, figureRed, {435, middle}, {1, 0.5f});
}

bool ResourceMailPopUpView::init(MailInfo* mail) {
    if (!initPage(mail, "ResourceMailCCB")) return false;
    m_titleText->setString(lang(texts::gatheringReport));
    m_rewardTitle->setString(lang(texts::resources));
    m_playerTitle->setString(lang(texts::gatheringPlace));
    m_playerNode->removeFromParent();
    m_rewardNode->removeFromParent();
    showOrFetch();
    return true;
}

void ResourceMailPopUpView::bindLayout(LayoutBinder& layout) {
    ReportView::bindLayout(layout);
    BIND_MEMBERS(layout, m_titleText, m_rewardTitle, m_playerTitle, m_nameText, m_descriptionText, m_posTxt, m_playerNode, m_rewardNode,
                 m_rewardCellNode, m_posBG);
    layout.selector("onPosClick", this, &ResourceMailPopUpView::onPosClick);
}

void ResourceMailPopUpView::addSections() {
    // For a grouped report, show the newest gathering march.
    const auto* group = dynamic_cast<MailResourceCellInfo*>(m_mail.get());
    // Stays null for a mail that is not a group; the lines below then read the mail's own fields.
    const auto* trip = group ? group->collects->at<MailResourceInfo>(0) : nullptr;
    m_tile = trip ? trip->pointId : m_mail->pointId;
    m_posTxt->setString(plainTileText(m_tile));
    append(m_playerNode, m_playerNode->getContentSize().height);
    addLoads(trip ? trip->reward : m_mail->reward, trip ? trip->level : m_mail->level);
}

void ResourceMailPopUpView::addLoads(const Array* list, int mineLevel) {
    constexpr float pitch = 50, aboveFirst = 30, belowName = 20;
    const std::vector<Dictionary*> loads = entriesOf(list);
    // The mine's title needs the type of the first load, so without loads the name, description
    // and reward block are all left out.
    if (loads.empty()) return;
    const std::string mine = mineTitle(mineLevel, rewardTypeOf(loads[0]));
    m_nameText->setString(mine);
    m_descriptionText->setString(lang(texts::troopsAreBackFrom, mine));
    // Depends on the drawn width of the name, so the text has to be set first. A name at x 100
    // that is 150 wide puts this at 270.
    m_posBG->setPositionX(m_nameText->getPositionX() + drawnSize(m_nameText).width + belowName);
    append(m_rewardNode, m_rewardNode->getContentSize().height);
    for (std::size_t i = 0; i < loads.size(); ++i) {
        Node* row = ResourceRewardPreviewCell::create(rewardTypeOf(loads[i]), rewardValueOf(loads[i]));
        row->setPositionY(-pitch * i - aboveFirst);
        m_rewardCellNode->addChild(row);
    }
    // `append` counted only the reward block itself, not the rows hung into it. Three rows stand
    // at -30, -80 and -130 and take another 150 from the cursor.
    m_cursorY -= pitch * loads.size();
}

void ResourceMailPopUpView::tapped(Touch* touch) {
    if (isTouchInside(m_posBG, touch)) onPosClick(nullptr, {});
}

void ResourceMailPopUpView::onPosClick(Object*, ControlEvent) { jumpToTile(m_tile, true); }

}
