/*
 * Makes a rising, fading line of text for each attribute change, copied from a template in the
 * layout. inFlight_ counts the lines that haven't finished: it staggers their starts, and at zero
 * the node takes itself off the scene.
 */
#include "ui/perform/CCAttrTipsAnimUI.h"

#include "GameClass.h"
#include "data/AttrCom.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Display.h"
#include "ui/common/uiext.h"

namespace action = engine::action;
using engine::get;
using engine::Text;
using engine::Widget;

namespace {

std::string textOf(const AttrTip& tip) {
  if (!tip.sContent.empty()) return tip.sContent;
  const std::string sign = tip.val > 0 ? "+" : "";
  return Game->attrCom->getName({tip.type, tip.sub_type}) + sign + engine::Value(tip.val).print();
}

}  // namespace

CCAttrTipsAnimUI::CCAttrTipsAnimUI()
    : root_(createCsbNode("ui/msgTips/CCAttrTipsAnimUI.csb", display().size)) {
  addChild(root_);
}

void CCAttrTipsAnimUI::playerAttrTip(const std::vector<AttrTip>& tips) {
  for (const AttrTip& tip : tips) {
    if (tip.val != 0 || !tip.sContent.empty()) addTip(tip);
  }
  // If no tip was worth a line, no line will end and remove the node, so it goes now.
  if (inFlight_ == 0) removeSelf();
}

void CCAttrTipsAnimUI::addTip(const AttrTip& tip) {
  constexpr double kStep = 0.2;
  constexpr float kRise = 80;
  ++inFlight_;
  const auto line = engine::copyOf(get<Widget>(*root_, "panAnimTisp/panAttrTips"));
  const bool isLoss = tip.val < 0;
  get<Text>(*line, isLoss ? "labSubTips" : "labAddTips").setString(textOf(tip));
  line->setVisible(false);  // until its turn comes
  get<Widget>(*root_, "panAnimTisp").addChild(line);
  const auto leave = [this] {
    if (--inFlight_ == 0) removeSelf();
  };
  // inFlight_ already counts this line, so in a fresh node the first waits 0.2 seconds, the second
  // 0.4. Lines added while others still run queue up behind them.
  line->runSeq({action::delay(kStep * inFlight_), action::show(),
                action::together({action::moveBy(0.6, {0, kRise}), action::fadeOut(0.8)}),
                action::call({this, leave}), action::removeSelf()});
}
