#pragma once

// Tells how a purchase goes, for what is handed over without the payment window.
void AddPurchaseOverlay();
