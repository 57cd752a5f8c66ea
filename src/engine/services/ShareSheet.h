// Gives a picture or a link to others. A desktop has no sheet for that: pictures go into a folder, links to the
// clipboard.
#pragma once
#include <string>
#include <string_view>

class ShareSheet {
public:
    static std::string SharePicture(std::string_view png, std::string fileName);  // the file that it made
    static void ShareLink(const std::string& url);
};
