#pragma once

#include <memory>

#include "tests/support/GameStage.h"

namespace game {
class AppDelegate;
class PopupBaseView;
class YesNoDialog;
}

/// Fixture that can start the whole game, with its scenes, on a device of its own for each test.
class PlayStage : public GameStage {
protected:
    PlayStage();
    ~PlayStage() override;

    /// Starts the application. If it is already running, ends it first and starts it again on the same device.
    void launch();
    /// Ends the application, if it runs.
    void quit();
    /// Launches the game and runs it until the city is open; false if it does not open.
    bool enterCity();
    bool isInCity() const;
    /// The dialog on top, or null.
    game::YesNoDialog* dialog() const;
    /// Returns the message of the dialog; "" without a dialog.
    std::string question() const;
    /// Taps the only button of the dialog.
    void confirm();
    /// After a lost connection: confirms the dialog and waits until the new log-in is complete.
    void logInAgain();

private:
    std::unique_ptr<game::AppDelegate> m_game;
};
