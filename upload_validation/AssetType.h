#pragma once

#include "base/Enumeration.h"

// What an asset of the catalogue is worn or used as.
ENUMERATION(AssetType, Hat, HairAccessory, FaceAccessory, NeckAccessory, ShoulderAccessory, FrontAccessory,
            BackAccessory, WaistAccessory, Shirt, Pants, Gear, Head, Face, Torso, RightArm, LeftArm, LeftLeg, RightLeg);
