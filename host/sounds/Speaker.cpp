#include "host/sounds/Speaker.h"

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <mutex>
#include <vector>

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Tasks.h"
#include "host/sounds/Tones.h"

namespace host {

namespace {

struct Voice {
  Shared<Samples> samples;  // also while the program ends under the thread that reads them
  std::string address;
  bool isLooped = false;
  double pitch = 1, place = 0;
  std::atomic<float> volume = 1;
  std::atomic<bool> isOn = true;
};

void mix(Voice& voice, float* out, int count) {
  const auto length = static_cast<double>(voice.samples->size());
  for (int i = 0; i < count && voice.isOn; ++i) {
    out[i] += voice.volume * (*voice.samples)[static_cast<std::size_t>(voice.place)];
    voice.place += voice.pitch;
    if (voice.place < length) continue;
    voice.place = std::fmod(voice.place, length);
    if (!voice.isLooped) voice.isOn = false;
  }
}

}  // namespace

struct Speaker::Device {
  Device() {
    SDL_AudioSpec wanted{};
    wanted.freq = SAMPLES_A_SECOND;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 1;
    wanted.samples = 1024;
    wanted.userdata = this;
    wanted.callback = [](void* self, Uint8* bytes, int length) {
      static_cast<Device*>(self)->fill(reinterpret_cast<float*>(bytes), length / static_cast<int>(sizeof(float)));
    };
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return;
    _id = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (_id != 0) SDL_PauseAudioDevice(_id, 0);
  }
  ~Device() {
    if (_id != 0) SDL_CloseAudioDevice(_id);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  Device(const Device&) = delete;
  Device& operator=(const Device&) = delete;

  // Three of one sound are heard at once; a fourth takes the place of the oldest.
  void add(const std::shared_ptr<Voice>& voice) {
    constexpr int MOST = 3;
    const std::scoped_lock lock(_mutex);
    std::erase_if(_voices, [](const auto& one) { return !one->isOn; });
    const auto isSame = [&](const auto& one) { return one->address == voice->address; };
    if (std::ranges::count_if(_voices, isSame) >= MOST) _voices.erase(std::ranges::find_if(_voices, isSame));
    _voices.push_back(voice);
  }

 private:
  void fill(float* out, int count) {  // on SDL's own thread
    std::fill_n(out, count, 0.0F);
    const std::scoped_lock lock(_mutex);
    for (const auto& voice : _voices) mix(*voice, out, count);
    std::transform(out, out + count, out, [](float sum) { return std::clamp(sum, -1.0F, 1.0F); });
  }

  std::mutex _mutex;
  std::vector<std::shared_ptr<Voice>> _voices;
  SDL_AudioDeviceID _id = 0;
};

namespace {

Promise<Done> countLoops(std::shared_ptr<engine::Playing> playing, double length) {
  while (playing->isOn.get()) {
    co_await wait(length);
    if (playing->isOn.get()) playing->looped.fireGuarded();
  }
  co_return Done{};
}

}  // namespace

Speaker::Speaker(Engine& engine, bool isAudible) : _device(isAudible ? std::make_unique<Device>() : nullptr) {
  listen(engine.host().sounds.played, [this](const std::shared_ptr<engine::Playing>& playing) {
    const engine::Sound& sound = playing->sound;
    const Shared<Samples> samples = tone(std::string_view(sound.address).substr(sound.address.rfind('/') + 1));
    if (!samples || !(sound.pitch > 0)) return;
    if (sound.isLooped) run(countLoops(playing, static_cast<double>(samples->size()) / SAMPLES_A_SECOND / sound.pitch));
    if (!_device) return;
    const auto voice = std::make_shared<Voice>(samples, sound.address, sound.isLooped, sound.pitch);
    const auto follow = [voice, sounding = playing.get()] {
      voice->volume = static_cast<float>(sounding->volume.get());
      voice->isOn = voice->isOn && sounding->isOn.get();
    };
    follow();
    playing->keep(playing->volume.changed.connect(follow));
    playing->keep(playing->isOn.changed.connect(follow));
    _device->add(voice);
  });
}

Speaker::~Speaker() = default;

}  // namespace host
