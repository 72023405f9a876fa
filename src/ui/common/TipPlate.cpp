/*
 * Loads the tip layout, writes the words into its label and then has fitText fit it, with 412 as
 * the widest and 20 as the margin.
 */
#include "ui/common/TipPlate.h"

#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"

TipPlate::TipPlate(std::string className, const std::string& words)
    : UIer(std::move(className)),
      panContent_(engine::get<engine::Widget>(loadFullCsb("ui/common/msgTipUI.csb"), "panContent")) {
  constexpr float kWidest = 412;
  constexpr float kMargin = 20;
  auto& label = engine::get<engine::Text>(panContent_, "labTip");
  label.setString(words);
  fitText(label, kWidest, kMargin);
}
