#pragma once

#include <memory>

#include "tests/support/GameStage.h"

namespace game {
class AppDelegate;
class PopupBaseView;
class YesNoDialog;
}

/// The whole game with its scenes, started as a player starts it, on a device that has never seen it.
class PlayStage : public GameStage {
protected:
    PlayStage();
    ~PlayStage() override;

    /// Starts the application. After a first time: ends it, and starts it again on the same device.
    void launch();
    /// Ends the application, if it runs.
    void quit();
    /// From the launch to the city; false when it does not open.
    bool enterCity();
    bool isInCity() const;
    /// The dialog on top, or null.
    game::YesNoDialog* dialog() const;
    /// Its message; "" without a dialog.
    std::string question() const;
    /// Taps its only button.
    void confirm();
    /// After the link was lost, until the player can go on.
    void logInAgain();

private:
    std::unique_ptr<game::AppDelegate> m_game;
};
