#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/network/http.h"

// The client of the makers' own server, a plain one on their local network: course files go there and come back. It
// tells nothing of the player and shows nothing; every reply with a status below 400 is a good one.
namespace app::upload_helper {

using platform::Folder;

struct File {
    std::string filename;    // below the base folder
    std::string uploadName;  // on the server
};

struct UploadOptions {
    std::string url;   // of the server, with a "/" at its end; without one nothing is sent
    std::string type;  // the kind of course
    std::string id;
    Folder baseDir = Folder::documents;
};

struct Callbacks {
    std::function<void()> onStart, onDone;
    std::function<void(const std::string& error)> onFail;  // "" when the server refused
};

// All files, one after the other; when each was accepted, the server is asked to take them over, and onDone follows.
void uploadFiles(const std::vector<File>& files, const UploadOptions& options, const Callbacks& callbacks);

// Every file below a folder, at any depth, without taking them over: onDone follows each. Type and id are told by the
// folder's name unless the options have them.
void upload(const std::string& folder, UploadOptions options, const Callbacks& callbacks);

struct DownloadOptions {
    Folder baseDir = Folder::documents;
    double delay = 0;  // ms
    std::function<void(const platform::http::Reply&)> onComplete;  // the file is there
    std::function<void(const platform::http::Reply&)> onBlock;     // it is not
};
void download(const std::string& url, const std::string& file, DownloadOptions options);

}  // namespace app::upload_helper
