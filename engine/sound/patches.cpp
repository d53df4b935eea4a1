#include "engine/sound/patches.h"

#include <algorithm>
#include <cstdlib>

#include "engine/core/log.h"
#include "engine/core/strings.h"
#include "engine/sound/words.h"

namespace engine::synth {
float Number(const std::string& text, float pitch, Noise& chance) {
  if (auto range = text.find(".."); range != text.npos)
    return chance.Range(Number(text.substr(0, range), pitch, chance),
                        Number(text.substr(range + 2), pitch, chance));
  if (text.size() == 2 && text[0] >= 'a' && text[0] <= 'g') {
    constexpr int kSteps[] = {9, 11, 0, 2, 4, 5, 7};  // Semitones above C of the notes A to G.
    return 440 * std::pow(2.f, float(kSteps[text[0] - 'a'] - 9) / 12 + float(text[1] - '4'));
  }
  float number = std::strtof(text.c_str(), nullptr);
  return text.ends_with('x') ? number * pitch : number;
}

namespace {
struct Key {
  float Layer::*from;
  float Layer::*to = nullptr;
};
const std::map<std::string, Key> kKeys{{"pitch", {&Layer::from, &Layer::to}},
                                       {"low", {&Layer::low, &Layer::lowTo}},
                                       {"high", {&Layer::high, &Layer::highTo}},
                                       {"at", {&Layer::at}},
                                       {"length", {&Layer::length}},
                                       {"volume", {&Layer::volume}},
                                       {"pan", {&Layer::pan}},
                                       {"attack", {&Layer::attack}},
                                       {"fall", {&Layer::fall}},
                                       {"ring", {&Layer::ring}},
                                       {"fm", {&Layer::fm}},
                                       {"ratio", {&Layer::ratio}},
                                       {"shake", {&Layer::shake}},
                                       {"shakeRate", {&Layer::shakeRate}},
                                       {"wander", {&Layer::wander}}};
const std::map<std::string, Wave> kWaves{{"sine", Wave::kSine},   {"triangle", Wave::kTriangle},
                                         {"saw", Wave::kSaw},     {"square", Wave::kSquare},
                                         {"noise", Wave::kNoise}, {"crackle", Wave::kCrackle}};

class Reader {
 public:
  std::map<std::string, Patch> patches;

  void Read(const std::string& line) {
    Words words = SplitWords(line, " ");
    if (words.empty() || line[0] == '#') return;
    if (line[0] == '*') {
      presets[words.at(1)] = Words(words.begin() + 2, words.end());
    } else if (line[0] != ' ') {
      patch = &patches[words[0]];
      for (auto& word : words) Set(*patch, word);
    } else if (patch) {
      AddLayers(words);
    }
  }

 private:
  void Set(Patch& p, const std::string& word) {
    float value = std::strtof(word.c_str() + word.find('=') + 1, nullptr);
    auto is = [&](const char* key) { return word.starts_with(key); };
    if (is("seconds=")) p.seconds = value;
    if (is("loudness=")) p.loudness = value;
    if (is("room=")) p.room = value;
    if (is("roomSeconds=")) p.roomSeconds = value;
    if (word == "loop") p.isLoop = true;
    if (word == "mono") p.channels = 1;
  }

  void AddLayers(Words words) {
    if (auto preset = presets.find(words[0]); preset != presets.end()) {
      words.erase(words.begin());
      words.insert(words.begin(), preset->second.begin(), preset->second.end());
    }
    Layer first;
    if (!kWaves.contains(words[0])) return Log::Error("Sounds: no wave is called " + words[0]);
    first.wave = kWaves.at(words[0]);

    std::map<std::string, std::string> given;
    for (size_t i = 1; i < words.size(); ++i) {
      auto equals = std::min(words[i].find('='), words[i].size() - 1);
      given[words[i].substr(0, equals)] = words[i].substr(equals + 1);
    }
    auto count = [&](const char* key) { return std::strtof(given[key].c_str(), nullptr); };
    float step = count("step");
    Words pitches = SplitWords(given["pitch"], ",");
    if (pitches.empty()) pitches = {"440"};
    int repeat = std::max(int(count("repeat")), int(pitches.size()));
    for (auto* done : {"step", "repeat", "pitch"}) given.erase(done);
    for (int i = 0; i < repeat; ++i) {
      Layer layer = first;
      Put(layer, "pitch", pitches[i % pitches.size()]);
      for (auto& [key, value] : given) Put(layer, key, value);
      layer.at += step * i;
      patch->layers.push_back(layer);
    }
  }

  void Put(Layer& layer, const std::string& key, const std::string& value) {
    auto known = kKeys.find(key);
    if (known == kKeys.end()) return Log::ErrorOnce("Sounds: nothing is called " + key);
    auto glide = value.find('>');
    layer.*known->second.from = Number(value.substr(0, glide), layer.from, chance);
    if (glide != value.npos && known->second.to)
      layer.*known->second.to = Number(value.substr(glide + 1), layer.from, chance);
  }

  std::map<std::string, Words> presets;
  Patch* patch = nullptr;
  Noise chance{3};
};
}  // namespace

std::map<std::string, Patch> ReadPatches(const std::string& text) {
  Reader reader;
  for (auto& line : SplitWords(text, "\n")) reader.Read(line);
  return std::move(reader.patches);
}
}  // namespace engine::synth
