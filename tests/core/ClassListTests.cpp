#include "client/MainFrame.h"
#include "engine/classes/ClassTable.h"

#include <gtest/gtest.h>

namespace game {

// Content knows a class by its name alone, and would get the wrong one of two without a word.
TEST(ClassList, EveryClassIsFoundByItsName) {
    engine::Classes::RegisterListed();
    EXPECT_EQ(engine::Classes::Find("MainFrame"), &MainFrame::Class());
    for (const engine::ClassTable* table : engine::Classes::All())
        EXPECT_TRUE(engine::Classes::Find(table->name) == table)
            << "two classes are named " << table->name << ": give one another name with CLASS_TABLE_NAMED";
}

} // namespace game
