#pragma once

// The folder that holds the project's sources.
extern const char* const sourceFolder;
