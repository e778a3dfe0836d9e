#pragma once

#include <memory>
#include <string>

#include "Classes/engine.h"

namespace game {

/// Web view of the Android shell. Unused in the game.
class CCWebViewImpl {
public:
    virtual ~CCWebViewImpl() { removeWebView(); }

    /// Opens the web view with this position and size in pixels.
    void createWebView(int x, int y, int width, int height);
    void showWebView(const std::string& url);
    void loadUrl(const std::string& url) { showWebView(url); }
    void loadFile(const std::string& name) { showWebView("file:///android_asset/" + name); }
    void removeWebView();
    /// Does nothing: the shell cannot hide the web view.
    virtual void setVisible(bool) {}
};

/// Node that shows a web page in its area. Unused in the game.
class CCWebView : public Node {
public:
    static CCWebView* create(Point position, Size size, Node* parent);
    bool init() override { return m_page != nullptr; }

    void loadUrl(const std::string& url) { m_page->loadUrl(url); }
    void loadFile(const std::string& name) { m_page->loadFile(name); }
    void setVisible(bool visible) override;

private:
    void placePage();

    std::unique_ptr<CCWebViewImpl> m_page;
};

}
