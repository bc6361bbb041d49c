#pragma once
#include <optional>
#include <string>

namespace Mistvale {

// Every answer of the makers' services: a code, 0 for success, and with it the data.
template <class T>
struct ApiResponse {
    int errCode = 0;
    std::string errMsg;
    std::optional<T> data;

    static void Fields(auto& field) {
        field("errCode", &ApiResponse::errCode)("errMsg", &ApiResponse::errMsg)("data", &ApiResponse::data);
    }
};

}  // namespace Mistvale
