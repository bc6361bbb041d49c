#pragma once
#include <filesystem>
#include <mutex>

#include "engine/data/json.h"

// The part of the service that sells: it prepares orders, hears when they were paid, and keeps
// them until the player has what they bought. An order goes this way only once.
class Payments {
public:
    // Keeps its orders in this folder.
    explicit Payments(std::filesystem::path folder) : file(std::move(folder) / "orders.json") {}

    // What is asked is the end of the address: "prepay", "verify".
    Json Answer(const std::string& asked, const Json& question);

private:
    struct Order;
    struct Orders;

    Json Prepare(Orders& orders, const Json& question) const;
    Json TakeMoney(Orders& orders, const Json& question) const;
    Json Verify(Orders& orders, const Json& question) const;
    Json BookReward(Orders& orders, const Json& question) const;
    Json ListPaid(Orders& orders, const Json& question) const;

    std::filesystem::path file;
    std::mutex mutex;  // questions come on several threads
};
