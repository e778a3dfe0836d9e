/*
 * Works the moderators' chat pages through their own buttons and checks what they send and show.
 * The fixture enters the city, clears the popups and installs an answerer that records the
 * moderators' commands and replies from a table filled by the tests. A row must be in that table
 * before the page or press that asks for it. The tests compare the record as one text, so the
 * order of commands counts, and reading it empties it.
 */
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/NetController.h"
#include "Classes/view/popup/chat/moderators/MODContactView.h"
#include "Classes/view/popup/chat/moderators/MODLanguageView.h"
#include "Classes/view/popup/chat/moderators/MODManagerPopUpView.h"
#include "Classes/view/popup/chat/moderators/MODView.h"
#include "Classes/view/popup/mail/writing/MailDialogView.h"
#include "tests/support/RoadStage.h"

namespace game {
namespace {

struct Moderators : RoadStage {
    void SetUp() override {
        ASSERT_TRUE(enterCity());
        rest();
        popups()->removeAllPopupView();
        NetController::shared()->setAnswerer([this](const std::string& name, Dictionary* params) -> Dictionary* {
            // With position 0, rfind matches only at the start, so modlang.list.get is recorded
            // too, while other commands get null and leave no trace.
            if (name.rfind("mod", 0) != 0) return nullptr;
            m_asked += name;
            // Values follow the order of this list, not the order in which the page set them, and
            // absent keys are skipped. A search for Edda in kingdom 7 becomes "mod.search.user 7
            // Edda;".
            for (const char* key : {"serverId", "name", "uid", "lang"})
                if (params->has(key)) m_asked += " " + params->stringForKey(key);
            m_asked += ";";
            return answers.count(name) ? answers[name].get() : nullptr;
        });
    }
    // The answerer holds a pointer to this fixture while the controller is shared, so it has to go
    // before the fixture does.
    void TearDown() override { NetController::shared()->setAnswerer(nullptr); }

    void open(PopupBaseView* page) {
        popups()->addPopupInView(page);
        rest();
    }
    /// Returns the moderators' commands since the last call.
    std::string asked() { return std::exchange(m_asked, ""); }
    /// Returns the first visible button without a title.
    static Button* pictureButton() {
        // The result depends on the page on top: it starts the search in MODManagerPopUpView and
        // opens the choice of languages in MODContactView.
        return findShown<Button>(top(), [](Button* each) { return each->getCurrentTitle().empty(); });
    }
    static Array* arrayOf(std::initializer_list<Dictionary*> rows) {
        Array* list = Array::create();
        for (Dictionary* row : rows) list->addObject(row);
        return list;
    }

