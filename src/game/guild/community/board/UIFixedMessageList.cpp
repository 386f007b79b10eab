/*
 * Fills the two lists of ready-made messages, phrases and stamps, and keeps track of the one
 * chosen. Each list copies its kind of row from the table when it awakes, and Offer then shows
 * them with nothing chosen. A tap stores the id, has the rows set up again and tells the owner
 * through OnChoose.
 */
#include "game/guild/community/board/UIFixedMessageList.h"

#include "game/Screens.h"
#include "tables/ids/Values.h"

namespace {

struct UIGuildFixedPhraseListButton : UIBase {
  Get<Label> labelFixedPhrase{this, "btn_btn03_b_00/label_00"};
  Add<UICommonButton> button{this, "btn_btn03_b_00"};

  void SetListButton(const Table::M_FixedMessageRow& phrase, bool isChosen) {
    labelFixedPhrase->setText(std::string(phrase.message));
    button->setEnabled(!isChosen);
  }
};

struct UIGuildStampListButton : UIBase {
  Get<Picture> iconStampTexture{this, "btn_stamp/stamp_01"};
  Add<UICommonButton> button{this, "btn_stamp"};
  Get<SceneObject> objTransform{this, "forcus_pos"};
  Ref<SceneObject> iconCursor;
  std::uint32_t shown = 0;

  void SetListButton(const Table::M_FixedMessageRow& stamp, bool isChosen) {
    // Rows are set up again at every choice, so the picture is loaded only when the row gets
    // another stamp.
    if (std::exchange(shown, stamp.stamp_img) != stamp.stamp_img) ShowPicture(iconStampTexture, shown);
    button->setEnabled(!isChosen);
    // The cursor is made when a cell is first chosen and is then only shown or hidden.
    if (isChosen && !iconCursor) {
      iconCursor = cmnUIUtility::CreatePrefab(Resource::ic_forcus_cur, objTransform);
      iconCursor->setLayerOfTree(object()->layer());
    }
    iconCursor->setActive(isChosen);
  }
};

}  // namespace

template <class Button>
void UIFixedMessageList::MakeOf(std::uint8_t message_type, std::uint32_t res_id, std::string name) {
  // Id 0 is left out because messageID uses 0 for no choice.
  for (const auto& row : gdTable::Instance()->FixedMessage)
    if (row.message_type == message_type && row.fixed_message_id != 0) messages_.push_back(row);
  AddRow<Button>(res_id, std::move(name), [this](Button& row, int index) {
    const std::uint16_t id = messages_[index].fixed_message_id;
    row.SetListButton(messages_[index], id == messageID);
    row.button->SetCallback([this, id] {
      // Stored first, since setting up the rows and the owner's OnChoose both go by it.
      messageID = id;
      ResetListData();
      if (OnChoose) OnChoose();
    });
  });
}

void UIFixedMessageList::Offer() {
  messageID = 0;
  InitListData(static_cast<int>(messages_.size()));
}

void UIGuildFixedPhraseList::OnAwake() {
  MakeOf<UIGuildFixedPhraseListButton>(Table::eM_FixedMessageType::eFixedPhrase, Resource::ui_list_11,
                                       "gift_fixed_phrase_list_{0:D3}");
}

void UIGuildStampList::OnAwake() {
  MakeOf<UIGuildStampListButton>(Table::eM_FixedMessageType::eStamp, Resource::ui_list_12,
                                 "gift_stamp_list_{0:D3}");
}
