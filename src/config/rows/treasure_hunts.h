#pragma once

#include "config/record.h"

// A treasure hunt that runs for a time. bichu_2 begins with the draws that bring the guarantee.
struct sm_limitedtime_treasurehunt : Row<sm_limitedtime_treasurehunt> {
    int id = 0, orderId = 0, up_fabao_per = 0, freeNum = 0, coolTs = 0, type = 0;
    TextCell name, qual_per, up_fabao, common_fabao, bichu_1, bichu_2, exchangeOne_cashNum, exchangeTen_cashNum,
        lotteryCost_one_item, lotteryCost_ten_item, rules_desc, main_desc, per_desc;

    COLUMNS(id, orderId, name, qual_per, up_fabao, up_fabao_per, common_fabao, bichu_1, bichu_2, exchangeOne_cashNum,
        exchangeTen_cashNum, lotteryCost_one_item, lotteryCost_ten_item, freeNum, coolTs, rules_desc, main_desc,
        per_desc, type)
};

// An edition of the treasure hunt that never ends.
struct sm_permanent_treasurehunt : Row<sm_permanent_treasurehunt> {
    int id = 0, orderId = 0, up_fabao_per = 0, freeNum = 0, coolTs = 0;
    TextCell qual_per, up_fabao, common_fabao, bichu_1, bichu_2, exchangeOne_goldNum, exchangeTen_goldNum,
        lotteryCost_one_item, lotteryCost_ten_item, rules_desc, main_desc, per_desc;

    COLUMNS(id, orderId, qual_per, up_fabao, up_fabao_per, common_fabao, bichu_1, bichu_2, exchangeOne_goldNum,
        exchangeTen_goldNum, lotteryCost_one_item, lotteryCost_ten_item, rules_desc, main_desc, per_desc, freeNum,
        coolTs)
};
