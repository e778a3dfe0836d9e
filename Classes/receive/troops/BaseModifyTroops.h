#pragma once

#include "Classes/engine.h"

class DseBaseModify;

namespace game {

/// Fills "army" and "hospital" from the kinds that an answer of the hospital tells of.
void treatCreateArmyAndHospitalData(const DseBaseModify& reply, Dictionary* result);

/// For the answer to a speed-up: when it has ended the healing, the soldiers are back as the server counts them.
void takeSpeededHealing(const DseBaseModify& reply);

}
