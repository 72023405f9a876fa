#include "engine/widgets/ImageView.h"

#include "engine/Engine.h"

namespace engine {

void ImageView::loadTexture(const std::string& path) {
  setPicture(path.empty() ? Picture() : pictures().load(path));
}

void ImageView::setPicture(Picture picture) {
  if (picture_ != picture) changed();
  picture_ = std::move(picture);
  if (takesPictureSize_) setContentSize(picture_.getSize());
}

void ImageView::setInsets(const Insets& insets) {
  insets_ = insets;
  changed();
}

void ImageView::draw(Renderer& renderer) {
  drawStretched(renderer, drawTransform(), getContentSize(), picture_, insets_, drawColor(), drawOpacity());
}

}  // namespace engine
