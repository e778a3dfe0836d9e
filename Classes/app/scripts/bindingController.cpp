// Functions of the game that scripts can call. In scripts, they belong to the class `LuaController`.
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/SoundController.h"
#include "Classes/Ext/Utf8Utils.h"
#include "Classes/Ext/effects/ButtonLightEffect.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/app/scripts/binding.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/TipsView.h"
#include "engine/effect/Particles.h"
#include "engine/skeleton/Skeleton.h"

namespace game::binding {

namespace {
using Text = const std::string&;
using Instance = Self<LuaController>;

LuaController* scripts() { return LuaController::getInstance(); }

// Fits the picture to `size` and puts it in the middle of a square whose corner is the parent's
// origin: size 50 gives position (25, 25).
void addPicture(Node* parent, Text frame, float size) {
    Sprite* picture = CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(frame), size, true);
    picture->setPosition(size / 2, size / 2);
    parent->addChild(picture);
}

/// Adds the icon of an item or resource to the node, with its background. The background is `frameSize` points wide. `label` shows the name
/// of the item or resource.
void addIcon(Node* node, int id, CCLabelZD* label, float frameSize, float resourceSize, float resourceOffset) {
    // Ids up to 9 are resources and higher ids are items. Resources have no quality of their own
    // here, so they all get the background of quality 2.
    constexpr int lastResource = 9, resourceQuality = 2;
    // A script may pass nil for any pointer argument, and it arrives here as null. The label is
    // checked further down for the same reason.
    if (!node) return;
    if (id > lastResource) {
        CCCommonUtils::createGoodsIcon(id, node, Size(frameSize, frameSize));
    } else {
        // The background is added before the picture so that the picture is drawn over it. The
        // extra node shifts the picture without changing how `addPicture` centres it.
        addPicture(node, CCCommonUtils::getToolBgByColor(resourceQuality), frameSize);
        Node* place = Node::create();
        place->setPosition(resourceOffset, resourceOffset);
        node->addChild(place);
        addPicture(place, CCCommonUtils::getResourceIconByType(id), resourceSize);
    }
    if (label)
        label->setString(id > lastResource ? CCCommonUtils::getNameById(std::to_string(id)) : CCCommonUtils::getResourceNameByType(id));
}

// Only flag 0 shows an icon; any other flag adds nothing and empties the label. For a resource of
// size 50, the background is 50 + 2 * 5 = 60 wide. The picture's centre is at 5 + 25 = 30, the
// middle of the background.
void addIconByType(Class, Node* node, Text id, CCLabelZD* label, int flag, float size) {
    constexpr float rim = 5;
    if (flag == 0)
        addIcon(node, text::toInt(id), label, size + 2 * rim, size, rim);
    else if (label)
        label->setString("");
}

// The light becomes a sibling of the button, not a child, so a button without a parent gets none.
// It takes the button's position at the time of the call and does not follow later moves.
void addButtonLight(Class, Node* button) {
    if (!button || !button->getParent()) return;
    Node* place = Node::create();
    place->setPosition(button->getPosition());
    button->getParent()->addChild(place);
    if (Node* light = ButtonLightEffect::create(button->getContentSize())) place->addChild(light);
}

void addSkeletonAnimation(Class, Node* node, Text json, Text atlas, Text animation, float scale) {
    // Nothing is loaded for a null node. If loading gives null, the node stays as it was.
    SkeletonNode* skeleton = node ? SkeletonNode::createWithFile(json, atlas, scale) : nullptr;
    if (!skeleton) return;
    node->addChild(skeleton);
    skeleton->setAnimation(0, animation, true);
}

// Both ends are inclusive: 2 and 4 ask for 4 - 2 + 1 = 3 characters. A negative start or a
// reversed range gives an empty text. The cast comes before the addition because a script can pass
// 2147483647 as `last`, and adding 1 to that as an int would overflow.
std::string getUTF8SubString(Class, Text text, int first, int last) {
    return first < 0 || last < first ? "" : utf8::substr(text, first, static_cast<std::size_t>(last - first) + 1);
}

// Gives the bare picture, without the background and name that `addIcon` provides. The caller has
// to add it to a node.
Sprite* createGoodsIcon(Class, Text itemId, float size) {
    return CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(CCCommonUtils::getIcon(itemId), true, CCLoadSpriteType_GOODS), size,
                                           true);
}

