#include <pugixml.hpp>

#include "engine/scene/templates.h"
#include "engine/sound/sound.h"

// <sound name="Crowd" clip="crowd" volume="0.5" loop="1" playOnStart="1" spatial="1" maxDistance="80"/>
namespace engine {
namespace {
void Read(const pugi::xml_node& node, const char* name, float& value) {
  value = node.attribute(name).as_float(value);
}
void Read(const pugi::xml_node& node, const char* name, bool& value) {
  value = node.attribute(name).as_bool(value);
}

void BuildSound(Object& object, const pugi::xml_node& node) {
  auto& s = object.Add<SoundSource>();
  if (auto clip = node.attribute("clip")) s.clip = Clip::Load(clip.value());
  s.group = node.attribute("group").as_string(s.group.c_str());
  for (auto [name, value] : {std::pair{"volume", &s.volume},
                             {"pitch", &s.pitch},
                             {"spatial", &s.spatial},
                             {"minDistance", &s.minDistance},
                             {"maxDistance", &s.maxDistance},
                             {"doppler", &s.doppler}})
    Read(node, name, *value);
  for (auto [name, value] : {std::pair{"loop", &s.loop},
                             {"mute", &s.mute},
                             {"playOnStart", &s.playOnStart},
                             {"ignorePause", &s.ignorePause}})
    Read(node, name, *value);
}

void BuildReverb(Object& object, const pugi::xml_node& node) {
  auto& zone = object.Add<ReverbZone>();
  for (auto [name, value] : {std::pair{"minDistance", &zone.minDistance},
                             {"maxDistance", &zone.maxDistance},
                             {"decay", &zone.decay},
                             {"level", &zone.level}})
    Read(node, name, *value);
}

const bool taught = [] {
  Elements::Teach("sound", BuildSound);
  Elements::Teach("listener", [](Object& object, const pugi::xml_node&) { object.Add<SoundListener>(); });
  Elements::Teach("reverb", BuildReverb);
  return true;
}();
}  // namespace
}  // namespace engine
