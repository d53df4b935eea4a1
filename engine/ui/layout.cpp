#include "engine/ui/widgets.h"

namespace engine {
void LayoutGroup::Rebuild() {}
}  // namespace engine
