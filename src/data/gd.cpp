/*
 * Creates the tables and then the player's data, skipping whichever exists, so waking again
 * replaces nothing.
 */
#include "data/gd.h"

#include "data/gdUserData.h"
#include "engine/content/Parts.h"
#include "tables/gdTable.h"

void gd::wake() {
  if (!gdTable::Instance()) {
    gdTable::CreateInstance();
    gdTable::Instance()->CreateRegident();
  }
  if (!gdUserData::Instance()) {
    gdUserData::CreateInstance();
    gdUserData::Instance()->Create();
  }
  isInitialized = true;
}

PART(gd);
