#include "lib/NetCom.h"

#include "NotBuilt.h"

NetCom* netCom = nullptr;

void NetCom::send(const engine::Value&, int, Reply, engine::Callback timeout) { NOT_BUILT(, timeout); }
void NetCom::registerCallBack(int, Reply, bool) { NOT_BUILT(); }
void NetCom::unRegisterCallBack(int) { NOT_BUILT(); }
