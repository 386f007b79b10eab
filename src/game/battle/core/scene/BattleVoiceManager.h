#pragma once
#include <map>
#include <string>

#include "engine/scene/Component.h"

class CueSheet;

namespace btl {

// The voices of those who fight. A sheet is loaded as long as somebody holds its source.
//
//   voice_ = InGame::VoiceMan->AddCueSheetByRessetId(resset_id);
//   if (voice_) voice_->Play(Table::eID_UnitVoice::Damage1);
class BattleVoiceManager : public Component {
 public:
  // All who have the same voice share one.
  class Source {
   public:
    Source(std::uint16_t id, std::string name, std::shared_ptr<const CueSheet> sheet)
        : sheet_id_(id), cue_sheet_(std::move(name)), acb_(std::move(sheet)) {}
    Source(const Source&) = delete;
    ~Source() { Release(); }

    void Play(int unitvoice_id);  // nothing when the sheet lacks it
    void Stop();                  // these two mean the last one that was played
    bool IsPlaying() const;
    void Release();  // it is silent from here on

   private:
    std::uint16_t sheet_id_;
    std::string cue_sheet_;
    std::shared_ptr<const CueSheet> acb_;
    std::uint32_t handle_ = 0;
  };

  // Null for who has no voice.
  std::shared_ptr<Source> AddCueSheet(std::uint16_t sheet_id);
  std::shared_ptr<Source> AddCueSheetByRessetId(std::uint32_t resset_id);

  void destroyed() override;

 private:
  std::map<std::uint16_t, std::weak_ptr<Source>> Sources_;
};

}  // namespace btl
