#pragma once
#include "app/bsSingleton.h"

// Has what a screen needs downloaded before it opens. There is nothing to download yet.
class gsDownload : public bsSingleton<gsDownload> {};
