/*
 * Passes the parameters of a refusal on to `showError`.
 */
#include "Classes/command/account/AccountCommand.h"

#include "Classes/command/answers.h"

namespace game {

void AccountCommand::handleError(Dictionary* params) { showError(params); }

}
