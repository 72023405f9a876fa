/*
 * Draws one map template as a field of tiles with scenery on it, and lets a developer edit it by
 * buttons, keys and touch. The ids map_, group_, kind_ and element_ hold what is chosen; the lists
 * and the canvas are rebuilt from them and from book_, which owns the templates. chooseMap is the
 * way from one template to another: it saves, then redraws. A touch runs through begin, move and
 * end, which share the state of the drag and write straight into the template.
 */
#include "ui/slgMapEdite/CCslgMapEditeUI.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/SlgMapElementConfig.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "framework/Display.h"
#include "types/SlgType.h"
#include "ui/common/Clicks.h"
#include "ui/common/ComTipUI.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/Spine.h"
#include "ui/common/UIer.h"
#include "ui/slgMapEdite/TemplateBook.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Vec2;
using engine::Widget;
using Element = SlgMapTemplte::Element;

namespace {

// Tiles are kFree or kBlocked by their flag, and kPreview under a piece that is being dragged.
// kChosen tints the chosen piece itself.
constexpr engine::Color kFree{91, 186, 50};
constexpr engine::Color kBlocked{255, 0, 0};
constexpr engine::Color kPreview{100, 0, 0};
constexpr engine::Color kChosen{255, 210, 150};

/// Where a place of a template shows: its lowest corner is the origin.
Vec2 toCanvas(Vec2 place) {
  constexpr float kEnd = SlgMapTemplte::kTiles * SlgMapGridLen;
  return convertMapPosToLayout(place) - convertMapPosToLayout({kEnd, kEnd});
}
// Undoes toCanvas: the same offset is added back before the conversion, so both must change
// together.
Vec2 toTemplate(Vec2 point) {
  constexpr float kEnd = SlgMapTemplte::kTiles * SlgMapGridLen;
  return convertLayoutToMapPos(point + convertMapPosToLayout({kEnd, kEnd}));
}

/// The tile under a finger. `tileOfMapPos` is for what stands by its anchor.
int findCell(Vec2 place) {
  // Rounding up makes tile n reach from just past n - 1 lengths to n lengths: 2.3 lengths fall on
  // tile 3, and exactly 2 on tile 2.
  const auto cellOf = [](float position) { return static_cast<int>(std::ceil(position / SlgMapGridLen)); };
  return convetGridToKey(cellOf(place.x), cellOf(place.y));
}

/// One template at a time: scenery is put on its tiles, dragged and taken away, and blocks what it covers.
/// Each change of the template saves all of them.
class CCslgMapEditeUI : public UIer {
 public:
  CCslgMapEditeUI();

  /// However it is left, everything is saved.
  void destroy(const engine::Callback& afterClose = {}) override {
    // Saving comes first, while the screen is still whole.
    save(false);
    UIer::destroy(afterClose);
  }

 private:
  void bindButtons();
  void listenToKeys();
  void save(bool isTold);

  // --- lists ---
  struct Choice {
    int id;
    std::string title;
  };
  void showLists();
  void showChoices(const char* list, std::vector<Choice> choices, int chosen,
                   const std::function<void(int)>& choose);
  void chooseMap(int id);

  // --- templates ---
  void addMap();
  void copyMap();
  void askToDeleteMap();
  void addMapItem();
  void deleteMapItem();
  void toggleBlocks();
  void reloadTables();
  void zoom(float step);

  // --- the template that shows ---
  void showMap();
  void showCells(const std::vector<int>& preview = {});
  void showElement(const Element& element);
  void choose(int guid);

  // --- fingers ---
  bool begin(const engine::Touch& touch);
  void move(const engine::Touch& touch);
  void end(bool isDropped);
  int findElementAt(Vec2 point) const;

  TemplateBook book_;
  int map_ = 0;  // ids; 0 for none
  int group_ = 1;
  int kind_ = 0;
  // The guid of the chosen piece, which has a node in elements_ as long as this isn't 0. Moving
  // and deleting rely on that when they look the node up.
  int element_ = 0;

