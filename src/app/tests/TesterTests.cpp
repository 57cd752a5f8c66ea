/*
 * Tests two tools for testers: a recorded drive that survives being stored as JSON, and the side
 * length of a minimap capture.
 */
#include <gtest/gtest.h>

#include "app/testers/MinimapCapture.h"
#include "app/testers/RecordedSequence.h"
#include "gamedata/json/JsonSerialisation.h"

TEST(RecordedSequences, KeepDrivesAsFiles) {
    SequenceCar car;
    EXPECT_FALSE(car.HasReplay());
    EXPECT_THROW(car.Replay(), std::logic_error);

    const auto drive = std::make_shared<CarReplay>();
    drive->FrameInputs.resize(3);
    drive->Keyframes.resize(1);
    car.SetReplay(drive);
    EXPECT_EQ(car.Replay(), drive);

    const auto stored = JsonSerialisation::Clone(car);
    // The copy has read its own drive, a different object with the same three frames.
    EXPECT_NE(stored.Replay(), drive);
    EXPECT_EQ(stored.Replay()->Frames(), 3);
}

TEST(MinimapCaptures, HaveSidesThatTexturesLike) {
    const auto capture = MakeOwned<MinimapCapture>();
    // Sides become the nearest power of two, and at least 64. 90 is 26 away from 64 and 38 from
    // 128, so it goes down; 100 goes up.
    for (const auto& [wanted, taken] : {std::pair{-5, 64}, {64, 64}, {90, 64}, {100, 128}, {1000, 1024}}) {
        capture->SetCaptureResolution(wanted);
        EXPECT_EQ(capture->_captureResolution, taken) << wanted;
    }
}
