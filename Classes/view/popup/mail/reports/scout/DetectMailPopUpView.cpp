/*
 * Lays out a page for a scouting report, or for the notice that the player was scouted, as a
 * column of sections. addSections picks the sections by the mail's type, and each one reads its
 * own part of report() and adds nothing if a required part is missing. The sections share
 * m_cursorY, which falls as the column grows, so their order in addSections is their order on the
 * page. A section that changes its frame after appending it must move the cursor as well, or the
 * next section overlaps it or leaves a hole.
 */
#include "Classes/view/popup/mail/reports/scout/DetectMailPopUpView.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/shortened.h"
#include "Classes/view/popup/mail/mailButtons.h"
#include "Classes/view/popup/mail/reports/DetectArmyCell.h"
#include "Classes/view/popup/mail/reports/DetectBgCell.h"
#include "Classes/view/popup/mail/reports/scout/DetectCells.h"

namespace game {

namespace {
// `linePitch` serves both to size the frames and to place the rows in them. If the two uses
// differ, rows leave their frame.
constexpr float playerBlockHeight = 460, gap = 10, linePitch = 45, rowLeft = 60;

/// Returns the y coordinate of the lowest row in a section's frame. If it is the only row, it is centred.
float firstLineOf(std::size_t lines) { return lines == 1 ? 60 : 40; }

std::string totalOf(const Dictionary* counted) { return countText(counted->longForKey("total"), counted->boolForKey("about")); }

/// Returns the number of soldiers in all reinforcements as "total", and whether it is an estimate as "about". `armiesOfHelpers` contains a
/// list of armies for each helper.
Dictionary* summaryOf(const Array* armiesOfHelpers) {
    // The counts are read as int but added up in 64 bits, so that many large armies don't overflow
    // the sum.
    std::int64_t total = 0;
    bool about = false;
    for (int i = 0; i < countOf(armiesOfHelpers); ++i)
        for (const Dictionary* army : entriesOf(armiesOfHelpers->at<Array>(i))) {
            total += army->intForKey("count");
            about = army->boolForKey("about");
        }
    return rowOf({{"total", total}, {"about", about}});
}
}

bool DetectMailPopUpView::init(MailInfo* mail) {
    if (!initPage(mail, "DetectViewCCB")) return false;
    // Sharing is offered only for the player's own scouting and only to members of an alliance.
    m_shareBtn->setVisible(mail->type == MailInfo::Scouting && data()->playerInfo.isInAlliance());
    // This follows the line that sets the share button's visibility, so that line can't undo what
    // is hidden here.
    if (mail->fromChat) hideButtons();
    showOrFetch();
    return true;
}

void DetectMailPopUpView::bindLayout(LayoutBinder& layout) {
    ReportView::bindLayout(layout);
    BIND_MEMBERS(layout, m_mailTitle);
    layout.selector("onShareClick", this, &DetectMailPopUpView::onShareClick);
}

void DetectMailPopUpView::tapped(Touch* touch) {
    // `m_target` is set only by addPlayerInfo. It stays null on the notice of having been scouted
    // and in reports without a "user".
    if (m_target) m_target->cellTouch(touch);
}

void DetectMailPopUpView::onShareClick(Object*, ControlEvent) {
    // A report without a "user" gives an empty dictionary here, so the names can be read without a
    // test for null.
    const Dictionary* user = orEmpty(report()->dictForKey("user"));
    mailButtons::share(*m_mail, lang(texts::iScoutedPlayer, nameWithAlliance(user->stringForKey("name"), user->stringForKey("abbr"))));
}

// Sections of the report

void DetectMailPopUpView::addSections() {
    constexpr float bottomMargin = 20, slack = 3;
    constexpr int longestTitle = 30;
    // The notice to a scouted player consists of the scouting player's block alone. The sections
    // of the other branch describe the target of the player's own scouts.
    if (m_mail->type == MailInfo::Scouted) {
        m_mailTitle->setString(shortened(m_mail->title, longestTitle));
        append(DetectedByPlayerCell::create(m_mail), playerBlockHeight);
    } else {
        m_mailTitle->setString(lang(texts::scoutingSucceeded));
        addPlayerInfo();
        addResourceInfo();
        addCityDefence();
        addSelfHeroInfo();
        addAllianceHelpInfo();
        if (report()->has("fort")) addFortInfo();
        if (report()->has("tower")) addTowerInfo();
        m_cursorY -= bottomMargin;
    }
    m_cursorY -= slack;
}

DetectBgCell* DetectMailPopUpView::addCountedSection(const char* captionId, const std::string& number, float growth) {
    DetectBgCell* frame = DetectBgCell::create("");
    frame->setNumTitle(lang(captionId), number);
    // The frame gets its final height before it is appended, because append is given that height.
    // Callers add their rows to the returned frame afterwards.
    frame->setBgHeight(frame->getBgCellHeight() + growth);
    append(frame, frame->getBgCellHeight(), gap);
    return frame;
}

void DetectMailPopUpView::resetCellBG(DetectBgCell* frame) {
    // `spare` is the part of the section below its title bar, less the gap. With a cell 160 high
    // and a title of 40, it is 160 - 40 - 10 = 110.
    const float spare = frame->getBgCellHeight() - frame->m_titleBG->getContentSize().height - gap;
    growBy(frame->m_bg, -spare);
    // The background shrinks by `spare` and is raised by the same amount, and the cursor goes back
    // up by it too. The next section then follows directly below the title bar.
    raiseBy(frame->m_bg, spare);
    frame->m_kuangbg->setVisible(false);
    m_cursorY += spare;
}

void DetectMailPopUpView::addPlayerInfo() {
    Dictionary* user = report()->dictForKey("user");
    if (!user) return;
    m_target = DetectPlayerInfoCell::create(user, m_mail->pointType);
    append(m_target, playerBlockHeight);
}

void DetectMailPopUpView::addResourceInfo() {
    constexpr float fontSize = 24, amountOffset = 330;
    const Dictionary* stores = report()->dictForKey("resource");
    if (!stores) return;
    const auto entries = entriesOf(prizes()->getRewardArr(stores));
    const int rows = static_cast<int>(entries.size());
    DetectBgCell* frame = DetectBgCell::create(lang(texts::ownedLabel));
    frame->makeRoomFor(rows, linePitch);
    append(frame, frame->getBgCellHeight(), gap);
    // Rows are placed from the bottom up, so the first entry is the lowest one. Three entries lie
    // at y = 40, 85 and 130, a single one at 60.
    float y = firstLineOf(entries.size());
    for (const Dictionary* entry : entries) {
        // The amount is anchored at its right edge, at x = 60 + 330 = 390, so that amounts of
        // different lengths line up.
        addLabel(frame->m_bg, CC_CMDITOA(entry->longForKey("value")) + " +", fontSize, captionBrown, {rowLeft + amountOffset, y},
                 {1, 0.5f});
        frame->addRow(DetectRewardPreviewCell::create(entry->intForKey("type"), entry->intForKey("notCollect"), 0, false), {rowLeft, y});
        y += linePitch;
    }
    // The shade has to come directly after the resource section, because coverWithShield measures
    // upwards from the cursor.
    if (stores->boolForKey("isResourceShieldState")) coverWithShield(rows);
}

void DetectMailPopUpView::coverWithShield(int rows) {
    constexpr float width = 625, textWidth = 600, fontSize = 24, rim = 25;
    // Three rows give 3 * 45 + 25 = 160. The words are centred half of that above the cursor, over
    // the rows just added.
    const float height = rows * linePitch + rim;
    Node* shade = ColorLayer::create(Color4(0, 0, 0, 127), width, height);
    append(shade, 0);
    CCLabelZD* words =
        addLabel(m_contentNode, lang(texts::resourcesAreProtected), fontSize, WHITE, {width / 2, m_cursorY + height / 2}, {0.5f, 0.5f});
    words->setAlignment(TextAlign::Center);
    words->setDimensions(textWidth, 0);
}

void DetectMailPopUpView::addCityDefence() {
    const Dictionary* stores = report()->dictForKey("resource");
    // The wall's values are stored with the resources. The section is left out if that dictionary
    // or its "cityDefValue" is missing.
    if (!stores || !stores->has("cityDefValue")) return;
    resetCellBG(addCountedSection(texts::wallDefence,
                                  CC_CMDITOA(stores->intForKey("cityDefValue")) + "/" + CC_CMDITOA(stores->intForKey("cityDefMax"))));
}

void DetectMailPopUpView::addSelfHeroInfo() {
    constexpr float forFirstRow = 60;
    const Dictionary* defence = report()->dictForKey("defence");
    if (!defence) return;
    const auto kinds = entriesOf(defence->arrayForKey("arms"));
    // Without any kinds of soldiers only the title with the total remains. This return also
    // protects the next line, where `size() - 1` is unsigned and would wrap to a huge number for
    // an empty list.
    if (kinds.empty()) return resetCellBG(addCountedSection(texts::defenders, totalOf(defence)));
    // The first row adds 60 to the height and each further one a pitch, so three kinds add 60 plus
    // two pitches.
    DetectBgCell* frame = addCountedSection(texts::defenders, totalOf(defence), forFirstRow + DetectArmyCell::pitch * (kinds.size() - 1));
    float y = 40;
    for (const Dictionary* kind : kinds) {
        frame->addRow(DetectArmyCell::create(kind->stringForKey("id"), kind->intForKey("num"), defence->boolForKey("about")), {0, y});
        y += DetectArmyCell::pitch;
    }
}

void DetectMailPopUpView::addAllianceHelpInfo() {
    constexpr float left = 25, insideFrame = 90, frameRoom = 75;
    const Array *helpers = report()->arrayForKey("rein_detail"), *armies = report()->arrayForKey("rein_about_detail");
    // Reports without a summary get one computed from the armies. It is stored in the report
    // itself, so a later layout of the same report finds it and doesn't add up again.
    if (armies && !report()->has("rein_about")) report()->setObject(summaryOf(armies), "rein_about");
    const Dictionary* summary = report()->dictForKey("rein_about");
    if (!summary) return;
    DetectBgCell* frame = addCountedSection(texts::reportedReinforcements, totalOf(summary));
    // A summary without details about the helpers still shows its total, in the title bar alone.
    if (!countOf(helpers)) return resetCellBG(frame);
    for (int i = 0; i < countOf(helpers); ++i) {
        // Helpers and armies are parallel lists: entry i of one belongs to entry i of the other.
        // Without a list of armies the blocks show only the players.
        AllianceHelpCell* block = AllianceHelpCell::create(orEmpty(helpers->dictAt(i)), armies ? armies->at<Array>(i) : nullptr);
        block->setPosition(left, m_cursorY + insideFrame);
        m_contentNode->addChild(block);
        // The block's origin is its upper edge, so the cursor falls by the block's height to where
        // the next one starts.
        m_cursorY -= block->getH();
    }
    // Part of the blocks fits into the frame as it was appended, so the cursor takes back 75.
    // Blocks of 100 and 150 lower it by 250 - 75 = 175 in all. The frame is then stretched down
    // from its position to the cursor.
    m_cursorY += frameRoom;
    frame->extendDownwards(frame->getPositionY() - m_cursorY);
}

void DetectMailPopUpView::addFortInfo() {
    constexpr float laidOutRoom = 85;
    const Dictionary* fort = orEmpty(report()->dictForKey("fort"));
    // The traps are stored under one of two keys, and "forts" takes precedence.
    const auto traps = entriesOf(fort->arrayForKey(fort->has("forts") ? "forts" : "fortsarray"));
    // The frame already has room for 85, so only the excess counts: three traps need 3 * 45 = 135
    // and add 50.
    DetectBgCell* frame = addCountedSection(texts::reportedTraps, totalOf(fort), linePitch * traps.size() - laidOutRoom);
    if (traps.empty()) return resetCellBG(frame);
    float y = firstLineOf(traps.size());
    for (const Dictionary* trap : traps) {
        const std::string name = CCCommonUtils::getNameById(trap->stringForKey("id"));
        frame->addRow(OccupyLossPreviewCell::create(name, trap->intForKey("num"), fort->boolForKey("about")), {rowLeft, y});
        y += linePitch;
    }
}

void DetectMailPopUpView::addTowerInfo() {
    constexpr float leftOfTwo = 151, rightOfTwo = 384, alone = 262, growth = 60;
    DetectBgCell* frame = DetectBgCell::create(lang(texts::turret));
    append(frame, frame->getBgCellHeight(), gap);
    auto towers = entriesOf(report()->arrayForKey("tower"));
    // "tower" may be a list or a single dictionary. A dictionary is turned into a list of one, so
    // the code below handles both forms alike.
    if (Dictionary* tower = report()->dictForKey("tower")) towers = {tower};
    const auto addTower = [frame](const Dictionary* tower, float x) {
        const std::string level = lang(texts::levelPrefix) + countText(tower->intForKey("level"), tower->boolForKey("about"));
        frame->addRow(MailItemCell::create(level, "pic417000_2.png", ""), {x, 0});
    };
    // A single tower stands in the middle at x = 262, while two stand at 151 and 384.
    if (!towers.empty()) addTower(towers[0], towers.size() > 1 ? leftOfTwo : alone);
    if (towers.size() > 1) addTower(towers[1], rightOfTwo);
    frame->extendDownwards(growth);
    // append used the frame's height before it was extended, so the cursor has to follow by the
    // same 60.
    m_cursorY -= growth;
}

}
