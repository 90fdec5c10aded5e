#include "host/sounds/Tones.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <string>
#include <utility>

namespace host {

namespace {

struct Note {
  double start, length;  // in seconds
  double pitch;          // in half tones from the middle A
  double volume = 0.4;
};

class Sine {  // one step for each sample, much faster than the function
 public:
  explicit Sine(double frequency) : _factor(2 * std::cos(turn(frequency))), _previous(-std::sin(turn(frequency))) {}
  double next() {
    const double value = _now;
    _now = _factor * value - std::exchange(_previous, value);
    return value;
  }

 private:
  static double turn(double frequency) { return 2 * std::numbers::pi * frequency / SAMPLES_A_SECOND; }
  double _factor, _previous, _now = 0;
};

// A soft bell: an overtone that fades sooner, no click at either end.
void play(const Note& note, Samples& samples) {
  constexpr double ATTACK = 0.006 * SAMPLES_A_SECOND;
  const double frequency = 440 * std::exp2(note.pitch / 12), length = note.length * SAMPLES_A_SECOND;
  Sine tone(frequency), overtone(2 * frequency);
  auto place = static_cast<std::size_t>(note.start * SAMPLES_A_SECOND);
  for (double time = 0; time < length; ++time) {
    const double left = 1 - time / length;
    const double strength = note.volume * std::min(time / ATTACK, 1.0) * left * left;
    samples[place] += static_cast<float>(strength * (tone.next() + 0.35 * left * overtone.next()));
    if (++place == samples.size()) place = 0;  // a loop's end rings on in its start
  }
}

struct Score {
  double length;  // in seconds
  std::vector<Note> notes;
};

Samples render(const Score& score) {
  Samples samples(static_cast<std::size_t>(score.length * SAMPLES_A_SECOND));
  for (const Note& note : score.notes) play(note, samples);
  return samples;
}

Score music() {  // four slow chords, and a note of each now and then
  constexpr double BAR = 8;
  const std::vector<std::vector<double>> chords = {
      {-24, -17, -9, -5}, {-21, -14, -9, -2}, {-26, -14, -7, -2}, {-19, -12, -7, 0}};
  std::vector<Note> notes;
  for (std::size_t bar = 0; bar < chords.size(); ++bar) {
    const double start = static_cast<double>(bar) * BAR;
    for (const double pitch : chords[bar]) notes.push_back({start, BAR * 1.3, pitch, 0.1});
    for (int beat = 1; beat < 8; ++beat)
      notes.push_back({start + beat, 2.5, chords[bar][static_cast<std::size_t>(beat * 3 % 4)] + 12, 0.05});
  }
  return {BAR * static_cast<double>(chords.size()), notes};
}

}  // namespace

Shared<Samples> tone(std::string_view fileName) {
  static const std::map<std::string, Score, std::less<>> SCORES = {
      {"KivoraMusic.ogg", music()},
      {"Error.mp3", {0.45, {{0, 0.25, -5}, {0.14, 0.3, -11}}}},
      {"ButtonPress.mp3", {0.16, {{0, 0.15, 7}}}},
      {"MoveSelection.mp3", {0.07, {{0, 0.07, 3}}}},
      {"OverlayOpen.mp3", {0.35, {{0, 0.2, 0}, {0.08, 0.25, 7}}}},
      {"PopUp.mp3", {0.25, {{0, 0.12, 7}, {0.06, 0.18, 12}}}},
      {"PurchaseSuccess.mp3", {0.9, {{0, 0.3, 3}, {0.1, 0.3, 7}, {0.2, 0.3, 10}, {0.3, 0.6, 15}}}},
      {"ScreenChange.mp3", {0.3, {{0, 0.2, -5, 0.3}, {0.06, 0.24, 2, 0.3}}}},
      {"SideMenuSlideIn.mp3", {0.28, {{0, 0.16, 2, 0.3}, {0.07, 0.2, 5, 0.3}}}}};
  static std::map<std::string, Shared<Samples>, std::less<>> made;
  const auto score = SCORES.find(fileName);
  if (score == SCORES.end()) return nullptr;
  Shared<Samples>& samples = made[score->first];
  if (!samples) samples = share(render(score->second));
  return samples;
}

}  // namespace host
