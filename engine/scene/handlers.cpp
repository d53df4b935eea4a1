/*
 * Splits a handler's text once into behaviour name, method and fixed value, and returns a function
 * that repeats the search at each call. The first behaviour found with that method gets the value,
 * under World::Guard, and ends the search; if there is none, an error is logged.
 */
#include "engine/scene/handlers.h"

#include "engine/core/log.h"
#include "engine/core/world.h"

namespace engine {
std::function<void(const Value&)> Handlers::Resolve(Object& from, const std::string& expression) {
  auto bracket = expression.find('('), close = expression.rfind(')');
  std::string path = expression.substr(0, bracket);
  Value given = bracket != path.npos ? Value(expression.substr(bracket + 1, close - bracket - 1)) : Value();
  // The bracket is already cut off, so the dot in "SetVolume(0.5)" doesn't split the name.
  auto dot = path.find('.');
  std::string name = dot == path.npos ? "" : path.substr(0, dot),
              method = path.substr(dot == path.npos ? 0 : dot + 1);
  return [object = Ref<Object>(from), expression, name, method, given](const Value& value) {
    auto call = [&](const Ref<Behaviour>& b) {
      auto* known = BehaviourClass::Of(*b);
      if (!known || (!name.empty() && known->name != name)) return false;
      auto handler = known->handlers.find(method);
      if (handler == known->handlers.end()) return false;
      World::Guard(b.Get(), method.c_str(), [&] { handler->second(*b, given.Empty() ? value : given); });
      return true;
    };
    for (auto* o = object.Get(); o; o = o->Parent())
      for (auto& b : o->GetAll<Behaviour>())
        if (call(b)) return;
    for (auto& b : World::FindAll<Behaviour>())
      if (call(b)) return;
    Log::Error("no behaviour answers to \"" + expression + "\"");
  };
}
}  // namespace engine
