#pragma once
#include "sdk/abstract_implementation.h"

namespace Mistvale::Impl {

// The game on a computer without any host around it. The player is known by ids of their
// own device; whatever a host would have to answer is answered with yes.
class DesktopImplementation : public AbstractImplementation {
public:
    // Shows a message to the player. The scene that can do so sets it.
    static inline std::function<void(const std::string&)> showToast;
    static inline std::function<void(const std::string&)> setClipboard;
    static inline std::function<std::string()> getClipboard;
    static inline std::function<void(const std::string&)> openPage;  // of the web

    // All that this device knows: the next start is somebody's first one.
    static void ForgetPlayer();

    Task<> Init() override;
    Task<> Login(bool forceLogin) override;
    void Share(std::string templateId, std::string title, std::string desc, std::string imageUrl, std::string query,
               Handler onSuccess, Handler onFail) override;
    void ShowToast(const std::string& message) override;
    void ShowLoading(const std::string& title, bool mask) override;
    void HideLoading() override;
    void VibrateShort() override {}
    void VibrateLong() override {}
    void SetClipboardData(const std::string& text) override;
    std::string GetClipboardData() override;
    void RequirePrivacyAuthorize(Handler onSuccess, Handler onFail) override;
    void ReportGameStart() override;
    void OpenCustomerService(int type) override;
    void CheckFeedSubscribeStatus(int scene, BoolHandler onSuccess, Handler onFail) override;
    void RequestFeedSubscribe(int scene, std::string contentId, BoolHandler onSuccess, Handler onFail) override;
};

}  // namespace Mistvale::Impl
