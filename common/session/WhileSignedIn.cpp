#include "common/session/WhileSignedIn.h"

#include <vector>

#include "common/session/Session.h"

namespace {

struct Worker {
  Program program;
  WhileSignedIn::Start start;
};

std::vector<Worker>& workers() {
  static std::vector<Worker> all;
  return all;
}

}  // namespace

WhileSignedIn::WhileSignedIn(Program program, Start start) { workers().push_back({program, start}); }

void WhileSignedIn::startAll(Program program, Session& session) {
  for (const Worker& worker : workers()) {
    if (worker.program == program) session.employ(worker.start(session));
  }
}
