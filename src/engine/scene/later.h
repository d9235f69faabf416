#pragma once

// What the frame does with routines and delayed calls that are due.
void runLaterCalls();
void runEndOfFrame();
