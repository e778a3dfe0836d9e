/*
 * Checks that a guide step stored on the server puts the client into the tutorial at log-in, and
 * that logging out ends it.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/quests/GuideController.h"
#include "tests/support/GameStage.h"
#include "tests/support/Tables.h"

namespace game {
namespace {

using SavedGuideStep = GameStage;

TEST_F(SavedGuideStep, IsSetByTheLogInAndClearedByTheLogOut) {
    useTable("guide", R"(<row id="3070100" next="3070200"/>)");
    // The step must be stored before the log-in, because the log-in hands it to the client.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) { there.guideStep = 3070100; });
    ASSERT_TRUE(logIn());
    EXPECT_EQ(guide()->getSerVerGuideId(), "3070100");
    EXPECT_TRUE(guide()->isInTutorial());

    CCCommonUtils::flyText("Refused");
    EXPECT_EQ(popups()->getCurrViewCount(), 1);

    logOut();
    frames(2);
    EXPECT_FALSE(guide()->isInTutorial());
}

}
}
