#include <cstdio>

#include "base/Error.h"
#include "host/Options.h"
#include "host/Programs.h"
#include "host/start.h"

namespace {

void help() {
  std::puts("./run [PROGRAM] [OPTIONS]\n\nPrograms:");
  for (const host::Program& program : host::programs()) {
    std::printf("  %-18s  %s\n", std::string(program.name).c_str(), std::string(program.summary).c_str());
  }
  std::printf("\nOptions:\n%s", host::OPTIONS_HELP);
}

}  // namespace

int main(int count, char** words) {
  try {
    const host::Options options = host::readOptions({words + 1, words + count});
    if (options.wantsHelp) {
      help();
      return 0;
    }
    const host::Program& program = host::findProgram(options.program);
    options.isDriven ? host::drive(program, options) : host::start(program, options);
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n./run --help lists the programs and options.\n", error.what());
    return 2;
  }
}
