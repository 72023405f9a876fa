/*
 * Writes a tile's coordinates on a label as a link and binds a tap that shows this tile on the
 * map.
 */
#include "ui/slg/PositionLink.h"

#include "data/StringCfgCom.h"
#include "engine/widgets/Text.h"
#include "types/SlgType.h"
#include "ui/common/Clicks.h"
#include "ui/slg/slgTeam/MarchActions.h"

void showPositionLink(engine::Text& label, int pos) {
  const SlgGrid tile = convertKeyToGrid(pos);
  label.setRichText("<u>" + stringCfgCom.contentfmt("slg_pos", tile.x, tile.y) + "</u>");
  bindClickFunc(label, {&label, [pos] { showOnMap(pos); }});
}
