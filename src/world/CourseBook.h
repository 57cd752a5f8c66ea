// All courses of a district, as an asset: "world/brinehook/courses".
#pragma once
#include "engine/assets/Asset.h"
#include "world/Course.h"

class CourseBook final : public Asset {
public:
    DistrictCourses Courses;

    const Course* Find(std::string_view id) const;  // none where it has no such course

    static std::string Write(const DistrictCourses& courses);
    static CourseBook* Read(const std::string& key, std::string_view text);  // throws AssetError
};
