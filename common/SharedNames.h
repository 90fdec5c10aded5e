#pragma once

namespace actions {}
namespace requests {}
namespace slices {}
namespace thunks {}

// Lets a program with `slices::`, `actions::` ... of its own name the shared ones as before. A header that has some of
// them says SHARED_NAMES(app), unless one that it includes does.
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
