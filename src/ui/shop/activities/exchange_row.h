#pragma once

#include "services/activities/exchange_offers.h"

#include <functional>

class Ui;

// A line of an event's shop. What the player cannot pay is grey.
void showExchangeOffer(const Ui& row, const Ins_ExchangeItem& offer, std::function<void()> exchange);
