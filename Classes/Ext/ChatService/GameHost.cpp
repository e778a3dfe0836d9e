/*
 * Connects the Android chat screen with the game's chat, mail and announcement code. An exported
 * function copies its Java strings with TEXT, then hands a task to run, or to ask when Java waits
 * for an answer; tellListener and changeMembers wrap run. Lists travel back as Fields, which are
 * filled from game objects on the frame thread and turned into Java objects by toJava on the
 * calling thread. Message and user batches are looked up by index in dictionaries of the chat and
 * mail controllers. An action stored by setActionAfterResume is picked up by onResume, so it has
 * to be stored first.
 */
#include <jni.h>

#include <limits>
#include <optional>
#include <variant>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/ChatService/JNIScheduleObject.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/webPictures/HFUrlImage.h"
#include "Classes/app/shell/FrameThread.h"
#include "Classes/command/chat/ChatCommands.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/ResourceType.h"
#include "Classes/model/chat/ChatMailInfo.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "engine/device/Java.h"

// JNI functions that the chat screen of the Android shell calls, possibly on a thread of its own. They read and create Java objects on that
// thread, but access the game only on the frame thread. Only plain values are passed between the two threads.

using namespace game;
using frameThread::run;

namespace {

using Bridge = ChatServiceLumo;
// Seconds between storing the chosen members in the mailbox and calling refreshMailWriteName.
constexpr float roomNameDelay = 1;

/// Runs `question` on the frame thread and returns its result. Returns `answer` if no frames are running.
template <class Question>
auto ask(Question question, decltype(question()) answer = {}) {
    // Capturing by reference works only because this call waits: question and answer live on the
    // caller's stack. A task given to run has to hold copies instead.
    frameThread::runAndWait([&] { answer = question(); });
    return answer;
}

// Copies a Java string. A null reference becomes an empty string and is also reported with the
// name of the calling function, so the checks for empty text further down cover null as well.
std::string read(JNIEnv* env, jstring words, const char* native, int line) {
    if (words) return java::toString(env, words);
    run([where = text::format("%s(%s:%d)", native, "ChatServiceLumo", line)] { Bridge::trackExceptionOnFB("GetStringUTFChars", where); });
    return "";
}

// Functions that create the Java objects for the chat screen

/// The names and values of one Java object's fields.
using Fields = std::vector<std::pair<const char*, std::variant<bool, int, std::string>>>;
using Objects = std::optional<std::vector<Fields>>;

// Sets one field, choosing the JNI setter by the type held in the variant. A Java field counts as
// found only if both name and type match, so an int value is not written to a field declared long.
void setField(JNIEnv* env, jclass type, jobject object, const Fields::value_type& field) {
    // Indexed by the variant's alternative, so the order must stay that of Fields: bool is 0, int
    // is 1 and std::string is 2.
    constexpr const char* signatures[] = {"Z", "I", "Ljava/lang/String;"};
    const auto& [name, value] = field;
    const jfieldID id = env->GetFieldID(type, name, signatures[value.index()]);
    // A failed GetFieldID leaves a NoSuchFieldError pending. It has to be cleared before the next
    // JNI call, or the remaining fields could not be set.
    if (!id) return env->ExceptionClear();
    if (const auto* flag = std::get_if<bool>(&value)) env->SetBooleanField(object, id, *flag);
    if (const auto* number = std::get_if<int>(&value)) env->SetIntField(object, id, *number);
    // LocalRef drops the reference to the new Java string at once. Otherwise a batch would pile up
    // one local reference per text field until the native function returns.
    if (const auto* words = std::get_if<std::string>(&value))
        env->SetObjectField(object, id, java::LocalRef(env, java::fromString(env, *words)).get());
}

/// Creates a Java array of these objects. Skips fields that the Java class does not have. If another Java call fails, its exception stays
/// pending, so the calling Java code receives it.
jobjectArray toJava(JNIEnv* env, const std::string& className, const Objects& objects) {
    // No value gives Java null, whereas an empty vector would give an array of length 0.
    if (!objects) return nullptr;
    const java::LocalRef base(env, env->FindClass("java/lang/Object"));
    const java::LocalRef model(env, env->FindClass(("com/vaku/chatservice/model/" + className).c_str()));
    const auto type = static_cast<jclass>(model.get());
    // GetMethodID must not be called with a null class, nor while the exception of a failed
    // FindClass is pending, hence the test of type.
    const jmethodID constructor = type ? env->GetMethodID(type, "<init>", "()V") : nullptr;
    if (!constructor) return nullptr;
    const auto count = static_cast<jsize>(objects->size());
    // The array's element type is Object, so Java receives an Object[] and has to cast its
    // elements. If the allocation fails, the loop is skipped and null is returned.
    const jobjectArray array = env->NewObjectArray(count, static_cast<jclass>(base.get()), nullptr);
    for (jsize i = 0; array && i < count; ++i) {
        const java::LocalRef object(env, env->NewObject(type, constructor));
        // Reached with an exception if the constructor threw or memory ran out. Setting fields on
        // a null object would be invalid, so the whole array is given up.
        if (env->ExceptionCheck()) return nullptr;
        for (const auto& field : (*objects)[i]) setField(env, type, object.get(), field);
        env->SetObjectArrayElement(array, i, object.get());
    }
    return array;
}

// Pairs each id with its text in the game's current language, as the fields key and langValue of
// one LanguageItem.
Objects screenTexts() {
    // Numbers instead of the names in texts.h, because the shell finds each text by its number.
    constexpr const char* ids[] = {"230620", "230026", "105207", "105209", "105210", "100100", "100101", "100103", "100104",  "100105",
                                   "120012", "100108", "100109", "110701", "100111", "100115", "100116", "160005", "230000",  "200058",
                                   "230370", "230371", "115925", "115926", "230220", "230630", "230631", "230652", "161207",  "230620",
                                   "230621", "230622", "105326", "105327", "105328", "105324", "105325", "230503", "E100015", "E100016",
                                   "114110", "104932", "160500", "160000", "105329", "105522", "160018", "105330", "100119",  "100120",
                                   "104371", "240016", "100118", "230304", "230305", "230306", "230307", "230308", "103001",  "105348",
                                   "105349", "105350", "105351", "105352", "105353", "105354", "105355"};
    std::vector<Fields> texts;
    // Making id a std::string matters: under older library rules a const char* stored in the
    // variant converts to bool rather than to std::string.
    for (const std::string id : ids) texts.push_back({{"key", id}, {"langValue", lang(id)}});
    return texts;
}

// Builds the fields of one UserInfo. The first three are always included; the others only if the
// dictionary has them, so that an absent key leaves the value set by the Java constructor instead
// of overwriting it.
Fields fieldsOfUser(const Dictionary* user) {
    Fields fields;
    for (const char* key : {"uid", "userName", "headPic"}) fields.emplace_back(key, user->stringForKey(key));
    for (const char* key : {"allianceId", "asn"})
        if (user->has(key)) fields.emplace_back(key, user->stringForKey(key));
    for (const char* key :
         {"allianceRank", "headPicVer", "mGmod", "lastUpdateTime", "vipLevel", "vipEndTime", "serverId", "crossFightSrcServerId"})
        if (user->has(key)) fields.emplace_back(key, user->intForKey(key));
    return fields;
}

// Index 3 is looked up under the key "3". A missing or empty batch gives no value, which Java sees
// as null. The batch stays in the dictionary, so it can be read again.
Objects userBatch(int index) {
    const Array* batch = chat()->nativeUserBatches->arrayForKey(std::to_string(index));
    if (!batch || !batch->count()) return {};
    std::vector<Fields> users;
    for (Object* user : *batch) users.push_back(fieldsOfUser(CCCommonUtils::castDict(user)));
    return users;
}

// Copies a message into plain values, so that nothing refers to the game object once the frame
// thread goes on. The keys must be the field names of the Java class MsgItem, because toJava
// silently skips a name it cannot find.
Fields fieldsOfMessage(const ChatMailInfo& message) {
    Fields fields{{"isNewMsg", message.isNewMsg},
                  {"isSelfMsg", message.isSelfMsg},
                  {"channelType", message.channelType},
                  {"sequenceId", message.sequenceId},
                  {"lastUpdateTime", message.lastUpdateTime},
                  {"post", message.post},
                  {"gmod", message.gmod},
                  {"headPicVer", message.headPicVer},
                  {"vip", message.vip},
                  {"createTime", message.createTime},
                  {"uid", message.uid},
                  {"name", message.name},
                  {"asn", message.asn},
                  {"msg", message.msg},
                  {"translateMsg", message.translateMsg},
                  {"headPic", message.headPic},
                  {"originalLang", message.originalLang},
                  {"sendLocalTime", text::toInt(message.sendLocalTime)}};
    // Without an attachment the field is left out, and the Java object keeps its own initial
    // value.
    if (const std::string* attachment = message.attachment()) fields.emplace_back("attachmentId", *attachment);
    return fields;
}

/// Returns a batch of chat messages if `type` is "0", otherwise a batch of mail messages. The batch is also removed if `type` is "0" or
/// "1".
Objects takeMessageBatch(int index, const std::string& type) {
    // An empty type also covers a null string from Java, which would otherwise be taken for a mail
    // request.
    if (index < 0 || type.empty()) return {};
    Dictionary* batches = type == "0" ? chat()->nativeBatches : mailbox()->nativeBatches;
    const Array* batch = batches->arrayForKey(std::to_string(index));
    if (!batch || !batch->count()) return {};
    std::vector<Fields> messages;
    for (Object* entry : *batch) {
        const auto* message = dynamic_cast<ChatMailInfo*>(entry);
        // One entry of another class rejects the whole batch, and the return comes before the
        // removal below.
        if (!message) return {};
        messages.push_back(fieldsOfMessage(*message));
    }
    // Comes after the copying, since the dictionary may hold the last reference to the batch.
    // Batches of other types stay until updateMailCell empties the mail dictionary.
    if (type == "0" || type == "1") batches->removeObjectForKey(index);
    return messages;
}

// Helper functions of the JNI functions below

void tellListener(std::function<void(ChatServiceMessageListener&)> tell) {
    // The listener is looked up inside the task rather than before it, because it may be set or
    // cleared on the frame thread until the task runs.
    run([tell = std::move(tell)] {
        if (Bridge::sendMessageListener) tell(*Bridge::sendMessageListener);
    });
}

// Returns the seconds left of a ban on announcements, and also shows them to the player in a
// dialog if there are any. Asking for the time therefore has a visible effect.
int tellNoticeBan() {
    const int seconds = chat()->noticeBanSecondsLeft();
    if (seconds > 0) YesNoDialog::showYesDialog(lang(texts::noticesAreForbidden) + "\n" + lang(texts::banEndsIn) + CC_SECTOA(seconds));
    return seconds;
}

// Stores the room name and members in the mailbox for the step that follows. An empty room name is
// replaced by the list of names. Returns false and stores nothing if names or uids is empty. Must
// run on the frame thread.
bool chooseMembers(const std::string& roomName, const std::string& names, const std::string& uids) {
    if (names.empty() || uids.empty()) return false;
    mailbox()->setChatRoomInfo(roomName.empty() ? names : roomName, names, uids);
    return true;
}

using MemberChange = void (MailController::*)(const std::string&, Array*, const std::string&);

// Shared by inviting and removing members, which differ only in the MailController method. Empty
// input is dropped before a task is created. Note the changed order: the room id comes first here
// but last in the method call.
void changeMembers(MemberChange change, const std::string& roomId, const std::string& names, const std::string& uids) {
    if (roomId.empty() || names.empty() || uids.empty()) return;
    // The split, for example of "7|9" into two ids, creates an engine Array and so belongs inside
    // the task.
    run([=] { (mailbox()->*change)(names, CCCommonUtils::split(uids, "|"), roomId); });
}

}

