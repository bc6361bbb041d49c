#include "home/workshop/editor/price_text.h"

#include "engine/ui/label.h"
#include "player/purse/currency_controller.h"
#include "ui/format_number.h"

namespace {

constexpr Color tooMuch = Color::Hex(0xFF4B4B);  // a red that is read on dark plates, too

}  // namespace

void PriceText::Show(const Ref<Label>& label, int price, CurrencyType currency) {
    if (!label) return;
    label->SetText(FormatNumber::Format(price));
    Recolour(label, price, currency);
}

void PriceText::Recolour(const Ref<Label>& label, int price, CurrencyType currency) {
    auto purse = CurrencyController::Instance();
    if (label && purse) label->SetColor(purse->HasEnough(currency, price) ? Color::White() : tooMuch);
}
