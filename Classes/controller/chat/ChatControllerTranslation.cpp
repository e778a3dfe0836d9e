/*
 * Messages wait in a queue and are translated with one request at a time. `addLocalTranslate`
 * starts the queue, and each response removes the first entry and starts the next. The queue holds
 * serials instead of pointers, because a message can move or disappear while its request is
 * running.
 */
#include "Classes/controller/chat/ChatController.h"

#include <boost/algorithm/string/join.hpp>

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/chat/translationRequest.h"

// Translating messages, one after another.

namespace game {

namespace {
constexpr std::size_t none = std::string::npos;

/// Joins the translated sentences. Each segment contains a translated sentence and its original.
std::string joinSentences(const std::string& segments) {
    const std::string betweenSegments = "\"],[\"", beforeOriginal = "\",\"";
    std::vector<std::string> sentences;
    for (std::size_t start = 0; start < segments.size();) {
        std::size_t end = segments.find(betweenSegments, start);
        // A separator at the very end starts no further segment, so it is treated as part of the
        // last one.
        if (end == none || end + betweenSegments.size() == segments.size()) end = segments.size();
        const std::size_t original = segments.find(beforeOriginal, start);
        // The original must begin before `end`; otherwise the match belongs to a later segment, or
        // the original is empty, and the segment is skipped.
        if (original != none && original + beforeOriginal.size() < end) sentences.push_back(segments.substr(start, original - start));
        start = end + betweenSegments.size();
    }
    return boost::join(sentences, " ");
}
}

void ChatController::addLocalTranslate(const ChatInfo* line) {
    if (!line || !line->translationMsg.empty() || std::count(m_translations.begin(), m_translations.end(), line->serial)) return;
    m_translations.push_back(line->serial);
    // A size of 1 means that the queue was empty and no request is running. Otherwise
    // `onLocalTranslate` gets to this message later.
    if (m_translations.size() == 1) localTranslate();
}

// Messages that no longer exist are dropped first, so the lookup for the request below finds its
// message.
void ChatController::localTranslate() {
    while (!m_translations.empty() && !findLine(m_translations.front())) m_translations.pop_front();
    if (m_translations.empty()) return;
    callXCApiForGoogleTranslate();
    const Ref<HttpRequest> request = translationRequest(findLine(m_translations.front())->msg, "chat_translate_request");
    request->setResponseCallback(this, &ChatController::onLocalTranslate);
    HttpClient::getInstance()->send(request);
}

/// If the translation fails, the message keeps its original text. Either way, the next message in the queue follows.
void ChatController::onLocalTranslate(HttpClient*, HttpResponse* response) {
    if (m_translations.empty()) return;
    // Looked up again, because the message may have gone since the request was sent.
    ChatInfo* line = findLine(m_translations.front());
    if (line && response && response->isSucceed()) {
        const std::string& answer = response->getResponseData();
        log::debug("translate result: %s, %d", answer.c_str(), static_cast<int>(answer.size()));
        std::string translation;
        getTranslateInfo(answer, line->originalLang, translation);
        line->setTranslation(translation);
        post("chat_update");
    }
    // Must happen before `localTranslate`, which would otherwise request the same message again.
    m_translations.pop_front();
    localTranslate();
}

// The response looks like [[["Hello","Bonjour"],["…","…"]],,"fr",,,,0.9], which is not valid JSON.
void ChatController::getTranslateInfo(const std::string& answer, std::string& language, std::string& translation) {
    const std::string opening = "[[[\"", beforeLanguage = "\"]],,\"";
    language.clear();
    translation.clear();
    const std::size_t commas = answer.rfind(",,,,"), end = commas == none ? answer.size() - 1 : commas;
    // An empty answer makes `end` wrap around to a huge number, hence the separate check. The
    // second check keeps the length in `substr` from wrapping.
    if (answer.empty() || end <= opening.size()) return;
    const std::string body = answer.substr(opening.size(), end - opening.size());
    const std::size_t mark = body.rfind(beforeLanguage);
    // Without this mark the language stays empty, which `checkSameLangBySystem` treats as the
    // player's own.
    if (mark == none) {
        if (body.size() > beforeLanguage.size()) translation = joinSentences(body.substr(0, body.size() - beforeLanguage.size()));
        return;
    }
    language = body.substr(mark + beforeLanguage.size());
    // In the example above, `fr"` remains after the mark; removing the quote gives `fr`.
    if (!language.empty()) language.pop_back();
    translation = joinSentences(body.substr(0, mark));
}

bool ChatController::checkSameLangBySystem(const std::string& language) {
    const std::string own = LocalController::shared()->getLanguageFileName();
    // Any two variants of Chinese count as the same language, such as zh_CN and zh_TW.
    return language.empty() || language == own || (language.find("zh") != none && own.find("zh") != none);
}

}
