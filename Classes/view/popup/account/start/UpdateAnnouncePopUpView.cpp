/*
 * Shows the server's version, whether the installed one differs from it, and a scrollable list of
 * release notes. init() runs showVersions() for the text and the update button, then setContent()
 * for the notes. setContent() goes through the rows of the "upgradeNotice" group, numbers the
 * headings and stacks the lines downwards, each placed by addLabelZD() below the total height so
 * far.
 */
#include "Classes/view/popup/account/start/UpdateAnnouncePopUpView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/GameController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"

namespace game {

namespace {
const ViewEntry<UpdateAnnouncePopUpView> s_entry("UpdateAnnouncePopUpView", [] { return UpdateAnnouncePopUpView::create(); });

constexpr int numberedLevels = 3;

// Style of a line: `numberX` and `textX` are the left edges of the number and the text, and `gap`
// is the space below the line.
struct Look {
    Color3 color;
    float size, numberX, textX, gap;
};
// Levels 1 to 3 are the numbered headings. Level 4 has the colour and size of level 3, but no
// number, indent or gap; other levels are plain white text.
Look lookOf(int level) {
    switch (level) {
        case 1: return {{225, 222, 194}, 30, 0, 30, 24};
        case 2: return {{255, 242, 136}, 26, 50, 100, 20};
        case 3: return {{239, 202, 136}, 24, 100, 160, 16};
        case 4: return {{239, 202, 136}, 24, 0, 0, 0};
        default: return {WHITE, 24, 0, 0, 0};
    }
}

/// Returns the number of the next heading, such as "2.1" after "2" if `level` is 2; "" for plain text.
std::string nextNumber(std::vector<int>& counters, int level) {
    if (level < 1 || level > numberedLevels) return "";
    // Resizing drops the counters of deeper levels and starts new ones at 0. Levels 1, 2, 2, 3, 1,
    // 2 give "1", "1.1", "1.2", "1.2.1", "2", "2.1". A skipped level shows as 0: level 3 right
    // after the first level 1 gives "1.0.1".
    counters.resize(level);
    ++counters.back();
    std::string number;
    for (const int counter : counters) number += (number.empty() ? "" : ".") + std::to_string(counter);
    return number;
}
}

UpdateAnnouncePopUpView* UpdateAnnouncePopUpView::create() { return initialised(new UpdateAnnouncePopUpView); }

bool UpdateAnnouncePopUpView::init() {
    if (!initWithLayout("UpdateAnnounceView")) return false;
    setShowUItype(HudPage);
    setTitleName(lang(texts::version) + " " + data()->serverVersion);
    // Stretch before setContent(), which takes the width of the lines from m_container.
    stretchToWindow({m_BG, m_container});
    showVersions();
    setContent();
    return true;
}

void UpdateAnnouncePopUpView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_BG, m_container, m_updateText, m_updateBtn);
    layout.selector("onUpdateBtnClick", this, &UpdateAnnouncePopUpView::onUpdateBtnClick);
}

void UpdateAnnouncePopUpView::showVersions() {
    // The versions are only compared for equality, so a client newer than the server counts as
    // behind too.
    const bool isBehind = data()->clientVersion != data()->serverVersion;
    const std::string installed = lang(texts::installedVersion, data()->clientVersion);
    m_updateText->setString(isBehind ? installed + ", " + lang(texts::newestVersion, data()->serverVersion) : installed);
    m_updateBtn->setVisible(isBehind);
    CCCommonUtils::setButtonTitle(m_updateBtn, lang(texts::updateGame));
    // When the versions match, the button is hidden and the text is centred around x = 0.
    if (isBehind) return;
    m_updateText->setAlignment(TextAlign::Center);
    m_updateText->setAnchorPoint(0.5f, 0.5f);
    m_updateText->setPositionX(0);
}

void UpdateAnnouncePopUpView::setContent() {
    m_notes = Node::create();
    std::vector<int> counters;
    float height = 0;
    const Dictionary* rows = CCRapidXMLParser::getInstance()->getGroupByKey("upgradeNotice");
    for (const std::string& id : rows->keys()) {
        const Dictionary* row = rows->dictForKey(id);
        const int level = row->intForKey("title_lv");
        // y grows upwards, so a line's top is at minus the height used so far. After a first
        // heading 36 high with a gap of 24, the next line starts at y = -60.
        height += addLabelZD(level, nextNumber(counters, level), row->stringForKey("content"), -height) + lookOf(level).gap;
    }
    ScrollView* list = addScrollView(m_container);
    list->addChild(m_notes);
    showFromTop(list, m_notes, height);
}

float UpdateAnnouncePopUpView::addLabelZD(int level, const std::string& number, const std::string& textId, float y) {
    const Look look = lookOf(level);
    const auto add = [&](const std::string& text, float x) {
        CCLabelZD* label = CCLabelZD::create(text, look.size);
        label->setAlignment(TextAlign::Left);
        // The width ends at the container's right edge whatever the indent, and the height of 0
        // lets the label grow with its wrapped text.
        label->setDimensions(m_container->getContentSize().width - x, 0);
        label->setColor(look.color);
        label->setAnchorPoint(0, 1);
        label->setPosition(x, y);
        m_notes->addChild(label);
        return label->getTextSize().height;
    };
    // The number's height is ignored: the text beside it decides how far down the next line goes.
    add(number, look.numberX);
    return add(lang(textId), look.textX);
}

void UpdateAnnouncePopUpView::onUpdateBtnClick(Object*, ControlEvent) { GameController::getInstance()->updateVersion(); }

}
