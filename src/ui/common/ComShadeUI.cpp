/*
 * The constructor loads no layout and binds nothing; it only makes the view modal.
 */
#include "ui/common/ComShadeUI.h"

#include "ui/common/ScreenEntry.h"

static const ScreenEntry comShadeUIEntry("ui.common.ComShadeUI", "ComShadeUI",
                                         [] { std::make_shared<ComShadeUI>()->addToScene(); });

ComShadeUI::ComShadeUI() : UIer("ComShadeUI") { setViewType(ViewType::modal); }
