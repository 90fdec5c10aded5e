#pragma once

#include <time.h>

// By this thread, whatever else the machine does.
inline double secondsWorked() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}
