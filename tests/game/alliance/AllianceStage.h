/*
 * Searches the popup on top for nodes by type or visible text and acts on them with taps and typed
 * input. find() walks the visible part of the node tree, label() and tapText() use it to locate
 * words, and press() adds the lookup of a text id. The helpers that act let the game settle before
 * they return, so calls can follow one another directly.
 */
#pragma once

#include "Classes/Ext/LocalController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/view/popup/alliance/AllianceInfoPopupView.h"
#include "tests/support/PlayStage.h"
#include "tests/support/Shown.h"

namespace game {

/// Fixture that plays the whole game and finds what to tap in the popup on top by its visible text.
class AllianceStage : public PlayStage {
protected:
    static bool isHome() { return dynamic_cast<AllianceInfoPopupView*>(popups()->getCurrentPopupView()); }

    /// Returns the last visible node of this type in the popup on top, or null.
    template <class T>
    static T* find(std::function<bool(T*)> fits = nullptr, Node* node = popups()->getCurrentPopupView()) {
        if (!node || !node->isVisible()) return nullptr;
        T* found = dynamic_cast<T*>(node);
        if (found && (!fits || fits(found))) return found;
        found = nullptr;
        // The loop has no early exit, so a match in a later child replaces one in an earlier
        // child. A node that fits is returned before its own children are searched.
        for (Node* child : node->getChildren())
            if (T* inside = find<T>(fits, child)) found = inside;
        return found;
    }
    static Node* label(const std::string& text) {
        return find<Node>([&](Node* node) { return dynamic_cast<TextNode*>(node) && dynamic_cast<TextNode*>(node)->getString() == text; });
    }
    void tapText(const std::string& text) {
        settle();
        seconds(0.5f);
        const Node* node = label(text);
        ASSERT_TRUE(node) << text;
        // A node's position is relative to its parent, so it is the parent that converts it to
        // world space.
        tap(node->getParent()->convertToWorldSpace(node->getPosition()));
        seconds(0.5f);
        settle();
    }
    void press(const std::string& textId) { tapText(lang(textId)); }
    void type(const std::string& text) {
        EditBox* box = find<EditBox>();
        box->setText("");
        box->insertText(text);
        settle();
    }
    void confirmAndWait() {
        EXPECT_TRUE(eventually([this] { return dialog() != nullptr; }));
        seconds(0.5f);
        confirm();
        seconds(0.6f);
        settle();
    }
    static long rows() {
        TableView* table = find<TableView>();
        // Asks the data source instead of counting cells, so rows scrolled out of sight are
        // included. The popup on top must show a table.
        return table->getDataSource()->numberOfCellsInTableView(table);
    }
};

}