// An entry whose own `itemId` is 0 counts as missing, just like an id that is not in the map. In
// both cases the script receives nil.
Dictionary* getGoodsInfo(Class, int itemId) {
    const auto& items = ToolController::getInstance()->items;
    const auto item = items.find(itemId);
    return item == items.end() || item->second.itemId == 0 ? nullptr : item->second.toDic();
}

// These names are answers for scripts to compare, not the class tables that `classOf` chooses. Nil
// and objects of other classes give "NULL". A destroyed object does not get this far, since the
// argument check raises an error first.
std::string getObjectType(Class, Object* object) {
    if (dynamic_cast<String*>(object)) return "String";
    if (dynamic_cast<Array*>(object)) return "Array";
    if (dynamic_cast<Dictionary*>(object)) return "Dictionary";
    return dynamic_cast<Integer*>(object) ? "Integer" : "NULL";
}

void showTipsView(Class, Text text, int alignment) {
    // 0 is left and 1 is centre; every other number, negative ones included, means right.
    const TextAlign align = alignment == 0 ? TextAlign::Left : alignment == 1 ? TextAlign::Center : TextAlign::Right;
    popups()->addPopupView(TipsView::create(text, align));
}

// The `Class` parameter takes up the value before the colon, so in `LuaController:getLang("x")`
// the id is argument 2. Error messages count arguments in the same way.
void addTexts(Module& game) {
    game.add("getResourceNameByType", [](Class, int type) { return CCCommonUtils::getResourceNameByType(type); });
    game.add("getLang", [](Class, Text id) { return lang(id); });
    // A Lua table holds one function per name, so the variant with a value needs a name of its own
    // rather than an overload.
    game.add("getLang1", [](Class, Text id, Text value) { return lang(id, value); });
    game.add("getDollarString", [](Class, Text dollar, Text product) { return payments()->getDollarText(dollar, product); });
    // The number arrives as text because numeric arguments are clamped to the range of an int. As
    // text, 5000000000 reaches `toLong` whole instead of as 2147483647.
    game.add("getCMDLang", [](Class, Text number) { return CC_CMDITOA(text::toLong(number)); });
    game.add("getSECLang", [](Class, int seconds) { return CC_SECTOA(seconds); });
    game.add("getStringLength", [](Class, Text text) { return Utf8Utils::strlen(text); });
    game.add("getUTF8SubString", getUTF8SubString);
    game.add("getLanguage", [](Class) { return LocalController::shared()->getLanguageFileName(); });
}

void addPictures(Module& game) {
    game.add("doResourceByCommonIndex", [](Class, int index, bool load) { CCLoadSprite::doResourceByCommonIndex(index, load); });
    game.add("createParticleForLua", [](Class, Text name) { return ParticleController::createParticleForLua(name); });
    game.add("addButtonLight", addButtonLight);
    // The background is 52 wide, and a resource picture is fitted to 50 without an offset. For
    // items only the 52 matters.
    game.add("addItemIcon", [](Class, Node* node, Text id, CCLabelZD* label) { addIcon(node, text::toInt(id), label, 52, 50, 0); });
    game.add("addIconByType", addIconByType);
    game.add("createGoodsIcon", createGoodsIcon);
    game.add("checkSkeletonFile", [](Class, Text name) { return LuaController::checkSkeletonFile(name); });
    game.add("addSkeletonAnimation", addSkeletonAnimation);
    game.add("playEffects", [](Class, Text name) { SoundController::sharedSound()->playEffects(name); });
}

