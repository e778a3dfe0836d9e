#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

namespace game {

/// Base class of the named commands for one queue of the city. The game sends the requests in net/request/city.h instead.
class QueueCommand : public CommandBase {
protected:
    QueueCommand(const std::string& name, const std::string& uuid) : CommandBase(name) { putParam("uuid", uuid); }
};

/// Unlocks the queue. Unused in the game.
class QueueOpenCommand : public QueueCommand {
public:
    explicit QueueOpenCommand(const std::string& uuid) : QueueCommand("queue.open", uuid) {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Speeds up the queue's job. Unused in the game.
class QueueCCDCommand : public QueueCommand {
public:
    explicit QueueCCDCommand(const std::string& uuid) : QueueCommand("queue.ccd", uuid) {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Reports that the queue's job has ended. Unused in the game.
class QueueFinishCommand : public QueueCommand {
public:
    explicit QueueFinishCommand(const std::string& uuid) : QueueCommand("queue.finish", uuid) {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Cancels the queue's job. Unused in the game.
class QueueCancelCommand : public QueueCommand {
public:
    explicit QueueCancelCommand(const std::string& uuid) : QueueCommand("queue.cancel", uuid) {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Rents the queue. Unused in the game.
class QueueRentCommand : public QueueCommand {
public:
    explicit QueueRentCommand(const std::string& uuid) : QueueCommand("queue.rent", uuid) {}

protected:
    void handleAnswer(Dictionary* params) override;
};

}
