/*
 * Tracks a controller's open screens, asks the player for consent, and runs requests and their
 * replies. A request passes the check for repeated taps and goes out through netCom; its reply
 * then runs the command's steps in follow, one of which may be the caller's callback. While the
 * reply to an opening request is handled, needOfOpening points to a callback that repeats the
 * request, and addView hands it to the screens that enter, so that they ask again on a new day.
 */
#include "data/BaseCom.h"

#include <algorithm>
#include <typeinfo>

#include "GameClass.h"
#include "LoginSeries.h"
#include "data/AttrCom.h"
#include "data/GameCom.h"
#include "data/LocalDB.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "data/TapRequest.h"
#include "data/Whereabouts.h"
#include "engine/Engine.h"
#include "engine/core/Demangle.h"
#include "engine/core/Log.h"
#include "lib/NetCom.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Packing.h"
#include "lib/protocol/Protocol.h"
#include "types/CommType.h"
#include "ui/common/UIer.h"
#include "ui/role/PlayerDB.h"
#include "util/Hold.h"

using engine::Value;

namespace {

/// Whether anything of the price has become more.
bool isDearer(const std::vector<Triple>& now, const std::vector<Triple>& before) {
  // 100 gold before and 120 now is dearer, and so is a thing that the old price didn't have. A
  // part that has become cheaper or gone doesn't count.
  return std::ranges::any_of(now, [&](const Triple& part) {
    return std::ranges::none_of(before, [&](const Triple& old) {
      return old.type == part.type && old.id == part.id && old.amount >= part.amount;
    });
  });
}

/// What a screen has needed before it could open is asked for again when a day begins while it is open.
class NeedOfScreen : public engine::Object {
 public:
  NeedOfScreen(engine::Node&, const engine::Callback& ask) {
    // The callback is copied, because the one that needOfOpening points to lives on the stack of
    // the reply's handler and is gone by the next day.
    engine::events().listen(LoginSeries::kNewDay, {this, [ask](const Value&) { ask(); }});
  }
};

/// While the reply to such a request is handled; null otherwise.
const engine::Callback* needOfOpening = nullptr;

}  // namespace

bool isRefused(const Value& reply) { return reply["code"].toNumber().toInt() != 0; }

BaseCom::BaseCom() = default;
BaseCom::~BaseCom() = default;

// --- screens ---

void BaseCom::addView(UIer& screen) {
  if (screen.getClassName().empty()) return;
  viewMap_[screen.getClassName()] = &screen;
  lastViews_[screen.getClassName()] = &screen;
  if (needOfOpening) screen.attach<NeedOfScreen>(*needOfOpening);
}

void BaseCom::eraseView(const UIer& screen) {
  // A newer screen of the same class keeps its entry.
  const auto found = viewMap_.find(screen.getClassName());
  if (found != viewMap_.end() && found->second.get() == &screen) viewMap_.erase(found);
}

UIer* BaseCom::getView(std::string_view name) const {
  const auto found = viewMap_.find(name);
  return found == viewMap_.end() ? nullptr : found->second.get();
}

bool BaseCom::isOpenOrCovered(std::string_view name) const {
  const auto found = lastViews_.find(name);
  // Unlike viewMap_, this map keeps its entry after eraseView, so having a parent is what tells a
  // covered screen from a closed one.
  return found != lastViews_.end() && found->second && found->second->getParent();
}

void BaseCom::refreshView(std::string_view name) {
  const auto open = viewMap_;
  for (const auto& [className, screen] : open) {
    if (screen && (name.empty() || name == className)) screen->requestRefresh();
  }
}

void BaseCom::closeView(std::string_view name) {
  // Works on a copy, because a screen that leaves the scene calls eraseView, which would change
  // the map under the loop.
  const auto open = viewMap_;
  for (const auto& [className, screen] : open) {
    if (screen && (name.empty() || name == className)) screen->removeSelf();
  }
}

void BaseCom::preloadView(const std::string& path, const MakeScreen& make) {
  auto& screen = viewCache_[path];
  if (!screen) screen = make();
}

void BaseCom::addViewToScene(const std::string& path, const MakeScreen& make) {
  const auto found = viewCache_.find(path);
  if (found == viewCache_.end()) engine::printError("%s file is not preload", path);
  Game->addLayer(found == viewCache_.end() ? make() : found->second);
}

void BaseCom::removeUnusedViews() {
  // A count of 1 means that the cache holds the last reference.
  std::erase_if(viewCache_, [](const auto& entry) { return entry.second.use_count() == 1; });
}

std::string BaseCom::tryShowModalDialog(const ModalDialogParams& dialog, const std::string& tag,
                                        const engine::Callback& directCallback) {
  // The silence holds for one player, one day, one controller class and one tag, so questions of
  // the same controller need different tags to be silenced apart.
  const std::string key = Game->playerDB->getPlayerUid().print() + TimeEx::getDateForKey() +
                          engine::demangle(typeid(*this).name()) + tag + "no_Tips";
  if (Game->localDB->getStringForKey(key) != "true") {
    Game->tinyCom->showModalDialog(dialog, true, key);
  } else if (directCallback) {
    directCallback();
  } else {
    dialog.callback2();
  }
  return key;
}

