// A game that is killed while something is paid: whoever starts it again has what was paid for, and has it once.
#include <filesystem>

#include "engine/data/assets.h"
#include "engine/data/on_disk.h"
#include "engine/net/web.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/iap/mv_iap_controller.h"
#include "home/store/iap/no_rv_store_controller.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/starter_pack_controller.h"
#include "home/store/offers/starter_pack_popup.h"
#include "home/store/piggy_bank/piggy_bank_controller.h"
#include "home/store/piggy_bank/piggy_bank_pop_up.h"
#include "home/store/platform/minigame_fix_product_panel.h"
#include "player/career/game_controller.h"
#include "sdk/payments/iap.h"
#include "sdk/payments/test_payment.h"
#include "tests/scenes/belongings.h"
#include "tests/scenes/started_game.h"

namespace fs = std::filesystem;
using Mistvale::IAP::TestPayment;
using namespace Tessaro::Internal::IAP;

namespace {

// With what one has for some days.
struct Possessions {
    Belongings all;
    int daysOfPass = 0, daysWithoutVideos = 0;
    bool operator==(const Possessions&) const = default;

    static Possessions Now() {
        const bool hasNoVideos = StoreController::Instance()->NoRVOwned();
        return {Belongings::Now(), RoundToInt(ForgePassController::Instance()->GetTimeLeft().TotalDays()),
                hasNoVideos ? RoundToInt(NoRV_StoreController::Instance()->GetTimeLeft().TotalDays()) : 0};
    }
    friend void PrintTo(const Possessions& now, std::ostream* out) {
        PrintTo(now.all, out);
        *out << ", " << now.daysOfPass << " days of the pass and " << now.daysWithoutVideos << " without videos";
    }
};

class KilledPurchase : public StartScreen {
protected:
    void SetUp() override {
        ASSERT_TRUE(ComeFar());
        Web::Finish(1);
        Application::RunFrames(2);
        // An event that sells all that events sell has begun, and the player has come back since.
        for (int hour : {10, 11}) {
            DeviceClock::GoOnFrom(DateTime(2026, 5, 27, hour));
            StartAgain();
            ASSERT_TRUE(PlayUntil([] { return ChainOfferController::Instance()->GetCurrentStep(); }));
        }
    }
    void TearDown() override { Web::Finish(1); }

    // Another program, and another service, find what is on the disk.
    void StartAgain(const fs::path& moment = {}) {
        Web::Finish(1);
        Frame::Reset();
        Preferences::CloseDevice();
        RestartProcess();
        today.reset();
        if (!moment.empty()) Copy(moment, disk);
        today.emplace(disk / "service");
        Mistvale::Endpoints::SetBase("http://127.0.0.1:" + std::to_string(today->Start()));
        DefineScenes();
        Scene::Load("BootScene");
        Play(0.1);
        ASSERT_TRUE(PlayToMenu());
    }
    // The service may be writing meanwhile: what is on its way isn't there yet.
    static void Copy(const fs::path& from, const fs::path& to) {
        for (const char* part : {"preferences.db", "preferences.db-wal", "preferences.db-shm", "service"})
            fs::remove_all(to / part);
        for (const auto& entry : fs::recursive_directory_iterator(from)) {
            const fs::path name = entry.path().lexically_relative(from);
            if (entry.is_directory() || *name.begin() == "moments" || name.extension() == ".new") continue;
            fs::create_directories((to / name).parent_path());
            std::error_code isGone;
            fs::copy_file(entry.path(), to / name, fs::copy_options::overwrite_existing, isGone);
        }
    }
    // Whenever the disk or the orders of the service have changed, from the payment on.
    void Remember() {
        const std::string known = ReadFile(orders).value_or("");
        if (moments.empty() && known.find("\"paid\"") == known.npos) return;
        lastKnown = known;
        moments.push_back(disk / "moments" / std::to_string(moments.size()));
        Copy(disk, moments.back());
    }

