/*
 * Brings a battle onto the screen and loads what it needs behind closed clouds. `onCreate` lists
 * the skeletons, and `prepare` then works through that list frame by frame, builds the view when
 * it is empty, and lets `begin` open the clouds a second later. A battle that only needs its
 * result skips all this: it builds the view and reports the finish. The skeletons loaded here are
 * held until `onExit`, which gives them back.
 */
#include "plateform/battle/views/MainScene.h"

#include <set>
#include <utility>

#include "GameClass.h"
#include "config/BaseTalismanConfig.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/anim/Skeletons.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Text.h"
#include "framework/Transitions.h"
#include "lib/SubPkgHandler.h"
#include "lib/protocol/Commands.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/views/BattleView.h"
#include "plateform/battle/views/PictureSender.h"
#include "types/CommType.h"
#include "ui/common/Spine.h"
#include "ui/common/uiext.h"
#include "util/common_util/Sound.h"

namespace action = engine::action;

namespace {

const ScenePackage mainScenePackage(SCENCE_ID::BATTLE, [] { return std::make_shared<MainScene>(); });

// Z orders. `kCloud` counts on to 9999, so the clouds cover the old picture, and the tip and the
// picture sender lie above both. This holds in whatever order they are added.
enum Level { kBefore = 9998, kCloud, kTip = 10001 };

/// What nearly every battle shows beside its figures and skills.
constexpr const char* kCommonEffects[] = {
    "battle/modeleff/head_out/skeleton",  "battle/modeleff/appear/skeleton",
    "battle/skill/jinengshifa1/skeleton", "battle/modeleff/hp_hightlight/skeleton",
    "battle/skill/speak_light/skeleton",  "battle/modeleff/die/skeleton"};
/// The same for talismans.
constexpr const char* kTalismanEffects[] = {"battle/modeleff/tal_bglight/skeleton",
                                            "battle/skill/talSkillBg/skeleton",
                                            "gameres/talisman/skilleffect/talisman_man/skeleton",
                                            "gameres/talisman/skilleffect/talisman_man_dai/skeleton",
                                            "gameres/talisman/skilleffect/talisman_zhang/skeleton"};

/// Each once, though figures and skills share many.
std::deque<std::string> findSkeletons(BattleCom& battle) {
  std::deque<std::string> paths(std::begin(kCommonEffects), std::end(kCommonEffects));
  for (std::string& path : battle.getBattleDB().getAllAtdSpine()) paths.push_back(std::move(path));
  for (const SideEnum::Type side : AllSidesTab) {
    const auto& talismans = battle.getBattleDB().getTeam(side).talismans;
    if (!talismans.empty())
      paths.insert(paths.end(), std::begin(kTalismanEffects), std::end(kTalismanEffects));
    for (const BattleTalisman& talisman : talismans) {
      // A talisman without a row in the config has no path to ask for and is passed over.
      if (BaseTalismanConfig.find(talisman.tal_tid))
        paths.push_back(BaseTalismanConfig.spine_ani(talisman.tal_tid));
    }
  }
  for (const int skill : getAllSkills(battle.getBattleDB().getReport())) {
    const SkillTimeline* timeline = battle.getSkillData(skill);
    if (!timeline) continue;
    for (const std::string& path : timeline->getSkeletons()) paths.push_back(path);
  }
  std::set<std::string> known;
  // `insert` tells whether a path is new, so the first of each stays: a, b, a becomes a, b. The
  // set is captured by reference because the algorithm may copy the predicate, and all copies must
  // share it.
  std::erase_if(paths, [&known](const std::string& path) { return !known.insert(path).second; });
  return paths;
}

}  // namespace

void MainScene::onCreate() {
  BattleCom& battle = *Game->battleCom;
  battle.scene_ = this;
  // On this way `wanted_`, `kept_` and the weak pointers stay empty, so `createView` and `onExit`
  // must cope without them.
  if (battle.getRules().getIsFastBat()) {
    createView();
    doSthDelay({this, [] { Game->battleCom->onGameFinish(0); }}, 0);
    return;
  }
  wanted_ = findSkeletons(battle);
  addCloud();
  const auto sender = std::make_shared<PictureSender>();
  addChild(sender, kTip);
  sender_ = sender.get();
  preparation_ = scheduleUpdate({this, [this](double dt) { prepare(dt); }});
}

void MainScene::showWithScene() {
  constexpr double kMoment = 0.01;
  const bool isFast = Game->battleCom->getRules().getIsFastBat();
  const Transition transition = isFast ? Transition::Fade : Transition::None;
  // Must come before the new scene is shown, while the old one can still be captured.
  if (!isFast) keepPicture();
  const auto scene = std::make_shared<engine::Scene>();
  scene->addChild(shared_from_this());
  // If a battle is already the current scene, the new one is run in its place. Otherwise it is
  // pushed, so that the scene below remains to return to.
  if (Game->getScenceIdx() == SCENCE_ID::BATTLE) return runScene(scene, transition, kMoment);
  common_util::stopAllSounds();
  pushScene(scene, transition, kMoment);
}

