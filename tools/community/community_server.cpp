/*
 * Answers the game's requests from the course folders on disk and spoils the answers on demand.
 * Each connection runs through answer on its own thread: it names the operation, notes the
 * request, looks up the behaviour, has answerTo make a proper reply and then bends or sends it.
 * Machines, pool, behaviour and the noted requests are shared between those threads and the test,
 * and one mutex guards them.
 */
#include "community_server.h"

#include <zlib.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "platform/files/crypto.h"
#include "platform/files/json.h"

using platform::Json;

namespace {

constexpr auto slowness = std::chrono::milliseconds(1500);
constexpr auto dripTime = std::chrono::milliseconds(300);
// Handed out by request_a_short_rcode and expected back in isAllowed. The space has to survive the
// coding of a form, as "7+up" or "7%20up".
constexpr const char* rcode = "7 up";

// A file that cannot be read gives an empty string, which callers answer with 404.
std::string readFile(const std::string& path) {
    std::ifstream input(path, std::ios::binary);
    std::ostringstream text;
    text << input.rdbuf();
    return text.str();
}

// The value of a field in a form or query.
std::string fieldOf(const std::string& form, const std::string& name) {
    // The last match wins. From "a=1&b=x%20y+z" the field b gives "x y z".
    std::size_t at = form.rfind(name + "=");
    if (at == std::string::npos) return "";
    std::string coded = form.substr(at + name.size() + 1), value;
    // Cut at the & before decoding, so that a coded %26 stays part of the value. Two hex digits
    // must follow each %, or stoi throws.
    coded = coded.substr(0, coded.find('&'));
    for (std::size_t i = 0; i < coded.size(); ++i) {
        if (coded[i] == '%') value += static_cast<char>(std::stoi(coded.substr(i + 1, 2), nullptr, 16)), i += 2;
        else value += coded[i] == '+' ? ' ' : coded[i];
    }
    return value;
}

std::string headerOf(const std::string& head, const std::string& name) {
    // The line break in front ties the match to the start of a header line. The 4 added below
    // covers that break and the colon with its space.
    std::size_t at = head.find("\r\n" + name + ": ");
    if (at == std::string::npos) return "";
    at += name.size() + 4;
    return head.substr(at, head.find("\r\n", at) - at);
}

// One colour, 1 bit a point: small to send, 1.6 GB to unpack.
std::string hugePicture() {
    constexpr unsigned size = 20'000;
    // PNG numbers are four bytes, highest first.
    auto number = [](unsigned value) {
        std::string bytes;
        for (int shift : {24, 16, 8, 0}) bytes += static_cast<char>(value >> shift);
        return bytes;
    };
    auto chunk = [&](const std::string& type, const std::string& data) {
        std::string text = type + data;
        // The checksum covers type and data, while the length in front counts the data alone.
        unsigned long sum = crc32(0, reinterpret_cast<const Bytef*>(text.data()), text.size());
        return number(data.size()) + text + number(sum);
    };
    // Each row is one filter byte and 20,000 / 8 = 2,500 bytes of points, so 20,000 rows take
    // 50,020,000 bytes before packing.
    std::string rows(size * (size / 8 + 1), '\0'), packed(compressBound(rows.size()), '\0');
    uLongf length = packed.size();
    compress(reinterpret_cast<Bytef*>(packed.data()), &length, reinterpret_cast<const Bytef*>(rows.data()), rows.size());
    packed.resize(length);
    // Bit depth 1, then four zeros for greyscale and the standard methods. The length is given
    // because a plain literal would end at the first zero.
    std::string header = number(size) + number(size) + std::string("\x01\0\0\0\0", 5);
    return "\x89PNG\r\n\x1a\n" + chunk("IHDR", header) + chunk("IDAT", packed) + chunk("IEND", "");
}

std::string hugeMachine() {
    const Json part = {{"script", "rect"}};
    return Json{{"info", {{"data", Json(100'000, part)}}}}.dump();
}

}  // namespace

CommunityServer::CommunityServer(std::string resourceFolder, std::string accessKey, std::string signatureWord)
    : resources(std::move(resourceFolder)), accessKey(std::move(accessKey)), signatureWord(std::move(signatureWord)),
      server([this](const TestServer&, int visitor, const std::string& text) { answer(visitor, text); }) {
    std::vector<std::string> folders;
    for (const auto& entry : std::filesystem::directory_iterator(resources + "/assets/course"))
        if (std::filesystem::exists(entry.path() / "thumb.png")) folders.push_back(entry.path().filename());
    // A directory is listed in no fixed order; sorting gives each course the same id on every run.
    std::sort(folders.begin(), folders.end());
    // The server already accepts visitors while this body runs, so filling the list needs the
    // lock.
    std::lock_guard lock(mutex);
    for (const std::string& folder : folders) {
        int number = static_cast<int>(machines.size());
        // Likes come out as 7, 44, 81, 0, 65 and so on: mixed, with every fourth machine at none.
        machines.push_back({100 + number, folder, number % 4 == 3 ? 0 : number * 37 % 90 + 7});
    }
}

void CommunityServer::behave(const std::string& how, const std::string& operation) {
    std::lock_guard lock(mutex);
    // A setting for all wipes the single ones made before it. A single one made afterwards takes
    // precedence for its operation.
    if (operation.empty()) behaviour.clear();
    behaviour[operation] = how;
}

// Takes no lock itself: callers already hold the mutex, and locking it twice on one thread is not
// allowed.
std::string CommunityServer::behaviourOf(const std::string& operation) const {
    for (const std::string& name : {operation, std::string()})
        if (auto found = behaviour.find(name); found != behaviour.end()) return found->second;
    return "well";
}

std::vector<CommunityServer::Request> CommunityServer::requests(const std::string& operation) const {
    std::lock_guard lock(mutex);
    std::vector<Request> found;
    for (const auto& [name, request] : seen)
        if (name == operation) found.push_back(request);
    return found;
}

void CommunityServer::answer(int visitor, const std::string& text) {
    std::size_t end = text.find("\r\n\r\n");
    if (end == std::string::npos) return;
    // The head keeps the line break after its last header, and headerOf finds each header by the
    // break before it.
    Request request{TestServer::pathOf(text), text.substr(0, end + 2), text.substr(end + 4)};
    std::string path = request.path.substr(0, request.path.find('?'));
    // "/app/x/thumb.png" counts as pictures, "/app/x/data.json" as records, and any other path
    // goes by its last word without the query.
    std::string operation = path.starts_with("/app/") ? "pictures" : path.substr(path.rfind('/') + 1);
    if (operation == "pictures" && path.ends_with(".json")) operation = "records";

    std::string how;
    {
        // Held only for the bookkeeping, so a slow visitor does not hold up the others. The
        // request is noted before any misbehaviour, so one that is hung up on is still listed.
        std::lock_guard lock(mutex);
        how = behaviourOf(operation);
        seen.push_back({operation, request});
    }
    if (how == "slow") std::this_thread::sleep_for(slowness);
    if (how == "hangs up") return;
    // Made even when it is replaced below, so a like that "fails" has still been counted. Hanging
    // up comes earlier and changes nothing.
    Reply reply = answerTo(operation, request);
    // A refusal travels with status 200; the code header is what tells it apart.
    if (how == "refuses") reply = {R"({"message": "Come back tomorrow!"})", "application/json", "200 OK", "-5"};
    if (how == "fails") reply = {"out of order", "text/plain", "500 Internal Server Error", "1"};
    if (how == "damaged") reply.body = reply.body.substr(0, reply.body.size() / 2) + std::string("\0\x01{[\"", 5);
    if (how == "huge" && operation == "pictures") reply.body = hugePicture();
    if (how == "huge" && (operation == "records" || operation == "json_file")) reply.body = hugeMachine();
    std::string headers = "Content-Type: " + reply.type + "\r\nx-pomi-code: " + reply.code + "\r\n";
    if (how == "drips") return drip(visitor, "HTTP/1.1 200 OK\r\n" + headers + "\r\n");
    if (how != "breaks") return TestServer::reply(visitor, reply.status, headers, reply.body);
    // Promises nine bytes more than it sends, so the visitor sees the connection close too early.
    TestServer::send(visitor, "HTTP/1.1 200 OK\r\n" + headers + "Content-Length: " + std::to_string(reply.body.size() + 9) +
                                  "\r\n\r\n" + reply.body);
}

void CommunityServer::drip(int visitor, const std::string& head) const {
    // The head goes first, then one space at a time. Without the look at isEnding, the server's
    // destructor would wait for as long as the visitor stayed.
    for (std::string drop = head; !server.isEnding && TestServer::send(visitor, drop); drop = " ")
        std::this_thread::sleep_for(dripTime);
}

CommunityServer::Reply CommunityServer::answerTo(const std::string& operation, const Request& request) {
    // Held for the whole answer; the helpers called from here rely on it and take no lock.
    std::lock_guard lock(mutex);
    // The makers' operations and the page come before the check of the key, so they need none.
    if (auto reply = answerMakers(operation, request)) return *reply;
    if (operation == "page") return {"<html><body><h1>Something new</h1><p>For grown-ups.</p></body></html>", "text/html"};
    const Reply refusal{R"({"message": "That was not right."})", "application/json", "200 OK", "-1"};
    if (headerOf(request.head, "x-pomi-key") != accessKey) return refusal;
    if (operation == "newest" || operation == "best") return list(operation == "best");
    // Drops "/app/", which leaves the path within the course folder.
    if (operation == "pictures" || operation == "records") return file(request.path.substr(5));
    // An id that no machine has falls through to the 404 at the end.
    if (operation == "json_file")
        for (const Machine& machine : machines)
            if (fieldOf(request.path, "id") == std::to_string(machine.id)) return file(machine.folder + "/data.json");
    if (operation == "request_a_short_rcode") return {Json{{"rcode", rcode}}.dump()};
    if (operation == "upload_data") return takeUpload(request);
    if (operation == "rate") return isAllowed(request.body) ? Reply{"{}"} : refusal;
    if (operation == "like") return like(request);
    if (operation == "stat_report") return {R"({"msg": "20260102"})"};
    if (operation == "ad")
        return {Json{{"id", 1}, {"title", "For grown-ups"}, {"content", "Something new"}, {"url", server.url + "/page"}}.dump()};
    for (const char* quiet : {"test", "audit", "report"})
        if (operation == quiet) return {"{}"};
    return {"", "text/plain", "404 Not Found"};
}

// Files come one by one, with their names in a header; then the server is told that it has all of them.
std::optional<CommunityServer::Reply> CommunityServer::answerMakers(const std::string& operation, const Request& request) {
    const std::string download = "/download/pomi_zentra-course-";
    if (operation == "upload_file") {
        pool[headerOf(request.head, "filename")] = request.body;
    } else if (operation == "clear_pool") {
        // The exchange empties the pool in the same step, so the next pack starts with nothing,
        // even when files are skipped for want of a packFolder.
        for (const auto& [name, bytes] : std::exchange(pool, {})) {
            const std::filesystem::path file = std::filesystem::path(packFolder) / name;
            if (packFolder.empty() || name.find("..") != std::string::npos) continue;
            std::filesystem::create_directories(file.parent_path());
            std::ofstream(file, std::ios::binary) << bytes;
        }
    } else if (request.path.starts_with(download)) {
        std::string name = request.path.substr(download.size());
        // Only the last dash becomes a slash: "pack-data.json" is read from "pack/data.json".
        // Folder names may hold dashes, file names may not.
        if (const std::size_t end = name.rfind('-'); end != std::string::npos) name[end] = '/';
        const std::string bytes = name.find("..") == std::string::npos ? readFile(packFolder + "/" + name) : "";
        if (bytes.empty()) return Reply{"", "text/plain", "404 Not Found"};
        return Reply{bytes, "application/octet-stream"};
    } else {
        // Nothing here means that the operation is not one of the makers', and answerTo goes on.
        return {};
    }
    return Reply{"{}"};
}

CommunityServer::Reply CommunityServer::list(bool isBest) const {
    // Sorted as a copy, so that the newest keep their order. Machines with equal likes stay in the
    // order of their ids.
    std::vector<Machine> shown = machines;
    if (isBest) std::stable_sort(shown.begin(), shown.end(), [](auto& a, auto& b) { return a.likes > b.likes; });
    bool isHuge = behaviourOf(isBest ? "best" : "newest") == "huge";
    Json items = Json::array();
    for (int i = 0; i < (isHuge ? 100'000 : static_cast<int>(shown.size())); ++i) {
        // A huge list repeats the same machines over and over.
        const Machine& machine = shown[i % shown.size()];
        items.push_back({{"id", machine.id}, {"tb", machine.folder + "/thumb.png"}, {"dn", machine.likes}, {"status", 1}});
    }
    return {Json{{"thumb_url", server.url + "/app/"}, {"items", items}}.dump()};
}

CommunityServer::Reply CommunityServer::file(const std::string& path) const {
    std::string name = path;
    // There are no small pictures on disk, so "x/thumb-w100.png" is answered with the full
    // "x/thumb.png".
    if (std::size_t small = name.find("-w100"); small != std::string::npos) name.erase(small, 5);
    std::string bytes = name.find("..") == std::string::npos ? readFile(resources + "/assets/course/" + name) : "";
    if (bytes.empty()) return {"", "text/plain", "404 Not Found"};
    return {bytes, name.ends_with(".png") ? "image/png" : "application/json"};
}

// Takes a body or a whole path, since fieldOf finds its field in either. The rvalue must be the
// MD5 of key, underscore and code.
bool CommunityServer::isAllowed(const std::string& form) const {
    return fieldOf(form, "rcode") == rcode && fieldOf(form, "rvalue") == platform::md5(accessKey + "_" + rcode);
}

CommunityServer::Reply CommunityServer::takeUpload(const Request& request) {
    // The signature is the MD5 of the secret word followed by the body. As the body is the archive
    // itself, the short code comes in the query; "PK" is how a ZIP file begins.
    bool isSigned = headerOf(request.head, "x-pomi-fsg") == platform::md5(signatureWord + request.body);
    if (isAllowed(request.path) && isSigned && request.body.starts_with("PK")) return {"{}"};
    return {R"({"message": "That machine is not signed."})", "application/json", "200 OK", "-2"};
}

CommunityServer::Reply CommunityServer::like(const Request& request) {
    // The new count shows in the next list of the best. An unknown id changes nothing and gets the
    // same answer.
    for (Machine& machine : machines)
        if (fieldOf(request.body, "id") == std::to_string(machine.id)) ++machine.likes;
    return {"{}"};
}
