#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

namespace game {

/// A named command about the queue with this uuid.
class QueueCommand : public CommandBase {
protected:
    QueueCommand(const std::string& name, const std::string& uuid) : CommandBase(name) { putParam("uuid", uuid); }
};

/// Opens it for jobs.
class QueueOpenCommand : public QueueCommand {
public:
    explicit QueueOpenCommand(const std::string& uuid) : QueueCommand("queue.open", uuid) {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Speeds its job up.
class QueueCCDCommand : public QueueCommand {
public:
    explicit QueueCCDCommand(const std::string& uuid) : QueueCommand("queue.ccd", uuid) {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Ends its job.
class QueueFinishCommand : public QueueCommand {
public:
    explicit QueueFinishCommand(const std::string& uuid) : QueueCommand("queue.finish", uuid) {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Gives its job up.
class QueueCancelCommand : public QueueCommand {
public:
    explicit QueueCancelCommand(const std::string& uuid) : QueueCommand("queue.cancel", uuid) {}

protected:
    void handleAnswer(Dictionary* params) override;
};

/// Rents it for a while.
class QueueRentCommand : public QueueCommand {
public:
    explicit QueueRentCommand(const std::string& uuid) : QueueCommand("queue.rent", uuid) {}

protected:
    void handleAnswer(Dictionary* params) override;
};

}
