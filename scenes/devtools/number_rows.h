#pragma once
#include "devtools/number_fields.h"
#include "scenes/kit/ui.h"

// Rows for numbers in a narrow column, from its upper edge down: a label, and a small field.
class NumberRows {
public:
    static constexpr float height = 53, width = 440;

    // The first row begins so far below the edge.
    NumberRows(Ui column, float top) : column(column), top(top) {}

    Ref<InputField> Add(const char* words);
    // One for each number of a record.
    template <class Record>
    NumberFields AddAll() {
        All all{*this, {}};
        Record::Fields(all);
        return all.fields;
    }

private:
    struct All {
        NumberRows& rows;
        NumberFields fields;

        All& operator()(const char* words, auto) {
            fields.places.push_back(rows.Add(words));
            return *this;
        }
    };

    Ui column;
    float top;
};
