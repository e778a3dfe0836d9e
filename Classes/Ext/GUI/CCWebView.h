#pragma once

#include <memory>
#include <string>

#include "Classes/engine.h"

namespace game {

/// The shell's own web view, which lies above all that the game draws.
class CCWebViewImpl {
public:
    virtual ~CCWebViewImpl() { removeWebView(); }

    /// In pixels, from the upper left corner of the screen.
    void createWebView(int x, int y, int width, int height);
    void showWebView(const std::string& url);
    void loadUrl(const std::string& url) { showWebView(url); }
    /// A page among the packaged assets.
    void loadFile(const std::string& name) { showWebView("file:///android_asset/" + name); }
    void removeWebView();
    /// The shell cannot hide it.
    virtual void setVisible(bool) {}
};

/// Keeps a rectangle free for a web page. The page is placed once, and stays until the node is gone.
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
