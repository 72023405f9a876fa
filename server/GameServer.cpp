/*
 * Runs the world: restores or begins it, accepts connections, and leads requests and events to the
 * features. A frame goes from its session through receive, which may drop or delay it, to answer
 * and respond, and for a player who is logged in on to perform, which calls the method that a
 * feature has registered with take. Session and Player point at one another during a login; logIn
 * and logOut keep both ends in step. The agenda has to catch up before commands run or the world
 * is packed, so that what is due has happened by then.
 */
#include "server/GameServer.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "data/tables/TableBase.h"
#include "engine/core/Clock.h"
#include "engine/core/Demangle.h"
#include "engine/core/Log.h"
#include "engine/scene/Scheduler.h"
#include "lib/protocol/Commands.h"
#include "lib/protocol/Frame.h"
#include "lib/protocol/LoginCipher.h"
#include "lib/protocol/Protocol.h"
#include "server/Battles.h"
#include "server/Companions.h"
#include "server/Feature.h"
#include "server/Leagues.h"
#include "server/Neighbours.h"
#include "server/Player.h"
#include "server/Session.h"
#include "server/World.h"

using asio::ip::tcp;
using engine::Value;

namespace server {
namespace {

// Result codes and reasons, as the client's tables know them.
constexpr int kTooLong = 127;
// Answers both a command that no feature has taken and one that comes before the login.
constexpr int kNotOpen = 6;
// For a login that can't be deciphered as well as for an account that is empty or too long.
constexpr int kBadAccount = 10001001;
constexpr int kLoggedInElsewhere = 10007001;

/// Most replies name their result `code`, that of the login `reason`.
Value refuse(int error) { return Value::record({{"code", error}, {"reason", error}}); }

/// The command under which the reply goes out: where its message has no place for a refusal, a message of its
/// own brings that.
int commandFor(int command, const Value& reply) {
  const std::string& message = protocol.messageOf(command);
  const bool canRefuse = protocol.hasField(message, "code") || protocol.hasField(message, "reason");
  // A code of 6 for a message with neither field goes out as common_error_code; with a code of 0
  // the reply keeps its own command.
  return canRefuse || reply["code"].toInt() == 0 ? command : Cmd::common_error_code;
}

/// What players write is read in lists, of which a client gets each in one frame. Only the body of a letter
/// comes by itself.
bool isTooLong(int command, const Value& request) {
  constexpr std::size_t kMost = 400;  // bytes
  // The limit holds for each text by itself, not for their sum: 400 bytes pass, 401 don't. In
  // UTF-8 a Chinese character takes three, so 133 of them fit.
  if (request.isText()) return request.toText().size() > kMost;
  const auto isLong = [command](const Value& part) { return isTooLong(command, part); };
  return std::ranges::any_of(request.items(), isLong) ||
         std::ranges::any_of(request.fields(), [&](const auto& field) {
           // The command is handed down through the recursion for this test, so a field of this
           // name in a letter is exempt at whatever depth it stands.
           const bool isBody = command == Cmd::mail_send && field.first == "content";
           return !isBody && isLong(field.second);
         });
}

/// Clients do without these tables, so nobody else loads them.
void loadOwnTables() {
  for (const char* const name :
       {"BossLeagueRankConfig", "BossRankConfig", "FishLeagueRankConfig", "FishRankConfig", "GiftCodeConfig",
        "LeagueNoticeConfig", "TitleMangerConfig"}) {
    TableBase& table = TableBase::get(name);
    // The tables belong to the process, not to one server: another server may have loaded them
    // before.
    if (!table.isLoaded()) table.load();
  }
}

}  // namespace

struct GameServer::Parts {
  // The parts receive the server while it is still being built. Their constructors may keep the
  // reference, but can't rely on the server's other members yet.
  explicit Parts(GameServer& server) : battles(server), leagues(server), world(server) {}

