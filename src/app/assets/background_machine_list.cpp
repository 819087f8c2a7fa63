#include "app/assets/background_machine_list.h"

#include "app/assets/course_info.h"

namespace app::background_machine_list {

const std::vector<PreviewPage::Entry>& home() {
    static const std::vector<PreviewPage::Entry> machines = [] {
        std::vector<PreviewPage::Entry> made;
        for (const course_info::Course& course : course_info::group(course_info::homeMachines))
            made.push_back({course.dataPath()});
        return made;
    }();
    return machines;
}

}  // namespace app::background_machine_list
