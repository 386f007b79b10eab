#pragma once
#include "app/Device_test.h"
#include "app/bsServerTime.h"
#include "app/save/SaveQueue.h"
#include "data/Received.h"
#include "data/gdOutGame.h"
#include "data/gdUserData.h"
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

// Takes this reply over, as when the server has sent it:
// received<EquipSaleExchange>(R"({"delete_list":[1]})")
template <class Exchange>
void received(std::string_view body, const typename Exchange::Request& sent = {}) {
  const auto reply = Exchange::receiver.newReply();
  if (const auto reason = Exchange::receiver.read(body, *reply); !reason.empty())
    throw std::runtime_error(reason);
  Exchange::receiver.received(&sent, *reply);
}
