// A definition of which only the id matters.
#pragma once
#include "engine/assets/Content.h"
#include "gamedata/GameDatabaseElement.h"

template<class T>
T* Element(const std::string& id) {
    auto* element = Object::New<T>();
    ContentInput().Read(TableOf<GameDatabaseElement>(), static_cast<GameDatabaseElement*>(element),
                        ParseJson(R"({"Id": ")" + id + R"("})"));
    return element;
}
