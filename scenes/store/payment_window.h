#pragma once

// Where the player pays on a desktop, and where they find what they paid for and never got.
void AddPayments();
