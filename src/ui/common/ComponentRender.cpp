/*
 * Fills common pieces of layouts, such as a loading bar, a window head and a role's head, with the
 * values it is given. The methods keep no state of their own: they look up children of the panel
 * by path and change those. Parts fetched with find may be absent and are then skipped, while
 * those fetched with get are used without a check.
 */
#include "ui/common/ComponentRender.h"

#include "GameClass.h"
#include "config/RoleResConfig.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/LayoutBinding.h"
#include "ui/common/Actor.h"
#include "ui/common/Clicks.h"
#include "ui/role/PlayerCom.h"

static const GameModule componentRenderModule("ui.common.ComponentRender", &GameClass::componentRender);

using engine::find;
using engine::get;
using engine::ImageView;
using engine::Widget;

CountPicker& ComponentRender::renderSlider(engine::Node& panel, const CountRange& range,
                                           CountPicker::Chosen onChange) {
  return panel.attach<CountPicker>(range, std::move(onChange));
}

void ComponentRender::renderLoadingBar(engine::Node& panel, const Progress& progress) {
  const auto [current, total, words] = progress;
  // Multiplied first, or 29 of 100 would show 28.
  const std::int64_t percent = total > 0 ? current * 100 / total : 0;
  auto& bar = get<engine::LoadingBar>(panel, "pan/loadingBar");
  bar.setPercent(static_cast<float>(percent));
  if (auto* text = find<engine::Text>(panel, "pan/labDes")) {
    text->setString(words.value_or(fmt::format("{}/{}", current, total)));
  }
  if (engine::Node* mark = engine::findNode(panel, "pan/ImgArr")) {
    // The mark sits at the end of the filled part: at 40 percent of a bar 200 wide, x is 80. It is
    // hidden below 5 and above 95 percent.
    mark->setPositionX(bar.getContentWidth() * static_cast<float>(percent) / 100);
    mark->setVisible(percent >= 5 && percent <= 95);
  }
}

void ComponentRender::renderPanHead(engine::Node& panel, const std::string& title,
                                    const engine::Callback& onClose) {
  auto* words = find<engine::Text>(panel, "pan/labTitle");
  // An empty title leaves the words of the layout.
  if (words && !title.empty()) words->setString(title);
  bindClickFunc(get<Widget>(panel, "pan/btnClose"), onClose);
}

void ComponentRender::renderPanRoleHead(engine::Node& panel, const RoleHead& head) {
  const auto showPiece = [&panel](const char* path, int piece) {
    auto& image = get<ImageView>(panel, path);
    // A piece of 0 means there is none, so the image is hidden and no icon is looked up.
    image.setVisible(piece != 0);
    if (piece != 0) image.loadTexture(Game->playerCom->getRoleResIcon(piece));
  };
  showPiece("pan/imgAvatar", head.avatar_id);
  showPiece("pan/imgPendant", head.pendant_id);
  // Without a callback nothing is bound, and a click bound earlier stays in force.
  if (head.callBack) bindClickFunc(get<Widget>(panel, "pan"), head.callBack);
  createTitleSpine(get<Widget>(panel, "pan/panTitle"), head.title, head.title_scale);

  auto* frame = find<Widget>(panel, "pan/panKuang");
  if (!frame) return;
  // Without a title the name stays empty, which hides the frame below. Otherwise the first spine
  // already in the frame changes to the title's animation, and no new one is created.
  const std::string animation = head.title != 0 ? RoleResConfig.animation_name(head.title) : "";
  const auto effects = getSpines(*frame);
  frame->setVisible(!animation.empty());
  if (!animation.empty() && !effects.empty()) effects.front()->changeAnimation(animation, true, {}, true);
}

void ComponentRender::createTitleSpine(engine::Node& node, int title, float scale) {
  constexpr int kNoTitle = 3000;
  constexpr int kAbove = 999;
  // Title 0 returns before the clearing, so a spine shown earlier stays, while 3000 removes it and
  // puts nothing in its place. Other titles replace it with their own.
  if (title == 0) return;
  node.removeAllChildren();
  if (title == kNoTitle) return;
  const auto spine =
      Actor::create(std::to_string(RoleResConfig.spine_path(title)), {.ani = "animation", .zorder = kAbove});
  spine->setPosition({node.getContentWidth() / 2, 0});
  spine->setScale(scale);
  spine->hideFirstFrame();
  node.addChild(spine);
}