// Java finds a native method by its exported name, so NAME, the package and the class must match
// the Java declaration exactly. extern "C" keeps C++ from altering the name.
#define HOST(TYPE, NAME) extern "C" JNIEXPORT TYPE JNICALL Java_com_vaku_chatservice_host_GameHost_##NAME
// Needs a parameter called env. Use it in a lambda's capture list or before the lambda, where it
// is evaluated on the calling thread; in the lambda's body both env and the Java string would be
// used on the wrong thread.
#define TEXT(WORDS) read(env, WORDS, __func__, __LINE__)

// JNI functions that return data to the chat screen, or request it from the server

HOST(jobjectArray, getChatLangArray)(JNIEnv* env, jobject) { return toJava(env, "LanguageItem", ask(&screenTexts)); }

HOST(jobjectArray, getUserInfoArray)(JNIEnv* env, jobject, jint index) {
    return toJava(env, "UserInfo", ask([index] { return userBatch(index); }));
}

// The type is read while the capture is initialised, before ask starts to wait for the frame
// thread.
HOST(jobjectArray, getChatInfoArray)(JNIEnv* env, jobject, jint index, jstring type) {
    return toJava(env, "MsgItem", ask([index, kind = TEXT(type)] { return takeMessageBatch(index, kind); }));
}

