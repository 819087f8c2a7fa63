#pragma once

#include <string>

// What a player sends to friends: links to the maker's web site, and messages in his language that end with one.
namespace config::share_text {

std::string sharingGalleryUrl();
std::string sharingVebViewUrl();  // with a place for a picture: IMAGETHUMB
std::string sharingGalleryMessage();
std::string sharingVebViewMessage();

}  // namespace config::share_text