void addScreens(Module& game) {
    // Both names do the same, so scripts can use either. Removing one would break the scripts that
    // call it.
    game.add("removeAllPopup", [](Class) { popups()->removeAllPopupView(); });
    game.add("removeAllPopupView", [](Class) { popups()->removeAllPopupView(); });
    game.add("removeLastPopup", [](Class) { popups()->removeLastPopupView(); });
    game.add("showDetailPopup", [](Class, Text offerId) { LuaController::showDetailPopup(offerId); });
    game.add("toSelectUser", [](Class, Text id, bool closeAll, int backTo) { LuaController::toSelectUser(id, closeAll, backTo); });
    // `Instance` demands a living `LuaController` object, so scripts must call this on the result
    // of `getInstance`. Functions that take `Class` can be called on the table itself or on an
    // object.
    game.add("showActRwdViewByActId", [](Instance, Text eventId) { LuaController::showActRwdViewByActId(eventId); });
    game.add("openBagView", [](Class, int store) { LuaController::openBagView(store); });
    game.add("setTitleName", [](Class, Text title) { hud()->setPopupTitleName(title); });
    game.add("flyHint", [](Class, Text icon, Text title, Text text) { CCCommonUtils::flyHint(icon, title, text); });
    game.add("showTipsView", showTipsView);
    game.add("closeChatNotice", [](Class) { scripts()->closeChatNotice(); });
}

// The containers reach scripts as weak handles, and a null one as nil. A script that keeps a
// container past its destruction gets an error when it next uses it.
void addContainers(Module& game) {
    game.add("getAdvCellContainer", [](Class) { return scripts()->getAdvCellContainer(); });
    game.add("getIconContainer", [](Class) { return scripts()->getIconContainer(); });
    game.add("getChatNoticeContainer", [](Class) { return LuaController::getChatNoticeContainer(); });
    // Scripts may ask for these two containers, but no screen has them, so the functions return null.
    for (const char* name : {"getSaleViewContainer", "getAdvCell"}) game.add(name, [](Class) -> Node* { return nullptr; });
}

void addModel(Module& game) {
    // All numbers are pushed as Lua's own number type, whatever their C++ type.
    game.add("getWorldTime", [](Class) { return now(); });
    game.add("getTimeStamp", [](Class) { return data()->getTimeStamp(); });
    game.add("getPlatform", [](Class) { return data()->publishChannel; });
    game.add("getGoodsInfo", getGoodsInfo);
    game.add("getObjectType", getObjectType);
    // Nil passes the argument check, so null has to be caught here.
    game.add("retReward", [](Class, Array* rewards) {
        if (rewards) prizes()->retReward(rewards, true);
    });
    game.add("callPayment", [](Class, Text offerId) { LuaController::callPayment(offerId); });
    game.add("callPaymentToFriend", [](Class, Text offerId, Text uid, Text name) { scripts()->callPaymentToFriend(offerId, uid, name); });
    // The lambda returns nothing, so the script gets no value back from this call.
    game.add("getActExcData", [](Class) { scripts()->getActExcData(); });
    // `params` and `result` may be null here, because nil is allowed for both and is handed on.
    game.add("sendCMD", [](Instance self, Text name, Dictionary* params) { self->sendCMD(name, params); });
    game.add("backCMD", [](Instance self, Text name, Dictionary* result) { self->backCMD(name, result); });
    game.add("getCMDParams", [](Instance self, Text name) { return self->getCMDParams(name); });
}
}

void openController(lua_State* state) {
    Module game(state, "LuaController");
    game.add("getInstance", [](Class) { return scripts(); });
    // The helpers take the module by reference. A copy would pop the stack a second time in its
    // destructor.
    for (const auto add : {addTexts, addPictures, addScreens, addContainers, addModel}) add(game);
}

}