// If no frames are running, ask supplies an empty string, which is what gets converted for Java.
HOST(jstring, getCustomHeadPicUrl)(JNIEnv* env, jobject, jstring uid, jint version) {
    return java::fromString(env, ask([version, user = TEXT(uid)] { return CCCommonUtils::getCustomPicUrl(user, version); }));
}

HOST(jstring, getCustomHeadPic)(JNIEnv* env, jobject, jstring url) {
    return java::fromString(env, ask([address = TEXT(url)] { return HFUrlImageCache::getCachePath(address); }));
}

HOST(void, requestChatMsg)(JNIEnv*, jobject, jint channel) {
    run([channel] { chat()->sendRequestChatFromAndroid(channel); });
}

HOST(void, getMsgBySeqId)(JNIEnv* env, jobject, jint start, jint end, jint type, jstring id) {
    // The command is not deleted here: sendAndRelease gives up the reference that new created.
    run([=, channelId = TEXT(id)] { (new GetMsgBySeqIdCommand(start, end, type, channelId))->sendAndRelease(); });
}

HOST(void, getMultiUserInfo)(JNIEnv* env, jobject, jstring uids) {
    // The ids arrive as one string with "|" between them, for example "7|9".
    run([users = TEXT(uids)] { chat()->getMultiUserInfo(CCCommonUtils::splitString(users, "|")); });
}

