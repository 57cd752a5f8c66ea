#include "world/CourseBook.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Content.h"

static const bool IsKindKnown = Assets::RegisterKind(
    "courses", [](const std::string& key, std::string text) -> Asset* { return CourseBook::Read(key, text); });

const Course* CourseBook::Find(std::string_view id) const {
    for (const auto* list : {&Courses.Races, &Courses.Challenges, &Courses.Lessons})
        for (const auto& course : *list)
            if (course.Id == id) return &course;
    return nullptr;
}

std::string CourseBook::Write(const DistrictCourses& courses) { return ToJson(courses, ContentStyle::Instance()); }

CourseBook* CourseBook::Read(const std::string& key, std::string_view text) {
    auto book = MakeOwned<CourseBook>();
    try {
        ContentInput().Read(book->Courses, ParseJson(text));
    } catch (const std::exception& error) {
        throw AssetError(key, error.what());
    }
    return book.release();
}
