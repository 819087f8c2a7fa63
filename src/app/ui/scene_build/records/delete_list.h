#pragma once

#include <set>
#include <string>

// Machines that were thrown away: their folders ("data/NAME", "course_data/NAME") are listed in "delete.data" and go at
// the next start.
namespace app::delete_list {

bool add(const std::string& folder);
// A folder that is written into again stays, whoever threw its machine away.
void keep(const std::string& folder);
std::set<std::string> folders();

}  // namespace app::delete_list
