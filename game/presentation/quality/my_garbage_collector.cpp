#include "game/presentation/quality/my_garbage_collector.h"

#include <malloc.h>

#include "engine/core/log.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(MyGarbageCollector)

void MyGarbageCollector::Frame() {
  bool isBusy = GMS::frameRate == GMS::maxTargetFrameRate || GMS::frameRate == GMS::cutSceneFrameRate;
  ToggleGarbageCollector(GMS::pause || GMS::drive || !isBusy);
}

void MyGarbageCollector::ToggleGarbageCollector(bool value) {
  if (isCollecting == value) return;
  isCollecting = value;
#ifdef __GLIBC__
  if (value && !GMS::pause) malloc_trim(0);
#endif
  engine::Log::Info(std::string("GarbageCollector.GCMode = ") + (value ? "Enabled" : "Disabled"));
}

}  // namespace game
