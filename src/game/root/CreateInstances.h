#pragma once

// Makes the managers in the order in which they are named.
template <class... All>
void createInstances() {
  (All::CreateInstance(), ...);
}
