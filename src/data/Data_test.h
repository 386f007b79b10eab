#pragma once
#include "app/Device_test.h"
#include "app/bsServerTime.h"
#include "app/save/SaveQueue.h"
#include "data/gdOutGame.h"
#include "data/gdUserData.h"
#include "engine/data/Json.h"
#include "tables/gdTable.h"

// A player's data for one test, with empty tables and a device of its own.
struct TestData {
  TestData() {
    gdTable::CreateInstance();
    gdUserData::CreateInstance();
    gdUserData::Instance()->Create();
  }
  ~TestData() {
    gdOutGame::DestroyInstance();
    gdUserData::DestroyInstance();
    gdTable::DestroyInstance();
    SaveQueue::DestroyInstance();
  }

  TestDevice device;
  SteppedTime time;
  Clock clock{time};
  bsServerTime server;
};

// A reply with this body: reply<EquipSaleResultProtocol>(R"({"delete_list":[1]})")
template <class Reply>
Reply reply(std::string_view body) {
  auto read = fromJson<typename Reply::BODY>(body);
  if (!read) throw std::runtime_error(read.error());
  Reply made;
  made.body = std::move(*read);
  return made;
}
