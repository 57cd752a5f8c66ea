/*
 * Checks that after a reset no system of the frame loop is empty, and that adding to an unknown
 * one throws.
 */
#include <gtest/gtest.h>

#include "engine/frame/App.h"
#include "engine/frame/FrameLoop.h"

TEST(Frames, HaveAllThatTheirPageNames) {
    App::Reset();
    EXPECT_TRUE(FrameLoop::EmptySystems().empty()) << FrameLoop::EmptySystems().front();
    EXPECT_THROW(FrameLoop::Add("Lunch", [] {}), std::logic_error);
}
