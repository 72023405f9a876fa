/*
 * Loads the tables again only if TableBase's load count has changed since the last call.
 */
#include "support/ShippedTables.h"

#include "data/ConfigCom.h"
#include "data/tables/TableBase.h"

void loadShippedTables() {
  static int loads = -1;
  if (loads != TableBase::getLoads()) ConfigCom::InitAll();
  loads = TableBase::getLoads();
}
