#pragma once

#include <functional>

// For the makers of the game: one of 35 numbers.
namespace app::test_level_select {

void createTestLevelList(std::function<void(int number)> onSelect);

}  // namespace app::test_level_select
