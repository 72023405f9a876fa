/*
 * Sends requests one by one: send passes out a numbered callback, onAnswer closes that number and
 * pauses 0.2 seconds before the next send, and stop ends the chain.
 */
#include "data/RequestChain.h"

#include "data/BaseCom.h"
#include "engine/Engine.h"

using engine::Value;

void RequestChain::start(const Steps& steps) {
  if (isBusy()) return;
  steps_ = steps;
  isRunning_ = true;
  send();
}

void RequestChain::send() {
  constexpr double kPatience = 5;
  // An answer counts while its number is the latest; onAnswer raises the number, so a reply after
  // the five-second timeout is dropped.
  const auto onReply = [this, request = ++requests_](const Value& reply) {
    if (request == requests_) onAnswer(isRefused(reply));
  };
  if (!steps_.send({this, onReply})) return stop();
  // A lost connection takes the request with it and tells nobody.
  patience_ = engine::realTimeScheduler().after(kPatience, {this, [this] { onAnswer(true); }});
}

void RequestChain::onAnswer(bool isRefused) {
  constexpr double kPause = 0.2;
  ++requests_;  // what comes later doesn't count
  patience_.stop();
  steps_.onAnswer();
  if (isRefused) return stop();
  if (isRunning_) pause_ = engine::realTimeScheduler().after(kPause, {this, [this] { send(); }});
}

void RequestChain::stop() {
  if (!isRunning_) return;
  isRunning_ = false;
  pause_.stop();
  hold_.release();
  steps_.onEnd();
}
