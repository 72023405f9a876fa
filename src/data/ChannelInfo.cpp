/*
 * Defines the program-wide channel and notice board objects, and turns the channel's fields into a
 * record whose keys are the field names.
 */
#include "data/ChannelInfo.h"

ChannelInfo g_channelInfo;
NoticeUrlTab notice_url_tab;

engine::Value ChannelInfo::toRecord() const {
  auto record = engine::Value::record({{"isChangeAcct", isChangeAcct},
                                       {"isExchange", isExchange},
                                       {"isPay", isPay},
                                       {"maintainUrl", maintainUrl},
                                       {"noticeUrl", noticeUrl},
                                       {"package_verify", package_verify},
                                       {"tel", tel},
                                       {"weixin", weixin},
                                       {"full_version", full_version},
                                       {"gamein_version", gamein_version},
                                       {"update_url", update_url},
                                       {"apkpath", apkpath},
                                       {"update_status", update_status}});
  // The two optional switches get a key only when they hold a value, so a reader of the record can
  // tell "not given" from 0. Reading an empty one here would be undefined behaviour.
  if (isTelBind) record.set("isTelBind", *isTelBind);
  if (isCopyright) record.set("isCopyright", *isCopyright);
  return record;
}
