/*
 * Explains a resource in a scrolling list of sections, each with a title, a text and a picture.
 * The kind given at creation selects an entry from a fixed table, and fillSections writes it into
 * labels and nodes that the layout already has. The sections are stacked by the measured heights
 * of their texts, and the list then starts at its upper end.
 */
#include "Classes/view/popup/TipsWithPicView.h"

#include <map>

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"

namespace game {

namespace {
// The title and text are keys for lang, and the picture is the name of a sprite.
struct Section {
    const char *title, *text, *picture;
};
// The name is a key as well; its translation is inserted into the heading and the section titles.
struct Guide {
    const char* name;
    std::vector<Section> sections;
};

// Sections are listed from top to bottom. A further section in a guide needs its own numbered
// labels and nodes in the layout, because fillSections creates none.
const std::map<std::string, Guide> guides = {{"Food",
                                              {texts::foodInGuide,
                                               {{texts::whatResourceIsFor, texts::whatFoodIsFor, "guide_info_farm_0.png"},
                                                {texts::whereResourceComesFrom, texts::whereFoodComesFrom, "guide_info_farm_1.png"}}}},
                                             {"Wood",
                                              {texts::woodInGuide,
                                               {{texts::whatResourceIsFor, texts::whatWoodIsFor, "guide_info_wood_0.png"},
                                                {texts::whereResourceComesFrom, texts::whereWoodComesFrom, "guide_info_wood_1.png"}}}},
                                             {"Iron",
                                              {texts::ironInGuide,
                                               {{texts::whatResourceIsFor, texts::whatIronIsFor, "guide_info_iron_0.png"},
                                                {texts::whereResourceComesFrom, texts::whereIronComesFrom, "guide_info_iron_1.png"}}}},
                                             {"Stone",
                                              {texts::stoneInGuide,
                                               {{texts::whatResourceIsFor, texts::whatStoneIsFor, "guide_info_stone_0.png"},
                                                {texts::whereResourceComesFrom, texts::whereStoneComesFrom, "guide_info_stone_1.png"}}}},
                                             {"Gold",
                                              {texts::goldSource,
                                               {{texts::preciousAndRare, texts::goldBuysTime, "guide_info_gold_2.png"},
                                                {texts::whatResourceIsFor, texts::goldHiresAndProtects, "guide_info_gold_0.png"},
                                                {texts::whereResourceComesFrom, texts::whereGoldComesFrom, "guide_info_gold_1.png"}}}}};

const ViewEntry<TipsWithPicView> s_entry(
    "TipsWithPicView", [] { return TipsWithPicView::create("Gold"); }, true);

/// Height of a section's title and picture, without its text.
constexpr int sectionHeight = 290;
}

TipsWithPicView* TipsWithPicView::create(const std::string& kind) { return initialised(new TipsWithPicView, kind); }

bool TipsWithPicView::init(const std::string& kind) {
    if (!initWithLayout("TipsWithPicView")) return false;
    // An unknown kind still opens the view, with the layout's own content. The check also protects
    // fillSections, where at would throw.
    if (guides.count(kind)) fillSections(kind);
    return true;
}

void TipsWithPicView::fillSections(const std::string& kind) {
    const Guide& guide = guides.at(kind);
    const std::string name = lang(guide.name);
    m_infoLabels[1]->setString(lang(texts::aboutResource, name));

    // Clears what the layout put into the holder, so that the scroll view does not share it with
    // old content.
    m_infoList->removeAllChildren();
    ScrollView* list = addScrollView(m_infoList);
    float top = 0;
    // Place the last section first, because y counts from the lower end of the list.
    for (std::size_t i = guide.sections.size(); i > 0; --i) {
        const Section& section = guide.sections[i - 1];
        // Label 1 is the heading, so section 1 uses labels 2 and 3, section 2 uses 4 and 5, and
        // section 3 uses 6 and 7. Pictures and section nodes are numbered from 1.
        CCLabelZD *title = m_infoLabels[2 * i], *text = m_infoLabels[2 * i + 1];
        title->setString(lang(section.title, name));
        text->setString(lang(section.text));
        Sprite* picture = CCLoadSprite::createSprite(section.picture);
        picture->setAnchorPoint(0, 0);
        m_spriteNodes[i]->addChild(picture);
        // Measured after the text is set. If the last text is 100 high and the one before it 120,
        // top becomes 390 and then 800.
        top += static_cast<float>(static_cast<int>(text->getContentSize().height * text->getOriginScaleY()) + sectionHeight);
        // The node's y is the upper end of its section, as top already includes the section's
        // height.
        m_infoNodes[i]->setPositionY(top);
        list->addChild(m_infoNodes[i]);
    }
    // After the loop, top is the sum of all sections and thus the height to scroll through.
    list->setContentSize(list->getViewSize().width, top);
    list->showTop();
}

void TipsWithPicView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoList, m_closeBtn);
    // Binds the numbered members as whole groups, which fillSections then reaches by index.
    layout.members("m_infoLabel", m_infoLabels).members("m_spriteNode", m_spriteNodes).members("m_infoNode", m_infoNodes);
    layout.selector("onCloseBtnClick", this, &TipsWithPicView::onCloseBtnClick);
}

void TipsWithPicView::onCloseBtnClick(Object*, ControlEvent) { closeSelf(); }

}
