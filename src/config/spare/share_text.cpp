#include "config/spare/share_text.h"

#include "config/build_identity.h"
#include "lib/system/language_helper.h"
#include "lib/system/settings.h"
#include "lib/text/string_ext.h"

namespace config::share_text {
namespace {

std::string linkTo(const std::string& ending) {
    const std::string& site = lib::settings().webSite;
    return site + "tc?to=" + lib::urlEncode(site + "app_upload_show/show.html?app=" + build::shareId + ending);
}

}  // namespace

std::string sharingGalleryUrl() { return linkTo(""); }
std::string sharingVebViewUrl() { return linkTo("&img=IMAGETHUMB#lg=1&slide=0"); }

std::string sharingGalleryMessage() {
    return lib::localText("share_text", "sharingGalleryMessage") + sharingGalleryUrl();
}
std::string sharingVebViewMessage() {
    return lib::localText("share_text", "sharingVebViewMessage") + sharingVebViewUrl();
}

}  // namespace config::share_text
