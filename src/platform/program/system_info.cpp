#include "platform/program/system_info.h"

#include <cstdlib>
#include <fstream>
#include <thread>

#include <spawn.h>
#include <sys/utsname.h>
#include <sys/wait.h>
#include <unistd.h>

#include "platform/program/log.h"

extern char** environ;

namespace platform {

namespace {

std::string firstLine(const char* path) {
    std::ifstream file(path);
    std::string line;
    std::getline(file, line);
    return line;
}

std::string environment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

std::string lowerCase(std::string text) {
    for (char& c : text) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    return text;
}

// The user's locale, such as "zh_TW.UTF-8". The plain ones ("C") name no language.
struct Locale {
    std::string language, country;

    explicit Locale(const std::string& name) {
        const std::string code = name.substr(0, name.find_first_of(".@:"));
        if (code == "C" || code == "POSIX") return;
        const std::size_t bar = code.find('_');
        language = lowerCase(code.substr(0, bar));
        if (bar != std::string::npos) country = code.substr(bar + 1);
    }
};

std::string localeName(std::initializer_list<const char*> variables) {
    for (const char* variable : variables)
        if (const std::string name = environment(variable); !name.empty()) return name;
    return "";
}

// Chinese is told by its writing, which follows the country.
std::string writtenLanguage(const Locale& locale) {
    if (locale.language.empty()) return "en";
    if (locale.language != "zh") return locale.language;
    const bool isTraditional = locale.country == "TW" || locale.country == "HK" || locale.country == "MO";
    return isTraditional ? "zh-hant" : "zh-hans";
}

SystemInfo readSystem() {
    SystemInfo info;
    info.platformName = "linux";
    info.environment = "desktop";
    utsname machine;
    if (uname(&machine) == 0) info.architecture = machine.machine;
    info.deviceModel = firstLine("/sys/class/dmi/id/product_name");

    const Locale locale(localeName({"LC_ALL", "LC_MESSAGES", "LANG"}));
    const std::string preferred = environment("LANGUAGE");  // a list, most wanted first; void in the plain locale
    info.language = writtenLanguage(preferred.empty() || locale.language.empty() ? locale : Locale(preferred));
    info.country = locale.country;
    return info;
}

bool isWebAddress(const std::string& address) {
    const std::string start = lowerCase(address.substr(0, 8));
    return start.rfind("http://", 0) == 0 || start == "https://";
}

bool openInDesktop(const std::string& address) {
    const char* arguments[] = {"xdg-open", address.c_str(), nullptr};
    pid_t process = 0;
    if (posix_spawnp(&process, arguments[0], nullptr, nullptr, const_cast<char**>(arguments), environ) != 0)
        return false;
    std::thread([process] { waitpid(process, nullptr, 0); }).detach();
    return true;
}

std::function<bool(const std::string&)> browser = openInDesktop;

}  // namespace

SystemInfo& systemInfo() {
    static SystemInfo info = readSystem();
    return info;
}

std::uint64_t usedMemory() {
    std::ifstream file("/proc/self/statm");
    std::uint64_t total = 0, resident = 0;
    file >> total >> resident;
    return resident * static_cast<std::uint64_t>(sysconf(_SC_PAGESIZE));
}

void setBrowser(std::function<bool(const std::string&)> opener) {
    browser = opener ? std::move(opener) : openInDesktop;
}

bool openBrowser(const std::string& address) {
    if (!isWebAddress(address)) {
        logOnce("Only web addresses go to the browser");
        return false;
    }
    return browser(address);
}

}  // namespace platform
