#include "sdk/cloud_storage.h"

#include "engine/base/format.h"
#include "engine/codec/base64.h"
#include "engine/codec/hash.h"
#include "engine/data/preferences.h"
#include "engine/net/web.h"
#include "sdk/endpoints.h"
#include "sdk/http.h"
#include "sdk/secrets.h"

namespace Mistvale {
namespace {

constexpr int longestLoad = 60;  // seconds; the player waits for it

struct SignedData {
    std::string data, signature;
    static void Fields(auto& field) { field("data", &SignedData::data)("signature", &SignedData::signature); }
};

// What is no envelope of ours comes out empty: a damaged one, or a login page of somebody in between.
SignedData ReadEnvelope(const std::string& text) {
    try {
        return FromText<SignedData>(text);
    } catch (const JsonError& e) {
        Log::Warning(std::string("[CloudStorage] no signed data: ") + e.what());
        return {};
    }
}

std::string IntegrityKey() { return Secret("cloud integrity key", 64); }

// The device remembers by which key the cloud's copy can be known. When the file of the keys is
// lost, a new key is no proof that somebody else wrote the copy.
constexpr const char* markKey = "MV.CloudKeyMark";
std::string MarkOfKey() { return Sha256Hex(IntegrityKey()).substr(0, 16); }
void RememberKey(const std::string& mark) { Preferences::Device().SetString(markKey, mark); }
bool IsKeyLost() {
    const std::string known = Preferences::Device().GetString(markKey);
    return !known.empty() && known != MarkOfKey();
}

struct ApiResponse {
    int errCode = 0;
    std::string errMsg;
    static void Fields(auto& field) { field("errCode", &ApiResponse::errCode)("errMsg", &ApiResponse::errMsg); }
};

std::string PathOf(const CloudStorage::Player& player, const std::string& key) {
    return "/" + Web::Escape(player.appId) + "/" + Web::Escape(player.openId) + "/" + Web::Escape(key);
}

std::string SidePath(const CloudStorage::Player& player, const std::string& kind) {
    return "/" + Web::Escape(player.appId) + "/" + kind + "/" + Web::Escape(player.openId) + "/" + kind;
}

}  // namespace

Task<CloudStorage::Loaded> CloudStorage::Load(Player player, std::string key) {
    using Outcome = Loaded::Outcome;
    if (!player.IsKnown()) co_return Loaded{Outcome::Failure, ""};
    WebRequest request{.url = Endpoints::Storage() + PathOf(player, key), .timeoutSeconds = longestLoad};
    WebReply reply = co_await Web::Send(std::move(request));
    Log::Info(Format("[CloudStorage] {0} responseCode: {1}", key, reply.status));
    bool isSuccess = reply.error.empty() && reply.status >= 200 && reply.status < 300;
    if (reply.status == 404 || (isSuccess && reply.body.empty())) co_return Loaded{Outcome::NoData, ""};
    co_return isSuccess ? Loaded{Outcome::Success, std::move(reply.body)} : Loaded{Outcome::Failure, ""};
}

Task<CloudStorage::Loaded> CloudStorage::LoadAndVerify(Player player, std::string key) {
    using Outcome = Loaded::Outcome;
    Loaded loaded = co_await Load(player, std::move(key));
    if (loaded.outcome != Outcome::Success) co_return loaded;
    SignedData envelope = ReadEnvelope(loaded.data);
    if (envelope.signature.empty()) co_return Loaded{Outcome::Unreadable, std::move(loaded.data)};
    Outcome outcome = IsKeyLost() ? Outcome::LostKey : Outcome::Manipulated;
    if (envelope.signature == GetSignature(envelope.data, player.openId)) {
        outcome = Outcome::Success;
        RememberKey(MarkOfKey());
    }
    co_return Loaded{outcome, std::move(envelope.data)};
}

Task<bool> CloudStorage::Save(Player player, std::string key, std::string data) {
    std::string path = PathOf(player, key);
    return SaveTo(std::move(player), std::move(path), std::move(data));
}

Task<bool> CloudStorage::SignAndSave(Player player, std::string key, std::string data) {
    const std::string mark = MarkOfKey();  // the key may be another one when the answer comes
    std::string signature = GetSignature(data, player.openId);
    std::string envelope = ToText(SignedData{std::move(data), std::move(signature)});
    bool isSaved = co_await Save(std::move(player), std::move(key), std::move(envelope));
    if (isSaved) RememberKey(mark);
    co_return isSaved;
}

Task<bool> CloudStorage::SaveBadData(Player player, std::string data) {
    std::string path = SidePath(player, "BadData");
    return SaveTo(std::move(player), std::move(path), std::move(data));
}

Task<bool> CloudStorage::SaveTamperedData(Player player, std::string data) {
    std::string path = SidePath(player, "TamperedData");
    return SaveTo(std::move(player), std::move(path), std::move(data));
}

Task<bool> CloudStorage::SaveTo(Player player, std::string path, std::string data) {
    if (!player.IsKnown()) co_return false;
    auto reply = co_await Http::Put<ApiResponse>(Endpoints::Storage() + path, Http::HeadersJson, std::move(data));
    bool isSaved = reply.statusCode == 200 && !reply.error;
    if (isSaved)
        Log::Info("[CloudStorage] TOS Save succeeded.");
    else
        Log::Warning(Format("[CloudStorage] TOS Save failed: {0}-{1}", reply.statusCode, reply.error.value_or("")));
    co_return isSaved;
}

std::string CloudStorage::GetSignature(const std::string& message, const std::string& userId) {
    return ToBase64(Sha256(message + "." + userId + "." + IntegrityKey()));
}

}  // namespace Mistvale
