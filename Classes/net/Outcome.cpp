#include "Classes/net/Outcome.h"

#include "Classes/controller/GameController.h"
#include "Classes/engine.h"
#include "Classes/view/popup/WaitInterface.h"

namespace game {

namespace {
/// While requests are open that block the whole window, a mask covers it. `s_blocking` is the number of these requests. `s_mask` is the
/// number of the mask, which increases with each new one. If the requests take too long, their mask is removed early. Thanks to its number,
/// they do not remove a newer mask when they end.
int s_blocking = 0, s_mask = 0;

std::function<void()> removing(WaitInterface* wait) {
    return [wait = Ref<WaitInterface>(wait)] {
        if (wait) wait->remove();
    };
}

Outcome::Handler ignoringAnswer(std::function<void()> handler) {
    return [handler = std::move(handler)](Object*) { handler(); };
}
}

struct Outcome::Ends {
    ~Ends() { close(); }

    void release() {
        shades.clear();
        for (const auto& letGo : std::exchange(releases, {})) letGo();
    }
    void close() {
        release();
        for (const auto& end : std::exchange(endings, {})) end();
    }
    void end(std::vector<Handler> Ends::*which, Object* answer) {
        const Ref<Object> held = target, heldAnswer = answer;
        const std::vector<Handler> handlers = std::move(this->*which);
        granted.clear();
        failed.clear();
        close();
        for (const Handler& handler : handlers) handler(answer);
        target = nullptr;
    }

    Ref<Object> target;
    std::vector<Handler> granted, failed;
    std::vector<std::function<void()>> releases, endings;
    std::vector<Ref<WaitInterface>> shades;
    bool isNotRepeatable = false;
};

Outcome::Outcome(Object* target) { ends().target = target; }

Outcome::Ends& Outcome::ends() {
    if (!m_ends) m_ends = std::make_shared<Ends>();
    return *m_ends;
}

Object* Outcome::target() { return ends().target; }

// Functions that add handlers for the end of a request

Outcome& Outcome::granted(std::function<void()> handler) { return granted(ignoringAnswer(std::move(handler))); }

Outcome& Outcome::granted(Handler handler) {
    ends().granted.push_back(std::move(handler));
    return *this;
}

Outcome& Outcome::failed(std::function<void()> handler) { return failed(ignoringAnswer(std::move(handler))); }

Outcome& Outcome::failed(Handler handler) {
    ends().failed.push_back(std::move(handler));
    return *this;
}

// Functions that block something until the request ends

Outcome& Outcome::disabling(Control* control) {
    // Do not touch a control that is already disabled. It must stay disabled when the request ends.
    if (!control || !control->isEnabled()) return *this;
    control->setEnabled(false);
    return releasing([control = Ref<Control>(control)] { control->setEnabled(true); });
}

Outcome& Outcome::spinnerOver(Node* area) {
    const Size size = area->getContentSize();
    return releasing(removing(WaitInterface::show(area, {size.width / 2, size.height / 2}, size)));
}

Outcome& Outcome::blocking(Node* area, int opacity) {
    WaitInterface* shade = GameController::getInstance()->showWaitInterface(area, opacity);
    if (shade) ends().shades.emplace_back(shade);
    return releasing(removing(shade));
}

Outcome& Outcome::blocking() {
    if (!GameController::getInstance()->isWaitShown()) {
        GameController::getInstance()->showWaitInterface();
        s_blocking = 0;
        ++s_mask;
    }
    ++s_blocking;
    // The spinner over the window is enough, so hide the spinners over single nodes.
    for (WaitInterface* shade : std::exchange(ends().shades, {})) shade->hideAtFirst(WaitInterface::longestWait);
    return releasing([mask = s_mask] {
        if (mask == s_mask && !--s_blocking) GameController::getInstance()->removeWaitInterface();
    });
}

Outcome& Outcome::raising(bool& flag) {
    flag = true;
    return releasing([&flag] { flag = false; });
}

Outcome& Outcome::releasing(std::function<void()> release) {
    ends().releases.push_back(std::move(release));
    return *this;
}

Outcome& Outcome::ending(std::function<void()> end) {
    ends().endings.push_back(std::move(end));
    return *this;
}

Outcome& Outcome::notRepeatable() {
    ends().isNotRepeatable = true;
    return *this;
}

// Functions for the code that sends requests and handles replies

bool Outcome::isNotRepeatable() const { return m_ends && m_ends->isNotRepeatable; }

void Outcome::release() const {
    if (m_ends) m_ends->release();
}

void Outcome::grant(Object* answer) const {
    if (m_ends) std::shared_ptr<Ends>(m_ends)->end(&Ends::granted, answer);
}

void Outcome::fail(Object* answer) const {
    if (m_ends) std::shared_ptr<Ends>(m_ends)->end(&Ends::failed, answer);
}

}
