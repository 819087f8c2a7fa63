#pragma once

#include <string>
#include <vector>

// A script of what a player does. One step a line; "#" begins a comment. Times are ms of game time, places are content
// units or the name of a thing on the screen ("play button", "cell 3").
//
//     window 1366 1024            the size of the window; before the first other step it is the size at the start
//     wait 500
//     tap play button             touches and lets go
//     tap 1024 768
//     press cell 3                puts a finger down; move and release go on with it
//     move 900 400 [in 300]       goes there in so many ms (default 200)
//     move by 100 -20
//     release
//     drag cell 3 to 900 400 [in 300]
//     reach cell 20               pulls the strip along until that can be touched; "last cell" is the one at its end
//     drag all cells              takes one of everything out of the strip and lays it out on the bench in rows
//     finger 2                    the steps that follow are those of this finger
//     fiddle 300 [5]              touches this and that, 300 times, as a small child does; another number, other things
//     hand 300 [5]                the same with up to four fingers at once
//     wheel 1024 768 -3           mouse wheel at a place, in notches, upward negative
//     key escape
//     type some words             writes into the text box that has the focus
//     until home scene [in 5000]  waits until the thing is there, or fails
//     gone curtain [in 5000]      waits until it is not there any more, or fails
//     picture home                saves home.png
//     picture after like before   and wants it to look like that one
//     do steps/new_creation       the steps of another script, named from this one
//     do steps/place_piece 3      three times
//     server                      the maker's server is there, with machines of other children
//     server hangs up at like     how it behaves from now on, everywhere or at one operation (tools/community)
//     mode test                   the makers' own tools are there, or with "debug" the debug lines; at the beginning
//     mode phone                  the game takes its screen for a phone's; at the beginning
//     restart                     ends the game and starts it again with the same documents
struct Step {
    std::string place;  // file and line, for messages
    std::string verb;
    std::vector<std::string> words;  // what follows the verb
};

std::vector<Step> readScript(const std::string& file);
