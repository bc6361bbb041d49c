#pragma once

namespace Mistvale {

// What the SDK knows about where and for whom the game runs. Stored data and the service
// use the numbers.
enum class RuntimeHost { Debugging = 0, Wx = 1, Zephra = 2, Kwai = 3, Ali = 4, Hykb = 5 };
constexpr RuntimeHost LastNamed(RuntimeHost) { return RuntimeHost::Hykb; }
enum class RuntimeOS { Unknown = 0, Android = 1, Ios = 2, Windows = 3, Mac = 4 };
constexpr RuntimeOS LastNamed(RuntimeOS) { return RuntimeOS::Mac; }
enum class RuntimeEnv { Develop = 0, Trial = 1, Release = 2 };
constexpr RuntimeEnv LastNamed(RuntimeEnv) { return RuntimeEnv::Release; }
enum class RuntimeNetWorkType { Wifi = 0, Unknown = 1, None = 2, Network2G = 3, Network3G = 4, Network4G = 5 };
enum class RuntimeDeviceLevel { Unknown = 0, Low = 1, Medium = 2, High = 3 };
constexpr RuntimeDeviceLevel LastNamed(RuntimeDeviceLevel) { return RuntimeDeviceLevel::High; }
enum class UserSourceEnum { Unknown = 0, Natural = 1, Advertisement = 2 };
constexpr UserSourceEnum LastNamed(UserSourceEnum) { return UserSourceEnum::Advertisement; }
enum class FeedChannelSceneEnum { NewUser = 0, OfflineRevenue = 1, PowerRestore = 2, ImportantEvent = 3 };
// Whose build it is. The numbers between belong to the makers' other houses.
enum class ProjectGroup { Mistvale = 8, Quillon = 10, DevOnly = 15, Unknown = 16 };
constexpr ProjectGroup LastNamed(ProjectGroup) { return ProjectGroup::Unknown; }

}  // namespace Mistvale
