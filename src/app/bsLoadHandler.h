#pragma once
#include <any>
#include <memory>

// A load that a task can wait for: `co_await until([&] { return handler->IsFinish(); });`
class bsLoadHandler {
 public:
  virtual ~bsLoadHandler() = default;
  virtual bool IsFinish() const = 0;

  // The loaded asset, or nothing: it isn't there yet, couldn't be loaded, or is of another type.
  template <class T>
  std::shared_ptr<T> GetAsset() const {
    const std::any asset = Asset();
    const auto* held = std::any_cast<std::shared_ptr<T>>(&asset);
    return held ? *held : nullptr;
  }

 protected:
  virtual std::any Asset() const = 0;  // holds a std::shared_ptr
};
