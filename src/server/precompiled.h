#pragma once

// What most of the server's sources use, compiled once. <utility> has to come before Asio with this compiler.
#include <utility>

#include <boost/asio.hpp>
#include <boost/beast.hpp>

#include "engine/precompiled.h"