HOST(void, callXCApi)(JNIEnv*, jobject) {
    run([] { chat()->callXCApiForGoogleTranslate(); });
}

// JNI functions for the chat screen's input line. They pass what the player types to the view of the game that listens to it, if there is
// one

HOST(void, onTextChanged)(JNIEnv* env, jobject, jstring words) {
    tellListener([typed = TEXT(words)](auto& listener) { listener.onTextChanged(typed); });
}

HOST(void, sendMessage)(JNIEnv* env, jobject, jstring words) {
    tellListener([typed = TEXT(words)](auto& listener) { listener.sendMessage(typed); });
}

HOST(void, onBackPressed)(JNIEnv*, jobject) {
    tellListener([](auto& listener) { listener.onBackPressed(); });
}

HOST(void, set2dxViewHeight)(JNIEnv*, jobject, jint width, jint height) {
    tellListener([=](auto& listener) { listener.setHeightFromNative(width, height); });
}

// JNI functions that send chat messages and paid announcements

HOST(void, sendChatMessage)(JNIEnv* env, jobject, jstring words, jint channel, jint sendTime) {
    // The chat screen and the game number their channels separately, so the value is translated.
    // Channels other than country and alliance become -1, and the message is still handed to
    // sendCountryChat, which serves both known channels.
    const int gameChannel = channel == Bridge::CountryChannel    ? ChatInfo::Country
                            : channel == Bridge::AllianceChannel ? ChatInfo::Alliance
                                                                 : -1;
    run([=, line = TEXT(words)] { chat()->sendCountryChat(line, gameChannel, ChatInfo::Ordinary, std::to_string(sendTime)); });
}

