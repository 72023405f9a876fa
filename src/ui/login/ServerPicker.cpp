/*
 * Lets the player pick a server from two quick entries or from a paged list. open() fills the
 * quick entries and the tabs; a tab leads to showPage(), which builds lines of two cells. A tap on
 * an entry or a cell ends in choose(), which stores the choice, closes the panel and tells the
 * owner. Servers are known by their position, which counts from 1 and grows with newer ones, while
 * 0 stands for none.
 */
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
#include "lib/NetCom.h"
#include "types/SvrState.h"
#include "ui/common/Clicks.h"
#include "ui/common/WidgetList.h"
#include "ui/login/ServerLook.h"
#include "util/MakerApi.h"

namespace {

constexpr int kPageSize = 20;
constexpr float kRightCell = 272;  // from the left one

// Rounds up: 40 servers give 2 pages, 41 give (41 + 19) / 20 = 3, and an empty list gives 0.
int countPages() { return (ServerListConfig.size() + kPageSize - 1) / kPageSize; }

}  // namespace

ServerPicker::ServerPicker(engine::Node& layout, engine::Callback chosen) : chosen_(std::move(chosen)) {
  bindWidgetList(layout, {
                             {"Panel_svr_list", panel_},
                             {"Panel_svr_list/svrlist", lstServers_},
                             {"Panel_svr_list/area_select", lstTabs_},
                             {"Panel_svr_list/window/btnClose", {this, [this] { close(); }}},
                             {"Panel_svr_list/server/one", recommended_},
                             {"Panel_svr_list/server/two", lastChosen_},
                             {"item", line_},
                             {"cbSub1", tab_},
                         });
  const auto onTab = [this](const engine::CheckBox& tab, bool) { showPage(tab.getExData().toInt<int>()); };
  tabs_ = &RadioDecorator::decorate(*lstTabs_, {.callback = {this, onTab}});
}

void ServerPicker::open() {
  const int newest = ServerListConfig.newest();
  if (newest == 0) return;
  const GameServer& recommended = *ServerListConfig.find(newest);
  // A full server is presented as recommended in this entry alone; its own status is unchanged, so
  // its cell in the list still shows it as full.
  const bool isHot = recommended.status == SvrState::SVR_HOT;
  showServer(*recommended_, recommended, isHot ? SvrState::SVR_TUIJIAN : recommended.status, "img_state");
  bindClickFunc(*recommended_, {this, [this, newest] { choose(newest); }});

  const int current = Game->loginCom->getCurSvrIndexOrInit();
  const GameServer& last = *ServerListConfig.find(current);
  showServer(*lastChosen_, last, last.status, "img_state");
  bindClickFunc(*lastChosen_, {this, [this, current] { choose(current); }});

  showTabs();
  panel_->setVisible(true);
  platform_util::getSvrList();
}

void ServerPicker::close() { panel_->setVisible(false); }

void ServerPicker::choose(int position) {
  if (!ServerListConfig.find(position)) return;  // the list has changed under the finger
  // The answer to a login that still comes would lead to another server.
  if (position != Game->loginCom->getCurSvrIndexOrInit()) netCom->cleanLibNetWork(true);
  Game->loginCom->chooseSvr(position);
  close();
  // Comes last because the owner redraws from LoginCom's current server, which must be the new one
  // by then.
  chosen_();
}

void ServerPicker::highlight() {
  const std::string name = Game->loginCom->getCurSvrName();
  // Cells are held weakly and go away with their lines when showPage() empties the list. The dead
  // ones must be dropped before the loop dereferences the rest.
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
    // The title names the page's full range even if it isn't filled: page 0 reads s001~s020, and
    // page 2 s041~s060.
    const std::string title = engine::formatText("s%03d~s%03d", page * kPageSize + 1, (page + 1) * kPageSize);
    setTitleString(tab, title);
    // Tabs run against the page numbers, the first of 3 holding page 2, so each carries its page
    // along for onTab.
    tab.setExData(page);
  };
  tabs_->updateRadioItems(pages, {this, fill}, *tab_);
  tabs_->setRadioSelected(1);
}

/// Pages are counted from the oldest.
void ServerPicker::showPage(int page) {
  lstServers_->removeAllItems();
  const int first = page * kPageSize + 1;
  for (int left = std::min(first + kPageSize - 1, ServerListConfig.size()); left >= first; left -= 2) {
    addLine(left, left - 1 >= first ? left - 1 : 0);
  }
  highlight();
}

/// A server that this build doesn't offer leaves its place empty.
void ServerPicker::addLine(int left, int right) {
  if (!ServerListConfig.isShown(left) && !ServerListConfig.isShown(right)) return;
  const auto line = engine::copyOf(*line_);
  auto& leftCell = engine::get<engine::Widget>(*line, "cell");
  // Copied before either cell is filled, or the right one would inherit the left one's content and
  // visibility.
  const auto rightCell = engine::copyOf(leftCell);
  rightCell->moveVec2({kRightCell, 0});
  line->addChild(rightCell);
  fillCell(leftCell, left);
  fillCell(*rightCell, right);
  lstServers_->pushBackCustomItem(line);
}

void ServerPicker::fillCell(engine::Widget& cell, int position) {
  cell.setVisible(ServerListConfig.isShown(position));
  // A hidden cell ends here, so find() is dereferenced for offered servers alone, and highlight()
  // never meets a cell without one.
  if (!cell.isVisible()) return;
  const GameServer& server = *ServerListConfig.find(position);
  cell.setExData(position);
  showServer(cell, server, server.status, "txtState");
  bindClickFunc(cell, {this, [this, position] { choose(position); }});
  cells_.emplace_back(&cell);
}
