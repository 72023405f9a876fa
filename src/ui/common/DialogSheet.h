#pragma once

namespace engine {
class Widget;
}

/// Lays out what stands on a sheet from ui/common/dialog.xml, and makes the sheet as high as that needs.
void fitDialog(engine::Widget& dialog);
