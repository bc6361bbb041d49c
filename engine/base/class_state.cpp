#include "engine/base/class_state.h"

#include <vector>

namespace {

// Made by the first state, and so there before all of them and gone after all of them.
std::vector<ClassStateBase*>& All() {
    static std::vector<ClassStateBase*> all;
    return all;
}

}  // namespace

ClassStateBase::ClassStateBase() { All().push_back(this); }
ClassStateBase::~ClassStateBase() { std::erase(All(), this); }

void RestartProcess() {
    auto all = All();  // a new value may bring further states with it
    for (ClassStateBase* state : all) state->Renew();
}
