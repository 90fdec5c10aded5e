#pragma once

// What nearly every test of a program reads.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "common/precompiled.h"
#include "common/program/Surroundings.h"
#include "engine/Rig.h"
