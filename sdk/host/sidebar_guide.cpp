/*
 * Fills the guide from its settings at the start, or switches its object off under a host that is
 * neither Zephra nor the debugging one.
 */
#include "sdk/host/sidebar_guide.h"

#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "sdk/mv.h"
#include "sdk/remote_config.h"

namespace Mistvale {

void SidebarGuide::OnStarted() {
    const RuntimeHost host = MV::Platform().Host;
    if (host != RuntimeHost::Debugging && host != RuntimeHost::Zephra) return Object()->SetActive(false);
    gameIconImage->SetSprite(gameIcon);
    gameIconImage->SetColor(gameIcon ? Color::White() : Color::Black());
    gameNameText->SetText(RemoteConfig::Instance().appName);
    // The two conditions differ only in gotoSidebar, so both buttons never show together, and
    // without showButton neither does.
    gotoSidebarButton->SetActive(showButton && gotoSidebar);
    gotItButton->SetActive(showButton && !gotoSidebar);
}

void SidebarGuide::NavigateToSidebar() {
    MV::Platform().NavigateToSideBar();
    Close();
}

}  // namespace Mistvale
