#pragma once

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "tests/support/PlayStage.h"

/// Fixture with the open city, for tests that find their way through popups by the visible texts.
class PopupStage : public PlayStage {
protected:
    void SetUp() override { ASSERT_TRUE(enterCity()); }

    template <class View>
    static View* top() {
        return dynamic_cast<View*>(game::popups()->getCurrentPopupView());
    }
    void open(game::PopupBaseView* page) {
        game::popups()->addPopupInView(page);
        rest();
    }
    /// Waits for replies and for the end of short animations.
    void rest() {
        settle();
        seconds(0.6f);
        settle();
    }

    /// Returns the first visible label with this text, or null.
    static const engine::Node* labelled(const std::string& text, const engine::Node* root = game::popups()->getCurrentPopupView()) {
        if (!root || !root->isVisible()) return nullptr;
        if (auto* label = dynamic_cast<const engine::TextNode*>(root); label && label->getString() == text)
            return dynamic_cast<const game::CCLabelZD*>(root) ? static_cast<const game::CCLabelZD*>(root)->getFontControl() : root;
        for (const engine::Node* child : root->getChildren())
            if (const engine::Node* found = labelled(text, child)) return found;
        return nullptr;
    }
    void press(const std::string& text) {
        const engine::Node* label = labelled(text);
        ASSERT_TRUE(label) << text;
        tap(label);
        rest();
    }
};
