#include "app/lib/network_helper/upload_helper.h"

#include "lib/io/file_util.h"
#include "lib/system/logger.h"
#include "platform/program/timer.h"
#include "pomi_services/network/protocol.h"

namespace app::upload_helper {

using platform::http::Reply;
using platform::http::Request;

namespace {

constexpr double betweenFiles = 20, beforeTakingOver = 500;

using Accepted = std::function<void(const std::string& body)>;
using Failed = std::function<void(const std::string& error)>;

void send(const Request& request, Accepted onOk, Failed onFail) {
    pomi_services::sendRequest(request, [onOk = std::move(onOk), onFail = std::move(onFail)](const Reply& reply) {
        bool isGood = !reply.isError && reply.status < 400;
        if (isGood && onOk) onOk(reply.body);
        if (!isGood && onFail) onFail(reply.isError ? reply.body : "");
    });
}

void sendFile(const File& file, const UploadOptions& options, Accepted onOk, Failed onFail) {
    Request request;
    if (!options.url.empty()) request.url = options.url + "upload_file";
    request.method = "POST";
    request.bodyFile = file.filename;
    request.bodyFolder = options.baseDir;
    request.headers = {
        {"id", options.id}, {"type", options.type}, {"filename", file.uploadName}, {"Connection", "Close"}};
    send(request, std::move(onOk), std::move(onFail));
}

void takeOver(const UploadOptions& options, const Callbacks& callbacks) {
    std::string address = options.url + "clear_pool";
    address += address.find('?') == std::string::npos ? '?' : '&';
    Request request;
    request.url = address + pomi_services::encodeForm({{"type", options.type}, {"id", options.id}}) + "&";
    send(request, [onDone = callbacks.onDone](const std::string&) { if (onDone) onDone(); }, callbacks.onFail);
}

}  // namespace

void uploadFiles(const std::vector<File>& files, const UploadOptions& options, const Callbacks& callbacks) {
    if (callbacks.onStart) callbacks.onStart();
    auto left = std::make_shared<std::size_t>(files.size());
    auto accepted = [left, options, callbacks](const std::string&) {
        if (--*left > 0) return;
        platform::startTimer(beforeTakingOver, [options, callbacks] { takeOver(options, callbacks); });
    };
    double delay = 0;
    for (const File& file : files)
        platform::startTimer(delay += betweenFiles, [file, options, accepted, onFail = callbacks.onFail] {
            sendFile(file, options, accepted, onFail);
        });
}

void upload(const std::string& folder, UploadOptions options, const Callbacks& callbacks) {
    std::string name = folder.substr(folder.rfind('/') + 1);
    if (options.type.empty()) options.type = name.substr(0, name.find('_'));
    if (options.id.empty()) options.id = name;
    if (callbacks.onStart) callbacks.onStart();
    for (const std::string& file : lib::file_util::dirRecursive(folder, options.baseDir).files) {
        if (file.starts_with(".")) continue;  // a mark of some tool
        sendFile({file, file}, options, [onDone = callbacks.onDone](const std::string&) { if (onDone) onDone(); }, {});
    }
}

void download(const std::string& url, const std::string& file, DownloadOptions options) {
    auto start = [url, file, options] {
        Request request;
        request.url = url;
        request.saveTo = file;
        request.saveFolder = options.baseDir;
        pomi_services::sendRequest(request, [options](const Reply& reply) {
            bool isStored = !reply.isError && reply.status < 300;  // an error page is not the file
            const auto& callback = isStored ? options.onComplete : options.onBlock;
            if (callback) callback(reply);
        });
    };
    if (options.delay <= 0) return start();
    lib::logOnScreen("delay " + std::to_string(static_cast<int>(options.delay)));
    platform::startTimer(options.delay, start);
}

}  // namespace app::upload_helper
