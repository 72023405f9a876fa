/*
 * Lists what a precious mine brings, step by step, with the steps taken from show_awards in the
 * config and each cell filled by showStep(), until a tap on panMain closes the panel.
 */
#include <vector>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "config/WorldMineConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "ui/common/Clicks.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/slg/SlgBaseCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// What a precious mine earns, by the time that somebody has gathered there.
class CCSlgMineTips : public UIer {
 public:
  explicit CCSlgMineTips(int mine) : UIer("CCSlgMineTips", Game->slgCom) {
    loadFullCsb("ui/slg/slgInfo/CCSlgMineTips.csb");
    setViewType(ViewType::partScr);
    bindClickFunc(get<Widget>(*root_, "panMain"), {this, [this] { destroy(); }});
    showList(get<engine::ScrollView>(*root_, "panMain/panAward"), get<Widget>(*root_, "panMain/panAwardItem"),
             WorldMineConfig.show_awards(mine).items(), {this, showStep});
  }

 private:
  /// {minutes, {what they bring}}
  static void showStep(Widget& cell, const Value& step) {
    write(cell, {{"row/txtName", stringCfgCom.contentfmt("slg_mineinfo_tips1", step[0].toInt())}});
    // The second part of a step is itself a list of awards, and triplesOf() splits it so that each
    // award gets a place of its own.
    fillPlaces(get<Widget>(cell, "row"), "panRes", triplesOf(step[1]),
               [](Widget& place, const Triple& award) {
                 initTinyIconAndTips(get<engine::ImageView>(place, "icon"), award);
                 // The count is the num that attrCom gives for the award, and not the amount in
                 // the triple.
                 write(place, {{"labCount", Game->attrCom->getAttrData(award).num}});
               });
  }
};

}  // namespace

static const ScreenEntry ccSlgMineTipsEntry("ui.slg.slgInfo.CCSlgMineTips", "CCSlgMineTips", [] {
  Game->slgCom->openPreciousMineTips(SystemParamConfig.value(138).toInt<int>());
});

// Everything shown comes from the config, so the panel opens at once without asking the server.
void SlgBaseCom::openPreciousMineTips(int mine) { std::make_shared<CCSlgMineTips>(mine)->addToScene(); }
