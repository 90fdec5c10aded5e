#include "engine/scene/Avatars.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Model.h"

namespace engine {

namespace {

// Answers in a later frame with what `work` gives then.
template <class T>
Promise<T> answerLater(Engine& engine, std::string name, std::function<T()> work) {
  return Promise<T>::create([&](const Resolver<T>& resolver) {
    engine.arrive(engine.ask(), [&engine, resolver, name = std::move(name), work = std::move(work)] {
      try {
        engine.host().refusals.check(name);
        resolver.resolve(work());
      } catch (...) {
        resolver.reject(std::current_exception());
      }
    });
  });
}

Object& figureOf(const Object& humanoid) {
  if (humanoid.kind() != Kind::Humanoid || !humanoid.parent()) throw Error("A Humanoid stands in no model");
  return *humanoid.parent();
}

std::vector<Object*> toolsOf(const Object& figure) {
  std::vector<Object*> tools = figure.children();
  std::erase_if(tools, [](const Object* child) { return child->kind() != Kind::Tool; });
  return tools;
}

}  // namespace

Promise<ObjectRef> Avatars::buildAvatar(AvatarDescription description, RigType rig) {
  return answerLater<ObjectRef>(_engine, "scene.buildAvatar", [description = std::move(description), rig] {
    ObjectRef model = create(Kind::Model);
    shapeFigure(*model, description, rig);
    destroyUnlessTaken(model);
    return model;
  });
}

Promise<Done> Avatars::apply(ObjectRef humanoid, AvatarDescription description) {
  return answerLater<Done>(_engine, "scene.apply",
                           [humanoid = std::move(humanoid), description = std::move(description)] {
                             if (!humanoid || !humanoid->parent()) throw Failure("The figure is gone");
                             Object& figure = figureOf(*humanoid);
                             shapeFigure(figure, description, rigOf(figure));
                             return Done{};
                           });
}

void Avatars::hold(Object& humanoid, Object& tool) {
  Object& figure = figureOf(humanoid);
  for (Object* const held : toolsOf(figure)) {
    if (held != &tool) held->destroy();
  }
  constexpr std::string_view GRIP = "RightGripAttachment";
  Object* const handle = tool.find("Handle") ? tool.find("Handle") : primaryOf(tool);
  if (handle && !handle->find(GRIP)) create(Kind::Attachment, {Name = std::string(GRIP)})->setParent(handle);
  tool.setParent(&figure);
  rebuildJoints(figure);
}

void Avatars::putAwayTools(Object& humanoid) {
  for (Object* const tool : toolsOf(figureOf(humanoid))) tool->setParent(nullptr);
}

}  // namespace engine
