#include "Classes/view/popup/account/developer/TestView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/app/Settings.h"
#include "Classes/app/ViewTable.h"
#include "Classes/net/NetManager.h"

namespace game {

namespace {
const ViewEntry<TestView> s_entry("TestView", [] { return TestView::create(); });
}

TestView* TestView::create() { return initialised(new TestView); }

bool TestView::init() {
    Node* layout = Layer::init() ? CCBLoadFile("AchieveFinishView", this, this) : nullptr;
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    connectServer();
    return true;
}

void TestView::connectServer() {
    const std::string host = Settings::get("developerHost");
    if (!host.empty()) NetManager::getInstance()->StartConnect(host, "400");
}

void TestView::bindLayout(LayoutBinder& layout) {
    layout.selector("keypressedBtnOk", this, &TestView::keypressedBtnOk);
    layout.selector("keyPressedBtnCancel", this, &TestView::keypressedBtnCancel);
}

}
