#pragma once
#include <string>

// A player's try to get what a code brings. The service gives its answer again to the same try, so that one that gets
// lost, or a game that ends before it comes, costs nobody their present. So the service must not hear of it before it
// has been written (see OnDisk).
class CodeTry {
public:
    // Goes on with the last try for this code, if that has had no answer.
    explicit CodeTry(const std::string& code);

    // By which the service knows it.
    const std::string& Id() const { return id; }
    // The answer is here. False if it came before, and was paid.
    bool End() const;

private:
    std::string key, id;
};
