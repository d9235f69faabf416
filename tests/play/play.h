#pragma once

#include "engine/app/driver.h"
#include "support/log_watch.h"

#include <gtest/gtest.h>

// The client without a window, sound or network, played step by step.
class PlayTest : public testing::Test {
protected:
    void SetUp() override;
    void TearDown() override;

    void showOn(int width, int height); // pixels
    // The tests look at it in the folder "pictures" of the build.
    void picture(const std::string& name) const;
    static Vec2 middleOf(const Object& object); // where a finger would hit it

private:
    LogWatch logWatch;
};
