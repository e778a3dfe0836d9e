/*
 * Shows an Android web view over a node's area through calls to a Java activity. CCWebView::create
 * puts the node in the tree, placePage converts its box to frame pixels and opens the view, and
 * later loads go through m_page. Destroying m_page closes the web view.
 */
#include "Classes/Ext/GUI/CCWebView.h"

#include "Classes/Ext/Shorthand.h"
#include "engine/device/Shell.h"

namespace game {

namespace {
constexpr const char* activityClass = "org/dro/VEK/ZD";

// Fetches the activity's instance first, and does nothing if that call fails or gives no object.
void callActivity(const char* method, const char* signature, const std::vector<ShellValue>& arguments = {}) {
    ShellValue answer;
    if (!Shell::call(activityClass, "getInstance", "()Lorg/dro/VEK/ZD;", {}, &answer)) return;
    if (const Ref<Object> activity = Shell::box(answer)) Shell::callOn(activity, activityClass, method, signature, arguments);
}
}

void CCWebViewImpl::createWebView(int x, int y, int width, int height) { callActivity("displayWebView", "(IIII)V", {x, y, width, height}); }

void CCWebViewImpl::showWebView(const std::string& url) { callActivity("updateURL", "(Ljava/lang/String;)V", {url}); }

void CCWebViewImpl::removeWebView() { callActivity("removeWebView", "()V"); }

CCWebView* CCWebView::create(Point position, Size size, Node* parent) {
    auto* view = new CCWebView;
    parent->addChild(view);
    view->setPosition(position);
    view->setContentSize(size);
    // Comes after addChild, because the world position depends on the parents, and before
    // initialised, because init succeeds only once m_page exists.
    view->placePage();
    return initialised(view);
}

void CCWebView::placePage() {
    constexpr float marginShare = 0.25f;
    const Size frame = Director::getInstance()->getFrameSize(), design = windowSize(), size = getContentSize();
    const float scale = std::min(frame.width / design.width, frame.height / design.height);
    const Point corner = convertToWorldSpace(Point(0, size.height));
    const float x = frame.width / design.width * corner.x + (frame.width - design.width * scale) * marginShare;
    // Flips y to count down from the top. With a 1080 x 2160 frame and a 540 x 960 design, scale
    // is 2 and the spare height is 240, so y gains 60.
    const float y = frame.height - frame.height / design.height * corner.y + (frame.height - design.height * scale) * marginShare;
    m_page = std::make_unique<CCWebViewImpl>();
    m_page->createWebView(static_cast<int>(x), static_cast<int>(y), static_cast<int>(size.width * scale),
                          static_cast<int>(size.height * scale));
}

void CCWebView::setVisible(bool visible) {
    Node::setVisible(visible);
    if (m_page) m_page->setVisible(visible);
}

}
