#pragma once

#include "engine/core/Handler.h"
#include "engine/core/Value.h"
#include "engine/scene/Scheduler.h"
#include "util/Hold.h"

/// Requests that follow one another after one tap: each goes out a moment after the answer to the last. The
/// chain ends when there is nothing more to send, when the server refuses or stays silent, when `stop` is
/// called, and with its owner. What it keeps, such as the silence of messages, ends with it.
///
///     chain_.start({.send = {this, [this](const RequestChain::Reply& reply) { return fillNext(reply); }},
///                   .onEnd = {this, [this] { requestRefresh(); }}});
///     if (chain_.isRunning()) chain_.keep(Game->pfmMgr->holdMsg());
class RequestChain : public engine::Object {
 public:
  using Reply = engine::Handler<void(const engine::Value&)>;
  struct Steps {
    /// Sends the next request with this function as its callback. False when there is none.
    engine::Handler<bool(const Reply& reply)> send;
    engine::Callback onAnswer = {};  // after each request, however it went
    engine::Callback onEnd = {};
  };

  /// Does nothing while another chain is busy.
  void start(const Steps& steps);
  /// The answer to the last request still counts as one.
  void stop();
  void keep(Hold hold) { hold_ = std::move(hold); }

  bool isRunning() const { return isRunning_; }
  /// It runs, or has ended with a request that is still to be answered.
  bool isBusy() const { return isRunning_ || isWaiting(); }
  bool isWaiting() const { return patience_.isRunning(); }

 private:
  void send();
  void onAnswer(bool isRefused);

  Steps steps_;
  Hold hold_;
  bool isRunning_ = false;
  int requests_ = 0;
  engine::Timer patience_;
  engine::Timer pause_;
};
