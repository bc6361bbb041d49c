#include "engine/object/life.h"

#include <stdexcept>
#include <vector>

// Slot 0 stands for "none": no reference carries its generation.
uint32_t Lives::firstGeneration[1] = {UINT32_MAX};
uint32_t* Lives::generations = Lives::firstGeneration;

namespace {

// Never freed: references in static objects may still ask at the very end of the program.
struct Table {
    std::vector<uint32_t> generations{UINT32_MAX};
    std::vector<uint32_t> free;
    std::vector<Copies::Entry> copies;
    std::vector<uint32_t> copiedSlots;
};

Table& TheTable() {
    static Table& table = *new Table;
    return table;
}

}  // namespace

LifeId Lives::Begin() {
    Table& table = TheTable();
    if (table.free.empty()) {
        table.generations.push_back(1);
        generations = table.generations.data();
        return {uint32_t(table.generations.size() - 1), 1};
    }
    uint32_t slot = table.free.back();
    table.free.pop_back();
    return {slot, table.generations[slot]};
}

void Lives::End(LifeId life) {
    if (!IsAlive(life)) return;
    Table& table = TheTable();
    ++table.generations[life.slot];
    table.free.push_back(life.slot);
}

Copies::Session::Session() {
    if (inProgress) throw std::logic_error("A copy constructor must not copy an object tree itself");
    inProgress = true;
}

Copies::Session::~Session() {
    Table& table = TheTable();
    for (uint32_t slot : table.copiedSlots) table.copies[slot] = {};
    table.copiedSlots.clear();
    inProgress = false;
}

void Copies::Note(LifeId original, Entry copy) {
    Table& table = TheTable();
    if (table.copies.size() < table.generations.size()) table.copies.resize(table.generations.size());
    table.copies[original.slot] = copy;
    table.copiedSlots.push_back(original.slot);
}

const Copies::Entry* Copies::Find(LifeId original) {
    Table& table = TheTable();
    if (!Lives::IsAlive(original) || original.slot >= table.copies.size()) return nullptr;
    const Entry& entry = table.copies[original.slot];
    return entry.life == LifeId{} ? nullptr : &entry;
}
