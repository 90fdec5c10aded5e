#pragma once

namespace host {

struct Options;
struct Program;

// Both return when the program has ended.
void start(const Program& program, const Options& options);  // in a window; without a display, into a picture file
void drive(const Program& program, const Options& options);  // by lines of JSON on standard input

}  // namespace host
