#include "service/whole_body.h"

namespace {

constexpr size_t largestBody = size_t(16) << 20;

}  // namespace

httplib::Server::HandlerWithContentReader WithWholeBody(httplib::Server::Handler answer) {
    return [answer = std::move(answer)](const httplib::Request& request, httplib::Response& reply,
                                        const httplib::ContentReader& read) {
        httplib::Request whole = request;
        const bool isWhole = read([&](const char* bytes, size_t count) {
            if (whole.body.size() + count > largestBody) return false;
            whole.body.append(bytes, count);
            return true;
        });
        if (isWhole)
            answer(whole, reply);
        else
            reply.status = 413;
    };
}