HOST(void, sendHornMessage)(JNIEnv* env, jobject, jstring words, jboolean usePoint, jint sendTime) {
    run([=, line = TEXT(words)] { chat()->sendNotice(line, ChatController::noticeItem, usePoint, std::to_string(sendTime)); });
}

// Answers with a price rather than a yes or no: 0 if the player owns an announcement item,
// otherwise what getNoticePrice returns.
HOST(jint, isHornEnough)(JNIEnv*, jobject) {
    // If no frames are running, return a price that nobody can pay. 0 would mean that the player owns an item for an announcement.
    return ask([] { return ChatController::ownsNoticeItem() ? 0 : chat()->getNoticePrice(); }, std::numeric_limits<int>::max());
}

// Compares the cost with the player's gold. If no frames are running the answer is false, so the
// cost counts as not affordable.
HOST(jboolean, isCornEnough)(JNIEnv*, jobject, jint cost) {
    return ask([cost] { return CCCommonUtils::isEnoughResourceByType(static_cast<int>(ResourceType::Gold), cost); });
}

HOST(jint, getHornBanedTime)(JNIEnv*, jobject) { return ask(&tellNoticeBan); }

// JNI functions that are called when the player returns from the chat screen to the game

HOST(void, postCurChannel)(JNIEnv*, jobject, jint channel) {
    // Only records the channel. Unlike onResume, it neither starts the stored action nor schedules
    // a refresh.
    run([channel] { Bridge::m_channelType = channel; });
}

HOST(void, onResume)(JNIEnv*, jobject, jint channel) {
    // resume checks for a stored action right away, so a task from setActionAfterResume has to run
    // before this one.
    run([channel] { JNIScheduleObject::getInstance()->resume(channel); });
}

HOST(void, setActionAfterResume)(JNIEnv* env, jobject, jstring name, jstring first, jstring second, jstring third, jboolean returns) {
    // All strings are read here, even those the named action does not use, so a null among them is
    // reported too. A later call replaces an action that has not run yet.
    const JNIScheduleObject::Action action{TEXT(name), {TEXT(first), TEXT(second), TEXT(third)}, returns != JNI_FALSE};
    run([action] { JNIScheduleObject::getInstance()->action = action; });
}

// JNI functions that block, ban or list other players

HOST(void, shieldPlayer)(JNIEnv* env, jobject, jstring uid) {
    run([user = TEXT(uid)] { chat()->shieldPlayer(user); });
}

HOST(void, unShieldPlayer)(JNIEnv* env, jobject, jstring uid, jstring name) {
    run([user = TEXT(uid), userName = TEXT(name)] { chat()->unShieldPlayer(user, userName); });
}

HOST(void, banPlayerByIndex)(JNIEnv* env, jobject, jstring uid, jint period) {
    run([period, user = TEXT(uid)] { chat()->banPlayer(user, period); });
}

HOST(void, unBanPlayer)(JNIEnv* env, jobject, jstring uid) {
    run([user = TEXT(uid)] { chat()->unBanPlayer(user); });
}

HOST(void, joinAnnounceInvitation)(JNIEnv* env, jobject, jstring allianceId) {
    run([alliance = TEXT(allianceId)] { chat()->joinAnnounceInvitation(alliance); });
}

