#include "engine/sound/tunes.h"

#include <algorithm>
#include <cstring>
#include <list>
#include <memory>
#include <sstream>

#include "engine/core/log.h"
#include "engine/core/strings.h"
#include "engine/sound/words.h"

namespace engine::synth {
namespace {
constexpr int kSteps = 16;  // Steps in a bar.
constexpr float kTail = 1;  // Seconds after the last bar.

struct Voice {
  std::string name, drum;
  Wave wave = Wave::kSine;
  bool isScale = false;
  Words bars;
  float voices = 1, detune = 0, width = 0;
  float attack = 0.005f, decay = 0.5f, sustain = 0.5f, release = 0.1f;
  float cut = 0, open = 0, openDecay = 0.2f, ring = 0.7f;  // A negative `cut` is a multiple of the pitch.
  float sub = 0, fm = 0, ratio = 1, fmDecay = 0.3f, vibrato = 0, drive = 0;
  float octave = 4, volume = 0.2f, pan = 0, room = 0, echo = 0, duck = 0, gate = 0.92f, above = 0;
};
#define MV_KEY(name) \
  { #name, &Voice::name }
const std::map<std::string, float Voice::*>& Keys() {
  static const std::map<std::string, float Voice::*> keys{
      MV_KEY(voices),    MV_KEY(detune),  MV_KEY(width),  MV_KEY(attack), MV_KEY(decay),
      MV_KEY(sustain),   MV_KEY(release), MV_KEY(cut),    MV_KEY(open),   MV_KEY(ring),
      MV_KEY(openDecay), MV_KEY(sub),     MV_KEY(fm),     MV_KEY(ratio),  MV_KEY(fmDecay),
      MV_KEY(vibrato),   MV_KEY(drive),   MV_KEY(octave), MV_KEY(volume), MV_KEY(pan),
      MV_KEY(room),      MV_KEY(echo),    MV_KEY(duck),   MV_KEY(gate),   MV_KEY(above)};
  return keys;
}
#undef MV_KEY

struct Chord {
  int root;                // Semitones above C.
  std::vector<int> tones;  // Semitones above the root.
};
struct Section {
  int bars;
  char chords;
  Words voices;
};
struct Tune {
  float bpm = 100, swing = 0, gain = 1;
  int key = 2;
  std::map<char, std::vector<Chord>> chords;
  std::vector<Voice> voices;
};

int PitchClass(const std::string& name, size_t& at) {
  constexpr int kClasses[] = {9, 11, 0, 2, 4, 5, 7};
  int pitch = kClasses[std::clamp((name[0] | 32) - 'a', 0, 6)];
  at = 1;
  if (at < name.size() && name[at] == 'b') --pitch, ++at;
  if (at < name.size() && name[at] == '#') ++pitch, ++at;
  return (pitch + 12) % 12;
}

Chord ReadChord(const std::string& name) {
  static const std::map<std::string, std::vector<int>> kinds{
      {"", {0, 4, 7}},         {"m", {0, 3, 7}},          {"7", {0, 4, 7, 10}}, {"m7", {0, 3, 7, 10}},
      {"maj7", {0, 4, 7, 11}}, {"m9", {0, 3, 7, 10, 14}}, {"6", {0, 4, 7, 9}},  {"5", {0, 7, 12}}};
  size_t at;
  int root = PitchClass(name, at);
  auto kind = kinds.find(name.substr(at));
  if (kind == kinds.end()) Log::ErrorOnce("Music: no chord is called " + name);
  return {root, kind == kinds.end() ? std::vector{0, 7, 12} : kind->second};
}

// One playing note with its envelopes.
class Note {
 public:
  Note(const Voice& voice, float frequency, float strength, int start, int length)
      : v(voice), frequency(frequency), strength(strength), at(-start), length(length) {
    int count = std::clamp(int(v.voices), 1, 6);
    tones.resize(count);
    Noise chance(unsigned(frequency * 100) + unsigned(length));
    for (int i = 0; i < count; ++i) {
      float place = count > 1 ? 2.f * i / (count - 1) - 1 : 0;
      tones[i] = {{}, std::pow(2.f, place * v.detune / 1200), 0.5f + place * v.width / 2};
      tones[i].wave.phase = count > 1 ? chance() * 0.5f + 0.5f : 0;
    }
  }

  // Mixes the note into the block. Returns false once it has died away.
  bool Render(Stereo& into) {
    float scale = strength / std::sqrt(float(tones.size()));
    for (size_t i = 0; i < into.size() / 2; ++i, ++at) {
      if (at < 0) continue;
      float t = float(at) / kRate;
      if (at % 16 == 0 && !Step(t)) return false;
      level += (target - level) * 0.06f;
      float left = 0, right = 0, bend = 1 + wobble;
      if (v.fm > 0) bend += fmNow * overtone.Next(Wave::kSine, frequency * v.ratio);
      for (auto& tone : tones) {
        float s = tone.wave.Next(v.wave, frequency * tone.detune * bend);
        left += s * (1 - tone.place);
        right += s * tone.place;
      }
      if (v.cut != 0) left = filters[0].Low(left), right = filters[1].Low(right);
      if (v.sub > 0) {
        float s = v.sub * 0.5f * below.Next(Wave::kSine, frequency / 2);
        left += s, right += s;
      }
      if (v.drive > 0) left = std::tanh(left * v.drive) * driven, right = std::tanh(right * v.drive) * driven;
      into[2 * i] += left * level * scale;
      into[2 * i + 1] += right * level * scale;
    }
    return true;
  }

 private:
  struct Tone {
    Oscillator wave;
    float detune, place;
  };
  bool Step(float t) {
    float held = std::min(t, float(length) / kRate);
    target = held < v.attack
                 ? held / v.attack
                 : v.sustain + (1 - v.sustain) * std::exp(-(held - v.attack) * 3 / std::max(v.decay, 0.01f));
    if (at > length) {
      float fade = std::exp(-(t - held) * 4 / std::max(v.release, 0.01f));
      if (fade < 0.002f) return false;
      target *= fade;
    }
    if (v.sustain == 0 && held > v.attack && target < 0.002f) return false;
    if (v.cut != 0) {
      float edge = (v.cut < 0 ? -v.cut * frequency : v.cut) * std::exp2(v.open * std::exp(-t / v.openDecay));
      for (auto& f : filters) f.Set(edge, v.ring);
    }
    fmNow = v.fm * std::exp(-t / v.fmDecay);
    wobble = v.vibrato * 0.02f * std::min(t * 2, 1.f) * std::sin(t * 5.3f * kTurn);
    return true;
  }

  const Voice& v;
  float frequency, strength;
  int at, length;
  std::vector<Tone> tones;
  Oscillator overtone, below;
  Filter filters[2];
  float level = 0, target = 0, fmNow = 0, wobble = 0;
  const float driven = 1 / std::sqrt(std::max(v.drive, 1.f));
};

struct Hit {
  const Stereo* sound;
  float strength;
  int at;
  bool Render(Stereo& into) {
    for (size_t i = 0; i < into.size() / 2; ++i, ++at) {
      if (at < 0) continue;
      if (size_t(at) * 2 >= sound->size()) return false;
      into[2 * i] += (*sound)[2 * at] * strength;
      into[2 * i + 1] += (*sound)[2 * at + 1] * strength;
    }
    return true;
  }
};

class Player {
 public:
  Player(const Tune& tune, const std::vector<Section>& form, const std::map<std::string, Patch>& patches)
      : tune(tune), form(form), playing(tune.voices.size()) {
    step = 60 / tune.bpm / 4 * kRate;
    for (auto& v : tune.voices)
      if (auto patch = patches.find(v.drum); patch != patches.end() && !drums.contains(v.drum)) {
        drums[v.drum] = synth::Render(patch->second);
        Level(drums[v.drum], 2, 0.3f);
      }
    for (auto& line : echo) line.assign(size_t(step * 3) + 1, 0);
  }

  void Play(const std::function<bool(const Stereo&)>& take) {
    int total = 0, done = 0;
    for (auto& section : form) total += section.bars;
    auto give = [&](int frames) {
      Stereo block = Mix(frames);
      float last = float(total) * kSteps * step;
      for (int i = 0; i < frames; ++i) {  // The piece fades out before the next one begins.
        float fade = std::clamp((last - float(done + i)) / (0.6f * kRate), 0.f, 1.f);
        block[2 * i] *= fade;
        block[2 * i + 1] *= fade;
      }
      done += frames;
      return take(block);
    };
    for (auto& section : form)
      for (int bar = 0; bar < section.bars; ++bar) {
        Write(section, bar);
        if (!give(int(float(++written) * kSteps * step) - done)) return;
      }
    give(int(kTail * kRate) + 1);
  }

 private:
  struct Playing {
    std::list<Note> notes;
    std::vector<Hit> hits;
    Filter above[2];
  };

  void Write(const Section& section, int bar) {
    static const std::vector<Chord> none{{2, {0, 7, 12}}};
    auto found = tune.chords.find(section.chords);
    auto& chords = found == tune.chords.end() ? none : found->second;
    auto& chord = chords[bar % chords.size()];
    kicks.clear();
    for (size_t i = 0; i < tune.voices.size(); ++i) {
      auto& v = tune.voices[i];
      if (std::ranges::find(section.voices, v.name) == section.voices.end() || v.bars.empty()) continue;
      auto& steps = v.bars[bar % v.bars.size()];
      for (int s = 0; s < std::min<int>(kSteps, int(steps.size())); ++s) {
        char c = steps[s];
        if (c == '.' || c == '-') continue;
        int start = int((float(s) + (s % 2 ? tune.swing : 0)) * step);
        float strength = v.volume *
                         (s % 4 == 0   ? 1
                          : s % 2 == 0 ? 0.88f
                                       : 0.78f) *
                         chance.Range(0.93f, 1.05f);
        if (!v.drum.empty()) {
          playing[i].hits.push_back({&drums[v.drum], strength * (c == 'o' ? 0.45f : 1), -start});
          if (v.drum == "kick") kicks.push_back(start);
          continue;
        }
        int length = 1;
        while (s + length < int(steps.size()) && steps[s + length] == '-') ++length;
        for (int midi : Pitches(v, chord, c))
          playing[i].notes.emplace_back(v, 440 * std::exp2((midi - 69) / 12.f), strength, start,
                                        int(float(length) * step * v.gate));
      }
    }
  }

  std::vector<int> Pitches(const Voice& v, const Chord& chord, char c) const {
    int base = 12 * (int(v.octave) + 1), degree = c <= '9' ? c - '1' : c - 'a' + 9;
    if (v.isScale) {
      constexpr int kMinor[] = {0, 2, 3, 5, 7, 8, 10};
      return {base + tune.key + kMinor[degree % 7] + 12 * (degree / 7)};
    }
    int size = int(chord.tones.size());
    if (c != 'c') return {base + chord.root + chord.tones[degree % size] + 12 * (degree / size)};
    std::vector<int> all;  // The chord is inverted to lie near the next one.
    for (int tone : chord.tones) all.push_back(base + (chord.root + tone) % 12 + (tone > 12 ? 12 : 0));
    return all;
  }

  Stereo Mix(int frames) {
    Stereo mix(size_t(frames) * 2), toRoom(mix.size()), toEcho(mix.size()), bus;
    for (size_t i = 0; i < playing.size(); ++i) {
      auto& v = tune.voices[i];
      if (playing[i].notes.empty() && playing[i].hits.empty()) continue;
      bus.assign(mix.size(), 0);
      std::erase_if(playing[i].notes, [&](Note& n) { return !n.Render(bus); });
      std::erase_if(playing[i].hits, [&](Hit& h) { return !h.Render(bus); });
      for (auto& f : playing[i].above) f.Set(v.above);
      float sides[] = {std::min(1.f, 1 - v.pan), std::min(1.f, 1 + v.pan)};
      for (size_t s = 0; s < bus.size(); ++s) {
        float out = sides[s % 2] * (v.above > 0 ? playing[i].above[s % 2].High(bus[s]) : bus[s]);
        if (v.duck > 0) out *= 1 - v.duck * Pressed(int(s / 2));
        mix[s] += out;
        toRoom[s] += out * v.room;
        toEcho[s] += out * v.echo;
      }
    }
    for (size_t s = 0; s < mix.size(); s += 2) {
      auto &left = echo[0][echoAt], &right = echo[1][echoAt];
      float l = left, r = right;
      mix[s] += l, mix[s + 1] += r;
      left = toEcho[s] + r * 0.42f;  // The echo alternates between the sides.
      right = toEcho[s + 1] * 0.3f + l * 0.42f;
      if (++echoAt == echo[0].size()) echoAt = 0;
      room.Add(toRoom[s] + l * 0.2f, toRoom[s + 1] + r * 0.2f, mix[s], mix[s + 1]);
      for (int side : {0, 1}) {
        float& out = mix[s + side];
        out *= tune.gain;
        if (float over = std::fabs(out) - 0.6f; over > 0)
          out = std::copysign(0.6f + 0.35f * std::tanh(over / 0.35f), out);
      }
    }
    return mix;
  }

  // Returns how much the last kick still ducks the other voices.
  float Pressed(int at) const {
    float pressed = 0;
    for (int kick : kicks)
      if (at >= kick) pressed = std::max(0.f, 1 - float(at - kick) / (0.22f * kRate));
    return pressed * pressed;
  }

  const Tune& tune;
  const std::vector<Section>& form;
  std::map<std::string, Stereo> drums;
  std::vector<Playing> playing;
  std::vector<int> kicks;
  Room room{2.4f, 0.4f};
  std::vector<float> echo[2];
  size_t echoAt = 0;
  float step;
  int written = 0;
  Noise chance{11};
};

class TuneReader {
 public:
  explicit TuneReader(const std::map<std::string, Patch>& drums)
      : drums(std::make_shared<std::map<std::string, Patch>>(drums)) {}
  std::map<std::string, Piece> pieces;

  void Read(const std::string& line) {
    Words words = SplitWords(line, " ");
    if (words.size() < 2 || words[0][0] == '#') return;
    auto value = [](const std::string& word) { return word.substr(word.find('=') + 1); };
    if (words[0] == "*") {
      presets[words[1]] = Words(words.begin() + 2, words.end());
    } else if (words[0] == "tune") {
      tune = std::make_shared<Tune>();
      for (auto& word : words) {
        float number = std::strtof(value(word).c_str(), nullptr);
        size_t at;
        if (word.starts_with("bpm=")) tune->bpm = number;
        if (word.starts_with("swing=")) tune->swing = number;
        if (word.starts_with("gain=")) tune->gain = number;
        if (word.starts_with("key=")) tune->key = PitchClass(value(word), at);
      }
    } else if (words[0] == "chords") {
      for (size_t i = 2; i < words.size(); ++i) tune->chords[words[1][0]].push_back(ReadChord(words[i]));
    } else if (words[0] == "voice") {
      AddVoice(words);
    } else if (words[0] == "play") {
      AddPiece(line, words[1]);
    }
  }

 private:
  void AddVoice(const Words& words) {
    Voice v;
    v.name = words[1];
    size_t i = 2;
    if (auto preset = presets.find(words[i]); preset != presets.end()) {
      for (auto& word : preset->second) Set(v, word);
      ++i;
    }
    for (; i < words.size() && words[i] != ":"; ++i) Set(v, words[i]);
    while (++i < words.size()) {
      int again = words[i][0] == '*' ? std::atoi(words[i].c_str() + 1) : 0;
      v.bars.insert(v.bars.end(), std::max(again - 1, again ? 0 : 1), again ? v.bars.back() : words[i]);
    }
    tune->voices.push_back(v);
  }

  void Set(Voice& v, const std::string& word) {
    static const std::map<std::string, Wave> waves{
        {"sine", Wave::kSine}, {"triangle", Wave::kTriangle}, {"saw", Wave::kSaw}, {"square", Wave::kSquare}};
    auto equals = word.find('=');
    std::string key = word.substr(0, equals), value = equals == word.npos ? "" : word.substr(equals + 1);
    if (auto wave = waves.find(key); wave != waves.end()) {
      v.wave = wave->second;
    } else if (key == "drum") {
      v.drum = value;
    } else if (key == "notes") {
      v.isScale = value == "scale";
    } else if (auto known = Keys().find(key); known != Keys().end()) {
      v.*known->second = std::strtof(value.c_str(), nullptr) * (value.ends_with('x') ? -1 : 1);
    } else {
      Log::ErrorOnce("Music: nothing is called " + word);
    }
  }

  void AddPiece(const std::string& line, const std::string& name) {
    auto form = std::make_shared<std::vector<Section>>();
    int bars = 0;
    for (auto& part : SplitWords(line.substr(line.find(name) + name.size()), "|")) {
      Words words = SplitWords(part, " ");
      if (words.empty()) continue;
      form->push_back({std::atoi(words[0].c_str()), words[0].back(), Words(words.begin() + 1, words.end())});
      bars += form->back().bars;
    }
    pieces[name] = {float(bars) * 240 / tune->bpm + kTail, [tune = tune, form, drums = drums](auto& take) {
                      Player(*tune, *form, *drums).Play(take);
                    }};
  }

  std::shared_ptr<const std::map<std::string, Patch>> drums;
  std::map<std::string, Words> presets;
  std::shared_ptr<Tune> tune;
};
}  // namespace

std::map<std::string, Piece> ReadTunes(const std::string& text, const std::map<std::string, Patch>& drums) {
  TuneReader reader(drums);
  for (auto& line : SplitWords(text, "\n")) reader.Read(line);
  return std::move(reader.pieces);
}
}  // namespace engine::synth
