/*
 * Puts a chat line into a balloon over its sender for five seconds. BBSSimpleChat chooses one of
 * twelve places, makes the balloon there on first use and later fills it again, so a new line
 * replaces the old one at that place. The balloon then looks after itself: in OnUpdate it follows
 * the speaker, or hides when its time is up. Both go by the server's clock.
 */
#include "game/battle/board/SimpleChat.h"

#include <algorithm>

#include "app/bsServerTime.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "tables/ids/ShortNames.h"
#include "ui/UIComponentBase.h"
#include "ui/widgets/ShowPicture.h"
#include "ui/widgets/UITweenManager.h"

namespace btl {

// It stands outside the unnamed namespace because the header declares it for chatCpList.
class SimpleChat : public UIComponentBase {
 public:
  static constexpr int backPos = 10, foesBackPos = 11;
  DateTime Date;  // when it goes

  void OnAwake() override { tweens_->InitFromObject(object()); }

  void SetChatData(const BBSLogData::ChatLog& line, DateTime finish, int place) {
    object()->setActive(true);
    Date = finish, myPos = place, avatarId = line.avatarID;
    logSW_->setActive(!line.stampID);
    log_->setText(line.stampID ? "" : line.text);
    stampSW_->setActive(line.stampID != 0);
    ShowPicture(stamp_, line.stampID);
    tail_->setActive(place < backPos);
    tail_->setScale({place < backPos / 2 ? -1.f : 1.f, 1});
    tweens_->playOnce(0);
    // Moves it to the new speaker at once, instead of leaving it at the last one's place until the
    // next update.
    OnUpdate();
  }
  void SetDepht(int depth) { depht_->setDepth(depth); }

  void OnUpdate() override {
    // This is tested before SetMyPos, which needs the character to exist. The two shared places
    // belong to nobody in particular, so balloons there stay until their time is up.
    const bool hasLeft = myPos < backPos && (InGame::CM->GetAvatarIDFromPlaceIdx(myPos) != avatarId ||
                                             !InGame::CM->GetCharacter(avatarId));
    if (hasLeft || Date < bsServerTime::get().GetDataTimeNow()) return object()->setActive(false);
    SetMyPos();
  }

 private:
  // The rear rows speak from below the buttons in the upper corners.
  Vec3 speaker() const {
    const BattleVariables& scene = *InGame::Variables;
    const float below = stampSW_->isActive() ? 70 : 0;
    if (myPos == backPos) return scene.commandButon[3]->worldPosition() + Vec3{0, -152 - below, 0};
    if (myPos == foesBackPos) return scene.menuButton->worldPosition() + Vec3{0, -178 - below, 0};
    // The stage and the interface have different cameras, so the point above the head goes through
    // the screen from one world to the other.
    const Vec3 head = InGame::CM->GetCharacter(avatarId)->object()->worldPosition() + Vec3{0, 180, 0};
    return scene.guiCamera->toWorld(scene.spriteAnimCamera->toScreen(head));
  }

  // Near the screen's edge the tail stays with the speaker, and the rest gives way.
  void SetMyPos() {
    constexpr float edge = 474, rim = 16;
    object()->setWorldPosition(speaker());
    const bool isStamp = stampSW_->isActive();
    // The object must have been moved first, since x is read from it. For a stamp 100 wide, reach
    // is 474 - 16 - 50 = 408; with the speaker at 450 the body is shifted by -42 and the tail
    // stays at 450.
    const float reach = edge - rim - (isStamp ? stamp_->width() : log_->width()) / 2,
                x = object()->position().x;
    const auto body = isStamp ? stampSW_ : logSW_;
    body->setPosition({std::max(-reach, std::min(x, reach)) - x, body->position().y});
  }

  Get<Panel> depht_{this, ""};
  Add<UITweenManager> tweens_{this, ""};
  Get<SceneObject> tail_{this, "tail"};
  Get<SceneObject> logSW_{this, "fukidasi_01"};
  Get<Label> log_{this, "fukidasi_01/Label"};
  Get<SceneObject> stampSW_{this, "stamp_01"};
  Get<Picture> stamp_{this, "stamp_01/Texture"};
  int myPos = 0;
  std::int64_t avatarId = 0;
};

namespace {

// In PvP the dead lose their place in front, and speak from the shared place of their team. So
// does anyone for whom GetFrontNo has a negative number.
int balloonPlaceOf(const CBattleAvatarInfo& avatar) {
  const bool stands = avatar.isForward() && !(BattleData::IsPvP() && avatar.isDead());
  const int place = stands ? InGame::CM->GetFrontNo(avatar.avatarID) : -1;
  return place >= 0 ? place : avatar.isAlly() ? SimpleChat::backPos : SimpleChat::foesBackPos;
}

}  // namespace

void BBSSimpleChat::SetChatData(const BBSLogData::ChatLog& line) {
  constexpr int topDepth = 49;
  const TimeSpan DispTime = TimeSpan::seconds(5);
  const DateTime now = bsServerTime::get().GetDataTimeNow();
  const CBattleAvatarInfo& sender = InGame::CM->GetAvatar(line.avatarID);
  // Age only decides whether a line is shown at all. One that is four seconds old still gets its
  // full five seconds, because the end is counted from now.
  if (!line.now || *line.now + DispTime <= now || sender.avatarID == 0) return;

  const int place = balloonPlaceOf(sender);
  auto& balloon = chatCpList.at(place);
  if (!balloon)
    balloon = BattleResource::LoadPrefab(Resource::quick_chat, true, InGame::Variables->guiCamera->object())
                  ->add<SimpleChat>();
  if (!balloon) return;
  balloon->SetChatData(line, now + DispTime, place);

  // The older one lies on top: it has less time left to be read.
  for (const auto& one : chatCpList) {
    // With three balloons the oldest gets 49, the next 48 and the newest 47. Hidden ones are
    // counted too, which leaves the order as it is; twelve go down to 38 at the lowest.
    const auto isOlder = [&](const auto& other) { return other && other->Date < one->Date; };
    if (one) one->SetDepht(topDepth - static_cast<int>(std::ranges::count_if(chatCpList, isOlder)));
  }
}

}  // namespace btl
