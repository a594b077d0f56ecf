#pragma once

#include <memory>

#include "online/ports/ChatPort.h"
#include "online/ports/RoomsPort.h"

class ServerLink;

// The ports over our own server. It is looked for on this machine; the setting "server" names another address, or
// "none". Without it each port answers as a phone without a network does.
void UseServer();
ServerLink& Server(); // after UseServer

// For a game with several players in one program, as a test has it.
std::unique_ptr<RoomsPort> RoomsOver(std::shared_ptr<ServerLink> link);
std::unique_ptr<ChatPort> ChatOver(std::shared_ptr<ServerLink> link);
