/*
 * Builds the window in its constructor from the config row of one system; GameCom::openFuncOpen
 * makes it and adds it to the scene at MsgTips. The ScreenEntry goes through the same call, with
 * system 12.
 */
#include "GameClass.h"
#include "config/GameSystemConfig.h"
#include "data/GameCom.h"
#include "engine/widgets/ImageView.h"
#include "framework/Texts.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"

namespace {

/// Presents a system that has opened; a tap anywhere closes it.
class FuncOpen : public UIer {
 public:
  explicit FuncOpen(int system) : UIer("FuncOpen") {
    std::shared_ptr<engine::ImageView> icon;
    std::shared_ptr<engine::ImageView> name;
    loadFullCsb("ui/guide/funcOpen.csb");
    bindWidgetList(*root_, {
                               {"panel/sender", {this, [this] { onClose(); }}},
                               {"panel/imgIcon", icon, {this, [this] { destroy(); }}},
                               {"panel/imgName", name},
                           });
    setViewType(ViewType::partScr);
    const auto* row = GameSystemConfig.find(system);
    // The taps are bound by now, so a system without a row still gets a window that answers them,
    // with the layout's own icon and texts.
    if (!row) return;
    icon->loadTexture(row->icon);
    // The name shows once: with a picture for it, the title text is emptied.
    const bool hasPicture = !row->name_picture.empty();
    if (hasPicture) name->loadTexture(row->name_picture);
    write(*root_, {{"panel/panTitle/txtTitle", hasPicture ? "" : row->name}, {"panel/txtDesc", row->desc}});
  }
};

}  // namespace

static const ScreenEntry funcOpenEntry("ui.common.FuncOpen", "FuncOpen",
                                       [] { Game->tinyCom->openFuncOpen(12); });

void GameCom::openFuncOpen(int system) { std::make_shared<FuncOpen>(system)->addToScene(UIZorder::MsgTips); }
