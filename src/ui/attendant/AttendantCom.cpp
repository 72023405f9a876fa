#include "ui/attendant/AttendantCom.h"

#include "GameClass.h"
#include "config/AttInnerPelletConfig.h"
#include "config/BaseAttendantConfig.h"
#include "config/SystemParamConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "lib/SubPkgHandler.h"
#include "types/SystemFuncType.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/attendant/AttendantRecord.h"
#include "ui/wards/WardsCom.h"

using engine::Value;

static const GameModule gameModule("ui.attendant.AttendantCom", &GameClass::attendantCom);
static const SystemEntry systemEntries[] = {
    {E_SYSTEM_TYPE::ATTENDANT,
     {.open = [](int page) { Game->attendantCom->openAttendantUI(page); }, .closesOthers = true}},
    {E_SYSTEM_TYPE::ATTENDANT_DETAIL,
     {.open = [](int page) { Game->attendantCom->openAttendantDetailOnMain(page); }, .closesOthers = true}},
};

AttendantCom::AttendantCom() {
  // After most of these the companion's new record has come by itself, before the reply.
  commands({
      {18000, {always([](const Reply& reply) { finishRoster(reply); })}},
      {18001,
       {[this](const Reply& reply) { openBreachSucceedUI(reply.sent[0].toInt<int>(), breachBefore_); },
        callback()}},
      {18002, {callback(), always([](const Reply& reply) { endBatch(reply); })}},
      {18005, {unlessRefused(callback())}},
      {18006, {always([this](const Reply& reply) { refreshAfterSkin(reply); }), callback()}},
      {18007, {always(applyTo(&GameClass::attendantDB)), callback()}},
      {18009, {unlessRefused(callback())}},
      {18010, {[](const Reply& reply) { applyPellet(reply); }, notify(), callback()}},
      {18012, {[](const Reply& reply) { applyPellet(reply); }, [](const Reply& reply) { tellSafeWash(reply); }, callback()}},
      {18013, {[this](const Reply& reply) { reqAttendantsList(reply.sent[0].toInt<int>(), reply.done); }}},
      {18014, {toast("attendant_apti_up"), unlessRefused(callback())}},
      {13006, {unlessRefused(callback())}},
      {18022, {[](const Reply& reply) { tellSpirit(reply); }, unlessRefused(callback())}},
  });
  const Step apply = applyTo(&GameClass::attendantDB);
  pushes({
      {18000, {always(apply), always(notify())}},
      {18008, {apply, notify()}},
      {18022, {apply, notify()}},
      {18023, {apply, notify()}},
      {18050, {[](const Reply& push) { Game->wardsCom->onGained(push.command, push.data); }}},
  });
}
