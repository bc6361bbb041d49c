#pragma once
#include "scenes/kit/ui.h"
#include "ui/motion/ui_upgrade_flash.h"

// Lets a picture light up, with a burst of sparks, whenever what it shows has become better.
Ref<UIUpgradeFlash> AddUpgradeFlash(Ui picture);
// Sparks that burst from the middle of an element.
Ref<UiParticles> AddSparks(Ui parent, int count);
