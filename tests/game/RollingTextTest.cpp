#include "Classes/Ext/GUI/RollingText.h"

#include "engine/scene/Scene.h"
#include "tests/support/Stage.h"

namespace game {
namespace {

class Rolling : public Stage {
protected:
    RollingText* line(const std::string& text, int width) {
        Array* texts = Array::create();
        texts->addObject(String::create(text));
        RollingText* line = RollingText::create(texts, width, WHITE);
        scene()->addChild(line);
        return line;
    }
    /// Returns the horizontal positions of the texts in the line.
    static std::vector<float> places(const RollingText* line) {
        std::vector<float> places;
        for (const Node* text : line->getChildren()[0]->getChildren()) places.push_back(text->getPositionX());
        return places;
    }
};

TEST_F(Rolling, OnlyLongTextsRoll) {
    RollingText* still = line("Build a farm", 390);
    RollingText* rolling = line("Build a farm, and then another one, and then a mill for all the corn", 200);
    seconds(2);
    EXPECT_EQ(places(still), std::vector<float>{0});
    EXPECT_LT(places(rolling)[0], -150);
    for (int i = 0; i < 60; ++i) {
        seconds(0.5f);
        // The line always shows the text, and at most one further copy that follows it.
        const auto texts = places(rolling);
        ASSERT_TRUE(texts.size() == 1 || texts.size() == 2);
        EXPECT_LT(texts[0], 200);
    }
}

}
}
