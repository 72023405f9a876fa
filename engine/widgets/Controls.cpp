/*
 * Makes widgets by the name of an element and passes the element's attributes on to their setters.
 * A control first gets its place and the settings that widgets share, then the helpers for the
 * types it matches add their part. An attribute that isn't given mostly leaves the control as it
 * is, so further attributes can be laid over an earlier set-up. How children are added depends on
 * the parent's type.
 */
#include "engine/widgets/Controls.h"

#include <functional>
#include <map>

#include "engine/Engine.h"
#include "engine/widgets/Attributes.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/PageView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"

namespace engine {
namespace {

const std::map<std::string, TextAlign> kAligns{
    {"left", TextAlign::Left}, {"center", TextAlign::Center}, {"right", TextAlign::Right}};
const std::map<std::string, TextVAlign> kVerticalAligns{
    {"top", TextVAlign::Top}, {"center", TextVAlign::Center}, {"bottom", TextVAlign::Bottom}};
const std::map<std::string, ScrollDirection> kDirections{{"vertical", ScrollDirection::Vertical},
                                                         {"horizontal", ScrollDirection::Horizontal},
                                                         {"both", ScrollDirection::Both}};

/// A size that the layout gives holds against that of the pictures.
bool hasOwnSize(const Widget& widget) {
  // Besides a size that isn't zero, a percentage counts, and so do two opposite sides together;
  // left alone doesn't. This has to run after setUpPlace, which fills in both the size and the
  // rules.
  const LayoutRules& rules = widget.getLayoutRules();
  return widget.getContentSize() != Size{} || rules.percentWidth || rules.percentHeight ||
         (rules.left && rules.right) || (rules.top && rules.bottom);
}

/// The words themselves, or those that a key stands for.
std::optional<std::string> wordsOf(Attributes& a, const Layouts& layouts, const char* name, const char* key) {
  // A key wins over words given directly, and they don't stand in for it if getText finds nothing.
  const auto named = a.text(key);
  const auto words = a.text(name);
  return named ? layouts.getText(*named) : words;
}

void setUpPlace(Widget& w, Attributes& a) {
  if (const auto anchor = a.pair("anchor")) w.setAnchorPoint(*anchor);
  // Starts from the rules that the widget has. If one set-up gives left="10" and a later one
  // right="5", both hold afterwards, and hasOwnSize then counts the size as given.
  LayoutRules rules = w.getLayoutRules();
  const auto rule = [](std::optional<float>& kept, std::optional<float> value) {
    if (value) kept = value;
  };
  rule(rules.percentX, a.percent("x"));
  rule(rules.percentY, a.percent("y"));
  rule(rules.percentWidth, a.percent("width"));
  rule(rules.percentHeight, a.percent("height"));
  rule(rules.left, a.number("left"));
  rule(rules.right, a.number("right"));
  rule(rules.top, a.number("top"));
  rule(rules.bottom, a.number("bottom"));
  w.setLayoutRules(rules);
  // These names were read as percentages for the rules above; as plain numbers they set the widget
  // directly.
  if (const auto width = a.number("width")) w.setContentWidth(*width);
  if (const auto height = a.number("height")) w.setContentHeight(*height);
  if (const auto x = a.number("x")) w.setPositionX(*x);
  if (const auto y = a.number("y")) w.setPositionY(*y);
  if (const auto scale = a.pair("scale")) w.setScale(scale->x, scale->y);
  if (const auto degrees = a.number("rotation")) w.setRotation(*degrees);
}

void setUpCommon(Widget& w, Attributes& a) {
  if (const auto name = a.text("name")) w.setName(*name);
  if (const auto tag = a.whole("tag")) w.setTag(*tag);
  if (const auto user = a.words("user")) w.setUserData(*user);
  if (const auto click = a.text("click")) w.setCallbackName(*click);
  if (const auto opacity = a.whole("opacity")) w.setOpacity(*opacity);
  if (const auto color = a.color("color")) w.setColor(*color);
  if (const auto visible = a.flag("visible")) w.setVisible(*visible);
  if (const auto enabled = a.flag("enabled")) w.setEnabled(*enabled);
  if (const auto touch = a.flag("touch")) w.setTouchEnabled(*touch);
  if (const auto swallow = a.flag("swallow")) w.setSwallowTouches(*swallow);
  a.whole("z");  // read where the child is added
}

void setUpLabel(Label& label, Attributes& a) {
  // Starts from the label's present style, so that fontSize alone leaves the font and the spacing
  // as they were.
  TextStyle style = label.getStyle();
  if (const auto font = a.text("font")) style.font = *font;
  if (const auto size = a.number("fontSize")) style.size = *size;
  if (const auto bold = a.flag("bold")) style.bold = *bold;
  if (const auto spacing = a.number("letterSpacing")) style.letterSpacing = *spacing;
  if (const auto spacing = a.number("lineSpacing")) style.lineSpacing = *spacing;
  label.setStyle(style);
  if (const auto color = a.color("textColor")) label.setTextColor(*color);
  const auto outline = a.color("outline");
  const auto width = a.number("outlineWidth");
  // Either attribute is enough for an outline: a width alone keeps the label's outline colour, a
  // colour alone gets a width of 2.
  if (outline || width) label.setOutline(outline.value_or(label.getOutlineColor()), width.value_or(2));
}

void setUpText(Text& w, Attributes& a, const Layouts& layouts) {
  const auto align = a.choice("align", kAligns);
  const auto verticalAlign = a.choice("valign", kVerticalAligns);
  w.changeLabel([&](Label& label) {
    setUpLabel(label, a);
    if (align || verticalAlign) {
      // If just one of the two is given, the other falls back to left or top, not to what the
      // label had: valign="center" alone gives left and center.
      label.setAlignment(align.value_or(TextAlign::Left), verticalAlign.value_or(TextVAlign::Top));
    }
  });
  if (const auto words = wordsOf(a, layouts, "text", "key")) w.setString(*words);
}

void setUpButton(Button& w, Attributes& a, const Layouts& layouts) {
  // Must come before the pictures are loaded, since the button takes the normal picture's size
  // unless it has its own.
  w.setOwnSize(hasOwnSize(w));
  // The pressed and disabled pictures count only along with src; without it none is loaded.
  if (const auto normal = a.text("src")) {
    w.loadTextures(*normal, a.text("pressed").value_or(""), a.text("disabled").value_or(""));
  }
  if (const auto insets = a.insets("cut")) w.setInsets(*insets);
  if (const auto offset = a.pair("titleOffset")) w.setTitleOffset(*offset);
  if (const auto depth = a.number("pressedDepth")) w.setPressedDepth(*depth);
  setUpLabel(w.getTitle(), a);
  if (const auto words = wordsOf(a, layouts, "text", "key")) w.setTitleString(*words);
}

void setUpImage(ImageView& w, Attributes& a) {
  w.setOwnSize(hasOwnSize(w));
  if (const auto picture = a.text("src")) w.loadTexture(*picture);
  if (const auto insets = a.insets("cut")) w.setInsets(*insets);
}

void setUpPanel(Panel& w, Attributes& a) {
  const auto ground = a.color("ground");
  const auto opacity = a.whole("groundOpacity");
  // groundOpacity has an effect only together with ground, and cut only together with src.
  if (ground) w.setBackground(*ground, opacity.value_or(255));
  const auto insets = a.insets("cut");
  if (const auto picture = a.text("src"))
    w.setBackground(pictures().load(*picture), insets.value_or(Insets()));
  if (const auto clips = a.flag("clip")) w.setClipping(*clips);
}

void setUpScrollView(ScrollView& w, Attributes& a) {
  if (const auto direction = a.choice("direction", kDirections)) w.setDirection(*direction);
  if (const auto inner = a.pair("innerSize")) w.setInnerSize({inner->x, inner->y});
  if (const auto bounces = a.flag("bounce")) w.setBounceEnabled(*bounces);
  if (const auto bar = a.flag("scrollBar")) w.setScrollBarEnabled(*bar);
}

void setUpBar(LoadingBar& w, Attributes& a) {
  if (const auto fill = a.text("src")) w.loadTexture(*fill);
  if (const auto insets = a.insets("cut")) w.setInsets(*insets);
  const auto percent = a.number("value");
  // A plain bar gets its value at once. A slider gets it after its knob and through its own type,
  // so a setPercent that Slider declares itself is used even if it isn't virtual.
  auto* slider = dynamic_cast<Slider*>(&w);
  if (!slider) {
    if (percent) w.setPercent(*percent);
    return;
  }
  if (const auto knob = a.text("knob")) slider->loadKnob(*knob);
  if (percent) slider->setPercent(*percent);
}

void setUpTextField(TextField& w, Attributes& a, const Layouts& layouts) {
  // A throwaway label takes the attributes, so that text fields read them by the same code as
  // labels. Only its style and text colour are passed on; an outline has no effect here.
  Label look;
  setUpLabel(look, a);
  w.setTextStyle(look.getStyle(), look.getTextColor());
  if (const auto color = a.color("hintColor")) w.setPlaceHolderColor(*color);
  if (const auto hint = wordsOf(a, layouts, "hint", "hintKey")) w.setPlaceHolder(*hint);
  if (const auto password = a.flag("password")) w.setPasswordEnabled(*password);
  if (const auto longest = a.whole("maxLength")) w.setMaxLength(static_cast<std::size_t>(*longest));
}

}  // namespace

std::shared_ptr<Widget> makeControl(const std::string& kind) {
  // Built at the first call and kept; each lookup that succeeds makes a new widget.
  static const std::map<std::string, std::function<std::shared_ptr<Widget>()>> kinds{
      {"panel", std::make_shared<Panel>},       {"image", std::make_shared<ImageView>},
      {"text", std::make_shared<Text>},         {"button", std::make_shared<Button>},
      {"checkbox", std::make_shared<CheckBox>}, {"bar", std::make_shared<LoadingBar>},
      {"slider", std::make_shared<Slider>},     {"textfield", std::make_shared<TextField>},
      {"scroll", std::make_shared<ScrollView>}, {"list", std::make_shared<ListView>},
      {"pages", std::make_shared<PageView>},
  };
  const auto found = kinds.find(kind);
  return found == kinds.end() ? nullptr : found->second();
}

void setUpControl(Widget& control, Attributes& a, const Layouts& layouts) {
  setUpPlace(control, a);
  setUpCommon(control, a);
  if (auto* text = dynamic_cast<Text*>(&control)) setUpText(*text, a, layouts);
  if (auto* button = dynamic_cast<Button*>(&control)) setUpButton(*button, a, layouts);
  // A CheckBox is also an ImageView, so it is tested first; otherwise setUpImage would load src as
  // its only picture.
  if (auto* box = dynamic_cast<CheckBox*>(&control)) {
    const auto off = a.text("src");
    const auto on = a.text("selected");
    // Needs both pictures: with src alone neither is loaded.
    if (off && on) box->loadTextures(*off, *on);
    if (const auto isOn = a.flag("on")) box->setSelected(*isOn);
  } else if (auto* image = dynamic_cast<ImageView*>(&control)) {
    setUpImage(*image, a);
  }
  if (auto* panel = dynamic_cast<Panel*>(&control)) setUpPanel(*panel, a);
  if (auto* scroll = dynamic_cast<ScrollView*>(&control)) setUpScrollView(*scroll, a);
  if (auto* list = dynamic_cast<ListView*>(&control)) {
    if (const auto gap = a.number("gap")) list->setItemsMargin(*gap);
  }
  if (auto* bar = dynamic_cast<LoadingBar*>(&control)) setUpBar(*bar, a);
  if (auto* field = dynamic_cast<TextField*>(&control)) setUpTextField(*field, a, layouts);
}

void addToControl(Widget& parent, const std::shared_ptr<Widget>& child, int z) {
  // The first match decides, so a type derived from another one in this chain has to stand before
  // it. Pages and lists get the child without its z.
  if (auto* pages = dynamic_cast<PageView*>(&parent)) {
    pages->addPage(child);
  } else if (auto* list = dynamic_cast<ListView*>(&parent)) {
    list->pushBackCustomItem(child);
  } else if (auto* scroll = dynamic_cast<ScrollView*>(&parent)) {
    scroll->getContainer().addChild(child, z);
  } else {
    parent.addChild(child, z);
  }
}

}  // namespace engine
