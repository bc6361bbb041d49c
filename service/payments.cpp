#include "service/payments.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/base/device_clock.h"
#include "engine/codec/hash.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"
#include "service/kept.h"

struct Payments::Order {
    std::string id, appId, openId, productId, productName;
    int amount = 0;                  // in hundredths of a yuan
    std::string status = "created";  // then "paid", then "rewarded"
    std::string createdAt;

    static void Fields(auto& field) {
        field("id", &Order::id)("appId", &Order::appId)("openId", &Order::openId)("productId", &Order::productId);
        field("productName", &Order::productName)("amount", &Order::amount)("status", &Order::status);
        field("createdAt", &Order::createdAt);
    }
};

struct Payments::Orders {
    std::vector<Order> orders;
    static void Fields(auto& field) { field("orders", &Orders::orders); }

    // Only to who it belongs to.
    Order* Find(const Json& question);
};

namespace {

struct Product {
    std::string id, title, name;  // the key of its words for players, and how reports call it
    double price = 0;
    static void Fields(auto& field) {
        field("ProductId", &Product::id)("ProductName", &Product::title)("EventName", &Product::name);
        field("Price", &Product::price);
    }
};

struct Products {
    std::vector<Product> all;
    static void Fields(auto& field) { field("ProductInfos", &Products::all); }
};

std::string TextOf(const Json& question, std::string_view member) {
    const Json* found = question.Find(member);
    return found && found->Is<std::string>() ? found->As<std::string>() : "";
}

std::vector<Product> AllProducts() {
    return FromText<Products>(ReadResource("config/products.json").value_or("{}"), "config/products.json").all;
}

Json Success(Json data) { return Json::Object{{"errCode", 0}, {"errMsg", ""}, {"data", std::move(data)}}; }
Json Refusal(int code, const char* reason) { return Json::Object{{"errCode", code}, {"errMsg", reason}}; }
Json UnknownOrder() { return Refusal(404, "unknown order"); }
Json Unpaid() { return Refusal(402, "not paid"); }

}  // namespace

Payments::Order* Payments::Orders::Find(const Json& question) {
    auto found = std::ranges::find(orders, TextOf(question, "orderId"), &Order::id);
    bool isTheirs = found != orders.end() && found->appId == TextOf(question, "gameAppId");
    return isTheirs ? &*found : nullptr;
}

Json Payments::Answer(const std::string& asked, const Json& question) {
    using Way = Json (Payments::*)(Orders&, const Json&) const;
    static const std::map<std::string, Way> ways{{"prepay", &Payments::Prepare},
                                                 {"test", &Payments::TakeMoney},
                                                 {"verify", &Payments::Verify},
                                                 {"reward", &Payments::BookReward},
                                                 {"rewardIssuance", &Payments::ListPaid}};
    auto way = ways.find(asked);
    if (way == ways.end()) return Refusal(404, "unknown question");
    std::lock_guard lock(mutex);
    auto orders = Kept::Read<Orders>(file);
    const std::string before = ToText(orders);
    Json answer = (this->*way->second)(orders, question);
    if (ToText(orders) != before) Kept::Write(file, orders);
    return answer;
}

Json Payments::Prepare(Orders& orders, const Json& question) const {
    const auto products = AllProducts();
    auto product = std::ranges::find(products, TextOf(question, "productId"), &Product::id);
    if (product == products.end()) return Refusal(404, "unknown product");
    Order order{.id = NewGuid(), .appId = TextOf(question, "appId"), .openId = TextOf(question, "openId")};
    if (order.appId.empty() || order.openId.empty()) return Refusal(400, "nobody is buying");
    order.productId = product->id;
    order.productName = product->name;
    order.amount = int(std::lround(product->price * 100));
    order.createdAt = DeviceClock::ToIso(DeviceClock::UtcNow());
    orders.orders.push_back(order);
    return Success(Json::Object{
        {"appId", order.appId}, {"prepayId", order.id}, {"productName", product->title}, {"amount", order.amount}});
}

Json Payments::TakeMoney(Orders& orders, const Json& question) const {
    Order* order = orders.Find(question);
    if (!order) return UnknownOrder();
    if (order->status != "created") return Refusal(409, "already paid");
    order->status = "paid";
    return Success({});
}

Json Payments::Verify(Orders& orders, const Json& question) const {
    const Order* order = orders.Find(question);
    bool isTheirs =
        order && order->openId == TextOf(question, "openId") && order->productId == TextOf(question, "productId");
    if (!isTheirs) return UnknownOrder();
    if (order->status == "created") return Unpaid();
    return Success(Json::Object{{"orderId", order->id}, {"userId", order->openId}});
}

Json Payments::BookReward(Orders& orders, const Json& question) const {
    Order* order = orders.Find(question);
    if (!order) return UnknownOrder();
    if (order->status == "created") return Unpaid();
    order->status = "rewarded";
    return Success({});
}

Json Payments::ListPaid(Orders& orders, const Json& question) const {
    Json::Array paid;
    for (const Order& order : orders.orders)
        if (order.status == "paid" && order.appId == TextOf(question, "gameAppId") &&
            order.openId == TextOf(question, "openId"))
            paid.push_back(ToJson(order));
    return Success(std::move(paid));
}
