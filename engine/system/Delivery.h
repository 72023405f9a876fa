#pragma once

#include <asio/ip/tcp.hpp>

namespace engine {

/// Whether bytes written to the socket have yet to arrive on the other side. Also confirms at once what has
/// arrived here, so that two ends within one program can wait for each other.
bool isDelivering(asio::ip::tcp::socket& socket);

}  // namespace engine
