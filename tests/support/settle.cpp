/*
 * Runs frames until four in a row have passed with no request under way and nothing more to do for
 * `eachFrame`.
 */
#include "support/settle.h"

#include "engine/app/driver.h"
#include "engine/http/http.h"

void settle(const std::function<bool()>& eachFrame) {
    for (int quiet = 0; quiet < 4; ++quiet) {
        Driver::frame();
        // The loop's increment makes this 0, so the count starts afresh.
        if (eachFrame() || Http::busy()) quiet = -1;
    }
}
