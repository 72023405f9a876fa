/*
 * Dresses a given widget as a card and plays what happens to it: lighting up, burning and moving.
 * The constructors work out ring, portrait and skill and pass them to setUp(), which also makes a
 * tap describe the skill. The widget is held by reference and must outlive the card.
 */
#include "plateform/battle/views/HeadCard.h"

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "config/SkillConfig.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/views/BattleActor.h"
#include "plateform/battle/views/BattleSide.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/common/Clicks.h"
#include "ui/common/WidgetLooks.h"

namespace action = engine::action;
using engine::ImageView;
using engine::Widget;

namespace {

constexpr const char* kFire = "headout_spine";

const IconTable kRaceMarks({
    {E_ATTENDANT_RACE::SPRITE, "gameres/fonts/word/font_sc26.png"},
    {E_ATTENDANT_RACE::DEMON, "gameres/fonts/word/font_sc27.png"},
    {E_ATTENDANT_RACE::GHOST, "gameres/fonts/word/font_sc28.png"},
    {E_ATTENDANT_RACE::MONSTER, "gameres/fonts/word/font_sc29.png"},
});

}  // namespace

HeadCard::HeadCard(Widget& widget, const BattleSide& side, const BattleAttendant& companion)
    : card(widget), id(companion.atd_tid) {
  // Monsters have never broken through: they look as companions of their level do.
  const bool isMonster = side.getTeam().isNPC();
  const int breach = isMonster ? getAttendantBreachByLevel(id, companion.lv) : companion.breach;
  // A monster's ring follows the quality that its derived breach gives, a player's companion has
  // the icon of its own breach. Without skills the card gets 0, which setUp() takes as nothing to
  // describe.
  setUp(side, isMonster ? BattleRingColor[getAttendantQuality(id, breach)] : E_ATTENDANT_ICON[breach],
        engine::formatText("gameres/icon/monster/%d.png", id),
        companion.skill_id.empty() ? 0 : companion.skill_id.front());
  const auto* row = BaseAttendantConfig.find(id);
  // An id without a row leaves the race and rarity pictures of the widget as they are.
  if (!row) return;
  fitIconSize(engine::get<ImageView>(card, "imgRace"), kRaceMarks[static_cast<int>(row->race)]);
  fitIconSize(engine::get<ImageView>(card, "img_xiyou"),
              E_ATTENDANT_RARITY_ICON[static_cast<int>(row->rarity)]);
}

HeadCard::HeadCard(Widget& widget, const BattleSide& side, int skill) : card(widget), id(skill) {
  const auto* row = SkillConfig.find(skill);
  setUp(side, BattleRingColor[1], row ? SkillConfig.icon2(skill) : "", skill);
}

void HeadCard::setUp(const BattleSide& side, const std::string& frame, const std::string& portrait,
                     int skill) {
  card.setVisible(true);
  engine::get<ImageView>(card, "skillkuang").loadTexture(frame);
  fitIconSize(engine::get<ImageView>(card, "panimg/img"), portrait, IconFit::Cover);
  // The handler copies the skill and the side and doesn't touch the card object.
  bindClickFunc(card, {Game->battleCom, [skill, which = side.side] {
                         if (skill != 0) Game->battleCom->openDescUI(BattleDescType::SKILL, skill, which);
                       }});
}

void HeadCard::light() {
  constexpr double kSeconds = 0.4;
  constexpr float kScale = 0.8F;
  // Cards resting in the row are scaled to 0.6, so 0.8 makes this one stand out.
  card.runAction(action::scaleTo(kSeconds, kScale));
  engine::get<Widget>(card, "img_black").runAction(action::fadeOut(kSeconds));
}

void HeadCard::setFire(bool burns) {
  // The old fire goes in either case, so lighting it twice doesn't leave two nodes of the same
  // name.
  if (engine::Node* fire = card.getChildByName(kFire)) fire->removeSelf();
  if (!burns) return;
  const auto fire =
      std::make_shared<BattleActor>("battle/modeleff/head_out/skeleton", Actor::Params{.ani = "animation"});
  fire->setName(kFire);
  card.addChild(fire);
  fire->alignCenter();
}

void HeadCard::move(double delay, double seconds, engine::Vec2 place) {
  // Stops only the last move; fades and scalings that run on the card go on. That lets a new
  // sorting overrule the way to an earlier place without spoiling the card's other actions.
  if (way_) way_->stop();
  way_ = action::sequence({action::delay(delay), action::moveTo(seconds, place)});
  card.runAction(way_);
}
