// The authored content as a whole.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "gamedata/authoring/GameDatabaseReader.h"
#include "gamedata/cars/CarDefinition.h"
#include "model/metagame/MetagameData.h"

namespace {

TEST(Content, Loads) {
    const auto source = MakeFolderSource("content");
    Assets::AddSource(source);
    {
        const Owned<GameDatabase> database(GameDatabaseReader::ReadFolder("content/definitions"));
        GameDatabase::SetCurrent(database.get());
        EXPECT_EQ(GameDatabase::GetAllElements<CarDefinition>().size(), 6u);
    }
    Assets::RemoveSource(source.get());
}

}  // namespace
