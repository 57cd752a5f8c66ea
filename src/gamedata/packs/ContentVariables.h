// Where the content packs come from.
#pragma once
#include <string>

#include "engine/services/Folders.h"

class ContentVariables {
public:
    static inline std::string LoadPath;          // the server in use: the pack's catalog leads to its bundles with it
    static inline std::string BuildPath;         // for those who build packs
    static inline std::string BundledPackFiles;  // where they lie elsewhere than beside the program
    static std::string BundledPackFilesDirectory() {
        return BundledPackFiles.empty() ? Folders::Shipped() + "/BundledPackFiles" : BundledPackFiles;
    }
};
