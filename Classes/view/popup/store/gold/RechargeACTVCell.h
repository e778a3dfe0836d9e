#pragma once

#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// The popup of the offer that the server advertises. It goes when a purchase has been delivered.
class RechargeACTVCell : public PopupBaseView {
public:
    /// Where it is opened; it looks the same.
    enum Occasion { CityStart = 12, OfferBox = 13 };
    static RechargeACTVCell* create(int occasion);
    /// Once in a log-in, when there is an offer and no level-up is being shown.
    static void showAtCityStart();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void closeView(Object* = nullptr) { closeSelf(); }

private:
    void initRechargeACTVCell();
};

}
