#pragma once

#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// Popup with the offer that the server advertises. Closes when a purchase has been delivered.
class RechargeACTVCell : public PopupBaseView {
public:
    /// The place from which the popup is opened; the popup looks the same in both cases.
    enum Occasion { CityStart = 12, OfferBox = 13 };
    static RechargeACTVCell* create(int occasion);
    /// Opens the popup, but at most once until the player logs out. Does nothing if there is no offer or a level-up dialog is open. An
    /// offer that the player may have bought before a restart is left for the next entry into the city.
    static void showAtCityStart();
    bool init() override;
    void onEnter() override;
    void closeView(Object* = nullptr) { closeSelf(); }

private:
    void initRechargeACTVCell();
};

}
