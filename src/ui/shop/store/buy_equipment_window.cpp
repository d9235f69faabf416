#include "shell/windows/panel_helper.h"

namespace {

// A window without any behaviour. Nothing opens it.
class UI_BuyEquipmentWindow : public Window {};
COMPONENT(UI_BuyEquipmentWindow)

}
