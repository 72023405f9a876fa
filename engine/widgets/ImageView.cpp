/*
 * Draws one picture stretched over the widget, with insets for its edges.
 */
#include "engine/widgets/ImageView.h"

#include "engine/Engine.h"
#include "engine/widgets/Attributes.h"

namespace engine {

void ImageView::setUp(Attributes& a) {
  Widget::setUp(a);
  // The insets come first, since setting the picture passes them to takeSize.
  setInsets(a.insets("cut", "room"));
  loadTexture(a.picture("src"));
}

void ImageView::loadTexture(const std::string& path) { setPicture(pictures().load(path)); }

void ImageView::setPicture(Picture picture) {
  // Has to be compared before the move below, which gives the new picture away.
  if (picture_ != picture) changed();
  picture_ = std::move(picture);
  takeSize(picture_, insets_);
}

void ImageView::setInsets(const Insets& insets) {
  insets_ = insets;
  changed();
}

void ImageView::draw(Renderer& renderer) {
  drawStretched(renderer, drawTransform(), getContentSize(), picture_, insets_, drawColor(), drawOpacity());
}

}  // namespace engine
