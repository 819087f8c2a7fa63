#pragma once

// The folder that holds the project's sources.
extern const char* const sourceFolder;
// The game's resources, as the build made them.
extern const char* const resourceFolder;
// Where the build puts what it makes: pictures for looking at.
extern const char* const buildFolder;
