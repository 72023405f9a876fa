#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/scene/Node.h"

namespace engine {
class Sprite;
class Widget;
}  // namespace engine
class SlgMapObjPool;
class Spine;

/// Something that stands on the world map: a copy of an item of its layout, with a figure, the mark of its
/// area, a skeleton from the pool and a name plate. It stands on its position. The plate is `plate.xml`; an
/// item need not have one.
class BaseActor : public engine::Node {
 public:
  BaseActor(const engine::Widget& item, SlgMapObjPool& pool);
  ~BaseActor() override;

  /// How many tiles it is wide.
  virtual int getObjSize() const { return 1; }
  /// What a tap on it opens; nothing for what can't be tapped.
  virtual engine::Callback getClick() const { return {}; }
  /// It leaves the map for the pool, and gives back what it has only while it stands there.
  virtual void onReturn();
  /// Puts the name plate above everything in the layer in which the view stands.
  void showTop(engine::Node& layer);

  /// Pictures by their path; an empty one hides it.
  void setActorSprite(const std::string& path);
  void setWorldAreaSprite(const std::string& path);
  /// What shows already goes on; an empty name takes it away.
  void setActorSpine(const std::string& name, float y = 0);
  void changeActorSpineAnimation(const std::string& animation);
  void clearActorSpine() { setActorSpine({}); }

  // --- the name plate ---
  void setNamePos(float y);
  /// The path of the plate's ground.
  void setNameBg(const std::string& path);
  void setName(const std::string& name, std::optional<engine::Color> color = {});
  /// Level 0 doesn't show.
  void setLevel(int level);
  void setProgressVisible(bool visible);
  void setProgress(float percent);
  /// Makes the plate as wide as its words, once they have changed.
  void adjustNamePosX();

 protected:
  engine::Widget& item() const { return *item_; }
  /// The item's "panTop", which nothing hides.
  engine::Widget& top() const { return *top_; }
  SlgMapObjPool& pool() const { return pool_; }
  Spine* getActorSpine() const { return spine_.get(); }
  virtual float calcNameContentWidth() const;

 private:
  void showPicture(std::shared_ptr<engine::Sprite>& sprite, const std::string& path, int z);

  SlgMapObjPool& pool_;
  std::shared_ptr<engine::Widget> item_;
  std::shared_ptr<engine::Widget> top_;
  engine::Widget* plate_ = nullptr;
  std::shared_ptr<engine::Sprite> figure_;
  std::shared_ptr<engine::Sprite> areaMark_;
  std::shared_ptr<Spine> spine_;
  std::string spineName_;
};
