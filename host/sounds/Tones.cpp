#include "host/sounds/Tones.h"

#include <cmath>
#include <map>
#include <numbers>
#include <string>

namespace host {

namespace {

struct Note {
  double start, length;  // in seconds
  double pitch;          // in half tones from the middle A
  double volume = 0.4;
};

// A soft bell: an overtone that fades sooner, no click at either end.
void play(const Note& note, Samples& samples) {
  constexpr double ATTACK = 0.006;
  const double frequency = 440 * std::exp2(note.pitch / 12), turn = 2 * std::numbers::pi * frequency;
  const auto first = static_cast<std::size_t>(note.start * SAMPLES_A_SECOND);
  const auto count = static_cast<std::size_t>(note.length * SAMPLES_A_SECOND);
  for (std::size_t i = 0; i < count; ++i) {
    const double time = static_cast<double>(i) / SAMPLES_A_SECOND, part = time / note.length;
    const double strength = note.volume * std::min(time / ATTACK, 1.0) * (1 - part) * (1 - part);
    const double wave = std::sin(turn * time) + 0.35 * (1 - part) * std::sin(2 * turn * time);
    samples[(first + i) % samples.size()] += static_cast<float>(strength * wave);  // a loop's end rings on in its start
  }
}

Samples render(double length, const std::vector<Note>& notes) {
  Samples samples(static_cast<std::size_t>(length * SAMPLES_A_SECOND));
  for (const Note& note : notes) play(note, samples);
  return samples;
}

Samples music() {  // four slow chords, and a note of each now and then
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
  return render(BAR * static_cast<double>(chords.size()), notes);
}

}  // namespace

const Samples& tone(std::string_view fileName) {
  static const std::map<std::string, Samples, std::less<>> TONES = {
      {"KivoraMusic.ogg", music()},
      {"Error.mp3", render(0.45, {{0, 0.25, -5}, {0.14, 0.3, -11}})},
      {"ButtonPress.mp3", render(0.16, {{0, 0.15, 7}})},
      {"MoveSelection.mp3", render(0.07, {{0, 0.07, 3}})},
      {"OverlayOpen.mp3", render(0.35, {{0, 0.2, 0}, {0.08, 0.25, 7}})},
      {"PopUp.mp3", render(0.25, {{0, 0.12, 7}, {0.06, 0.18, 12}})},
      {"PurchaseSuccess.mp3", render(0.9, {{0, 0.3, 3}, {0.1, 0.3, 7}, {0.2, 0.3, 10}, {0.3, 0.6, 15}})},
      {"ScreenChange.mp3", render(0.3, {{0, 0.2, -5, 0.3}, {0.06, 0.24, 2, 0.3}})},
      {"SideMenuSlideIn.mp3", render(0.28, {{0, 0.16, 2, 0.3}, {0.07, 0.2, 5, 0.3}})}};
  static const Samples SILENCE;
  const auto found = TONES.find(fileName);
  return found == TONES.end() ? SILENCE : found->second;
}

}  // namespace host
