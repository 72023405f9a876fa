/*
 * Runs the choice of a number on a slider and keeps the confirm button in step with it. ask sets
 * the bounds, the slider reports through setCount, and setCount stores the number before it calls
 * onCount, so an override can already read getCount. The button leads to the derived class's
 * confirm.
 */
#include "ui/tool/HowManyUI.h"

#include <algorithm>
#include <limits>

#include "GameClass.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/WidgetList.h"
#include "ui/tool/ToolCom.h"

HowManyUI::HowManyUI(const std::string& className, const std::string& layout)
    : UIer(className, Game->toolCom) {
  setViewType(ViewType::partScr);
  loadFullCsb(layout);
  bindWidgetList(*root_, {{"panMain/panCount/btnConfirm", btnConfirm_, {this, [this] { confirm(); }}}});
}

void HowManyUI::ask(std::int64_t most, std::int64_t start) {
  // Wider amounts are cut to what an int holds, and start to most_: ask(5, 9) begins at 5 of 5.
  most_ = static_cast<int>(std::clamp<std::int64_t>(most, 0, std::numeric_limits<int>::max()));
  const int first = static_cast<int>(std::clamp<std::int64_t>(start, 0, most_));
  Game->componentRender->renderSlider(engine::get<engine::Widget>(*root_, "panMain/panCount/slider"),
                                      {.nNum = first, .minNum = 0, .maxNum = most_},
                                      {this, [this](int count) { setCount(count); }});
}

void HowManyUI::setCount(int count) {
  count_ = count;
  write(*root_, {{"panMain/panCount/labSelectedNum", engine::formatText("%d/%d", count_, most_)}});
  onCount();
}

void HowManyUI::onCount() { changeEnabled(*btnConfirm_, count_ > 0); }
