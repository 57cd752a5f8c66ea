// A folder of text content, read as it stands: "ui/Dialog.template.json" is the template "ui/Dialog".
#pragma once
#include "engine/assets/AssetSource.h"

std::shared_ptr<AssetSource> MakeFolderSource(std::string folder);
