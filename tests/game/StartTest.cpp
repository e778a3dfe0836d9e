/*
 * The test launches the game, waits until the city appears, and then checks that the local
 * server's player is logged in, no question is shown and the open id is stored.
 */
#include "Classes/Ext/LocalController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "tests/support/PlayStage.h"

namespace game {
namespace {

class Start : public PlayStage {};

TEST_F(Start, LeadsToTheCity) {
    launch();
    EXPECT_FALSE(isInCity());
    ASSERT_TRUE(eventually([this] { return isInCity(); }));
    EXPECT_EQ(GlobalData::shared()->playerInfo.uid, server::LocalServers::uid);
    EXPECT_EQ(question(), "");
    UserDefaults* stored = UserDefaults::sharedUserDefault();
    EXPECT_EQ(stored->getStringForKey("QuickLogin_OpenId"), server::LocalServers::openId);
}

}
}
