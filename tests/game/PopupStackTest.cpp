#include "Classes/Ext/CCSafeNotificationCenter.h"
#include "Classes/view/popup/CCModelLayer.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "tests/support/SceneStage.h"

namespace game {
namespace {

class Page : public PopupBaseView {
public:
    static Page* create() { return initialised(new Page); }
    bool init() override {
        if (!PopupBaseView::init()) return false;
        setContentSize(640, 852);
        return true;
    }
    void refreshWhenGoBack() override { ++refreshed; }
    int refreshed = 0;
};

/// Writes down the notifications about popups.
class Posts : public Object {
public:
    Posts() {
        auto* center = CCSafeNotificationCenter::sharedNotificationCenter();
        center->addObserver(this, &Posts::in, "popup_view_in");
        center->addObserver(this, &Posts::out, "popup_view_out");
        center->addObserver(this, &Posts::changed, "scene_changed");
        center->addObserver(this, &Posts::goBack, "msg_main_scence_goback");
    }
    std::string take() { return std::exchange(m_heard, ""); }

private:
    void in(Object*) { m_heard += "in "; }
    void out(Object*) { m_heard += "out "; }
    void changed(Object*) { m_heard += "changed "; }
    void goBack(Object*) { m_heard += "goback "; }
    std::string m_heard;
};

class PopupStack : public SceneStage {
protected:
    Page* open(Page* page = Page::create()) {
        popups()->addPopupInView(page);
        frames();
        return page;
    }
    Ref<Posts> m_posts = adopt(new Posts);
};

TEST_F(PopupStack, GoesBackToThePageBefore) {
    Ref<Page> first = open(), second = open();
    EXPECT_FALSE(first->isRunning());
    EXPECT_EQ(popups()->getGoBackViewCount(), 1);
    m_posts->take();
    popups()->goBackPopupView();
    frames();
    EXPECT_EQ(popups()->getCurrentPopupView(), first);
    EXPECT_TRUE(first->isRunning());
    EXPECT_EQ(first->refreshed, 1);
    EXPECT_EQ(m_posts->take(), "changed out ");
    first->closeSelf();
    EXPECT_EQ(m_posts->take(), "changed out goback ");
}

TEST_F(PopupStack, DialogStaysOpenAboveANewPage) {
    open();
    Page* dialog = Page::create();
    popups()->addPopupView(dialog);
    Page* second = open();
    EXPECT_TRUE(dialog->isRunning());
    EXPECT_EQ(popups()->getCurrViewCount(), 2);
    EXPECT_EQ(popups()->getCurrentPopupView(), second);
}

TEST_F(PopupStack, APageThatIsOpenedFromADialogPutsItAway) {
    Ref<Page> first = open(), dialog = Page::create(), waiting = Page::create(), asked = Page::create();
    popups()->addPopupView(dialog);
    popups()->pushPop(waiting);
    EXPECT_EQ(popups()->openPage(Page::create(), first), -1) << "the first page is covered";
    Node* button = Node::create();
    dialog->addChild(button);
    EXPECT_NE(popups()->openPage(asked, button), -1);
    frames();
    EXPECT_FALSE(dialog->isRunning() || waiting->isRunning());
    EXPECT_TRUE(popups()->isOnTop(asked));
    EXPECT_EQ(popups()->openPage(Page::create(), dialog), -1) << "the dialog has gone";
    popups()->goBackPopupView();
    EXPECT_TRUE(popups()->isOnTop(first));
}

TEST_F(PopupStack, ClosingEverythingForgetsTheParkedPagesToo) {
    Ref<Page> first = open();
    open();
    m_posts->take();
    popups()->removeAllPopupView();
    EXPECT_EQ(m_posts->take(), "out changed goback ");
    EXPECT_EQ(popups()->getCurrViewCount() + popups()->getGoBackViewCount(), 0);
    EXPECT_EQ(first->getChildrenCount(), 0u);
}

TEST_F(PopupStack, WaitingViewOpensWhenNothingElseIsOpen) {
    Ref<Page> page = open(), waiting = Page::create();
    EXPECT_FALSE(popups()->pushPop(waiting));
    page->closeSelf();
    EXPECT_EQ(popups()->getCurrentPopupView(), waiting);
    popups()->removeAllPopupView();
    EXPECT_TRUE(popups()->pushPop(Page::create()));
}

TEST_F(PopupStack, PagesSlideOneAfterAnother) {
    Ref<Page> list = open(), first = Page::create(), second = Page::create();
    open(first);
    popups()->addPopupInViewWithDirection(second, true);
    EXPECT_EQ(popups()->addPopupInViewWithDirection(Page::create(), true), -1);
    popups()->removePopupView(second);
    EXPECT_TRUE(second->isRunning());
    seconds(0.6f);
    EXPECT_FALSE(first->isRunning());
    EXPECT_EQ(second->getPositionX(), 0);
    // Back past the page that slid away.
    popups()->goBackPopupView();
    seconds(0.6f);
    EXPECT_EQ(popups()->getCurrentPopupView(), list);
    EXPECT_EQ(popups()->getCurrViewCount() + popups()->getGoBackViewCount(), 1);
    EXPECT_EQ(list->getPositionX(), 0);
}

TEST_F(PopupStack, APageMayOpenWhileAnotherSlidesAway) {
    Ref<Page> list = open(), mail = Page::create(), next = Page::create();
    for (bool isOnTheWayBack : {true, false}) {
        SCOPED_TRACE(isOnTheWayBack);
        popups()->addPopupInViewWithAnim(mail);
        if (isOnTheWayBack) {
            seconds(0.5f);
            popups()->goBackPopupView();
        }
        frames(3);
        EXPECT_TRUE(popups()->isSliding());
        open(next);
        seconds(0.6f);
        EXPECT_EQ(popups()->getCurrentPopupView(), next);
        EXPECT_FALSE(list->isRunning() || mail->isRunning());
        popups()->goBackPopupView();
        seconds(0.6f);
        EXPECT_EQ(popups()->getCurrentPopupView(), isOnTheWayBack ? list : mail) << "the way back is open";
        EXPECT_EQ(popups()->getCurrentPopupView()->getPositionX(), 0);
    }
}

TEST_F(PopupStack, DialogStandsAtItsPointInsideTheWindow) {
    Ref<Page> dialog = Page::create();
    dialog->setContent_Size(Size(200, 100));
    popups()->addPopupView(dialog, false, false, Point(600, 300));
    EXPECT_EQ(dialog->getPosition(), Point(440, 300));
}

TEST_F(PopupStack, ZoomsOutOfTheTouchAndBackIntoIt) {
    Ref<Page> dialog = Page::create();
    popups();
    tap(Point(100, 200));
    popups()->addPopupView(dialog, true);
    EXPECT_EQ(dialog->getPosition(), Point(100, 200));
    seconds(0.2f);
    EXPECT_EQ(dialog->getPosition(), Point(320, 426));
    EXPECT_EQ(dialog->getScale(), 1);
    EXPECT_EQ(dialog->getModelLayer()->getOpacity(), 175);
    dialog->closeSelf();
    seconds(0.1f);
    EXPECT_TRUE(dialog->isRunning());
    seconds(0.1f);
    EXPECT_FALSE(dialog->isRunning());
}

TEST_F(PopupStack, DimmedLayerCoversATallWindow) {
    Director::getInstance()->setFrameSize(640, 1386);
    Ref<Page> page = open();
    const Node* layer = page->getModelLayer();
    EXPECT_EQ(layer->convertToWorldSpace({}), Point(0, 0));
    EXPECT_EQ(layer->getContentSize().height, 1386);
    EXPECT_EQ(PopupBaseView::getExtendHeight(), 534);
}

TEST_F(PopupStack, LeavesNothingBehind) {
    open();
    open();
    popups()->goBackPopupView();
    popups()->removeAllPopupView();
    frames();
    m_posts = nullptr;
    PopupViewController::purgeData();
    SceneController::purgeData();
    EXPECT_EQ(leftBehind({"Texture", "SpriteFrame", "Cache", "CCSafeNotificationCenter"}), "");
}

}
}
