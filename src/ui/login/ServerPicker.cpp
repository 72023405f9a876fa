#include "ui/login/ServerPicker.h"

#include "GameClass.h"
#include "data/LoginCom.h"
#include "data/ServerListConfig.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
#include "types/SvrState.h"
#include "ui/common/Clicks.h"
#include "ui/common/WidgetList.h"
#include "ui/login/ServerLook.h"
#include "util/MakerApi.h"

namespace {

constexpr int kPageSize = 20;
constexpr float kRightCell = 272;  // from the left one

int countPages() { return (ServerListConfig.size() + kPageSize - 1) / kPageSize; }

}  // namespace

ServerPicker::ServerPicker(engine::Node& layout, engine::Callback chosen) : chosen_(std::move(chosen)) {
  bindWidgetList(layout,
                 {
                     {"Panel_svr_list", _panel},
                     {"Panel_svr_list/svrlist", _lstServers},
                     {"Panel_svr_list/area_select", _lstTabs},
                     {"Panel_svr_list/window/btnClose", {this, [this] { _panel->setVisible(false); }}},
                     {"Panel_svr_list/server/one", _recommended},
                     {"Panel_svr_list/server/two", _lastChosen},
                     {"item", _line},
                     {"cbSub1", _tab},
                 });
  const auto onTab = [this](const engine::CheckBox& tab, bool) { showPage(tab.getExData().toInt<int>()); };
  tabs_ = &RadioDecorator::decorate(*_lstTabs, {.callback = {this, onTab}});
}

void ServerPicker::open() {
  const int newest = ServerListConfig.newest();
  if (newest == 0) return;
  const GameServer& recommended = *ServerListConfig.find(newest);
  const bool isHot = recommended.status == SvrState::SVR_HOT;
  showServer(*_recommended, recommended, isHot ? SvrState::SVR_TUIJIAN : recommended.status, "img_state");
  bindClickFunc(*_recommended, {this, [this, newest] { choose(newest); }});

  const int current = Game->loginCom->getCurSvrIndexOrInit();
  const GameServer& last = *ServerListConfig.find(current);
  showServer(*_lastChosen, last, last.status, "img_state");
  bindClickFunc(*_lastChosen, {this, [this, current] { choose(current); }});

  showTabs();
  _panel->setVisible(true);
  platform_util::getSvrList();
}

void ServerPicker::choose(int position) {
  if (!ServerListConfig.find(position)) return;  // the list has changed under the finger
  Game->loginCom->chooseSvr(position);
  _panel->setVisible(false);
  chosen_();
}

void ServerPicker::highlight() {
  const std::string name = Game->loginCom->getCurSvrName();
  std::erase_if(cells_, [](const auto& cell) { return !cell; });
  for (const auto& cell : cells_) {
    const bool isChosen = engine::get<engine::Text>(*cell.get(), "txtName").getString() == name;
    engine::get<engine::Widget>(*cell.get(), "imgHighlight").setVisible(isChosen);
  }
}

/// The newest page is the first one, and shows.
void ServerPicker::showTabs() {
  std::vector<int> pages;
  for (int page = countPages() - 1; page >= 0; --page) pages.push_back(page);
  const auto fill = [](engine::CheckBox& tab, int page, std::size_t) {
    const std::string title = engine::formatText("s%03d~s%03d", page * kPageSize + 1, (page + 1) * kPageSize);
    setTitleString(tab, title);
    tab.setExData(page);
  };
  tabs_->updateRadioItems(pages, {this, fill}, *_tab);
  tabs_->setRadioSelected(1);
}

/// Pages are counted from the oldest.
void ServerPicker::showPage(int page) {
  _lstServers->removeAllItems();
  const int first = page * kPageSize + 1;
  for (int left = std::min(first + kPageSize - 1, ServerListConfig.size()); left >= first; left -= 2) {
    addLine(left, left - 1 >= first ? left - 1 : 0);
  }
  highlight();
}

/// A server that this build doesn't offer leaves its place empty.
void ServerPicker::addLine(int left, int right) {
  if (!ServerListConfig.isShown(left) && !ServerListConfig.isShown(right)) return;
  const auto line = engine::copyOf(*_line);
  auto& leftCell = engine::get<engine::Widget>(*line, "cell");
  const auto rightCell = engine::copyOf(leftCell);
  rightCell->moveVec2({kRightCell, 0});
  line->addChild(rightCell);
  fillCell(leftCell, left);
  fillCell(*rightCell, right);
  _lstServers->pushBackCustomItem(line);
}

void ServerPicker::fillCell(engine::Widget& cell, int position) {
  cell.setVisible(ServerListConfig.isShown(position));
  if (!cell.isVisible()) return;
  const GameServer& server = *ServerListConfig.find(position);
  cell.setExData(position);
  showServer(cell, server, server.status, "txtState");
  bindClickFunc(cell, {this, [this, position] { choose(position); }});
  cells_.emplace_back(&cell);
}
