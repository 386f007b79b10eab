/*
 * Runs one script in three phases: a start-up function once, then the frame function, taken up
 * again in each Update() until it no longer suspends, and last an end function whose return value
 * becomes the result. An error in any phase is marked by fail(), and one in the frame function
 * still leads through the end function. Result, answers and failure mark are held outside the
 * engine, so they outlive Release().
 */
#include "game/story/gsAdv.h"

#include "app/Debug.h"
#include "app/bs.h"
#include "app/bsApplication.h"
#include "assets/bundles/gdResource.h"
#include "engine/base/Format.h"
#include "game/story/StoryEngine.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Resource.h"

gsAdv::gsAdv() : backKey_(bs::App->PushApplicationBack({})) {}
gsAdv::~gsAdv() = default;

void gsAdv::Initialize(std::uint32_t resourceId) {
  constexpr std::uint32_t stackSize = 4096;
  const auto* row = gdTable::Instance()->Resource.Item(resourceId);
  name_ = row ? std::string(row->path) : std::to_string(resourceId);
  // Set before the load, so that a script that fails to load still gets an Update().
  IsFrameProcExecute_ = true;

  const auto image =
      gdResource::LoadDownload<const Bytes>(resourceId, gdResource::SCENE)->GetAsset<const Bytes>();
  ScriptEngine_ = std::make_unique<StoryEngine>();
  if (!ScriptEngine_->init(image ? *image : Bytes{}, stackSize)) return fail();
  ScriptOneShotExec(qk::INITPROC);
  ScriptEngine_->setEntryPoint(qk::FRAMEPROC);
}

void gsAdv::Initialize(const std::string& path) {
  const auto* row = gdResource::FindByPath(path + ".bytes");
  Initialize(row ? row->resource_id : 0);
}

void gsAdv::Update() {
  if (IsDone() || !ScriptUpdateFrameProc()) return;
  result_ = ScriptOneShotExec(qk::ENDPROC);
  // Copied now, since Release() destroys the engine that holds them.
  answers_ = ScriptEngine_->quiz.QuizSelected;
  if (isFailed_) ScriptEngine_->Recover();
  IsFrameProcExecute_ = false;
}

// Whether it has come to an end, of whichever kind.
bool gsAdv::ScriptUpdateFrameProc() {
  const auto outcome = ScriptEngine_->execute();
  if (outcome == gsQScriptEngine::Failed)
    fail();
  else if (outcome != gsQScriptEngine::Suspended)
    Debug::Log("ScriptUpdateFrameProc() : success!");
  return outcome != gsQScriptEngine::Suspended;
}

int gsAdv::ScriptOneShotExec(std::uint32_t function) {
  const auto result = ScriptEngine_->executeAtOnce(function, 0);
  // A failed call counts as result 0, so IsFailed() has to be asked to tell it from a real 0.
  if (!result) fail();
  return result.value_or(0);
}

// Only the first error is told: the others follow from it.
void gsAdv::fail() {
  if (std::exchange(isFailed_, true)) return;
  Log::error(formatText("script {0} has failed in line {1} with error {2}", name_, ScriptEngine_->line(),
                        int{ScriptEngine_->error()}));
}

void gsAdv::Release() {
  IsFrameProcExecute_ = false;
  ScriptEngine_.reset();
  backKey_.drop();
}

Task<> gsAdv::Play() {
  for (Update(); !IsDone(); Update()) co_await nextFrame();
  Release();
}
