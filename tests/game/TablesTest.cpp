/*
 * The tests write small XML tables to disk, load them and look up rows by id or by group. Most of
 * them use CCRapidXMLParser with two folders, where a file in the first folder takes precedence
 * over its namesake in the second unless it is damaged. CCXMLParser reads single files or strings
 * and follows looser rules. The fixture creates both folders before each test and removes them
 * afterwards, so no table carries over.
 */
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/CCXMLParser.h"
#include "Classes/model/quests/GuideInfo.h"
#include "engine/device/Files.h"
#include "tests/support/ErrorLines.h"

namespace game {
namespace {

struct Tables : testing::Test {
    Tables() {
        for (const std::string& folder : {shipped, later}) files->createDirectory(folder);
    }
    ~Tables() override {
        for (const std::string& folder : {shipped, later}) files->removeDirectory(folder);
    }
    void put(const std::string& path, const std::string& text) { ASSERT_TRUE(files->write(path, text)); }
    std::string name(const std::string& id) const { return tables->getObjectByKey(id)->stringForKey("name"); }

    Files* files = Files::shared();
    // These paths are built from the member above, so that one must stay declared first. The
    // constructor's body runs after all of these members are set.
    const std::string shipped = files->getWritablePath() + "shipped/", later = files->getWritablePath() + "later/";
    const Ref<CCRapidXMLParser> tables = adopt(new CCRapidXMLParser);
    ErrorLines errors;
};

TEST_F(Tables, DownloadedTablesCountUnlessDamaged) {
    put(shipped + "arms.xml", R"(<Group x="arms"><a id="1" name="old"/></Group>)");
    put(shipped + "goods.xml", R"(<Group x="goods"><a id="2" name="old"/></Group>)");
    put(later + "arms.xml", R"(<Group x="arms"><a id="1" name="new"/></Group>)");
    // All three texts leave 60000 elements open, which could exhaust the stack of a parser that
    // recurses per level. In the second, closing tags inside attributes and comments make a plain
    // count look balanced. In the third, an unclosed quote can hide the tags that follow.
    std::string deep = R"(<Group x="goods"><a id="2" name="new"/>)", sly = deep, quoted = deep + "<a='>";
    for (int level = 0; level < 60000; ++level) {
        deep += "<a>";
        sly += "<a b='</a>'><!--</a>-->";
        quoted += "<a>";
    }
    const std::string damaged[] = {
        deep,
        sly,
        quoted,
        "",
        R"(<group x="goods"><a id="2" name="new"/></group>)",
        R"(<Group><a id="2" name="new"/></Group>)",
        R"(<Group x="goods"><a id="2" name="new"/><a name="no id"/></Group>)",
        R"(<Group x="goods"><a id="2" name="new")",
    };
    for (const std::string& text : damaged) {
        SCOPED_TRACE(text.substr(0, 99));
        put(later + "goods.xml", text);
        // One bad row or tag rejects the whole downloaded file, so the shipped row 2 returns,
        // while the intact arms table still comes from the download. Exactly one error is expected
        // per round.
        tables->loadXMLWithPathPriority(later, shipped);
        EXPECT_EQ(name("1"), "new");
        EXPECT_EQ(name("2"), "old");
        EXPECT_EQ(errors.take().size(), 1u);
    }
}

TEST_F(Tables, RowsAreFoundByIdAndByGroup) {
    put(shipped + "arms.xml", R"(<?xml version="1.0"?><!-- soldiers --><Group any="troops">
        <row id="7" name="a &amp; &#xE9;"/><row id="5" name="first"/><row id="6"/><row id="5" name="second"/></Group>)");
    put(shipped + "goods.xml", R"(<Group any="goods"><row id="6" name="other"/></Group>)");
    tables->loadXMLWithPathPriority(later, shipped);
    // The second row 5 replaces the first and moves to the end, so 7, 5, 6, 5 becomes 7, 6, 5. The
    // group's key is its attribute's value, whatever the attribute is called.
    EXPECT_EQ(tables->getGroupByKey("troops")->keys(), (std::vector<std::string>{"7", "6", "5"}));
    EXPECT_EQ(name("7"), "a & é");
    EXPECT_EQ(name("5"), "second");
    EXPECT_EQ(name("6"), "other") << "of two rows with the same id, that of the later table counts";
    EXPECT_EQ(tables->getGroupByKey("troops")->dictForKey("6")->stringForKey("name"), "") << "the group still has its own row with this id";
    // The file name is no group key, and unknown keys give an empty dictionary rather than null.
    EXPECT_EQ(tables->getGroupByKey("arms")->count() + tables->getObjectByKey("99")->count(), 0u);
}

TEST_F(Tables, RowsBelongToTheLastOpenedGroup) {
    // Row 0 precedes any group and is dropped. Row 2 follows the closed arms group but still joins
    // it, and its nested row 9 is not added. The last row 1 joins goods and wins the lookup by id.
    put(shipped + "all.xml", R"(<all><row id="0"/><Group x="arms"><row id="1" name="old"/></Group><row id="2"><row id="9"/></row>
        <Group x="goods"/><row name="no id"/><row id="1" name="new"/></all>)");
    const Ref<CCXMLParser> all = adopt(new CCXMLParser);
    ASSERT_TRUE(all->parseWithFile(shipped + "all.xml"));
    EXPECT_FALSE(all->parseWithFile(later + "all.xml"));
    // A missing file and a text that is cut off both return false, and the checks below show that
    // the rows read earlier remain.
    EXPECT_FALSE(all->parseWithString(R"(<all><Group x="arms"/><row id="3")"));
    EXPECT_EQ(all->getGroupByKey("arms")->keys(), (std::vector<std::string>{"1", "2"}));
    EXPECT_EQ(all->getGroupByKey("goods")->keys(), std::vector<std::string>{"1"});
    EXPECT_EQ(all->getObjectByKey("1")->stringForKey("name"), "new");
    EXPECT_EQ(all->getObjectByKey("0")->count() + all->getGroupByKey("vip")->count(), 0u);
}

TEST_F(Tables, TutorialStepsAndStoriesAreParsed) {
    put(shipped + "guide.xml", R"(<Group x="guide"><row id="1" area="UI_x" arrow="2" enforce="1"/><row id="2" open="1"/></Group>)");
    put(shipped + "plot.xml", R"(<Group x="plot"><row id="3" name="7|8" figure="a|b" cover="1"/></Group>)");
    tables->loadXMLWithPathPriority(later, shipped);
    GuideInfo first, second;
    first.parse(tables->getObjectByKey("1"));
    second.parse(tables->getObjectByKey("2"));
    // Joining the two fields checks both at once: "UI_x" from the first row and "1" from the
    // second.
    EXPECT_EQ(first.area + second.open, "UI_x1");
    EXPECT_EQ(first.arrow, 2);
    EXPECT_TRUE(first.enforce && !second.enforce);
    PlotInfo story;
    story.parse(tables->getObjectByKey("3"));
    // A bar separates the entries of a list, so "7|8" becomes two names.
    EXPECT_EQ(story.name, (std::vector<std::string>{"7", "8"}));
    EXPECT_EQ(story.figure.back(), "b");
    EXPECT_EQ(story.cover, 1);
}

}
}
