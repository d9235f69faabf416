/*
 * Looks up the waves of a gate, testing the key without a log entry before falling back to gate 1.
 */
#include "config/rows/waves.h"

#include "config/store.h"

config::Rows<sm_waves> sm_waves::ofGate(int gateId) {
    return GameConfigData::GetwavesMo(GameConfigData::Ins().Waves().contains(gateId) ? gateId : 1);
}
