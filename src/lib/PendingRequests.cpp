#include "lib/PendingRequests.h"

#include <optional>

#include "BuildSettings.h"
#include "GameClass.h"
#include "data/GameCom.h"
#include "data/NetworkManager.h"
#include "engine/core/Log.h"
#include "lib/protocol/Commands.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "ui/common/UIer.h"

using engine::Value;

namespace {

constexpr double kWaitTime = 4.5;
constexpr double kTimeoutTime = 5;
constexpr int kEnoughHeartbeats = 3;

struct WaitRule {
  std::optional<double> loadingAfter = 1;  // seconds until the loading wait shows
  bool expires = true;
};

WaitRule ruleOf(int command) {
  static const std::map<int, WaitRule> kRules = {
      {Cmd::account_connect, {.loadingAfter = {}}},
      {Cmd::account_login, {.loadingAfter = {}}},
      {Cmd::heart_beat, {.loadingAfter = 3}},
      {Cmd::create_role, {.expires = false}},
      {Cmd::recover_refresh, {.expires = false}},
      {Cmd::move, {.loadingAfter = {}}},  // a walk, which shows at once
      {Cmd::use_tool, {.loadingAfter = 0.6}},
      {Cmd::use_tool_type, {.loadingAfter = 0.6}},
      {Cmd::shop_buy, {.loadingAfter = 0.6}},
      {Cmd::submit_task, {.loadingAfter = 0.6}},
      {21009, {.loadingAfter = 0.6}},  // not sent yet
      {22008, {.expires = false}},     // not sent yet
      {Cmd::rank_list, {.expires = false}},
      {Cmd::friend_list, {.expires = false}},
      {Cmd::league_party_move, {.loadingAfter = {}}},  // a move at the banquet, which shows at once
      {Cmd::league_pair_event, {.loadingAfter = {}}},  // what the player hasn't asked for himself:
      {Cmd::league_pair_award, {.loadingAfter = {}}},  // events and awards of a pair
      {Cmd::balloon_blow, {.loadingAfter = {}}},   // themed games show at once what the player does: a blow,
      {Cmd::fishing_cast, {.loadingAfter = {}}},   // a cast,
      {Cmd::fishing_pull, {.loadingAfter = {}}},   // a pull,
      {Cmd::fishing_award, {.loadingAfter = {}}},  // and the catch
      {Cmd::story_battle, {.loadingAfter = {}}},   // a story's fight, whose wait it shows itself
      {Cmd::world_blocks, {.loadingAfter = {}}},   // what the world map shows, while the player moves over it
  };
  const auto rule = kRules.find(command);
  return rule == kRules.end() ? WaitRule() : rule->second;
}

}  // namespace

void PendingRequests::add(int command, int sequence, Reply reply, const engine::Callback& timeout,
                          std::shared_ptr<void> kept) {
  if (sequence == 0) {
    sequence = --unsent_;
  } else if (reply) {
    replies_[sequence] = std::move(reply);
  }
  const bool hasTimeout(timeout);
  const WaitRule rule = ruleOf(command);
  waits_[sequence] = {command, hasTimeout, timeout};
  if (kept) kept_[sequence] = {std::move(kept)};
  if (hasTimeout && rule.loadingAfter) showLoading(sequence);
  if (!hasTimeout && rule.loadingAfter) {
    timers_.after(*rule.loadingAfter, {this, [this, sequence] {
                                         const auto scene = Game->getScenceIdx();
                                         if (scene == SCENCE_ID::PLATEFORM || scene == SCENCE_ID::BATTLE) {
                                           showLoading(sequence);
                                         }
                                       }});
  }
  const double time = hasTimeout ? kTimeoutTime : kWaitTime;
  timers_.after(time, {this, [this, sequence] { expire(sequence); }});
  // Nobody answers what couldn't be sent.
  timers_.after(sequence < 0 ? time : kLatestAnswer, {this, [this, sequence] { onLate(sequence); }});
}

void PendingRequests::update(double dt) {
  timers_.update(dt);
  timers_.startFrame();
}

void PendingRequests::showLoading(int sequence) {
  const auto wait = waits_.find(sequence);
  if (wait == waits_.end() || !Game->tinyCom->openLoadingView()) return;
  wait->second.loading = Game->tinyCom->getView("LoadingWait");
}

void PendingRequests::hideLoading(const Wait& wait) {
  if (wait.loading) Game->tinyCom->closeLoadingView();
}

void PendingRequests::expire(int sequence) {
  const auto found = waits_.find(sequence);
  if (found == waits_.end()) return;
  const Wait wait = found->second;
  if (wait.hasTimeout) {
    waits_.erase(found);
    hideLoading(wait);
    Game->networkMgr->onOverdue();
    wait.timeout();
    return;
  }
  if (!ruleOf(wait.command).expires) return Game->networkMgr->onOverdue();
  // The loading wait stays until it goes by itself, or a late answer takes this share of it away.
  if (!wait.loading) waits_.erase(found);
  Game->dispatchCustomEvent(GlobalEvent::NET_PACKET_TIME_OUT,
                            Value::record({{"id", wait.command}, {"seq", sequence}}));
  Game->dispatchCustomEvent("CMD_NET_EVENT", Value::record({{"act", "t"}, {"cmd", wait.command}}));
  engine::printRelease("time out cmd  %d   seq  %d", wait.command, sequence);
  if (DebugCfg.SHOW_TIME_OUT) {
    Game->tipMsg(engine::formatText("time out cmd %d seq %d", wait.command, sequence), 2, {}, true);
  }
}

// --- what is kept ---

/// The answer may still come. Until then a second request could do everything twice.
void PendingRequests::onLate(int sequence) {
  const auto kept = kept_.find(sequence);
  if (kept == kept_.end()) return;
  kept->second.isLate = true;
  letGoIgnored();
}

void PendingRequests::onHeartbeat(int sequence) {
  for (auto& [request, kept] : kept_) kept.heartbeats += request < sequence ? 1 : 0;
  letGoIgnored();
}

void PendingRequests::letGoIgnored() {
  std::erase_if(kept_, [](const auto& entry) {
    const auto& [sequence, kept] = entry;
    return kept.isLate && (sequence < 0 || kept.heartbeats >= kEnoughHeartbeats);
  });
}

// --- the end ---

std::shared_ptr<void> PendingRequests::endWait(int sequence) {
  const auto kept = kept_.extract(sequence);
  const auto wait = waits_.find(sequence);
  if (sequence > 0 && wait != waits_.end()) {
    hideLoading(wait->second);
    wait->second.loading = {};
    if (!wait->second.hasTimeout) waits_.erase(wait);
  }
  return kept ? kept.mapped().object : nullptr;
}

PendingRequests::Reply PendingRequests::take(int sequence) {
  if (sequence > 0) waits_.erase(sequence);
  const auto reply = replies_.extract(sequence);
  return reply ? reply.mapped() : Reply();
}

void PendingRequests::clearWaits() {
  std::erase_if(waits_, [](const auto& wait) { return !wait.second.hasTimeout; });
}

void PendingRequests::clearReplies() {
  replies_.clear();
  kept_.clear();
}

void PendingRequests::clear() {
  waits_.clear();
  clearReplies();
}
