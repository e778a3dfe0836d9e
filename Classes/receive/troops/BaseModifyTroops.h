#pragma once

#include "Classes/engine.h"

class DseBaseModify;

namespace game {

/// Fills "army" and "hospital" in `result` with the soldier types from an answer of the hospital.
void treatCreateArmyAndHospitalData(const DseBaseModify& reply, Dictionary* result);

/// Handles the answer to a speed-up: if it has ended the healing, updates the soldiers to the server's numbers.
void takeSpeededHealing(const DseBaseModify& reply);

}
