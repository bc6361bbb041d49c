#include "engine/input/input.h"

#include <algorithm>
#include <functional>
#include <set>
#include <utility>

#include "engine/object/frame.h"

namespace {

// What was told since the last frame, or is true in this one.
struct State {
    std::vector<Touch> touches;
    Vec2 pointer;
    float wheel = 0;
    std::set<Key> held, pressed;
    std::string typed;
};
State now;
std::vector<Touch> toldTouches;
std::vector<std::pair<Key, bool>> toldKeys;
State told;

Touch* Find(int id) {
    auto found = std::find_if(now.touches.begin(), now.touches.end(), [&](const Touch& t) { return t.id == id; });
    return found == now.touches.end() ? nullptr : &*found;
}

// Puts one told touch into the frame. False if it has to wait for the next one.
bool Take(const Touch& news) {
    Touch* touch = Find(news.id);
    if (news.phase == Touch::Phase::Began) {
        if (touch) return false;
        now.touches.push_back(news);
        return true;
    }
    if (!touch || touch->IsOver()) return true;
    if (touch->phase == Touch::Phase::Began) return false;
    touch->moved += news.position - touch->position;
    touch->position = news.position;
    touch->phase = news.phase;
    return true;
}

void TakeTouches() {
    std::erase_if(now.touches, std::mem_fn(&Touch::IsOver));
    for (Touch& touch : now.touches) {
        touch.phase = Touch::Phase::Resting;
        touch.moved = {};
    }
    std::vector<Touch> waiting;
    for (const Touch& news : std::exchange(toldTouches, {})) {
        bool isBehindAnother = std::any_of(waiting.begin(), waiting.end(), [&](auto& w) { return w.id == news.id; });
        if (isBehindAnother || !Take(news)) waiting.push_back(news);
    }
    toldTouches = std::move(waiting);
}

void BeginFrame() {
    TakeTouches();
    now.pointer = told.pointer;
    now.wheel = std::exchange(told.wheel, 0);
    now.typed = std::exchange(told.typed, {});
    now.pressed.clear();
    for (auto [key, isDown] : std::exchange(toldKeys, {})) {
        if (isDown && now.held.insert(key).second) now.pressed.insert(key);
        if (!isDown) now.held.erase(key);
    }
}

}  // namespace

const std::vector<Touch>& Input::Touches() { return now.touches; }
const Touch* Input::First() { return now.touches.empty() ? nullptr : &now.touches.front(); }

bool Input::IsPressed() {
    return std::any_of(now.touches.begin(), now.touches.end(), [](auto& t) { return t.phase == Touch::Phase::Began; });
}
bool Input::IsHeld() {
    return std::any_of(now.touches.begin(), now.touches.end(), [](auto& t) { return !t.IsOver(); });
}

Vec2 Input::Pointer() { return now.pointer; }
float Input::Wheel() { return now.wheel; }
bool Input::IsPressed(Key key) { return now.pressed.contains(key); }
bool Input::IsHeld(Key key) { return now.held.contains(key); }
const std::string& Input::Typed() { return now.typed; }

void Input::TellTouch(int id, Touch::Phase phase, Vec2 position) {
    toldTouches.push_back({id, phase, position, {}});
    told.pointer = position;
}
void Input::TellPointer(Vec2 position) { told.pointer = position; }
void Input::TellWheel(float steps) { told.wheel += steps; }
void Input::TellKey(Key key, bool isDown) {
    toldKeys.push_back({key, isDown});
    // Written like a letter, it stays in its place among them, and the keyboard repeats it.
    if (key == Key::Backspace && isDown) TellTyped("\b");
}
void Input::TellTyped(std::string text) { told.typed += text; }

void Input::TakeBack() {
    toldTouches.clear();
    for (const Touch& touch : now.touches)
        if (!touch.IsOver()) toldTouches.push_back({touch.id, Touch::Phase::Cancelled, touch.position, {}});
}

void Input::Judge(int id, float strayed, bool isInWorld) {
    Touch* touch = Find(id);
    if (!touch) return;
    touch->strayed = strayed;
    touch->isInWorld = isInWorld;
}
void Input::Spend(Key key) { now.pressed.erase(key); }

void Input::Start() {
    static bool isHung = false;
    if (!std::exchange(isHung, true)) Frame::At(Frame::Stage::Input, BeginFrame);
    now = told = {};
    toldTouches.clear();
    toldKeys.clear();
}
