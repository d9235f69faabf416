#pragma once

#include "core/formats/fields.h"

struct sm_gate;

// A line of a ranking. Where stages are ranked, whoever asked for it adds the stage.
struct Ins_rank {
    int rank = 0;
    std::string uid, name, headImg;
    double score = 0;
    const sm_gate* mo = nullptr;

    FIELDS(rank, uid, name, headImg, score)
};
