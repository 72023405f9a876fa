/*
 * Starts both servers on one io_context and leads the client's settings to them.
 */
#include "benchmark/LocalServices.h"

#include "Settings.h"
#include "engine/Engine.h"
#include "engine/core/Json.h"
#include "engine/scene/Scheduler.h"

// The maker is given the game's port, so game_ must be built first.
LocalServices::LocalServices()
    : game_(context_, engine::deviceClock(), engine::realTimeScheduler(), 0, settings().text("login_key")),
      maker_(context_, engine::realTimeScheduler(), 0, settings().text("sign_salt"), game_.port()) {
  settings().set("api_bases=" + engine::writeJson(engine::Value::list({maker_.address()})));
  settings().set("telemetry_base=" + maker_.address());
  engine::realTimeScheduler().every(0, {this, [this](double) { context_.poll(); }});
}
