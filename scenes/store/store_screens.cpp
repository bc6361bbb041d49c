#include "scenes/store/store_screens.h"

#include "scenes/store/chain_offer_screen.h"
#include "scenes/store/event_button.h"
#include "scenes/store/offer_pop_ups.h"
#include "scenes/store/payment_window.h"
#include "scenes/store/piggy_bank_screen.h"
#include "scenes/store/shop_screen.h"
#include "scenes/store/starter_pack_screen.h"
#include "scenes/store/video_window.h"

void AddStoreScreens(Ref<SceneObject> controllers) {
    AddPayments();
    AddVideos();
    AddShop(controllers);
    AddEventButton(controllers);
    AddChainOffers(controllers);
    AddPiggyBank(controllers);
    AddStarterPack(controllers);
    AddOfferPopUps(controllers);
}
