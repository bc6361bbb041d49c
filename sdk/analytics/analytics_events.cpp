// What each event is called, and what it says.
#include "engine/base/class_state.h"
#include "engine/base/device_clock.h"
#include "engine/data/preferences.h"
#include "engine/object/time.h"
#include "sdk/analytics/analytics.h"
#include "sdk/analytics/first_revenue.h"
#include "sdk/mv.h"
#include "sdk/payments/iap.h"

namespace Mistvale {
namespace {

using GravityEngine::Gravity;

constexpr const char *rewardedVideo = "激励广告", *interstitial = "插屏广告";
constexpr const char* sceneName = "其他";
constexpr const char* deviceLevels[] = {"未知", "低", "中", "高"};
ClassState<double> levelStartSecond{0.0};

}  // namespace

void Analytics::LogStart() {
    Preferences& device = Preferences::Device();
    LogEvent({"首场景启动", "first-scene-start"});
    if (device.GetInt("Analytics.ActivationLogged") != 1) {
        device.SetInt("Analytics.ActivationLogged", 1);
        LogEvent({"激活", "activation"});
    }
    LogEvent({"活跃", "active"});
    LogLoginDays();
    Gravity::UserAttributeSet({{"version", MV::Platform().AppVersion}});
    Gravity::UserAttributeSet({{"device_level", deviceLevels[int(MV::Platform().DeviceLevel.Get())]}});
    LogGravityEvent("EnterMode", {{"scene", sceneName}});
    Gravity::UserAttributeSetOnce({{"register", sceneName}});
    FirstRevenue::StartCounting();
    LogEvent({"进入游戏", "game-enter"});
    LogGravityEvent("EnterGame");
}

void Analytics::LogLoginDays() {
    Preferences& device = Preferences::Device();
    const std::string today = DeviceClock::Now().Text("yyyy-MM-dd");
    if (device.GetString("Analytics.LoginDay") == today) return;
    device.SetString("Analytics.LoginDay", today);
    Gravity::UserAttributeAdd({{"cumulative_login_days", 1}});
}

// The way through the game.

void Analytics::LogGameStart() {
    LogEvent({"可交互", "game-start"});
    LogGravityEvent("StartGame");
}

void Analytics::LogKeyBehaviour() { LogEvent({"关键行为", "key-behaviour"}); }

void Analytics::LogUserGuide(const std::string& label, int step) {
    LogEvent({"新手引导", "user-guide"}, {{"label", label}, {"step", step}});
    LogGravityEvent("PlayerGuide", {{"info", label}, {"steps", step}});
}

void Analytics::LogLevelStart(int level) {
    *levelStartSecond = Time::UnscaledNow();
    LogEvent({"开始关卡", "level-start"}, {{"level", level}});
}

void Analytics::LogLevelEnd(const Names& names, int level) {
    const int duration = int(Time::UnscaledNow() - *levelStartSecond);
    LogEvent(names, {{"level", level}, {"duration", duration}});
}

void Analytics::LogLevelQuit(int level) { LogLevelEnd({"退出关卡", "level-quit"}, level); }
void Analytics::LogLevelComplete(int level) { LogLevelEnd({"关卡胜利", "level-complete"}, level); }
void Analytics::LogLevelFail(int level) { LogLevelEnd({"关卡失败", "level-fail"}, level); }
void Analytics::LogLevelRevive(int level) { LogEvent({"关卡复活", "level-revive"}, {{"level", level}}); }
void Analytics::LogLevelRestart(int level) { LogEvent({"关卡重试", "level-restart"}, {{"level", level}}); }

void Analytics::LogLevelUseBooster(const std::string& label, int level) {
    LogEvent({"关卡使用道具", "level-use-booster"}, {{"label", label}, {"level", level}});
}

void Analytics::LogLevel(const std::string& label, int level) {
    LogEvent({"等级数据", "level-anything"}, {{"label", label}, {"level", level}});
    LogGravityEvent("Level", {{"level_event", label}, {"level_id", level}});
}

void Analytics::LogUIClick(const std::string& label) { LogEvent({"功能点击", "ui-click"}, {{"label", label}}); }
void Analytics::LogPlayTime(int duration) { LogEvent({"在线时长", "play-time"}, {{"duration", duration}}); }

// Signing in, and the settings of the service.

void Analytics::LogLoginRequest() { LogEvent({"请求登录", "login-request"}); }
void Analytics::LogLoginComplete(const std::string& data) {
    LogEvent({"登录完成", "login-complete"}, {{"label", data}});
}
void Analytics::LogLoginFail(const std::string& serverResponse) {
    LogEvent({"登录失败", "login-fail"}, {{"label", serverResponse}}, {});
}
void Analytics::LogDuplicatedUser(int count) {
    const std::string number = std::to_string(count);
    LogEvent({"重复用户-" + number, "duplicated-user-" + number});
}
void Analytics::LogTrackingSend(const std::string& eventType) {
    LogEvent({"直投上报", "tracking-send"}, {{"label", eventType}});
}
void Analytics::LogTrackingResponse(const std::string& eventType) {
    LogEvent({"直投上报结果", "tracking-response"}, {{"label", eventType}});
}
void Analytics::LogRemoteConfigLoadComplete() { LogEvent({"云控获取成功", "remote-conf-load-complete"}); }
void Analytics::LogRemoteConfigLoadFail() { LogEvent({"云控获取失败", "remote-conf-load-fail"}); }

// Videos.

void Analytics::LogAd(const char* type, const std::string& label, const char* adType, int errCode) {
    LogGravityEvent("Ad",
                    {{"type", type}, {"ad_info", label}, {"ad_type", adType}, {"$ecpm", 0}, {"err_code", errCode}});
}

void Analytics::LogRvRequest(const std::string& label) {
    LogEvent({"激励视频点击", "rv-request"}, {{"label", label}});
    LogAd("点击", label, rewardedVideo);
    FirstRevenue::Tell(rewardedVideo, label, "");
}

void Analytics::LogRvShow(const std::string& label) {
    LogEvent({"激励视频展示", "rv-show"}, {{"label", label}});
    LogAd("展示", label, rewardedVideo);
    Gravity::UserAttributeAdd({{"cumulative_rv", 1}});
}

void Analytics::LogRvComplete(const std::string& label) {
    LogEvent({"激励视频完播", "rv-complete"}, {{"label", label}});
    LogAd("完播", label, rewardedVideo);
}

void Analytics::LogRvError(const std::string& label, int errCode) {
    LogEvent({"激励视频错误", "rv-error"}, {{"label", std::to_string(errCode)}});
    LogAd("错误", label, rewardedVideo, errCode);
}

void Analytics::LogInterstitialShow(const std::string& label) {
    LogEvent({"插屏展示", "interstitial-show"}, {{"label", label}});
    LogAd("展示", label, interstitial);
    Gravity::UserAttributeAdd({{"cumulative_iv", 1}});
}

void Analytics::LogInterstitialClose(const std::string& label) {
    LogEvent({"插屏关闭", "interstitial-close"}, {{"label", label}});
    LogAd("关闭", label, interstitial);
}

void Analytics::LogInterstitialError(const std::string& label, int errCode) {
    LogEvent({"插屏错误", "interstitial-error"}, {{"label", std::to_string(errCode)}});
    LogAd("错误", label, interstitial, errCode);
}

// Purchases.

void Analytics::LogPurchaseRequest(const std::string& label) {
    LogEvent({"付费点击", "purchase-request"}, {{"label", label}});
    LogGravityEvent("PayClick", {{"$pay_reason", label}});
}

void Analytics::LogPurchaseSuccess(const IAP::Order& order) {
    LogEvent({"付费成功", "purchase-success"},
             {{"label", order.productName}, {"amount", order.amount / 100}, {"orderId", order.id}});
    FirstRevenue::Tell("付费", "", order.productName);
    LogGravityEvent("PayEvent", {{"type", order.diamondPay ? "抖音钻石" : "人民币"},
                                 {"$shop_id", order.productId},
                                 {"product_id", order.productId},
                                 {"$pay_reason", order.productName},
                                 {"$pay_amount", order.amount},
                                 {"$order_id", order.id},
                                 {"created_at", DeviceClock::Now().ToIso()},
                                 {"$pay_method", ""}});
    Gravity::UserAttributeAdd({{"cumulative_pays", 1}, {"cumulative_pays_amount", order.amount}});
}

// Friends.

void Analytics::LogShareRequest(const std::string& label) {
    LogEvent({"点击分享", "share-request"}, {{"label", label}}, {});
    LogUtilities("分享", "点击");
}

void Analytics::LogShareComplete(const std::string& label) {
    LogEvent({"分享成功", "share-complete"}, {{"label", label}}, {});
    LogUtilities("分享", "成功");
}

void Analytics::LogDesktopEnter() { LogEvent({"通过加桌进入", "shortcut-enter"}); }
void Analytics::LogFavoriteEnter() { LogEvent({"通过收藏进入", "favorite-enter"}); }
void Analytics::LogFollowComplete() { LogEvent({"关注官方账号成功", "add-favorite-complete"}); }

void Analytics::LogUtilities(const std::string& utilities, const std::string& type) {
    LogGravityEvent("Utilities", {{"event", utilities}, {"type", type}});
}

}  // namespace Mistvale
