/*
 * Lists the alliance's past fights and lengthens the list page by page. Rows reach `m_results`
 * only through `getServerData`, which appends, so `askServer` has to empty the list before it
 * hands over a fresh first page. `keepFurtherPages` then puts back the older fights that were
 * already loaded, while `callMore` simply appends the next range. The table builds one
 * `AllianceWarResultCell` per entry, and its index goes straight into `m_results`, so a change to
 * the list must be followed by a reload.
 */
#include "Classes/view/popup/alliance/war/AllianceWarResultView.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PullToLoad.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/alliance/CooperationCommands.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PageRefresh.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/shortened.h"

namespace game {

AllianceWarResultView* AllianceWarResultView::create() { return initialised(new AllianceWarResultView); }

bool AllianceWarResultView::init() {
    if (!load("AllianceWarResultView")) return false;
    addChild(PullToLoad::create(m_table, [this] { callMore(); }));
    PageRefresh::addTo(this, {"msg_change_alliance_military_num", "NeedSendGetAllianceInfo"});
    // Without an alliance there is nothing to request. The null answer adds no rows, but still
    // makes `getServerData` show the text for an empty list.
    data()->playerInfo.isInAlliance() ? askServer() : getServerData(nullptr);
    return true;
}

void AllianceWarResultView::bindLayout(LayoutBinder& layout) {
    AllianceListPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_tip);
}

void AllianceWarResultView::onEnter() {
    AllianceListPage::onEnter();
    showTitle(lang(texts::warResults), HudPage);
}

void AllianceWarResultView::askServer() {
    // Send no second request while the first one is still open: this function is also called at the start of a new day.
    if (m_isAsking || !data()->playerInfo.isInAlliance()) return;
    const auto replace = [this](Object* answer) {
        // Emptying the list first prevents the first page from appearing twice, because
        // `getServerData` appends. The old rows live on in `before` for the next step.
        const std::vector<AllianceFightInfo> before = std::exchange(m_results, {});
        getServerData(answer);
        keepFurtherPages(before);
    };
    request::warResults(data()->playerInfo.getAllianceId(), Outcome(this).raising(m_isAsking).granted(replace));
}

/// Restores the pages that the player had loaded: the answer contains only the first one.
void AllianceWarResultView::keepFurtherPages(const std::vector<AllianceFightInfo>& before) {
    // With an empty answer there is no last row to compare with, so the older fights are dropped
    // too.
    if (m_results.empty()) return;
    // The copy fixes the end of the first page. `m_results` grows in the loop, so its own last row
    // would move.
    const std::vector<AllianceFightInfo> page = m_results;
    for (const AllianceFightInfo& fight : before) {
        const auto isSame = [&](const AllianceFightInfo& each) {
            return each.time == fight.time && each.attackName == fight.attackName && each.defName == fight.defName;
        };
        // Relies on the newest fight coming first. If the new page ends at time 50, an old fight
        // at 70 is dropped and one at 40 is kept. One at exactly 50 is kept only if the page does
        // not contain it already, since several fights can share a time.
        if (fight.time <= page.back().time && std::none_of(page.begin(), page.end(), isSame)) m_results.push_back(fight);
    }
    if (m_results.size() > page.size()) reloadInPlace(m_table);
}

void AllianceWarResultView::getServerData(Object* answer) {
    // The cast yields null for a null answer and for any other type, and the loop then adds
    // nothing.
    const auto* rows = dynamic_cast<Array*>(answer);
    for (unsigned i = 0; rows && i < rows->count(); ++i)
        if (rows->dictAt(i)) m_results.emplace_back().parseInfo(rows->dictAt(i));
    reloadInPlace(m_table);
    m_tip->setString(m_results.empty() ? lang(texts::noWarsYet) : "");
}

// The number of loaded rows is the start of the next range: 20 rows ask for 20 to 40. Lists of
// fewer than 11 rows or more than 499 send nothing.
void AllianceWarResultView::callMore() {
    constexpr int fewest = 11, most = 499, pageSize = 20;
    const int count = static_cast<int>(m_results.size());
    if (count < fewest || count > most) return;
    (new AllianceFightBulletinCommand(count, count + pageSize))
        ->sendAndRelease(Outcome(this).spinnerOver(m_infoList).granted(&AllianceWarResultView::getServerData));
}

TableViewCell* AllianceWarResultView::tableCellAtIndex(TableView*, long index) { return rowWith<AllianceWarResultCell>(m_results[index]); }

AllianceWarResultCell* AllianceWarResultCell::create(const AllianceFightInfo& fight) {
    return initialised(new AllianceWarResultCell, fight);
}

bool AllianceWarResultCell::init(const AllianceFightInfo& fight) {
    if (!CCBLoadFile("AllianceWarResultCell", this, this)) return false;
    setData(fight);
    return true;
}

void AllianceWarResultCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_resultTxt1, m_resultTxt2, m_attTxt, m_defTxt, m_timeTxt, m_iconNode);
}

// The left side is the attacker if `selfIsAtt` is set, otherwise the defender. `win` is read from
// the left side's view, and every value except 1 counts as a defeat, which greys the whole row.
void AllianceWarResultCell::setData(const AllianceFightInfo& fight) {
    constexpr int byMonster = 8, longestName = 17, kept = 16;
    constexpr Color3 grey{148, 148, 148}, bright{0, 171, 220}, pale{101, 153, 178};
    // An attack of this type gets its name from `monsterId`, not from the attacker's name and
    // alliance.
    const std::string attacker =
        fight.type == byMonster ? CCCommonUtils::getNameById(fight.monsterId) : nameWithAlliance(fight.attackName, fight.attAsn);
    const std::string defender = nameWithAlliance(fight.defName, fight.defAsn);
    const bool hasWon = fight.win == 1;
    m_attTxt->setString(shortened(fight.selfIsAtt ? attacker : defender, longestName, kept));
    m_defTxt->setString(shortened(fight.selfIsAtt ? defender : attacker, longestName, kept));
    m_resultTxt1->setString(lang(hasWon ? texts::warVictory : texts::warDefeat));
    m_resultTxt2->setString(lang(hasWon ? texts::warDefeat : texts::warVictory));
    m_timeTxt->setString(agoText(now() - static_cast<int>(fight.time)));
    for (const auto& label : {m_resultTxt1, m_resultTxt2}) label->setColor(hasWon ? bright : grey);
    for (const auto& label : {m_attTxt, m_defTxt, m_timeTxt}) label->setColor(hasWon ? pale : grey);
    Sprite* icon = CCLoadSprite::createSprite(fight.selfIsAtt ? "lianmeng_zhan_gongji.png" : "lianmeng_zhan_fangyu.png");
    CCCommonUtils::setSpriteGray(icon, !hasWon);
    // Filling the same cell again would otherwise stack a second icon on the first.
    m_iconNode->removeAllChildren();
    m_iconNode->addChild(CCCommonUtils::setSpriteMaxSize(icon, 74, true));
}

}