void BaseCom::ask(const engine::Object* owner, const Question& question) {
  if (TapRequest::isUnanswered(question.command) || (question.check && !question.check())) return;
  const std::vector<Triple> cost = question.cost ? question.cost() : std::vector<Triple>();
  const engine::Callback pay{
      owner, [cost, send = engine::Callback{owner, question.send}] { Game->checkEnoughAndTips(cost, send); }};
  if (!question.text) return pay();

  // Runs on yes, by when the state may have changed. A question that no longer holds ends with a
  // message, and a risen price starts ask over, so that nobody agrees to 100 and is then charged
  // 120.
  const auto agree = [=, this] {
    if (question.holds && !question.holds()) return Game->tipMsg(stringCfgCom.content("question_changed"));
    if (question.cost && isDearer(question.cost(), cost)) return ask(owner, question);
    if (!TapRequest::isUnanswered(question.command) && (!question.check || question.check())) pay();
  };
  const ModalDialogParams dialog{.content = question.text(),
                                 .callback1 = {owner, [] {}},
                                 .callback2 = {owner, agree},
                                 .str1 = question.no,
                                 .str2 = question.yes};
  if (question.silencedAs) {
    tryShowModalDialog(dialog, *question.silencedAs);
  } else {
    Game->tinyCom->showModalDialog(dialog);
  }
}

void BaseCom::scheduleUpdate(double interval) {
  if (updateEntry_.isRunning()) return;
  updateEntry_ = engine::realTimeScheduler().every(interval, {this, [this](double dt) { update(dt); }});
}

// --- requests and pushes ---

void BaseCom::commands(std::vector<Command> table) {
  for (Command& command : table) commands_[command.number] = std::move(command.steps);
}

void BaseCom::pushes(std::vector<Command> table) {
  for (Command& push : table) {
    const auto onFrame = [steps = std::move(push.steps)](const Value& data, int command) {
      follow(steps, {command, data, {}, {}});
    };
    netCom->registerCallBack(push.number, {this, onFrame}, true);
  }
}

void BaseCom::request(int command, Value::List payload, Done done, engine::Callback timeout) {
  const Value sent = std::move(payload);
  // A `timeout` function must always be called.
  if (TapRequest::isRepeated(command, sent)) return timeout();
  // Set after the check for repeats, as a request that isn't sent must not outdate the one still
  // waiting.
  if (done.opening != 0) lastOpening_[command] = done.opening;
  const auto tap = TapRequest::begin(command, sent);
  // Read before done is moved into the handler below, which may leave it empty.
  const bool isAwaited(done);
  const auto onReply = [this, command, sent, done = std::move(done), isAwaited, asked = std::weak_ptr(tap)](
                           const Value& data, int) {
    static const std::vector<Step> kJustTheCallback{callback()};
    const auto steps = commands_.find(command);
    // If an earlier request got the number 4 and a newer one 5, the reply to 4 finds 5 here and is
    // given an empty callback. The command's other steps, such as storing the data, still run.
    const bool isPassed = done.opening != 0 && done.opening != lastOpening_[command];
    const engine::Callback again{this, [this, command, sent] { request(command, sent.items()); }};
    const Hold before{{this, [outer = needOfOpening] { needOfOpening = outer; }}};
    needOfOpening = done.opening != 0 ? &again : nullptr;
    // Read before the steps, which can close the screen that asked. A callback whose owner is gone
    // can't show the gains, so toasts tell them.
    const bool isHeard = !isAwaited || done;
    TapRequest::end(asked.lock(), [&] {
      follow(
          steps == commands_.end() ? kJustTheCallback : steps->second,
          {command, data, protocol.decodeRequest(command, packing::flatten(sent)), isPassed ? Done() : done});
    });
    isHeard ? Game->attrCom->forgetKeptGains() : Game->attrCom->tellKeptGains();
  };
  netCom->send(sent, command, {this, onReply}, std::move(timeout), tap);
}

BaseCom::Done BaseCom::accepted(std::function<void(const Value& reply)> act) {
  const auto onReply = [act = std::move(act)](const Value& reply) {
    if (!isRefused(reply)) act(reply);
  };
  return {this, onReply};
}

BaseCom::Done BaseCom::opening(std::function<void(const Value& reply)> open) {
  // askedFrom is read when the request is made, not when the reply comes, since the player may be
  // somewhere else by then.
  const auto openThere = [open = std::move(open), from = TapRequest::askedFrom()](const Value& reply) {
    if (from->isStillThere()) open(reply);
  };
  Done done = accepted(openThere);
  // Counts from 1, because 0 marks a callback that opens nothing.
  done.opening = ++openings_;
  return done;
}

void BaseCom::follow(const std::vector<Step>& steps, const Reply& reply) {
  for (const Step& step : steps) {
    if (step.alsoRefused || !isRefused(reply.data)) step.run(reply);
  }
  // Comes after the steps, so that the parts drawn anew read data that the steps have already
  // stored.
  if (!isRefused(reply.data)) Game->redraw(reply.command);
}

BaseCom::Step BaseCom::notify() {
  return [](const Reply& reply) { Game->notify(reply.command, reply.data); };
}

BaseCom::Step BaseCom::toast(std::string key) {
  return [key = std::move(key)] { Game->tipMsg(stringCfgCom.content(key)); };
}

BaseCom::Step BaseCom::callback() {
  // Marked with always, so that the caller hears of a refusal too; accepted filters it out for
  // callers that don't want it.
  return always([](const Reply& reply) { reply.done(reply.data); });
}

BaseCom::Step BaseCom::always(Step step) {
  step.alsoRefused = true;
  return step;
}

BaseCom::Step BaseCom::unlessRefused(Step step) {
  step.alsoRefused = false;
  return step;
}
