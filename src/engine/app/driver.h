#pragma once

#include "engine/vec.h"

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

class Object;

// Plays the client as a person would, on a clock that only it moves. Scripts and tests use the same steps.
//
// Each step waits until it can be done, 10 driven seconds at most. Time waits while requests are under way. No
// finger reaches what is off the screen, faded out or covered.
//
// A path begins with the window's name: UI_MailWindow/Panel/Title. On each level the first visible match counts, and
// "Row:3" is the third visible Row. A script holds one step a line; a path or text with blanks stands in quotes:
//
//     wait PATH | wait text TEXT        until it is to be seen
//     gone PATH | gone text TEXT        until it is not
//     tap PATH | tap text TEXT          a text anywhere in the game that contains this one
//     press PATH SECONDS                the finger stays so long
//     drag PATH X,Y [SECONDS]           by so many canvas units, from its middle (y points up)
//     drag PATH to PATH [SECONDS]
//     pull PATH X,Y SECONDS             at once so far, and stays there so long: a joystick
//     wheel PATH LINES                  up is positive
//     scroll PATH                       brings an item of a list into view
//     type PATH TEXT                    in place of what the field holds
//     enter                             ends a line, or submits it
//     back                              the back key
//     pass SECONDS [game]               real time, or game time, which stands still while the game pauses
//     read PATH                         prints its text
//     expect PATH TEXT                  fails when it reads otherwise
//     list                              prints what can be tapped
//     tree [PATH]                       prints the widgets
//     picture FILE.png
//     date YYYY-MM-DD HH:MM             sets the device's clock (UTC+8)
//     requests wait | requests run      whether time waits for them
//     quits                             until the client ends itself
//     end [CODE]
namespace Driver {

// Says what was missing, with the widgets around it.
struct StepFailed : std::runtime_error {
    using runtime_error::runtime_error;
};

// Runs a script and gives its code: that of `end`, 0 at the end of the file, 1 when a step failed.
int run(const std::string& file);
bool step(std::string_view line); // false: the script ends here

void frame(); // a sixtieth of a second
void pass(double realSeconds);
void passGame(double seconds);
void waitUntil(const std::function<bool()>& condition, std::string_view what, std::string_view path = {});
void wait(std::string_view path);
void waitText(std::string_view text);
void gone(std::string_view path);

void tap(std::string_view path);
void tapText(std::string_view text);
void press(std::string_view path, double seconds);
void drag(std::string_view path, Vec2 way, double seconds = 0.3);
void dragTo(std::string_view path, std::string_view to, double seconds = 0.3);
void pull(std::string_view path, Vec2 way, double seconds);
void touch(Vec2 at, double seconds = 0.05); // whatever lies there, at once
void drag(Vec2 from, Vec2 way, double seconds = 0.3);
void wheel(std::string_view path, float lines);
void scroll(std::string_view path);
void type(std::string_view path, std::string_view text);
void enter();
void back();

Object* find(std::string_view path); // visible ones only
Object* findText(std::string_view text);
std::string read(std::string_view path);

// All that a finger can tap now, and where.
struct Target {
    Object* object;
    Vec2 spot;
};
std::vector<Target> targets();
std::string tappable(); // a line each: path and text
std::string tree(std::string_view path = {});

void waitForRequests(bool waits); // whether time stands still while one is under way; it does at first
void finishRequests();            // that wait, with which each frame begins
[[noreturn]] void fail(const std::string& what, std::string_view path = {});

}
