/*
 * Keeps one spark below the holder, made at the first tap and moved for later ones, and fades it
 * out on hide.
 */
#include "ui/common/TouchSpark.h"

#include "engine/scene/Action.h"
#include "ui/common/Actor.h"

void TouchSpark::show(engine::Vec2 point) {
  constexpr int kLevel = 50;
  if (!spark_) {
    const auto spark = std::make_shared<Actor>("uieffect/uiFire/skeleton", Actor::Params{.isLoop = false});
    spark->setName("touchEff");
    holder_.addChild(spark, kLevel);
    spark_ = spark.get();
  }
  engine::Node& node = *spark_.get();  // whose opacity `hide` has changed, not that of its figure
  // A fade still running from hide would go on and hide the spark that is shown here.
  node.stopAllActions();
  node.setPosition(holder_.convertToNode(point));
  node.setOpacity(255);
  node.setVisible(true);
  spark_->changeAnimation("animation", false, {}, true);
}

void TouchSpark::hide() {
  if (spark_) spark_->runSeq({engine::action::fadeOut(0.5), engine::action::hide()});
}
