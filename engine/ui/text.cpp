#include "engine/ui/widgets.h"

namespace engine {
std::function<std::string(const std::string&)> Text::translate;
struct TextLayout {};

void Text::SetKey(const std::string& k) {
  key = k;
  text = translated = translate ? translate(k) : k;
}
void Text::RetranslateAll() {}
Vec2 Text::PreferredSize(float) const { return {text.size() * fontSize * 0.45f, fontSize * 1.2f}; }
std::string Text::LinkAt(Vec2) const { return {}; }
}  // namespace engine
