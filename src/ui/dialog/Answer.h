#pragma once
#include <memory>
#include <optional>

#include "engine/task/Task.h"

// What somebody who is asked will say: `if (const auto name = co_await answer) rename(*name);`. It is nothing
// when the question was dropped, so that nobody waits for ever.
template <class T>
class Answer {
  struct Given {
    std::optional<T> value;
    bool isOver = false;
  };
  std::shared_ptr<const Given> given_;
  explicit Answer(std::shared_ptr<const Given> given) : given_(std::move(given)) {}
  template <class>
  friend class Question;

 public:
  Answer() : given_(std::make_shared<Given>(Given{{}, true})) {}  // nobody is asked

  struct Waiting final : Wait {
    std::shared_ptr<const Given> given;
    explicit Waiting(std::shared_ptr<const Given> what) : given(std::move(what)) {}
    bool ready() override { return given->isOver; }
    bool await_ready() { return ready(); }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> self) {
      Tasks::get().wait(*self.promise().run, self, this);
    }
    std::optional<T> await_resume() const { return given->value; }
  };
  Waiting operator co_await() const { return Waiting(given_); }
};

// Kept by whoever is asked, and dropped when he goes.
template <class T>
class Question {
 public:
  Question() = default;
  Question(const Question&) = delete;
  ~Question() { drop(); }

  Answer<T> answer() const { return Answer<T>(given_); }
  void answer(T value) {  // the first one counts
    if (!std::exchange(given_->isOver, true)) given_->value = std::move(value);
  }
  void drop() { given_->isOver = true; }

 private:
  using Given = typename Answer<T>::Given;
  std::shared_ptr<Given> given_ = std::make_shared<Given>();
};
