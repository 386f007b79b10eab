#pragma once
#include "engine/base/DateTime.h"
#include "engine/touch/TextInput.h"
#include "engine/ui/Picture.h"
#include "tables/ids/eM_Resource.h"
#include "ui/list/UIListBase.h"
#include "ui/list/UIPager.h"

// A board of short messages, each in a bubble; the newest stands at the end. A screen binds what it has of
// the members below, and says what happens.
class UIBulletinBoardBase : public UIBase {
 public:
  static constexpr int ChatPageObjects = 20;  // posts on a page

  struct Post {
    std::uint64_t no = 0;
    std::function<void(Ref<Picture>)> icon;  // shows who it is
    std::string name, text;
    std::uint32_t stamp = 0;  // in place of the text, by its id in M_Resource
    DateTime date;
    bool isOwn = false, mayErase = false;
  };

  // How many posts there are, at most five pages of which can be seen. The first one has the newest.
  void SetChatNum(int chatNum);
  int MaxChatPage() const;
  int GetCurrentPage() const { return currentPage; }
  // Those of the current page, whose end is shown first. Then the player can read on undisturbed, until the
  // first page has a new one.
  void ShowChat(std::vector<Post> posts);

  void SetActiveGuildChat(bool on);  // input and pages

  static std::string GetFixedPhraseMessage(std::uint16_t id);  // nothing when there is no such phrase
  static std::uint32_t GetStampResourceID(std::uint16_t id);   // 0 when there is no such stamp

  void wake() override;

 protected:
  virtual void OnPage() {}                                // another page is wanted: `ShowChat`
  virtual void OnSay(const std::string& text) = 0;        // the player has written
  virtual void OnErase(const Post& post) { (void)post; }  // he wants to take one back

  Add<UIListBase> list;
  Get<TextInput> inputBulletinBoard;
  Get<Label> labelWordCount, labelWordMax;
  Add<UICommonButton> buttonSayChat, buttonGuildChatPageLeft, buttonGuildChatPageRight;
  Get<SceneObject> markerGuildChatPage;                   // around the marks
  Get<SceneObject> objectGuildChat, objectGuildChatPage;  // input, pages
  // Of the bubbles' layouts: another's text, another's stamp, the player's text, his stamp.
  std::uint32_t firstBubble = Table::eM_Resource::ui_list_07;

 private:
  enum Kind { MemberChat, MemberStamp, SelfChat, SelfStamp };
  static int kindOf(const Post& post) { return (post.isOwn ? SelfChat : MemberChat) + (post.stamp != 0); }
  float heightOf(const Post& post);
  void show(SceneObject& bubble, const Post& post);
  void turn(int way);
  void countWords();
  std::string sendable() const;
  void say();

  std::vector<Post> posts_;
  std::array<Ref<SceneObject>, 4> rulers_;  // a hidden bubble of each kind
  int currentPage = 1, chatNum = 0;
};
