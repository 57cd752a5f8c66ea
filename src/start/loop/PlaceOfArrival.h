// Where players come into a district.
#pragma once
#include "engine/assets/Assets.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "world/CourseBook.h"

// The book is held only while its spawn is read; the pose is returned by value.
inline Pose PlaceOfArrival(const DistrictDefinition& district) {
    const HeldAsset<CourseBook> book(district.EnvironmentScene.Key + "/courses");
    return book->Courses.Spawn.ToPose();
}
