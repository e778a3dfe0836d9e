/*
 * Provides the parts of the troops overview: the totals of the army, a cell per type of unit, and
 * a row of such cells for one category. `ownedKinds` selects and sorts the types;
 * `TroopTotalTmpInfoCellNew` filters them by category and creates a `TroopTmpInfoCellNew` for each
 * match. The cells point to the entries in the global lists instead of copying them, and a tap
 * passes that entry on to the detail page. The totals are read afresh from the controllers at each
 * call of `updateDetail`.
 */
#include "Classes/view/popup/troops/TroopsCells.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/troops/TrainingOrder.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/view/popup/troops/SoldierInfoView.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr float portraitScale = 0.7f, kindWidth = 154, soldierSide = 100, trapSide = 90;
constexpr int portraitSheet = 1;

std::string partOf(int part, int whole) { return CC_CMDITOA(part) + "/" + CC_CMDITOA(whole); }
}

std::vector<ArmyInfo*> ownedKinds(int mode) {
    std::vector<ArmyInfo*> kinds;
    // The loop variable must stay a reference: the pointers returned to callers point to the
    // entries of the global list, not to copies. They may be used only as long as those entries
    // exist.
    for (auto& [id, kind] : mode == TROOPS_TRAPS ? data()->fortList : data()->armyList)
        if (kind.free > 0 || kind.march > 0) kinds.push_back(&kind);
    // Compares the ids as numbers, because as text "107" would come before "99".
    std::sort(kinds.begin(), kinds.end(), [](auto* a, auto* b) { return text::toInt(a->armyId) < text::toInt(b->armyId); });
    return kinds;
}

// The totals of the army

TroopMoreInfoCell* TroopMoreInfoCell::create(int, const std::string&) { return initialised(new TroopMoreInfoCell); }

bool TroopMoreInfoCell::init() {
    if (!Node::init() || !CCBLoadFile("ResMoreInfoCellNew", this, this)) return false;
    m_title->setString(lang(texts::yourArmy));
    // The portrait is added by the callback once its sheet is loaded, while the totals below are
    // filled without waiting for it. The layout must be loaded before this call, since the
    // callback adds to `m_headPicNode`.
    CCLoadSprite::doLoadResourceAsync(GENERAL_PATH, Callback::create(this, &TroopMoreInfoCell::addPortrait), portraitSheet);
    updateDetail();
    return true;
}

void TroopMoreInfoCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_title, m_headPicNode);
    // Collects the numbered labels of the layout into two lists. `updateDetail` uses the indexes
    // 1, 2, 4, 5 and 6, so the layout must supply labels up to number 6.
    layout.members("m_troopText", m_captions).members("m_troopNumText", m_numbers);
}

void TroopMoreInfoCell::addPortrait() {
    const std::string face = data()->playerInfo.getPic();
    Sprite* portrait = CCLoadSprite::createSprite("lingzhu_lord_middle_" + face);
    portrait->setScale(portraitScale);
    m_headPicNode->addChild(portrait);
}

// Can be called again at any time after `init`, since it only replaces texts; `TroopsView` does so
// when the troops change.
void TroopMoreInfoCell::updateDetail() {
    const auto show = [this](int line, const char* captionId, const std::string& number) {
        m_captions[line]->setString(lang(captionId));
        m_numbers[line]->setString(number);
    };
    show(1, texts::allTroops, partOf(armies()->getTotalArmy(), TrainingOrder::roomForSoldiers()));
    show(2, texts::marchesInUse, partOf(world()->getCurrentMarchCount(), world()->getMaxMarchCount()));
    show(4, texts::trapsCaption, partOf(armies()->getTotalFortNum(), armies()->getMaxNumByType(ArmyController::Traps)));
    show(5, texts::woundedCaption, partOf(armies()->getTotalDead(), armies()->getMaxNumByType(ArmyController::Hospital)));
    show(6, texts::troopsNowAtHome, CC_CMDITOA(armies()->getTotalFree()));
}

// The cell for one type of soldier or trap

TroopTmpInfoCellNew* TroopTmpInfoCellNew::create(const std::string& id, int mode) { return initialised(new TroopTmpInfoCellNew, id, mode); }

bool TroopTmpInfoCellNew::init(const std::string& id, int mode) {
    const bool isTrap = mode == TROOPS_TRAPS;
    // Looks up the entry before anything is loaded, so an unknown id makes the creation fail.
    // `onDetailClick` can therefore rely on `m_kind` not being null.
    m_kind = isTrap ? ArmyController::findTraps(id) : ArmyController::findSoldiers(id);
    if (!m_kind || !Node::init() || !CCBLoadFile("TroopsTmpInfoCellNew", this, this)) return false;
    showPictureIn(m_picHead, isTrap ? m_kind->getBodyIcon() : m_kind->getHeadIcon(), isTrap ? trapSide : soldierSide);
    m_num->setString(CC_CMDITOA(m_kind->free));
    return true;
}

void TroopTmpInfoCellNew::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_picHead, m_num);
    layout.selector("onDetailClick", this, &TroopTmpInfoCellNew::onDetailClick);
}

void TroopTmpInfoCellNew::onDetailClick(Object*, ControlEvent) { popups()->addPopupView(SoldierInfoView::create(m_kind)); }

// The row with all types of one category

TroopTotalTmpInfoCellNew* TroopTotalTmpInfoCellNew::create(const std::string& arm, int mode) {
    return initialised(new TroopTotalTmpInfoCellNew, arm, mode);
}

bool TroopTotalTmpInfoCellNew::init(const std::string& arm, int mode) {
    if (!Node::init() || !CCBLoadFile("TroopsTotalTmpInfoCellNew", this, this)) return false;
    float x = 0;
    for (const ArmyInfo* kind : ownedKinds(mode)) {
        // The category arrives as text and is compared as a number. Types of other categories give
        // no cell.
        Node* cell = kind->getArm() == text::toInt(arm) ? TroopTmpInfoCellNew::create(kind->armyId, mode) : nullptr;
        if (!cell) continue;
        cell->setPosition(x, 0);
        m_listNode->addChild(cell);
        // Moves on only after a cell has been added, so skipped types leave no gap: the cells are
        // at 0, 154, 308 and so on.
        x += kindWidth;
    }
    return true;
}

void TroopTotalTmpInfoCellNew::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_listNode); }

}
