#include "engine/core/type.h"
#include "framework/config/self_loading_config.h"
#include "world.h"

class TablesTest : public WorldTest {};

// Every table of the game can be read, with every picture it names, and is there.
TEST_F(TablesTest, AllAreSound) {
    int tables = 0;
    for (const Type* type : Type::All()) {
        if (!type->create || type == &TypeOf<AbstractGameConfig>() || type->name.starts_with("Test")) continue;
        if (!type->Is(TypeOf<SheetParserContainer>()) && !type->Is(TypeOf<AbstractGameConfig>())) continue;
        EXPECT_TRUE(LoadTable(TablePath(*type), *type, *type)) << type->name;
        tables++;
    }
    EXPECT_GE(tables, 18);
}
