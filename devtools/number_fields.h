#pragma once
#include <vector>

#include "devtools/written_number.h"
#include "engine/base/format.h"

// The numbers of a record, each in a field of its own, where a developer reads and changes them. They stand in the
// order in which the record names its members.
struct NumberFields {
    std::vector<Ref<InputField>> places;

    template <class Record>
    void Show(const Record& record) const {
        Writer<Record> writer{record, places};
        Record::Fields(writer);
    }
    // What is no number leaves the one that was there.
    template <class Record>
    Record Read(Record record) const {
        Reader<Record> reader{record, places};
        Record::Fields(reader);
        return record;
    }

private:
    template <class Record>
    struct Writer {
        const Record& record;
        const std::vector<Ref<InputField>>& places;
        size_t place = 0;

        Writer& operator()(const char*, auto member) {
            places[place++]->SetText(Format("{0:0.###}", record.*member));
            return *this;
        }
    };
    template <class Record>
    struct Reader {
        Record& record;
        const std::vector<Ref<InputField>>& places;
        size_t place = 0;

        template <class Number>
        Reader& operator()(const char*, Number Record::*member) {
            record.*member = WrittenNumber<Number>(places[place++]).value_or(record.*member);
            return *this;
        }
    };
};
