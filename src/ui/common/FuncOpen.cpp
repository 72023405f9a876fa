#include "ui/common/FuncOpen.h"

#include "GameClass.h"
#include "config/GameSystemConfig.h"
#include "data/GameCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"

static const ScreenEntry entry("ui.common.FuncOpen", "FuncOpen", [] { Game->tinyCom->openFuncOpen(12); });

FuncOpen::FuncOpen(int system) : UIer("FuncOpen") {
  std::shared_ptr<engine::ImageView> icon;
  std::shared_ptr<engine::ImageView> name;
  std::shared_ptr<engine::Text> title;
  std::shared_ptr<engine::Text> desc;
  loadFullCsb("ui/guide/funcOpen.csb");
  bindWidgetList(*_root, {
                             {"panel/sender", {this, [this] { onClose(); }}},
                             {"panel/imgIcon", icon, {this, [this] { destroy(); }}},
                             {"panel/panTitle/txtTitle", title},
                             {"panel/txtDesc", desc},
                             {"panel/imgName", name},
                         });
  setViewType(ViewType::partScr);
  const auto* row = GameSystemConfig.find(system);
  if (!row) return;
  icon->loadTexture(row->icon);
  desc->setString(row->desc);
  const bool hasPicture = !row->name_picture.empty();
  if (hasPicture) name->loadTexture(row->name_picture);
  title->setString(hasPicture ? "" : row->name);
}
