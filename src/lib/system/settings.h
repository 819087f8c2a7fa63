#pragma once

#include <string>

namespace lib {

// Keys and addresses that belong to a build and not to the code. They come from assets/settings.json of the resource
// folder, read once. Never write them to a log, a report or the screen.
struct Settings {
    std::string archiveKey;     // of the packed resources
    std::string archiveSignature;  // their first line; "" = the usual one
    std::string saveKey;        // of the files in the documents folder
    std::string signatureWord;  // goes before the bytes of a file that is signed; the server knows it too
    std::string accessKey;      // by which the server knows the program
    std::string baseURL;        // of the server; ends with "/"
    std::string statReport;     // the address for statistics, where they don't go there
    std::string appstore;       // the shop this build is for, see store.h
    std::string appstoreAppId;  // the program's number there
    std::string webSite;        // the maker's; ends with "/"
    std::string developerPage;  // the maker's page in shops that have one
    std::string contact;        // the address for letters
    std::string authoringURL;   // of the makers' own server, which keeps their courses; ends with "/"
    bool testMode = false;      // the makers' own tools are there: courses are written, not only played
    bool debug = false;         // debug lines, and a line with memory and frames on the screen
    std::string deviceClass;    // "phone" or "tablet", whatever the screen is; "" = by its size
};
Settings& settings();

}  // namespace lib