    // None for what has a window of its own.
    static Ref<IAPUIItem> TileOf(const std::string& product) {
        for (const auto& tile : SceneObject::FindAll<IAPUIItem>(SceneObject::Inactive::Included))
            if (tile->itemDataSO && tile->ProductID() == product) return tile;
        return nullptr;
    }
    static void Order(const std::string& product) {
        if (product == StarterPackController::ProductId)
            return SceneObject::FindAll<StarterPackPopup>(SceneObject::Inactive::Included).front()->Purchase();
        if (product.find(".event.") != product.npos) {
            auto chain = ChainOfferController::Instance();
            while (chain->GetCurrentStep()->IsFree()) chain->ClaimFreeStep();
            ASSERT_EQ(chain->GetCurrentStep()->productID, product);
            return chain->PurchasePaidStep([](bool, const auto&) {}, false);
        }
        if (product.find(".piggy.") != product.npos) {
            PiggyBankController::Instance()->DebugFillToCapacity();
            PiggyBankPopUp::Instance->Open();
        }
        TileOf(product)->OnClick();
    }
    static bool IsReported() { return Preferences::Device().GetString("CompletedOrders", "[]") == "[]"; }
    void Buy(const std::string& product) {
        moments.clear();
        Order(product);
        ASSERT_TRUE(PlayUntil([] { return bool(SceneObject::Find<TestPayment>()); })) << product;
        const Ref<Component> listener = MVIAPController::Instance();
        onDiskChanged.Add(listener, [this] { Remember(); });
        SceneObject::Find<TestPayment>()->Confirm();
        ASSERT_TRUE(PlayUntil([this] {
            if (ReadFile(orders) != lastKnown) Remember();
            return !moments.empty() && lastKnown.find("\"paid\"") == lastKnown.npos && IsReported();
        })) << product;
        onDiskChanged.RemoveAllOf(&*listener);
    }
    static void CollectWhatIsMissing() {
        if (Mistvale::IAP::IAP::PaidOrders().empty()) return;
        GameController::Instance()->OnRestorePurchaseClick();
        ASSERT_TRUE(PlayUntil([] { return bool(SceneObject::Find<MinigameFixProductPanel>()); }));
        for (const auto& row : SceneObject::FindAll<MinigameFixProductInfo>()) row->FixProduct();
    }

    const fs::path disk = Paths::UserData(), orders = disk / "service/payments/orders.json";
    std::string lastKnown;
    std::vector<fs::path> moments;
    std::optional<StandIn> today;
};

TEST_F(KilledPurchase, BringsWhatWasPaidForOnce) {
    const auto products = Assets<IapProductConfig>::Load("config/products");
    int sold = 0;
    for (const ProductInfo& product : products->ProductInfos) {
        const std::string& id = product.ProductId;
        if (id == "ravelok.ceshi") continue;                                       // sold to developers
        if (id == "ravelok.pass.forge" || id == "ravelok.ads.no_video") continue;  // others get them for some days
        // One heap of gems stands for all, and so does one piggy bank.
        if ((id.find("gems") != id.npos || id.find("piggy") != id.npos) && !id.ends_with("1")) continue;
        if (auto tile = TileOf(id); tile && tile->IsBought()) continue;  // it came in a larger pack

        const Possessions before = Possessions::Now();
        Buy(id);
        if (HasFatalFailure()) return;
        const Possessions whole = Possessions::Now();
        EXPECT_FALSE(whole == before) << id;
        EXPECT_GE(moments.size(), 3u) << id;
        for (const fs::path& moment : moments) {
            StartAgain(moment);
            CollectWhatIsMissing();
            if (HasFatalFailure()) return;
            EXPECT_EQ(Possessions::Now(), whole) << id << ", killed at moment " << moment.filename();
            EXPECT_TRUE(PlayUntil([this] { return ReadFile(orders)->find("\"paid\"") == std::string::npos; })) << id;
        }
        ++sold;
    }
    EXPECT_GE(sold, 13);
}

// The service has forgotten the order by then.
TEST_F(KilledPurchase, ComesBackWithTheSaveOfTheCloud) {
    Buy("ravelok.gems.1");
    const Possessions whole = Possessions::Now();
    Web::Finish(1);
    const fs::path withoutSave = disk / "moments/last";
    Copy(disk, withoutSave);
    for (const char* part : {"preferences.db", "preferences.db-wal", "preferences.db-shm"})
        fs::remove(withoutSave / part);
    StartAgain(withoutSave);
    EXPECT_EQ(Possessions::Now(), whole);
}

}  // namespace
