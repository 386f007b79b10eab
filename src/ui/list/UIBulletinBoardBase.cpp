/*
 * Shows one page of posts as bubbles in a list and lets the player turn pages, write and erase. A
 * subclass hands posts to ShowChat, which keeps them in posts_; the callbacks set in wake read
 * posts_ by index when the list fills its rows, so posts_ and the list's count change together.
 * Turning a page empties the board and calls OnPage, upon which the subclass delivers other posts.
 * What is typed reaches OnSay by way of sendable.
 */
#include "ui/list/UIBulletinBoardBase.h"

#include "app/StringExtensions.h"
#include "engine/base/Text.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_FixedMessage.h"
#include "ui/common/cmnUIUtility.h"
#include "ui/widgets/ShowPicture.h"

namespace {

constexpr int mostPages = 5;
constexpr float gap = 32;  // between two texts or stamps

using Type = Table::eM_FixedMessageType;

const Table::M_FixedMessageRow* fixedMessage(int type, std::uint16_t id) {
  const auto* row = gdTable::Instance()->FixedMessage.Item(id);
  // A row of another type counts as missing, so a stamp's id gives no phrase and a phrase's id no
  // stamp.
  return row && row->message_type == type ? row : nullptr;
}

Ref<Label> labelOf(const SceneObject& bubble, std::string_view name) {
  return bubble.find(name)->get<Label>();
}

}  // namespace

std::string UIBulletinBoardBase::GetFixedPhraseMessage(std::uint16_t id) {
  const auto* row = fixedMessage(Type::eFixedPhrase, id);
  return row ? std::string(row->message) : "";
}

std::uint32_t UIBulletinBoardBase::GetStampResourceID(std::uint16_t id) {
  const auto* row = fixedMessage(Type::eStamp, id);
  return row ? row->stamp_img : 0;
}

void UIBulletinBoardBase::wake() {
  UIBase::wake();
  // Added in the order of Kind, because the list takes kindOf's number as an index into its row
  // kinds: an own stamp is 2 + 1 = 3, SelfStamp.
  for (int kind = MemberChat; kind <= SelfStamp; ++kind)
    list->AddRow<SceneObject>(
        firstBubble + static_cast<std::uint32_t>(kind), "guild_chat_list_{0:D6}",
        [this](SceneObject& bubble, int index) { show(bubble, posts_[static_cast<std::size_t>(index)]); });
  list->KindOf = [this](int index) { return kindOf(posts_[static_cast<std::size_t>(index)]); };
  list->HeightOf = [this](int index) { return heightOf(posts_[static_cast<std::size_t>(index)]); };

  buttonSayChat->SetCallback([this] { say(); });
  inputBulletinBoard->changed.subscribe(this, [this] { countWords(); });
  labelWordMax->setText(std::to_string(inputBulletinBoard->limit()));
  countWords();
  buttonGuildChatPageLeft->SetCallback([this] { turn(-1); });
  buttonGuildChatPageRight->SetCallback([this] { turn(1); });
  SetChatNum(0);
}

// ---- pages

int UIBulletinBoardBase::MaxChatPage() const {
  // No posts give -1 / 20 + 1 = 1, as the division cuts towards zero; 21 posts give 2 pages; 900
  // would give 45 and are held to 5.
  return std::clamp((chatNum - 1) / ChatPageObjects + 1, 1, mostPages);
}

void UIBulletinBoardBase::SetChatNum(int count) {
  chatNum = count;
  if (currentPage > MaxChatPage()) {  // that page has gone
    currentPage = MaxChatPage();
    ShowChat({});
  }
  PageMarks{markerGuildChatPage, buttonGuildChatPageLeft, buttonGuildChatPageRight}.Show(currentPage - 1,
                                                                                         MaxChatPage());
}

void UIBulletinBoardBase::turn(int way) {
  currentPage = std::clamp(currentPage + way, 1, MaxChatPage());
  SetChatNum(chatNum);
  // Emptied before OnPage, so that ShowChat finds nothing before the new posts and starts at their
  // end.
  ShowChat({});
  OnPage();
}

void UIBulletinBoardBase::SetActiveGuildChat(bool on) {
  objectGuildChat->setActive(on);
  objectGuildChatPage->setActive(on);
}

// ---- bubbles

void UIBulletinBoardBase::ShowChat(std::vector<Post> posts) {
  const std::vector<Post> before = std::exchange(posts_, std::move(posts));
  list->UpdateListData(static_cast<int>(posts_.size()));
  if (posts_.empty()) return;
  if (before.empty() || (currentPage == 1 && posts_.back().no > before.back().no))
    return list->SetScrollPosition(std::numeric_limits<float>::max());

  // What the player reads stays where it is, though posts above it have come or gone.
  const float place = list->ScrollPosition();
  // Finds the post at the upper edge and compares what stood above it with what stands there now.
  // With heights of 100 and place 250, posts 5 and 6 lie above post 7, so top is 200. If 5 goes
  // and a 4 of height 160 comes, topNow is 260 and the list moves to 310: still 50 into post 7.
  float top = 0, topNow = 0;
  auto read = before.begin();
  while (read + 1 != before.end() && top + heightOf(*read) <= place) top += heightOf(*read++);
  for (const Post& post : posts_)
    if (post.no < read->no) topNow += heightOf(post);
  if (topNow != top) list->SetScrollPosition(place + topNow - top);
}

float UIBulletinBoardBase::heightOf(const Post& post) {
  const int kind = kindOf(post);
  // One hidden bubble of a kind is made when first needed and then reused for measuring. It hangs
  // below the board, not the grid, so the list doesn't take it for a row.
  auto& ruler = rulers_[static_cast<std::size_t>(kind)];
  if (!ruler) {
    ruler = cmnUIUtility::CreatePrefab(firstBubble + static_cast<std::uint32_t>(kind), object());
    ruler->setActive(false);
  }
  const auto text = labelOf(*ruler, "label_01");
  text->setText(post.text);
  const float height = text ? text->height() : ruler->find("stamp")->get<Picture>()->height();
  // No line is lower than a grid cell: with cells of 100, a text of 40 gets 100 and one of 150
  // gets 182.
  return std::max(list->grid->cellHeight, height + gap);
}

void UIBulletinBoardBase::show(SceneObject& bubble, const Post& post) {
  if (post.icon) post.icon(bubble.find("icon/ic")->get<Picture>());
  labelOf(bubble, "label_00")->setText(post.name);
  labelOf(bubble, "label_01")->setText(post.text);
  labelOf(bubble, "label_date")->setText(post.date == DateTime{} ? "" : post.date.text("MM/dd HH:mm"));
  ShowPicture(bubble.find("stamp")->get<Picture>(), post.stamp);
  const auto erase = bubble.find("btn_eraser");
  erase->setActive(post.mayErase);
  // The button keeps a copy of the post, since posts_ may be replaced while the bubble is still
  // there.
  erase->getOrAdd<UICommonButton>()->SetCallback([this, post] { OnErase(post); });
}

// ---- what the player writes

void UIBulletinBoardBase::countWords() {
  labelWordCount->setText(std::to_string(utf16Length(inputBulletinBoard->text())));
  buttonSayChat->setEnabled(!StringExtensions::IsBlank(sendable()));
}

// Without the signs that can't be sent, of which it may consist.
std::string UIBulletinBoardBase::sendable() const {
  return StringExtensions::SanitizeBBCode(inputBulletinBoard->text(), true);
}

void UIBulletinBoardBase::say() {
  // Read before the field is emptied, as sendable takes its text from the field.
  const std::string text = sendable();
  inputBulletinBoard->setText("");
  OnSay(text);
}