    // The row for a command name is given again on each request until a test replaces it. A
    // command without a row is still recorded but gets null.
    std::map<std::string, Ref<Dictionary>> answers;

private:
    std::string m_asked;
};

TEST_F(Moderators, TheSalaryIsPaidOnceWhenItIsDue) {
    // The two 60s cancel out: last payment plus interval is now - 60 + time + 60, so the salary
    // falls due at now + time. With -10 the interval is 50 and ended 10 ago.
    const auto salaryIn = [](int time) {
        return rowOf({{"lastModGoldGetTime", now() - 60}, {"modGoldGetTimeInterval", time + 60}, {"modGoldAmount", 500}});
    };
    const int gold = data()->playerInfo.gold;
    answers["mod.get.gold"] = rowOf({{"gold", gold + 500}});
    answers["mod.get.gold.info"] = salaryIn(3600000);
    open(MODView::create());
    pressText(lang(texts::collectSalary));
    EXPECT_EQ(asked(), "mod.get.gold.info;") << "the salary is not due yet";
    EXPECT_FALSE(shows(lang(texts::allModerators))) << "only managers see the list of moderators";

    answers["mod.get.gold.info"] = salaryIn(-10);
    open(MODView::create());
    pressText(lang(texts::collectSalary));
    // The answer holds the new total, not the 500 added, so the gold alone would not reveal a
    // second payment. The record does: one mod.get.gold for two presses.
    pressText(lang(texts::collectSalary));
    EXPECT_EQ(asked(), "mod.get.gold.info;mod.get.gold;mod.get.gold.info;");
    EXPECT_EQ(data()->playerInfo.gold, gold + 500);
}

TEST_F(Moderators, OnlyAPlayerWhoWasFoundIsAppointed) {
    open(MODManagerPopUpView::create(MODManagerPopUpView::Appoint));
    asked();
    const std::vector<EditBox*> boxes = allShown<EditBox>(top());
    const auto searchAndAppoint = [&](const char* kingdom, const char* name) {
        boxes.at(0)->setText(kingdom);
        boxes.at(1)->setText(name);
        press(pictureButton());
        pressText(lang(texts::appointModerator));
        return asked();
    };
    EXPECT_EQ(searchAndAppoint("7", ""), "");
    EXPECT_EQ(searchAndAppoint("0", "Edda"), "");
    answers["mod.search.user"] = rowOf({{"errorCode", texts::unknownLordName}});
    EXPECT_EQ(searchAndAppoint("7", "Eda"), "mod.search.user 7 Eda;");
    // The uid n2 is never typed in, so mod.set can only take it from this row.
    answers["mod.search.user"] = rowOf({{"uid", "n2"}, {"name", "Edda"}, {"pic", "g026"}, {"serverId", 7}});
    answers["mod.set"] = rowOf({{"remain", 2}});
    EXPECT_EQ(searchAndAppoint("7", "Edda"), "mod.search.user 7 Edda;mod.set 7 n2;");
    EXPECT_TRUE(shows(lang(texts::kingdomNumberPrefix) + "7"));
    EXPECT_TRUE(findText(scene(), lang(texts::moderatorAppointed, "2")));
}

TEST_F(Moderators, EachKingdomListsItsOwnModerators) {
    const auto moderator = [](const char* name) {
        return rowOf({{"result", arrayOf({rowOf({{"uid", "n1"}, {"name", name}, {"pic", "g026"}})})}});
    };
    world()->kingdoms.assign(2, {});
    std::tie(world()->kingdoms[0].id, world()->kingdoms[0].name) = std::pair(4, "North");
    std::tie(world()->kingdoms[1].id, world()->kingdoms[1].name) = std::pair(9, "South");
    answers["mod.search.mod"] = moderator("Aldric");
    open(MODManagerPopUpView::create(MODManagerPopUpView::List));
    EXPECT_TRUE(shows("Aldric"));

    // The table knows only the command name, not the kingdom, so this row must replace Aldric's
    // before the press on South.
    answers["mod.search.mod"] = moderator("Edda");
    ASSERT_TRUE(pressText("South"));
    EXPECT_EQ(asked(), "mod.search.mod 4;mod.search.mod 9;");
    EXPECT_TRUE(shows("Edda"));
    EXPECT_FALSE(shows("Aldric"));
    // The chosen kingdom's button is the disabled one; the test of its parent keeps out disabled
    // buttons elsewhere on the page.
    const auto chosen = [](Button* each) { return !each->isEnabled() && dynamic_cast<ServerCell*>(each->getParent()); };
    EXPECT_EQ(findShown<Button>(top(), chosen)->getCurrentTitle(), "South");
}

TEST_F(Moderators, TheChosenLanguageLeadsToItsModerator) {
    answers["modlang.list.get"] = rowOf({{"langlist", arrayOf({rowOf({{"lang", "en"}}), rowOf({{"lang", "fr"}})})}});
    answers["mod.choose"] = rowOf({{"uid", "n2"}, {"name", "Edda"}, {"lang", "fr"}});
    open(MODContactView::create());
    press(pictureButton());
    ASSERT_TRUE(top<MODLanguageView2>());
    press(findShown<Sprite>(allShown<MODLanguageViewCell>(top()).at(1)));
    ASSERT_TRUE(top<MODContactView>());

    pressText(lang(texts::helpDesk));
    EXPECT_FALSE(data()->isInOuterActivity) << "the help desk opens nothing, so the player has not left the game";
    pressText(lang(texts::writeToModerator));
    EXPECT_EQ(asked(), "modlang.list.get;mod.choose fr;");
    EXPECT_TRUE(top<MailDialogView>());
}

TEST_F(Moderators, TheDialogOffersTheLanguagesOfTheSettings) {
    constexpr int german = 5;
    // A mark of 1 hides a language and 0 offers it. With 0 at index 5 only, a single cell is left,
    // Deutsch.
    std::fill(std::begin(data()->languageMarks), std::end(data()->languageMarks), 1);
    data()->languageMarks[german] = 0;
    popups()->addPopupView(MODLanguageView::create());
    rest();
    EXPECT_EQ(allShown<MODLanguageViewCell>(top()).size(), 1);
    EXPECT_TRUE(shows("Deutsch"));
}

}
}
