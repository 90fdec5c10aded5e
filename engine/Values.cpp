/*
 * Writes values as readable text, in the form GoogleTest looks for by name and argument type.
 * Compound values print through their parts, so a change to Vector2 or Length shows in Rect and
 * Length2 too.
 */
#include "engine/Values.h"

#include <ostream>

void PrintTo(const Vector2& vector, std::ostream* out) { *out << "{" << vector.x << ", " << vector.y << "}"; }

void PrintTo(const Vector3& vector, std::ostream* out) {
  *out << "{" << vector.x << ", " << vector.y << ", " << vector.z << "}";
}

// `WHOLE - 12` reads "1 * WHOLE + -12".
void PrintTo(const Length& length, std::ostream* out) { *out << length.scale << " * WHOLE + " << length.offset; }

void PrintTo(const Length2& length, std::ostream* out) {
  *out << "{";
  PrintTo(length.x, out);
  *out << ", ";
  PrintTo(length.y, out);
  *out << "}";
}

void PrintTo(const Rect& rect, std::ostream* out) {
  *out << "from ";
  PrintTo(rect.min, out);
  *out << " to ";
  PrintTo(rect.max, out);
}

// Channels are shown from 0 to 255, as rgb() takes them.
void PrintTo(const Color& color, std::ostream* out) {
  *out << "rgb(" << color.r * 255 << ", " << color.g * 255 << ", " << color.b * 255 << ")";
  if (color.transparency != 0) *out << " with transparency " << color.transparency;
}
