#pragma once

#include <cstdint>
#include <set>
#include <vector>

#include "ui/common/PlayerLine.h"
#include "ui/common/UIer.h"
#include "ui/mail/MailType.h"

namespace engine {
class CheckBox;
class ScrollView;
class Text;
}  // namespace engine

/// Lets the player choose friends or members of his league: whom he writes to, or invites into his league.
/// Those whom he writes to are told by `ON_CHOOSE_CONTACT`.
class ContactUI : public UIer {
 public:
  explicit ContactUI(E_CONTACT_MODE::Type mode);

 private:
  enum Tab { Friends = 1, League = 2 };

  void showTab(int tab);
  std::vector<PlayerBrief> findPlayers() const;
  /// Only who leads the league may write to several members at once.
  bool canChooseSeveral() const;
  void showPlayers();
  void showPlayer(engine::Widget& cell, const PlayerBrief& player);
  void choose(std::int64_t player);
  void chooseAll();
  void confirm();

  E_CONTACT_MODE::Type mode_;
  int tab_ = Friends;
  std::vector<PlayerBrief> players_;
  std::set<std::int64_t> chosen_;

  std::shared_ptr<engine::ScrollView> _scvPlayers;
  std::shared_ptr<engine::Widget> _player;
  std::shared_ptr<engine::Text> _txtEmpty;
  std::shared_ptr<engine::Text> _txtHint;
  std::shared_ptr<engine::CheckBox> _cbAll;
};
