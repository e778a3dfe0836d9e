#pragma once

#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// Popup with the offer that the server advertises. Closes when a purchase has been delivered.
class RechargeACTVCell : public PopupBaseView {
public:
    /// The place from which the popup is opened; the popup looks the same in both cases.
    enum Occasion { CityStart = 12, OfferBox = 13 };
    static RechargeACTVCell* create(int occasion);
    /// Opens the popup if there is an offer, but at most once until the player logs out.
    static void showAtCityStart();
    bool init() override;
    void onEnter() override;
    void closeView(Object* = nullptr) { closeSelf(); }

private:
    void initRechargeACTVCell();
};

}
