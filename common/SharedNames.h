#pragma once

namespace actions {}
namespace requests {}
namespace slices {}
namespace thunks {}

// Lets a program with `slices::`, `actions::` ... of its own name the shared ones as before. It stands once, in a
// header that the program's `slices.h`, `actions.h` ... include: SHARED_NAMES(app)
#define SHARED_NAMES(program)   \
  namespace program::actions {  \
  using namespace ::actions;    \
  }                             \
  namespace program::requests { \
  using namespace ::requests;   \
  }                             \
  namespace program::slices {   \
  using namespace ::slices;     \
  }                             \
  namespace program::thunks {   \
  using namespace ::thunks;     \
  }
