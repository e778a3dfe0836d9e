/*
 * Lets the user pick a banner from a grid and sends the choice to the server. Cells and page talk
 * through one notification that carries the banner code: a tapped cell posts it, the cells update
 * their marks, and the page stores it and enables or disables the button. The server's current
 * banner is announced the same way, so it appears as selected. A change goes through a question,
 * then the command, then a notification for other listeners.
 */
#include "Classes/view/popup/kingdom/CountryChooseFlagView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CellList.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/kingdom/KingdomCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/net/answerOf.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/world/mapViews.h"

namespace game {

namespace {
// Registers the page under its name when the program starts, so it can be created from that name.
const ViewEntry<CountryChooseFlagView> s_entry("CountryChooseFlagView", [] { return CountryChooseFlagView::create(); });

constexpr const char* selected = "select_banner_cell";
// The codes are split at single spaces. The literals are joined without a separator, so a line
// that is followed by another must end with a space; otherwise "LT" and "ZA" would become "LTZA".
constexpr const char* banners =
    "UN US KR GB RU ID TH AE VN TR FR IN DE TW IT CN CA ES PL PH MY BR AU RO NL EG IR BG SE HU BE AT RS CH HK HR SK UA MX FI PT LT "
    "ZA NZ GR DK CZ IL IE SG NO JP SI MM LV CL EE MK AZ AR SA YE KH CP BY PE BD KZ TN AL AM LI PA SY DZ KW VE BH LA LU EC UZ PK AO";

// Gives an empty text for null or for an object that is not a String.
std::string textOf(Object* object) {
    const auto* text = dynamic_cast<String*>(object);
    return text ? text->text() : "";
}
}

CountryFlagCell* CountryFlagCell::create() { return initialised(new CountryFlagCell); }

bool CountryFlagCell::init() {
    if (!TableViewCell::init() || !CCBLoadFile("CountryFlagCell", this, this)) return false;
    // m_banner is read at the time of the tap, so a reused cell posts the banner that it shows
    // now.
    TapArea::addTo(m_clickNode, [this] { post(selected, String::create(m_banner)); });
    news()->addObserver(this, &CountryFlagCell::clickHead, selected);
    return true;
}

void CountryFlagCell::setData(const std::string& banner, bool isSelected) {
    m_banner = banner;
    m_head->removeAllChildren();
    m_head->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(loadBanner(banner)), 120));
    m_selectNode->setVisible(isSelected);
}

// The comparison both sets and clears the mark, so the cell chosen before needs no message of its
// own.
void CountryFlagCell::clickHead(Object* banner) { m_selectNode->setVisible(textOf(banner) == m_banner); }

void CountryFlagCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_selectNode, m_head, m_clickNode); }

CountryChooseFlagView* CountryChooseFlagView::create() { return initialised(new CountryChooseFlagView); }

bool CountryChooseFlagView::init() {
    if (!initWithLayout("CountryChooseFlagView")) return false;
    stretchToWindow({m_viewBg, m_listContainer}, {m_changeBtn});
    CCCommonUtils::setButtonTitle(m_changeBtn, lang(texts::ok));
    // Nothing is chosen yet; onPicClick enables the button later.
    m_changeBtn->setEnabled(false);
    for (const std::string& banner : CCCommonUtils::splitString(banners, " "))
        if (loadBanner(banner) == banner + ".png") m_banners.push_back(banner);
    // Cells that scroll into view after a choice have missed the notification, so their mark comes
    // from m_selected.
    CellList* grid = CellList::addTo<CountryFlagCell>(
        m_listContainer, {150, 125}, [this] { return m_banners.size(); },
        [this](auto* cell, int index) { cell->setData(m_banners[index], m_banners[index] == m_selected); });
    grid->setColumns(4);
    grid->reload();
    (new KingdomBannerCommand)->sendAndRelease(Outcome(this).granted(&CountryChooseFlagView::getFlagSuccess));
    return true;
}

void CountryChooseFlagView::onEnter() {
    LayoutPopup::onEnter();
    setTitleName(lang(texts::kingdomBanner));
    news()->addObserver(this, &CountryChooseFlagView::onPicClick, selected);
}

// m_current must be set before the post. onPicClick then finds both codes equal and leaves the
// button disabled, while the cells mark the banner. Without a current banner nothing is posted.
void CountryChooseFlagView::getFlagSuccess(Object* result) {
    m_current = answerOf(result)->stringForKey("banner");
    if (!m_current.empty()) post(selected, String::create(m_current));
}

void CountryChooseFlagView::onPicClick(Object* banner) {
    m_selected = textOf(banner);
    // Only a real change can be sent. With "US" as the current banner, a tap on "FR" enables the
    // button and a tap on "US" disables it again.
    m_changeBtn->setEnabled(!m_selected.empty() && m_selected != m_current);
}

void CountryChooseFlagView::onChangeClick(Object*, ControlEvent) {
    YesNoDialog::show(lang(texts::askToUseBanner), Callback::create(this, &CountryChooseFlagView::confirmFun));
}

// Runs only after the user agrees, and sends the m_selected of that moment.
void CountryChooseFlagView::confirmFun() {
    KingdomExecCommand::order(KingdomExecCommand::ChangeBanner, {{"banner", m_selected}},
                              Outcome(this).granted(&CountryChooseFlagView::changeSuccess));
}

void CountryChooseFlagView::changeSuccess(Object*) {
    post("kingdom_banner_change", String::create(m_selected));
    // The user may have left before the answer came. Going back then would close some other page.
    if (isRunning()) popups()->goBackPopupView();
}

void CountryChooseFlagView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_viewBg, m_listContainer, m_changeBtn);
    layout.selector("onChangeClick", this, &CountryChooseFlagView::onChangeClick);
}

}
