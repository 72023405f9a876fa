/*
 * Gathers the record of a top-up order from the product table, the signed-in player, the current
 * server and the device's clock. It only builds the record and sends nothing. `Game` must already
 * have its `loginCom` and `playerDB`.
 */
#include "util/RechargeUtil.h"

#include <cmath>
#include <cstdint>

#include "GameClass.h"
#include "config/Products.h"
#include "data/LoginCom.h"
#include "engine/core/Clock.h"
#include "ui/role/PlayerDB.h"
#include "util/PlatformUtil.h"

using engine::Value;

Value recharge_util::initRechargehttpUrl(const std::string& payType, double amount, int rechargeId) {
  const Product* const product = findProduct(rechargeId);
  // An id without a product still gives an order, with an empty title and description.
  const std::string name = product ? product->gold_desc : "";
  // Each call draws a new `orderId`, so a repeated call makes another order.
  return Value::record({{"rechargeId", rechargeId},
                        {"serverId", Game->loginCom->getCurSvrId()},
                        {"playerId", Game->playerDB->getPlayerUid()},
                        {"nickName", Game->playerDB->getPlayerName()},
                        {"orderId", platform_util::generatePayOrder()},
                        {"orderStatus", 1},
                        {"payType", payType},
                        {"amount", amount},
                        {"callBackInfo", "recharge_id:" + std::to_string(rechargeId)},
                        {"orderTitle", name},
                        {"desc", name},
                        {"payTime", static_cast<std::int64_t>(std::floor(engine::deviceClock().now()))}});
}
