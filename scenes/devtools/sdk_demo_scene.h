#pragma once

// Defines the scene "SdkDemo", in which developers try out the SDK by itself. The game never loads it.
void DefineSdkDemo();
