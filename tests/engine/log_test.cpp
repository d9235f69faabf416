/*
 * Checks that a log sink gets each message together with its level as a number, until a null sink
 * removes it.
 */
#include "engine/log.h"

#include <gtest/gtest.h>
#include <string>

static std::string written;

TEST(Log, ASinkTakesEveryLineUntilItIsTakenOut) {
    setLogSink(
        [](LogLevel level, std::string_view text) { written += std::to_string(int(level)) + std::string(text); });
    logWarning("a");
    logError("b");
    setLogSink(nullptr);
    logInfo("not for the sink");
    EXPECT_EQ(written, "1a2b");
}