HOST(void, getAllianceMember)(JNIEnv*, jobject) {
    run([] { mailbox()->getAllianceMember(); });
}

// JNI functions for private conversations and chat rooms

HOST(void, requestMoreMail)(JNIEnv* env, jobject, jstring fromUser, jstring mailUid, jint count) {
    run([count, from = TEXT(fromUser), mail = TEXT(mailUid)] { mailbox()->requestMoreMail(from, mail, count); });
}

HOST(void, sendMailMsg)
(JNIEnv* env, jobject, jstring toName, jstring title, jstring contents, jstring allianceId, jstring answered, jboolean flag, jint type) {
    // The [=] copies only flag and type, because the Java strings are not named in the body; their
    // std::string copies are captured separately.
    run([=, to = TEXT(toName), subject = TEXT(title), words = TEXT(contents), alliance = TEXT(allianceId), mail = TEXT(answered)] {
        mailbox()->sendMail(to, subject, words, alliance, mail, flag, type, "", 0, "", true);
    });
}

HOST(void, createChatRoom)(JNIEnv* env, jobject, jstring names, jstring uids, jstring roomName) {
    // Storing the members and creating the room share one task, so no other task can replace the
    // stored members in between.
    run([room = TEXT(roomName), members = TEXT(names), users = TEXT(uids)] {
        if (chooseMembers(room, members, users)) mailbox()->createChatRoom("");
    });
}

HOST(void, selectChatRoomMember)(JNIEnv* env, jobject, jstring roomName, jstring names, jstring uids) {
    // Creates no room: it stores the choice and later announces the new name through
    // refreshMailWriteName. The scheduler is part of the game, so it too is used inside the task.
    run([room = TEXT(roomName), members = TEXT(names), users = TEXT(uids)] {
        if (chooseMembers(room, members, users))
            JNIScheduleObject::getInstance()->scheduleOnce(&JNIScheduleObject::refreshMailWriteName, roomNameDelay);
    });
}

HOST(void, inviteChatRoomMember)(JNIEnv* env, jobject, jstring roomId, jstring names, jstring uids) {
    changeMembers(&MailController::inviteChatRoomMembers, TEXT(roomId), TEXT(names), TEXT(uids));
}

HOST(void, kickChatRoomMember)(JNIEnv* env, jobject, jstring roomId, jstring names, jstring uids) {
    changeMembers(&MailController::kickChatRoomMembers, TEXT(roomId), TEXT(names), TEXT(uids));
}

HOST(void, quitChatRoom)(JNIEnv* env, jobject, jstring roomId) {
    const std::string room = TEXT(roomId);
    // An empty or null room id ends here, without a task or a message to the player.
    if (!room.empty()) run([room] { mailbox()->quitChatRoom(room); });
}

HOST(void, modifyChatRoomName)(JNIEnv* env, jobject, jstring roomId, jstring name) {
    const std::string room = TEXT(roomId), newName = TEXT(name);
    // Both texts are required. The mailbox takes the new name first and the room second, the
    // reverse of the Java order.
    if (!room.empty() && !newName.empty()) run([=] { mailbox()->modifyChatRoomName(newName, room); });
}

HOST(void, sendChatRoomMsg)(JNIEnv* env, jobject, jstring roomId, jstring words) {
    const std::string room = TEXT(roomId), line = TEXT(words);
    if (!room.empty() && !line.empty()) run([=] { mailbox()->sendChatRoomMsg(line, room); });
}

HOST(void, getChatRoomMsgRecord)(JNIEnv* env, jobject, jstring roomId, jint sequenceId, jint count) {
    const std::string room = TEXT(roomId);
    // Sequence ids and counts start at 1 here: a request with 0 or a negative number is ignored.
    if (!room.empty() && sequenceId > 0 && count > 0) run([=] { mailbox()->requestChatRoomMsgRecord(true, sequenceId, count, room); });
}
