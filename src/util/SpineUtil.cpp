/*
 * Turns skeleton files into nodes on the screen. `createSpine` measures the time of
 * `__createSpine`, which gets its data from `findSpine` and then places the node, starts its
 * animation and adds it to the parent. `findSpine` also enters effects in one of two caches, which
 * remember the first scale and make the engine keep the data. `clearBatCache` and
 * `delSpcialSpineCash` end that keeping; `release` has the engine drop what is unused.
 */
#include "util/SpineUtil.h"

#include <set>

#include "BuildSettings.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/anim/Skeletons.h"
#include "engine/core/Log.h"
#include "engine/draw/Picture.h"
#include "util/Diagnostics.h"

namespace spine_util {
namespace {

constexpr const char* kModelStandIn = "battle/model/9999/skeleton";
constexpr const char* kEffectStandIn = "battle/skill/shoujiputong/skeleton";

/// Skeletons that are kept while nobody shows them, with the scale of the first one. The engine holds their
/// data.
using Kept = std::map<std::string, float>;
Kept battleCache;
Kept specialCache;
std::set<std::string> specialPaths{"uieffect/firstRcgView/skeleton", "uieffect/firstRcgView2/skeleton",
                                   "uieffect/title/kuang/skeleton"};

bool isModel(const std::string& path) { return path.find("model") != std::string::npos; }

// In a battle all but the models are kept; elsewhere only the listed special paths are. Null means
// that the skeleton isn't kept and has the scale that was asked for.
Kept* cacheFor(const std::string& path, bool isBattleActor) {
  if (isBattleActor) return isModel(path) ? nullptr : &battleCache;
  return specialPaths.contains(path) ? &specialCache : nullptr;
}

}  // namespace

SpineSource findSpine(const std::string& path, float scale, bool isBattleActor) {
  SpineSource source{.path = path, .scale = scale};
  if (!engine::Skeletons::exists(path)) {
    engine::printError(stringCfgCom.contentfmt("spine_notfind", path + ".skel"));
    source.path = isModel(path) ? kModelStandIn : kEffectStandIn;
    source.isPlaceholder = true;
  }
  source.data = engine::skeletons().load(source.path);
  // Empty data stands in when loading fails, so the node is never made from null.
  if (!source.data) source.data = std::make_shared<engine::SkeletonData>();
  // Goes by the path that was really loaded: a battle effect without files enters the cache as
  // `kEffectStandIn`.
  if (Kept* cache = cacheFor(source.path, isBattleActor)) {
    // An entry that is there already stays as it is. If an effect was first loaded at scale 1, a
    // later request for 2 gets 1 too.
    source.scale = cache->try_emplace(source.path, scale).first->second;
    engine::skeletons().keep(source.path, true);
  }
  return source;
}

CreatedSpine createSpine(const std::string& path, const CreateParams& params, engine::Node* parent) {
  return execPerformance(">>>>>>> createSpine:" + path, [&] { return __createSpine(path, params, parent); });
}

CreatedSpine __createSpine(const std::string& path, const CreateParams& params, engine::Node* parent) {
  if (path.empty()) return {};
  const SpineSource source = findSpine(path, params.scale, params.isBattleActor);
  const auto node = std::make_shared<engine::Skeleton>(source.data, source.scale);
  node->setName(source.path);
  node->setAnchorPoint({0.5F, 0.5F});
  node->setPosition({params.x.value_or(0), params.y.value_or(0)});
  if (!params.ani.empty()) node->setAnimation(params.ani, params.isLoop, params.startIdx);
  for (const auto& [kind, handler] : params.handle) node->setListener(kind, handler);
  if (parent) {
    parent->addChild(node, params.zorder);
    // One given coordinate is enough to prevent this; the other is then 0. It comes after
    // `addChild`, as the middle is that of the parent.
    if (!params.x && !params.y) node->alignCenter();
  }
  if (DebugCfg.D_RENDER) node->setDebugDraw(DebugCfg.D_SKELETON_SLOTS, DebugCfg.D_SKELETON_BONE);
  return {node, source.isPlaceholder};
}

void changeAnimation(engine::Skeleton* node, const std::string& name, bool loop, const std::string& next) {
  if (!node || name.empty()) return;
  // With a `next`, the first animation plays once whatever `loop` says, and `loop` applies to the
  // second: "attack", true, "idle" gives one attack and then idles on.
  node->setAnimation(name, loop && next.empty());
  if (!next.empty()) node->addAnimation(next, loop);
}

void addAnimation(engine::Skeleton* node, const std::string& name, bool loop) {
  if (node && !name.empty()) node->addAnimation(name, loop);
}

void addSpcialSpineCash(const std::string& path) { specialPaths.insert(path); }

void delSpcialSpineCash(const std::string& path) {
  specialPaths.erase(path);
  // A path that was listed but never loaded has no entry, and so nothing to let go.
  if (specialCache.erase(path) > 0) engine::skeletons().keep(path, false);
}

void clearBatCache() {
  // Emptying the cache also forgets the scales, so the first load of the next battle sets them
  // anew.
  for (const auto& [path, scale] : std::exchange(battleCache, {})) engine::skeletons().keep(path, false);
}

void release(engine::Skeleton* node) {
  if (node) node->clearTracks();
  // What the caches still keep is not dropped here, so `clearBatCache` must come before this if
  // the battle's effects are to go.
  engine::skeletons().removeUnused();
  engine::pictures().removeUnused();
}

void hideFirstFrame(engine::Node& node) {
  node.setVisible(false);
  node.doSthDelay({&node, [&node] { node.setVisible(true); }}, 0.001);
}

}  // namespace spine_util
