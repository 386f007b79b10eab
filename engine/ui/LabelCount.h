#pragma once

// How often labels have laid out their texts so far. A screen in which nothing changes adds none.
long labelsLaidOut();
