#pragma once

// What a shot may carry on top of its usual strength. Adrenalin shuts the others out.
enum class BoostEffect { NONE, DAMAGE, EXPLOSION, ADRENALIN };