  Widget& content_;
  std::map<int, std::shared_ptr<engine::Sprite>> cells_;   // by tile
  std::map<int, std::shared_ptr<engine::Node>> elements_;  // by guid
  // The zoom that the user has chosen, before it is fitted to the width of the screen.
  float scale_ = 1;
  bool isPainting_ = false;
  bool isControlHeld_ = false;
  bool isDragging_ = false;
  bool isPanning_ = false;
  Element before_;  // the drag
  // The template's blocks as they were before the drag lifted the piece, for a drag that is
  // cancelled.
  std::map<int, int> blocksBefore_;
};

CCslgMapEditeUI::CCslgMapEditeUI()
    : UIer("CCslgMapEditeUI"),
      content_(get<Widget>(loadFullCsb("ui/slgMapEdite/CCslgMapEdite.csb"), "panMain/panContent")) {
  // Tiles count from 1. A cell hangs by the middle of its lower edge on the tile's far corner, so
  // tile (kTiles, kTiles) sits at the origin of the canvas. The cells are made once and just
  // recoloured for another template.
  for (int x = 1; x <= SlgMapTemplte::kTiles; ++x) {
    for (int y = 1; y <= SlgMapTemplte::kTiles; ++y) {
      const auto cell = std::make_shared<engine::Sprite>("gameres/slg/cell.png");
      cell->setAnchorPoint({0.5F, 0});
      cell->setOpacity(130);
      cell->setPosition(
          toCanvas({static_cast<float>(x * SlgMapGridLen), static_cast<float>(y * SlgMapGridLen)}));
      get<Widget>(content_, "panMap").addChild(cell);
      cells_[convetGridToKey(x, y)] = cell;
    }
  }
  bindButtons();
  listenToKeys();
  // Lifting the finger drops the piece where it is; a cancelled touch puts it back.
  get<Widget>(*root_, "panMain")
      .setTouchListener({.began = {this, [this](const engine::Touch& touch) { return begin(touch); }},
                         .moved = {this, [this](const engine::Touch& touch) { move(touch); }},
                         .ended = {this, [this](const engine::Touch&) { end(true); }},
                         .cancelled = {this, [this](const engine::Touch&) { end(false); }}});
  // With no templates map_ stays 0, and showMap then hides the canvas.
  if (!book_.getTemplates().empty()) map_ = book_.getTemplates().begin()->first;
  showLists();
  showMap();
}

void CCslgMapEditeUI::bindButtons() {
  const std::pair<const char*, std::function<void()>> buttons[] = {
      {"btnClose", [this] { onClose(); }},
      {"btnAddMap", [this] { addMap(); }},
      {"btnCopyMap", [this] { copyMap(); }},
      {"btnSaveMap", [this] { save(true); }},
      {"btnDelMap", [this] { askToDeleteMap(); }},
      {"btnAddMapItem", [this] { addMapItem(); }},
      {"btnDelMapItem", [this] { deleteMapItem(); }},
      {"btnEditeBlock", [this] { toggleBlocks(); }},
      {"btnAddScale", [this] { zoom(0.2F); }},
      {"btnMinusScale", [this] { zoom(-0.2F); }},
      {"btnReloadConfig", [this] { reloadTables(); }},
  };
  for (const auto& [name, action] : buttons) {
    bindClickFunc(get<Widget>(*root_, std::string("panHead/") + name), {this, action});
  }
}

/// Control and S save; while Control is held a drag moves the view, not what stands there.
void CCslgMapEditeUI::listenToKeys() {
  const auto isControl = [](const engine::Value& key) { return key.toText().ends_with("Ctrl"); };
  const auto pressed = [=, this](const engine::Value& key) { isControlHeld_ |= isControl(key); };
  const auto released = [=, this](const engine::Value& key) {
    if (isControl(key)) isControlHeld_ = false;
    // S saves when it is released, and Control must still be down at that moment.
    if (key == engine::Value("S") && isControlHeld_) save(true);
  };
  engine::events().listen(engine::EngineEvent::kKeyPressed, {this, pressed}, *this);
  engine::events().listen(engine::EngineEvent::kKeyReleased, {this, released}, *this);
}

/// A failure is always told.
void CCslgMapEditeUI::save(bool isTold) {
  const bool isSaved = book_.save();
  if (isTold || !isSaved) Game->tipMsg(stringCfgCom.content(isSaved ? "map_edit_saved" : "map_edit_unsaved"));
}

// --- lists ---

void CCslgMapEditeUI::showChoices(const char* list, std::vector<Choice> choices, int chosen,
                                  const std::function<void(int)>& choose) {
  // The button of the chosen entry is switched off, which both marks it and keeps it from being
  // picked again. The id is copied into the click, since the choice is just lent to this call.
  const auto fill = [this, chosen, choose](Widget& cell, const Choice& choice) {
    Widget& button = get<Widget>(cell, "btnSelect");
    setTitleString(button, choice.title);
    changeEnabled(button, choice.id != chosen);
    bindClickFunc(button, {this, [choose, id = choice.id] { choose(id); }});
  };
  showList(get<engine::ScrollView>(*root_, list), get<Widget>(*root_, "item2"), std::move(choices),
           {this, fill});
}

void CCslgMapEditeUI::showLists() {
  std::vector<Choice> maps;
  for (const auto& [id, map] : book_.getTemplates()) maps.push_back({id, "id = " + std::to_string(id)});
  std::map<int, std::vector<Choice>> groups;
  for (const SlgMapElementConfigRow& row : SlgMapElementConfig.getRows()) {
    groups[static_cast<int>(row.group)].push_back({static_cast<int>(row.id), row.name});
  }
  // After the tables are reloaded the chosen group may be gone, so the first one takes its place.
  // This must come before the kinds are looked up, as they depend on the group.
  if (!groups.contains(group_) && !groups.empty()) group_ = groups.begin()->first;
  std::vector<Choice> numbers;
  for (const auto& [number, kinds] : groups)
    numbers.push_back({number, stringCfgCom.contentfmt("map_edit_group", number)});
  // With no rows at all this adds an empty group to the map. The numbers have been gathered
  // before, so it gets no button, and kind_ falls to 0.
  const std::vector<Choice>& kinds = groups[group_];
  if (std::ranges::find(kinds, kind_, &Choice::id) == kinds.end())
    kind_ = kinds.empty() ? 0 : kinds.front().id;

  showChoices("panHead/lvMap", maps, map_, [this](int id) { chooseMap(id); });
  showChoices("panFoot/lvItemGroup", numbers, group_, [this](int group) {
    group_ = group;
    showLists();
  });
  showChoices("panFoot/lvItem", kinds, kind_, [this](int kind) {
    kind_ = kind;
    showLists();
  });
}

void CCslgMapEditeUI::chooseMap(int id) {
  // Changes are saved before the switch. The lists come next, so that the new id is marked in
  // them, and then the canvas. An id of 0 is allowed and shows nothing.
  save(false);
  map_ = id;
  showLists();
  showMap();
}

// --- templates ---

void CCslgMapEditeUI::addMap() {
  const int made = book_.add();
  // A new template is added to the list but shown only if there was none before: with map_ 3 the
  // editor stays at 3.
  chooseMap(map_ == 0 ? made : map_);
}

void CCslgMapEditeUI::copyMap() {
  if (map_ == 0) return;
  chooseMap(book_.copy(map_));
  // The jump has to follow chooseMap, which builds the list anew. Items count from 0, so the last
  // one is the size less 1.
  CellWindow::of(get<engine::ScrollView>(*root_, "panHead/lvMap"))
      ->jumpToItem(book_.getTemplates().size() - 1, 1);
}

void CCslgMapEditeUI::askToDeleteMap() {
  // The id is taken when the question is asked, so the answer removes the template that was asked
  // about. Afterwards the first one left is shown, or nothing if it was the last.
  const auto remove = [this, map = map_] {
    book_.remove(map);
    const SlgMapTempltes& left = book_.getTemplates();
    chooseMap(left.empty() ? 0 : left.begin()->first);
  };
  if (map_ != 0) askFirst(stringCfgCom.content("map_edit_ask_delete"), {this, remove});
}

void CCslgMapEditeUI::addMapItem() {
  SlgMapTemplte* const map = book_.find(map_);
  if (!map || kind_ == 0) return;
  const engine::Size screen = display().size;
  // The new piece starts in the middle of the screen, wherever the view has been moved to: the
  // point goes from the screen to the canvas and from there to the template.
  const Vec2 middle = content_.convertToNode({screen.width / 2, screen.height / 2});
  const Element* const added = addElement(*map, kind_, toTemplate(middle));
  if (!added) return;
  // The node must exist before choose, which looks it up by guid and would otherwise choose
  // nothing.
  showElement(*added);
  choose(added->guid);
}

void CCslgMapEditeUI::deleteMapItem() {
  SlgMapTemplte* const map = book_.find(map_);
  if (!map || element_ == 0) return;
  removeElement(*map, element_);
  // The node is taken out of elements_ before choose(0), which then finds nothing to recolour and
  // just hides the anchor.
  elements_[element_]->removeSelf();
  elements_.erase(element_);
  choose(0);
  showCells();
}

void CCslgMapEditeUI::toggleBlocks() {
  isPainting_ = !isPainting_;
  // Scenery turns half transparent while blocks are painted, so that the tiles beneath it can be
  // seen.
  get<Widget>(content_, "panElement").setOpacity(isPainting_ ? 100 : 255);
  setTitleString(get<Widget>(*root_, "panHead/btnEditeBlock"),
                 stringCfgCom.content(isPainting_ ? "map_edit_back" : "map_edit_block"));
}

void CCslgMapEditeUI::reloadTables() {
  SlgMapElementConfig.load();
  showLists();
  showMap();
  Game->tipMsg(stringCfgCom.content("map_edit_reloaded"));
}

/// At 1 the template is as wide as the screen.
void CCslgMapEditeUI::zoom(float step) {
  constexpr auto kWidth = static_cast<float>(SlgMapTemplte::kTiles * 2 * TANS_SLG_GRID_WID);
  // The step changes the zoom between 0.2 and 4: from 1 a step of 0.2 gives 1.2, while at 4 it
  // changes nothing. A step of 0 just applies scale_ again, as showMap does.
  scale_ = std::clamp(scale_ + step, 0.2F, 4.0F);
  content_.setScale(scale_ * display().size.width / kWidth);
}

// --- the template that shows ---

void CCslgMapEditeUI::showMap() {
  const SlgMapTemplte* const map = book_.find(map_);
  content_.setVisible(map != nullptr);
  get<Widget>(content_, "panElement").removeAllChildren();
  // The nodes are forgotten before choose(0), so that it doesn't touch one that has just left the
  // canvas.
  elements_.clear();
  choose(0);
  // Painting ends with the change of template, and toggleBlocks puts the opacity and the button's
  // title back.
  if (isPainting_) toggleBlocks();
  scale_ = 1;
  zoom(0);
  const engine::Size screen = display().size;
  content_.setPosition({screen.width / 2, screen.height / 2 - 160});
  if (!map) return;
  showCells();
  for (const Element& element : map->element) showElement(element);
}

// Needs a chosen template, which the callers have checked. All tiles are recoloured from the flags
// first, which also wipes the preview of the last move; a flag of 0 counts as free. The tiles in
// preview must be among cells_.
void CCslgMapEditeUI::showCells(const std::vector<int>& preview) {
  const SlgMapTemplte* const map = book_.find(map_);
  for (const auto& [tile, cell] : cells_) {
    const auto flag = map->block.find(tile);
    cell->setColor(flag != map->block.end() && flag->second != 0 ? kBlocked : kFree);
  }
  for (const int tile : preview) cells_[tile]->setColor(kPreview);
}

void CCslgMapEditeUI::showElement(const Element& element) {
  const SlgMapElementConfigRow* const row = SlgMapElementConfig.find(element.element_id);
  // A piece whose row is missing, or whose animation can't be made, stays in the template but gets
  // no node, so it can't be chosen here.
  if (!row) return;
  constexpr int kSprite = 1;
  std::shared_ptr<engine::Node> shown;
  if (row->type == kSprite) {
    const auto sprite = std::make_shared<engine::Sprite>(SlgMapElementConfig.pathName(row->id));
    sprite->setFlipped(row->isFlip > 0, false);
    sprite->setAnchorPoint({0.5F, 0});
    shown = sprite;
  } else if (const auto spine = Spine::create(row->pathName)) {
    spine->setFlippedX(row->isFlip > 0);
    shown = spine;
  }
  if (!shown) return;
  shown->setPosition(toCanvas({element.posX, element.posY}));
  get<Widget>(content_, "panElement").addChild(shown, static_cast<int>(row->zOrder));
  elements_[element.guid] = shown;
}

void CCslgMapEditeUI::choose(int guid) {
  // The old tint goes first, so choosing the same piece again leaves it tinted. A guid without a
  // node counts as 0. Calling this again for the chosen piece also brings the anchor to its
  // present position.
  if (const auto before = elements_.find(element_); before != elements_.end()) before->second->setColor({});
  const auto chosen = elements_.find(guid);
  element_ = chosen == elements_.end() ? 0 : guid;
  Widget& anchor = get<Widget>(content_, "anPoint");
  anchor.setVisible(element_ != 0);
  if (element_ == 0) return;
  chosen->second->setColor(kChosen);
  anchor.setPosition(chosen->second->getPosition());
}

// --- fingers ---

/// The foremost one.
int CCslgMapEditeUI::findElementAt(Vec2 point) const {
  int found = 0;
  // The search runs on after a hit, so the last child that contains the point wins. The inner loop
  // turns its node back into a guid.
  for (const auto& child : get<Widget>(content_, "panElement").getChildren()) {
    if (!child->contains(point)) continue;
    for (const auto& [guid, shown] : elements_) {
      if (shown == child) found = guid;
    }
  }
  return found;
}

bool CCslgMapEditeUI::begin(const engine::Touch& touch) {
  SlgMapTemplte* const map = book_.find(map_);
  if (!map) return false;
  // While painting or with Control held, no piece is picked up. A touch that finds none pans the
  // view, unless blocks are being painted, and the piece chosen before stays chosen.
  const int guid = isPainting_ || isControlHeld_ ? 0 : findElementAt(touch.position);
  isPanning_ = guid == 0 && !isPainting_;
  isDragging_ = false;
  if (guid != 0) choose(guid);
  if (!isPainting_) return true;
  const int tile = findCell(toTemplate(content_.convertToNode(touch.position)));
  if (!cells_.contains(tile)) return true;
  // A touch turns the tile over: one without an entry becomes blocked, one with an entry is freed.
  setBlocked(*map, {tile}, !map->block.contains(tile));
  showCells();
  return true;
}

void CCslgMapEditeUI::move(const engine::Touch& touch) {
  const Vec2 way = touch.position - touch.previous;
  if (isPanning_) return content_.moveVec2(way);
  SlgMapTemplte* const map = book_.find(map_);
  Element* const element = map ? findElement(*map, element_) : nullptr;
  if (!element || isPainting_) return;
  // The drag begins with the first move, so a mere tap chooses a piece without changing the
  // template. The copies must be made before the footprint is freed, or a cancelled drag couldn't
  // bring the blocks back.
  if (!isDragging_) {
    isDragging_ = true;
    before_ = *element;
    blocksBefore_ = map->block;
    setBlocked(*map, footprintOf(*element), false);
  }
  engine::Node& shown = *elements_[element_];
  // The finger moves in units of the screen and the piece in those of the scaled canvas: at a
  // scale of 0.5, 30 units of the finger move it by 60.
  shown.moveVec2(way * (1 / content_.getScaleX()));
  const Vec2 place = toTemplate(shown.getPosition());
  element->posX = place.x;
  element->posY = place.y;
  get<Widget>(content_, "anPoint").setPosition(shown.getPosition());
  showCells(footprintOf(*element));
}

/// What was taken up and not put down stands where it was.
void CCslgMapEditeUI::end(bool isDropped) {
  SlgMapTemplte* const map = book_.find(map_);
  // Without a drag there is nothing to put down, so a tap, a pan or a painted tile ends here.
  Element* const element = map && isDragging_ ? findElement(*map, element_) : nullptr;
  isDragging_ = false;
  if (!element) return;
  if (isDropped) {
    dropElement(*map, *element, {element->posX, element->posY});
  } else {
    *element = before_;
    map->block = blocksBefore_;
  }
  // The position is read back from the element, as it may differ from where the finger left the
  // node: after a cancelled drag it is the old one.
  elements_[element_]->setPosition(toCanvas({element->posX, element->posY}));
  choose(element_);
  showCells();
}

}  // namespace

static const ScreenEntry cCslgMapEditeUIEntry("ui.slgMapEdite.CCslgMapEditeUI", "CCslgMapEditeUI",
                                              openMapEditor);

void openMapEditor() { std::make_shared<CCslgMapEditeUI>()->addToScene(); }
