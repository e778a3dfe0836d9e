/*
 * Ranks banners by the number of kingdoms that fly them. The counts are taken once, during init,
 * from the kingdoms held by the world controller; no request is sent and no notification is
 * observed. updateInfo stores the sorted pairs in m_counts, which the list callbacks read.
 */
#include "Classes/view/popup/kingdom/rankings/WorldBannerRankView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CellList.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/world/WorldRecords.h"
#include "Classes/view/popup/world/mapViews.h"

namespace game {

WorldBannerRankCell* WorldBannerRankCell::create() { return initialised(new WorldBannerRankCell); }

bool WorldBannerRankCell::init() { return initWithLayout("WorldBannerRankCell"); }

void WorldBannerRankCell::setData(const std::string& banner, int count, int index) {
    // Removes the banner of an earlier setData call, so that a cell filled again shows just one.
    m_bannerNode->removeAllChildren();
    m_bannerNode->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(loadBanner(banner)), 60));
    // No row is marked as the player's own, so the first three places keep their coloured grounds.
    showPlace(index, false);
    m_text1->setString(lang(banner));
    m_text2->setString(CC_CMDITOA(count));
}

void WorldBannerRankCell::bindLayout(LayoutBinder& layout) {
    RankRow::bindLayout(layout);
    BIND_MEMBERS(layout, m_bannerNode, m_text1, m_text2);
}

WorldBannerRankView* WorldBannerRankView::create(int) { return initialised(new WorldBannerRankView); }

bool WorldBannerRankView::init() {
    if (!initWithLayout("WorldBannerRankView")) return false;
    stretchToWindow({m_infoList});
    m_textLabel1->setString(lang(texts::bannerRank));
    m_textLabel2->setString(lang(texts::banner));
    m_textLabel3->setString(lang(texts::bannerKingdoms));
    m_list = CellList::addTo<WorldBannerRankCell>(
        m_infoList, {620, 100}, [this] { return m_counts.size(); },
        [this](auto* cell, int index) { cell->setData(m_counts[index].first, m_counts[index].second, index); });
    // Needs m_list, which it reloads, so the list is created first.
    updateInfo();
    return true;
}

void WorldBannerRankView::onEnter() {
    LayoutPopup::onEnter();
    setTitleName(lang(texts::bannerRanking));
}

void WorldBannerRankView::updateInfo() {
    std::map<std::string, int> counts;
    // Kingdoms without a king's name are skipped, and an empty banner counts as "UN".
    for (const ServerListInfo& kingdom : world()->kingdoms)
        if (!kingdom.kingName.empty()) ++counts[kingdom.banner.empty() ? "UN" : kingdom.banner];
    m_counts.assign(counts.begin(), counts.end());
    // The map yields banners in name order and the stable sort keeps that order among equal
    // counts. With DE 1, FR 2 and UN 1 the rows are FR, DE, UN, at places 1, 2 and 3 despite the
    // tie.
    std::stable_sort(m_counts.begin(), m_counts.end(), [](const auto& a, const auto& b) { return a.second > b.second; });
    m_list->reload();
}

void WorldBannerRankView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_textLabel1, m_textLabel2, m_textLabel3, m_infoList); }

}
