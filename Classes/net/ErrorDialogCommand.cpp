/*
 * Shows a refused command's error first, then runs the base handling.
 */
#include "Classes/net/ErrorDialogCommand.h"

#include "Classes/command/answers.h"

namespace game {

void ErrorDialogCommand::handleError(Dictionary* params) {
    showError(params);
    CommandBase::handleError(params);
}

}