  Battles battles;
  Leagues leagues;
  World world;
};

GameServer::GameServer(asio::io_context& context, const engine::Clock& clock, engine::Scheduler& timers,
                       unsigned short port, std::string loginKey, const KeptWorld& kept)
    : parts_(std::make_unique<Parts>(*this)),
      battles(parts_->battles),
      leagues(parts_->leagues),
      world(parts_->world),
      acceptor_(context, {asio::ip::address_v4::loopback(), port}),
      clock_(clock),
      steadyStart_(clock.now() - clock.steady()),
      firstId_(kept.firstId),
      timers_(timers),
      loginKey_(std::move(loginKey)) {
  States::checkNames();
  loadOwnTables();
  // A time of 0 stands for a world that starts afresh. Restoring comes before the features are
  // made, so their constructors already find the kept states and players.
  if (kept.time > 0) goOnFrom(kept);
  // The makers lie in a map by name, so features are made in the order of their names, and hear of
  // events in that order too.
  for (const auto& [name, make] : featureMakers()) features_.push_back(make(*this));
  settleNeighbours(*this);
  world.start();
  for (const auto& feature : features_) feature->onStart();
  // These were connected when the world was kept, and their connections are gone. This happens
  // before the agenda begins and catches up, so lastSeen gets the time from before that. The
  // lookup relies on goOnFrom having added them.
  for (const auto& [account, player] : kept.players) {
    if (player.isHere) leave(*findPlayer(player.id));
  }
  world.agenda.begin();
  world.agenda.catchUp();
  // Comes last, so that nobody can log in before the world is complete and up to date.
  accept();
}

void GameServer::goOnFrom(const KeptWorld& kept) {
  // Where no reading of the device's clock was kept, the world counts as not having been ahead of
  // it.
  goOnAt(kept.time, kept.clock > 0 ? kept.clock : kept.time);
  world.agenda.standStill(kept.time);
  opened_ = kept.opened;
  states_.unpack(kept.states);
  battles.book = kept.battles;
  for (const auto& [account, player] : kept.players) addPlayer(player.id, account).unpack(player);
}

/// Since the world was kept, the device's clock may have been set back: that would bring yesterday again,
/// with all its awards. The world runs ahead of such a clock, until that leaps on by most of it: it is put
/// right.
void GameServer::goOnAt(double time, double clock) {
  // Say the world was kept at 1000 while the device showed 400, so it was 600 ahead. If the device
  // now shows 500, only 100 have passed, the lead stays 600 and the world goes on at 1100. If it
  // shows 800, the 400 passed are more than half the lead: the clock is put right, and a lead of
  // 200 remains, just enough not to fall behind 1000.
  const double ahead = std::max(time - clock, 0.0);
  const double passed = clock_.now() - clock;
  const bool isPutRight = passed > ahead / 2;
  clockAhead = std::max(time - clock_.now(), isPutRight ? 0 : ahead);
}

KeptWorld GameServer::pack() {
  // First of all, so that the time, the states and the players that are kept belong to the same
  // moment.
  world.agenda.catchUp();
  KeptWorld kept{.time = now(),
                 .clock = clock_.now(),
                 .opened = opened_,
                 .firstId = firstId_,
                 .states = states_.pack(),
                 .battles = battles.book};
  for (const auto& [account, player] : players_) kept.players[account] = player->pack();
  return kept;
}

GameServer::~GameServer() {
  // Sessions are held weakly and may outlive the server, but their callbacks lead into it. Those
  // that still exist are therefore closed.
  for (const auto& weak : sessions_) {
    if (const auto session = weak.lock()) session->close();
  }
}

std::map<std::string, GameServer::MakeFeature>& GameServer::featureMakers() {
  // A static within the function exists from the first call on. Feature entries register from
  // other files while the program starts, in an order that C++ leaves open.
  static std::map<std::string, MakeFeature> makers;
  return makers;
}

double GameServer::now() const { return world.agenda.now(); }

// The device's clock as it was at the start, moved on by the steady one, so setting it meanwhile
// changes nothing. With 1000 and a steady 40 at the start, steadyStart_ is 960; at a steady 50
// this gives 1010, plus clockAhead.
double GameServer::present() const { return steadyStart_ + clock_.steady() + clockAhead; }

void GameServer::at(double time, engine::Callback action) {
  // Timers take a delay, so the moment is measured against present(), the running time, and not
  // against the agenda's.
  timers_.after(time - present(), std::move(action));
}

Player& GameServer::getPlayer(const std::string& account) {
  if (const auto known = players_.find(account); known != players_.end()) return *known->second;
  // Ids follow the number of players: with a firstId_ of 1000 and three players the next gets
  // 1003. They stay unique as long as nobody is taken out of players_.
  Player& player = addPlayer(firstId_ + static_cast<int>(players_.size()), account);
  for (const auto& feature : features_) feature->begin(player);
  if (player.gender != 0) player.grant(purse);
  updateCompanions(player);  // they have got their master's rank only now
  return player;
}

Player& GameServer::addPlayer(int id, const std::string& account) {
  // The account must not be there yet: a second Player would replace the first, to whom sessions
  // and callbacks still point. Being on the heap, a Player keeps its address, on which the
  // callback below relies.
  Player& player = *(players_[account] = std::make_unique<Player>(id, account, isNewcomer(account)));
  player.takeRecords = {this, [this, &player](std::vector<Triple>& gains, int source) {
                          for (const auto& feature : features_) feature->takeRecords(player, gains, source);
                        }};
  return player;
}

Player* GameServer::findPlayer(std::int64_t id) const {
  // Players are kept by account, so a search by id goes through them one by one; null when nobody
  // has it.
  const auto found = std::find_if(players_.begin(), players_.end(),
                                  [id](const auto& entry) { return entry.second->id == id; });
  return found == players_.end() ? nullptr : found->second.get();
}

bool GameServer::isNeighbour(const Player& player) const {
  return std::ranges::find(neighbours, &player) != neighbours.end();
}

void GameServer::take(int command, const std::type_info& feature, Answer answer) {
  // emplace leaves the first taker in place, so that the error can name both. Even the same
  // feature can't take a command twice.
  if (const auto [taken, isFree] = takenBy_.emplace(command, &feature); !isFree) {
    throw std::logic_error(fmt::format("cmd {} is answered by {} and {}", command,
                                       engine::demangle(taken->second->name()),
                                       engine::demangle(feature.name())));
  }
  commands[command] = std::move(answer);
}

void GameServer::enter(Player& player) {
  world.agenda.catchUp();  // a new day may have begun
  for (const auto& feature : features_) feature->enter(player);
}

void GameServer::tellAdvance(Player& player) {
  for (const auto& feature : features_) feature->onAdvance(player);
}

void GameServer::tellDone(Player& player, int command, const Value& request, const Value& reply) {
  for (const auto& feature : features_) feature->onDone(player, command, request, reply);
}

void GameServer::tellDeed(Player& player, Deed deed, std::int64_t times) {
  for (const auto& feature : features_) feature->onDeed(player, deed, times);
}

void GameServer::tellAll(int command, const Value& message) const {
  for (const auto& [account, player] : players_) player->push(command, message);
}

void GameServer::say(const std::string& content, const Value::List& params) {
  const Value message = Value::record({{"content", content}, {"param", params}});
  for (const auto& feature : features_) feature->onSay(message);
}

void GameServer::announce(const std::string& content, const Value::List& params) {
  say(content, params);
  tellAll(Cmd::marquee, Value::record({{"content", content}, {"param", params}}));
}

bool GameServer::isDelivering() const {
  return std::any_of(sessions_.begin(), sessions_.end(), [](const auto& weak) {
    const auto session = weak.lock();
    return session && session->isDelivering();
  });
}

void GameServer::accept() {
  acceptor_.async_accept([this](std::error_code error, tcp::socket socket) {
    constexpr double kPause = 1;  // until others may have left room
    constexpr double kPatience = 30;
    // The acceptor has been closed, perhaps because the server is going. The handler holds a bare
    // this, so it must not touch a member here.
    if (error == asio::error::operation_aborted) return;
    if (error) {
      timers_.after(kPause, {this, [this] { accept(); }});
      return;
    }
    const auto session = std::make_shared<Session>(
        std::move(socket),
        Session::Receive{this, [this](Session& from, const Frame& frame) { receive(from, frame); }});
    // Set before start, so that no end of the connection is missed. It captures a reference, since
    // a shared pointer inside the session's own callback would keep the session alive for good.
    session->ended = {this, [this, &from = *session] { logOut(from); }};
    session->start();
    timers_.after(kPatience, {session.get(), [&from = *session] {
                                if (!from.player) from.close();
                              }});
    // Without this the list would grow with each connection there has ever been.
    std::erase_if(sessions_, [](const auto& weak) { return weak.expired(); });
    sessions_.push_back(session);
    accept();
  });
}

void GameServer::receive(Session& session, const Frame& frame) {
  // Sees the frame before its behaviour is looked up, hence also those that stay without an
  // answer.
  if (onRequest) onRequest(frame);
  const auto found = behaviours.find(frame.command);
  const Behaviour behaviour = found == behaviours.end() ? Behaviour() : found->second;
  if (behaviour.silent) return;
  if (behaviour.delay == 0) return answer(session, frame, behaviour.error);
  // The session may be gone when the delay is over, hence the weak pointer, and the frame is
  // copied since the reference ends with this call. Later requests can be answered before this
  // one.
  at(now() + behaviour.delay, {this, [this, late = engine::Weak(&session), frame, error = behaviour.error] {
                                 if (late) answer(*late.get(), frame, error);
                               }});
}

void GameServer::answer(Session& session, const Frame& frame, int error) {
  try {
    // With an error set, the request is refused without being carried out.
    const Value reply = error ? refuse(error) : respond(session, frame);
    session.send(commandFor(frame.command, reply), frame.sequence, reply);
  } catch (const std::exception& problem) {
    // A request that throws, such as one that can't be decoded, is logged and gets no reply; the
    // server goes on.
    engine::printError("cmd %d can't be answered: %s", frame.command, problem.what());
  }
}

Value GameServer::respond(Session& session, const Frame& frame) {
  // Comes before decoding, because the payload of a login is enciphered and logIn has to decipher
  // it first.
  if (frame.command == Cmd::account_login) return logIn(session, frame.payload);
  const Value request = protocol.decodeRequest(frame.command, frame.payload);
  if (frame.command == Cmd::heart_beat) {
    // Milliseconds, where the login's tick has whole seconds: 12.5 becomes 12500. It is answered
    // before a login too.
    return Value::record({{"syc", request["syc"]}, {"time", std::llround(now() * 1000)}});
  }
  if (session.player) return perform(*session.player.get(), frame.command, request);
  engine::printRelease("cmd %d is refused: nobody has logged in", frame.command);
  return refuse(kNotOpen);
}

Value GameServer::perform(Player& player, int command, const Value& request) {
  world.agenda.catchUp();
  const auto found = commands.find(command);
  if (found == commands.end()) {
    engine::printRelease("cmd %d is refused: no feature has it", command);
    return refuse(kNotOpen);
  }
  if (isTooLong(command, request)) return refuse(kTooLong);
  Value reply = found->second(player, request);
  // Features hear of successes alone, and before answer has sent the reply.
  if (reply["code"].toInt() == 0) tellDone(player, command, request, reply);
  return reply;
}

Value GameServer::logIn(Session& session, const std::string& cipher) {
  const auto payload = decipherLogin(loginKey_, cipher);
  const std::string account =
      payload ? protocol.decodeRequest(Cmd::account_login, *payload)["account"].print() : "";
  if (account.empty() || isTooLong(Cmd::account_login, account)) return refuse(kBadAccount);

  Player& player = getPlayer(account);
  // The order matters: the old connection is told while the player still points to it. Then this
  // session lets go of whomever it had before, and the two are joined.
  if (player.session && player.session.get() != &session) player.kick(kLoggedInElsewhere);
  if (session.player) session.player->session = {};
  session.player = &player;
  player.session = &session;
  player.lastSeen = now();
  at(now(), {this, [this, &player] { enter(player); }});  // once the reply is out
  return Value::record({{"reason", 0},
                        {"uid", player.id},
                        {"proto_ver", protocol.version()},
                        {"tick", static_cast<std::int64_t>(now())}});
}

/// Unless he plays on over another connection.
void GameServer::logOut(const Session& session) {
  // After a login elsewhere the player points to the newer session, so the end of the older one
  // stops here and he isn't taken for gone.
  if (!session.player || session.player->session.get() != &session) return;
  session.player->session = {};
  leave(*session.player.get());
}

void GameServer::leave(Player& player) {
  // Set before the features are told, so that onLeave finds the new time.
  player.lastSeen = now();
  for (const auto& feature : features_) feature->onLeave(player);
}

}  // namespace server
