#include <algorithm>
#include <set>

#include "GameClass.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Text.h"
#include "framework/LayoutBinding.h"
#include "types/ContentType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/common/EmojiInput.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/forum/ForumCom.h"
#include "ui/role/DhRank.h"
#include "util/RichTextUtil.h"

using engine::get;
using engine::ImageView;
using engine::Text;
using engine::Value;
using engine::Widget;

namespace {

/// What players say about a companion.
class AttendantComment : public UIer {
 public:
  AttendantComment(int tid, const Value& board);
  void notify(const Value& command, const Value& data) override;

 private:
  void add(const Value& comment);
  static void showLikes(Widget& item, std::int64_t count, bool isLiked);
  void askToLike(Widget& item, const Value& comment);
  void send(const std::string& text);

  int tid_;
  std::set<std::int64_t> liked_;  // by the player
  EmojiInput* input_ = nullptr;
  std::shared_ptr<engine::ListView> _lv;
  std::shared_ptr<Widget> _panTips;
  std::shared_ptr<Widget> _panItem;
  std::shared_ptr<Widget> _ItemMore;
};

AttendantComment::AttendantComment(int tid, const Value& board)
    : UIer("AttendantComment", Game->attendantCom), tid_(tid) {
  constexpr std::size_t kBest = 3;
  loadFullCsb("ui/attendant/attendantComment.csb");
  setViewType(ViewType::modal);
  bindWidgetList(*_root, {
                             {"panMain/lv", _lv},
                             {"panMain/panTips", _panTips},
                             {"panMain/panItem", _panItem},
                             {"panMain/ItemMore", _ItemMore},
                         });
  const auto sendText = [this](const std::string& text) { send(text); };
  input_ =
      &get<Widget>(*_root, "panMain").attach<EmojiInput>("comment_tips", EmojiInput::Send{this, sendText});

  for (const Value& id : board["ids"].items()) liked_.insert(id.toInt());
  Value::List comments = board["content"].items();
  std::ranges::stable_sort(comments, std::greater(),
                           [](const Value& comment) { return comment["liked"].toInt(); });
  for (std::size_t i = 0; i < comments.size(); ++i) {
    if (i == kBest) {
      const auto divider = cloneAndBind(*_ItemMore);
      divider->setVisible(true);
      _lv->pushBackCustomItem(divider);
    }
    add(comments[i]);
  }
  _panTips->setVisible(comments.empty());
}

void AttendantComment::add(const Value& comment) {
  constexpr float kAround = 64;
  const auto item = cloneAndBind(*_panItem);
  item->setVisible(true);
  auto& name = get<Text>(*item, "txtName");
  name.setString(comment["nick"].toText());
  setTextColor(name, DhRank::getDHNameColor(comment["dh"].toInt<int>(), true));
  auto& words = get<Widget>(*item, "panContent");
  const RichMessage message{.content = comment["content"].toText(),
                            .richtext_type = E_CONTENT_TYPE::CONTENT_FOR_CHAT,
                            .content_seq = {E_CONTENT_TYPE::CONTENT_FOR_CHAT}};
  Game->richTextUtil->createByParams(words, message, {.bIsC2 = true});
  item->setContentHeight(std::max(item->getContentHeight(), words.getContentHeight() + kAround));
  item->refreshLayout();

  showLikes(*item, comment["liked"].toInt(), liked_.contains(comment["id"].toInt()));
  const auto like = [this, item = item.get(), comment] { askToLike(*item, comment); };
  bindClickFunc(get<Widget>(*item, "panUp"), {this, like});
  _lv->pushBackCustomItem(item);
}

/// Who likes a comment does so for good.
void AttendantComment::showLikes(Widget& item, std::int64_t count, bool isLiked) {
  get<Text>(item, "panUp/txtNum").setString(std::to_string(count));
  get<ImageView>(item, "panUp/cb")
      .loadTexture(isLiked ? "gameres/attendant/like-on.png" : "gameres/attendant/like-off.png");
  get<Widget>(item, "panUp").setTouchEnabled(!isLiked);
}

void AttendantComment::askToLike(Widget& item, const Value& comment) {
  const auto onReply = [&item, count = comment["liked"].toInt()](const Value& reply) {
    if (reply["code"].toInt() == 0) showLikes(item, count + 1, true);
  };
  Game->forumCom->c2sLiked(ForumCom::COMPANION, tid_, comment["id"].toInt(), true, {&item, onReply});
}

/// The server tells of the new comment. Until then its words stay where they are.
void AttendantComment::send(const std::string& text) {
  const auto onReply = [this, text](const Value& reply) {
    if (reply["code"].toInt() == 0) input_->clear(text);
  };
  Game->forumCom->c2sAddComment(ForumCom::COMPANION, tid_, text, {this, onReply});
}

void AttendantComment::notify(const Value& command, const Value& data) {
  if (command == Value(12103) && data.has("content")) {
    add(data["content"]);
    _panTips->setVisible(false);
    _lv->scrollToItem(_lv->getItems().size() - 1);
  }
  UIer::notify(command, data);
}

}  // namespace

static const ScreenEntry screenEntry("ui.attendant.AttendantComment", "AttendantComment",
                                     [] { Game->attendantCom->openAttendantComment(2101); });

void AttendantCom::openAttendantComment(int tid) {
  const auto open = [tid](const Value& board) {
    std::make_shared<AttendantComment>(tid, board)->addToScene();
  };
  Game->forumCom->c2sGetCommentLst(ForumCom::COMPANION, tid, opening(open));
}
