/*
 * Gives controls a shared vocabulary for alignment, button state, list context, picker direction
 * and transition animation, without any logic.
 */
#pragma once

#include "base/Enumeration.h"

ENUMERATION(Alignment, Top, Bottom, Left, Right, Center);
ENUMERATION(ButtonState, Default, Pressed, Hover, Selected, SelectedPressed, Disabled);
ENUMERATION(FeatureContext, PeopleList, PlacesList);
ENUMERATION(ScrollingPickerDirection, Horizontal, Vertical);
ENUMERATION(TransitionAnimation, None, SlideInFromRight, SlideInFromBottom);
