/*
 * Draws labels through a renderer that records quads instead of painting them, and checks their
 * sizes, places, colours and number. The fixture gives the director a scene, add puts a label into
 * it, and director().draw sends the label's quads to RecordingRenderer. Each quad leaves one entry
 * in places, areas and colors, so the same index speaks of the same quad, and the entries stand in
 * the order of painting.
 */
#include <cmath>

#include "engine/draw/Renderer.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/text/Fonts.h"
#include "engine/text/Label.h"
#include "support/TestEngine.h"

using namespace engine;
using testing::Each;

namespace {

/// Remembers the rectangles that are drawn, in the pixels of the screen.
class RecordingRenderer : public Renderer {
 public:
  explicit RecordingRenderer(float scale) : scale_(scale) {}
  void quad(const Affine& transform, const Rect& place, Texture*, const Rect& area, Color color, float,
            Blend) override {
    areas.push_back(area);
    // The scale comes after the node's own transform: at 1.12, a side that lies at 100 units is
    // recorded at 112 pixels.
    places.push_back((Affine{scale_, 0, 0, scale_, 0, 0} * transform).bounds(place));
    colors.push_back(color);
  }
  const Rect& getVisibleArea() const override { return area_; }
  void pushScissor(const Rect&) override {}
  void popScissor() override {}
  void beginMask(float, bool) override {}
  void endMask() override {}
  void removeMask() override {}
  void setShader(const Shader*) override {}

  std::vector<Rect> places;
  std::vector<Rect> areas;  // of the textures, in their own pixels
  std::vector<Color> colors;

 private:
  float scale_;
  Rect area_{0, 0, 640, 1136};
};

class LabelTest : public testing::Test {
 protected:
  LabelTest() {
    fonts().setDefaults({"gameres/fonts/gamefont.ttf", "gameres/fonts/titlefont.ttc"});
    director().replaceScene(scene_);
  }
  std::shared_ptr<Label> add(const std::string& text, const TextStyle& style = {}) {
    auto label = std::make_shared<Label>(text, style);
    scene_->addChild(label);
    return label;
  }

  // Stands before scene_, so it exists when the scene is made and is destroyed after it.
  TestEngine engine_;
  ScenePtr scene_ = std::make_shared<Scene>();
};

}  // namespace

TEST_F(LabelTest, IsAsLargeAsItsTextAfterEveryChange) {
  const auto label = add("青崖志", {.size = 20});
  EXPECT_EQ(label->getContentSize(), (Size{60, 28}));
  label->setString("青崖志记事");
  EXPECT_EQ(label->getContentSize(), (Size{100, 28}));
  label->setFontSize(30);
  EXPECT_EQ(label->getContentSize(), (Size{150, 42}));
  // Three characters of 30 fill the width of 90, so five take two lines of 42, which makes 84. The
  // height of 200 given next replaces that.
  label->setTextArea({90, 0});
  EXPECT_EQ(label->getContentSize(), (Size{90, 84}));
  label->setTextArea({90, 200});
  EXPECT_EQ(label->getContentSize(), (Size{90, 200}));
}

TEST_F(LabelTest, AnEnlargedTextHasLettersOfItsOwn) {
  const auto label = add("山");
  for (const float scale : {1.0F, 1.3F, 3.0F}) {
    label->setScale(scale);
    RecordingRenderer renderer(1);
    director().draw(renderer);
    ASSERT_EQ(renderer.places.size(), 1U);
    // A letter made for scale 1 and stretched to 3 would have an area only a third as wide as its
    // place.
    EXPECT_GE(renderer.areas[0].width, renderer.places[0].width * 0.9F) << scale;
  }
}

TEST_F(LabelTest, ShowsEveryTextItIsGiven) {
  const auto draws = [this](const std::string& text, const std::string& font) {
    const auto label = add(text, {.font = font});
    RecordingRenderer renderer(1);
    director().draw(renderer);
    // Otherwise its letters would be counted with those of the next text.
    label->removeSelf();
    return renderer.places.size();
  };
  EXPECT_EQ(draws("山中\r\na\u200Bb c", ""), 5U);  // line feeds, carriage returns and blanks have no picture
  EXPECT_EQ(draws("\xE5\xB1\xB1\xE5\xB1", ""), 2U);  // a cut character is shown as a box
  EXPECT_EQ(draws("龘\xF4\x8F\xBF\xBD", ""), 2U);    // so is a letter that no font has
  EXPECT_EQ(draws("山", "gameres/fonts/missing.ttf"), 1U);
  EXPECT_TRUE(engine_.hasLogged("missing.ttf"));
  add("山", {.size = 4000});  // larger than any page of letters: not shown, and no harm done
  // The label of size 4000 is still in the scene, so a count of 1 means that it draws nothing.
  EXPECT_EQ(draws("山", ""), 1U);
}

TEST_F(LabelTest, PutsLettersOnWholePixels) {
  director().setVisibleSize({640 / 1.12F, 1136 / 1.12F});
  const auto label = add("青崖志 12", {.size = 21});
  // 33.3 units are 37.296 pixels here, so the label can't simply draw where it stands.
  label->setPosition({33.3F, 100.7F});
  RecordingRenderer renderer(1.12F);
  director().draw(renderer);
  const auto offGrid = [](float value) { return std::abs(value - std::round(value)); };
  for (const Rect& place : renderer.places) {
    for (const float side : {place.x, place.y, place.width, place.height}) EXPECT_LT(offGrid(side), 0.001F);
  }
}

TEST_F(LabelTest, DrawsShadowAndOutlineUnderTheLetters) {
  const Color ink{10, 20, 30};
  const Color edge{200, 0, 0};
  const Color shade{0, 200, 0};
  const auto label = add("山", {});
  label->setTextColor(ink);
  label->setOutline(edge, 2);
  label->setShadow(shade, {3, -3});
  RecordingRenderer renderer(1);
  director().draw(renderer);
  ASSERT_EQ(renderer.colors, (std::vector{shade, edge, ink}));
  // An outline of 2 on either side adds 4. The shadow is cast by the outlined shape, hence the
  // same x plus 3 below.
  EXPECT_GE(renderer.places[1].width, renderer.places[2].width + 4);
  EXPECT_EQ(renderer.places[0].x, renderer.places[1].x + 3);
}

TEST_F(LabelTest, KeepsShowingTextsWhenThereAreTooManyLettersToKeep) {
  const auto label = add("");
  for (int page = 0; page < 12; ++page) {
    std::string text;
    for (int i = 0; i < 64; ++i)
      text += "\xE4" + std::string(1, static_cast<char>(0xB8 + page % 8)) + static_cast<char>(0x80 + i);
    // From page 8 on the characters repeat, but the size 200 + page is new, so no letter of an
    // earlier page will do.
    label->setStyle({.size = 200.0F + static_cast<float>(page)});
    label->setString(text);
    RecordingRenderer renderer(1);
    director().draw(renderer);
    EXPECT_EQ(renderer.places.size(), 64U);
    engine_.frame();
  }
}
