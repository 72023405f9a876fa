/*
 * Opens each registered screen while numbers in the server's messages are replaced at random;
 * there is nothing to compare, the client only has to get through. ScriptedNetwork hands the bytes
 * to damageFrames, which splits them into frames, decodes each payload, damages it and encodes it
 * again. The generator is seeded with the test's parameter and shared by all screens, so what one
 * screen receives also depends on those visited before it.
 */
#include <cstdlib>
#include <iterator>
#include <limits>
#include <random>

#include "engine/scene/Director.h"
#include "lib/protocol/Commands.h"
#include "lib/protocol/Frame.h"
#include "lib/protocol/Protocol.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "support/ScriptedNetwork.h"
#include "types/CommType.h"
#include "ui/common/ScreenEntry.h"

namespace {

using engine::Value;

/// What the server sends, answers and pushes, comes with numbers that can't be right. The client may show
/// nonsense then, but it lives.
class DamagedNumbersTest : public PlayTest, public testing::WithParamInterface<unsigned> {
 protected:
  DamagedNumbersTest() {
    // The scene is entered before the hook is set, so the way into the game runs on undamaged
    // messages.
    view_ = &game_.enterScene();
    ScriptedNetwork::get().change = [this](std::string_view bytes) { return damageFrames(bytes); };
  }

  std::string damageFrames(std::string_view bytes) {
    std::string damaged;
    // The reader is a member, so that bytes of an unfinished frame can wait there for the next
    // call.
    frames_.add(bytes);
    while (auto frame = frames_.next()) {
      const std::string& message = protocol.messageOf(frame->command);
      // Spared frames are still passed on, with their payload as it came.
      const bool isSpared = frame->command == Cmd::heart_beat || frame->command == Cmd::account_logout;
      if (!isSpared) {
        frame->payload = protocol.encode(message, damage(protocol.decode(message, frame->payload)));
      }
      damaged += frame->toBytes();
    }
    return damaged;
  }

  Value damage(const Value& value) {
    // The limits of 64 and 32 bits, the bounds up to which a double holds every whole number, and
    // small values that are wrong as a count or an index.
    constexpr std::int64_t kWild[] = {std::numeric_limits<std::int64_t>::max(),
                                      1LL << 53,
                                      -(1LL << 53),
                                      2147483647,
                                      -2147483648LL,
                                      -1,
                                      0,
                                      255,
                                      100000};
    if (value.isRecord()) {
      Value record = value;
      for (const auto& [name, field] : value.fields()) {
        // The code is kept at every depth, so an answer that reports success still does, and its
        // damaged fields get read.
        if (name != "code") record.set(name, damage(field));
      }
      return record;
    }
    if (value.isList()) {
      Value::List list;
      for (const Value& item : value.items()) list.push_back(damage(item));
      return list;
    }
    // About one number in five is replaced; texts and other values stay as they are.
    return value.isNumber() && random_() % 5 == 0 ? Value(kWild[random_() % std::size(kWild)]) : value;
  }

  void visit(const ScreenEntry::Screen& entry) {
    entry.open();
    play(0.5);
    Game->uiManager->closeAllView();
    // Some screens bring a scene of their own, which has to go before the next visit, along with
    // Game's note of it.
    if (Game->getNowScenceObj() != view_) {
      engine::director().popScene();
      Game->setNowScenceObj(view_);
      Game->setScenceIdx(SCENCE_ID::PLATEFORM);
    }
    Game->uiManager->closeView("HomeView");
    play(0.1);
  }

  FrameReader frames_;
  engine::Node* view_;
  std::mt19937 random_{GetParam()};
};

TEST_P(DamagedNumbersTest, HurtNobody) {
  for (const auto& [path, entry] : ScreenEntry::all()) {
    SCOPED_TRACE(path);
    visit(entry);
  }
}

/// SEEDS=100 tries so many kinds of damage.
unsigned damageSeeds() {
  const char* const seeds = std::getenv("SEEDS");
  return seeds ? static_cast<unsigned>(std::strtoul(seeds, nullptr, 10)) : 3;
}
// The range leaves out its end, hence the + 1: without SEEDS it is Range(1, 4) and gives the seeds
// 1, 2 and 3.
INSTANTIATE_TEST_SUITE_P(Seeds, DamagedNumbersTest, testing::Range(1U, damageSeeds() + 1));

}  // namespace