void MainScene::onExit() {
  // Undoes each hold that `loadNext` took. Leaving in the middle of loading works too, as only
  // paths that were held are in `kept_`.
  for (const std::string& path : kept_) engine::skeletons().keep(path, false);
  // When the battle is shown once more, the next scene has taken over already.
  if (Game->battleCom->scene_.get() == this) Game->battleCom->leaveBattle();
}

/// Where the player was stays behind the clouds until they have closed.
void MainScene::keepPicture() {
  const engine::NodePtr before = captureScene();
  if (!before) return;
  addChild(before, kBefore);
  before_ = before.get();
}

void MainScene::addCloud() {
  constexpr int kClouds = 4;
  constexpr int kTips = 5;
  static int last = 1;
  // Static, so it goes on from battle to battle: the clouds come as 2, 3, 4, 1 and again 2.
  last = last % kClouds + 1;
  if (const auto cloud =
          Spine::create("sceneChange" + std::to_string(last), {.ani = "animation", .isLoop = false})) {
    addChild(cloud, kCloud);
    cloud->alignCenter();
    cloud_ = cloud.get();
  }
  const auto tip = createCsbNode("ui/battle/sceneDesc.csb", getContentSize());
  const auto number = engine::randomSource().whole(1, kTips);
  engine::get<engine::Text>(*tip, "panMain/bg/txt")
      .setString(stringCfgCom.content("bat_sceneChange_tip" + std::to_string(number)));
  tip->setOpacity(0);
  tip->runAction(action::fadeIn(1));
  addChild(tip, kTip);
  tip_ = tip.get();
  common_util::playSoundByConfig("battle_cloud");
}

/// As many skeletons a frame as let the clouds move smoothly.
void MainScene::prepare(double dt) {
  constexpr double kShareOfFrame = 0.006;
  constexpr double kUntilBegin = 1;
  waited_ += dt;
  const double end = engine::deviceClock().steady() + kShareOfFrame;
  // The clock is read after a skeleton, so each call handles at least one unless it must wait.
  // With 4 milliseconds each, two are loaded in a frame: after the first 4 have passed, after the
  // second 8, which is over the 6 allowed.
  while (!wanted_.empty()) {
    if (!loadNext() || engine::deviceClock().steady() >= end) return;
  }
  // Without this the next frame would find the list empty again and build a second view.
  preparation_.stop();
  createView();
  Game->tinyCom->clearMem();
  doSthDelay({this, [this] { begin(); }}, kUntilBegin);
}

/// Answers false while the skeleton is still being fetched.
bool MainScene::loadNext() {
  constexpr double kLongestWait = 15;  // then figures that never came are shown by a stand-in
  const std::string& path = wanted_.front();
  // Only figures below "battle/model/" are waited for. A missing one stays at the front and holds
  // up those behind it. `waited_` counts from the first `prepare`, so the 15 seconds are for all
  // of them together, not for each.
  const bool isComing = SubPkgHandler::isInUse() && path.starts_with("battle/model/") &&
                        !SubPkgHandler::checkSpineFilesExist(path);
  if (isComing && waited_ < kLongestWait) return false;
  if (engine::Skeletons::exists(path)) {
    if (const auto skeleton = engine::skeletons().load(path); skeleton && sender_) {
      sender_->add(skeleton->texture);
    }
    engine::skeletons().keep(path, true);
    // `path` refers to the front of the queue, so it must be copied before `pop_front` destroys
    // it.
    kept_.push_back(path);
  }
  wanted_.pop_front();
  return true;
}

void MainScene::createView() {
  const auto view = std::make_shared<BattleView>();
  // Besides the skeletons' textures, the pictures of the view's widgets are queued, while the
  // clouds still hide the view for a second.
  if (sender_) sender_->addAll(*view);
  Game->addLayer(view);
}

void MainScene::begin() {
  // The old picture can vanish at once because the clouds still cover it. Each pointer is checked,
  // as the capture or the cloud's skeleton may have failed. The battle is told to start right
  // away, while the clouds are still fading.
  if (before_) before_->removeSelf();
  if (sender_) sender_->removeSelf();
  if (cloud_) {
    cloud_->changeAnimation("animation1");
    cloud_->runSeq({action::fadeOut(1), action::delay(1), action::removeSelf()});
  }
  if (tip_) tip_->runSeq({action::fadeOut(0.6), action::removeSelf()});
  Game->battleCom->onBattleLoadingFinish();
}
