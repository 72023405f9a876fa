/*
 * Connects the engine's sockets to plain asio sockets on the same machine and checks what is
 * reported, and when. The callbacks add words to reports_ and bytes to received_, so one
 * comparison covers the order and the number of reports. The peer's side mostly uses blocking
 * calls on the test's own thread, which is why the engine gets its frame before the peer reads.
 */
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/read.hpp>
#include <asio/write.hpp>

#include "engine/system/Connection.h"
#include "engine/system/Network.h"
#include "support/TestEngine.h"

using asio::ip::tcp;

namespace {

/// A socket of the engine whose reports are written down, and somebody who listens for it.
class NetworkTest : public testing::Test, public engine::Object {
 protected:
  void connect(int port, const engine::SocketOptions& options = {}) {
    socket_ =
        engine::network().connect("localhost", port, options,
                                  {.connected = {this, [this] { reports_ += "connected "; }},
                                   .data = {this, [this](std::string_view bytes) { received_ += bytes; }},
                                   .closed = {this, [this] { reports_ += "closed "; }},
                                   .failed = {this, [this](const std::string&) { reports_ += "failed "; }}});
    // After this one frame the tests expect the attempt to be decided, as connected or as failed.
    engine_.frame();
  }

  tcp::socket connectPeer() {
    connect(listener_.local_endpoint().port());
    // The system completes connections to a listening port by itself, so accepting after the frame
    // is early enough.
    return listener_.accept();
  }

  TestEngine engine_;
  asio::io_context context_;
  // Listens from the start, on a free port that the system chooses.
  tcp::acceptor listener_{context_, {asio::ip::address_v4::loopback(), 0}};
  std::unique_ptr<engine::Socket> socket_;
  std::string reports_;
  std::string received_;
};

TEST_F(NetworkTest, CarriesBytesBothWays) {
  tcp::socket peer = connectPeer();
  EXPECT_EQ(reports_, "connected ");

  EXPECT_TRUE(socket_->write("hello "));
  EXPECT_TRUE(socket_->write("there"));
  std::string heard(11, '\0');
  engine_.frame();
  // Blocks until all 11 bytes of the two writes are there, so they have to be sent by then.
  asio::read(peer, asio::buffer(heard));
  EXPECT_EQ(heard, "hello there");

  asio::write(peer, asio::buffer(std::string(200'000, 'x')));
  // Closing right behind the data must not cost any of it.
  peer.close();
  engine_.frame();
  EXPECT_EQ(received_.size(), 200'000U);
  EXPECT_EQ(reports_, "connected closed ");
  EXPECT_FALSE(socket_->write("late"));
}

TEST_F(NetworkTest, CloseReportsAtOnceAndOnce) {
  tcp::socket peer = connectPeer();
  socket_->close();
  // No frame has run since close(), so the report comes from within the call.
  EXPECT_EQ(reports_, "connected closed ");
  socket_->close();
  engine_.frame();
  EXPECT_EQ(reports_, "connected closed ");
}

TEST_F(NetworkTest, NothingIsReportedOnceTheSocketIsGone) {
  tcp::socket peer = connectPeer();
  // The bytes are on their way when the socket goes; neither they nor a "closed " may be reported.
  asio::write(peer, asio::buffer(std::string("hello")));
  socket_.reset();
  engine_.frame();
  EXPECT_EQ(reports_ + received_, "connected ");
}

TEST_F(NetworkTest, FailsWhereNobodyListens) {
  const int port = listener_.local_endpoint().port();
  listener_.close();
  connect(port);
  EXPECT_EQ(reports_, "failed ");
  // An attempt that failed was never open, so closing it adds no report.
  socket_->close();
  EXPECT_EQ(reports_, "failed ");
}

TEST_F(NetworkTest, FailsWhereNobodyAnswers) {
  listener_.listen(0);  // one fits in, and whoever comes next gets no answer
  tcp::socket first(context_);
  first.connect(listener_.local_endpoint());
  // No refusal comes, so only the time limit can end this attempt.
  connect(listener_.local_endpoint().port(), {.connectTimeout = 0.05});
  EXPECT_EQ(reports_, "failed ");
}

TEST_F(NetworkTest, ADeadAddressLeavesTimeForTheOthers) {
  tcp::acceptor dead(context_, {asio::ip::address_v4::loopback(), 0});
  dead.listen(0);  // one fits in, and whoever comes next gets no answer
  tcp::socket first(context_);
  first.connect(dead.local_endpoint());
  // Uses a Connection directly, because the test has to choose the addresses and their order.
  const auto connection = std::make_shared<engine::Connection>(
      context_, engine::SocketOptions{.connectTimeout = 0.2},
      engine::SocketEvents{.connected = {this, [this] { reports_ += "connected "; }},
                           .failed = {this, [this](const std::string&) { reports_ += "failed "; }}});
  // The dead address comes first. If it could use up the whole 0.2 seconds, the good one would
  // never be tried and the report would be "failed ".
  connection->connect({}, {dead.local_endpoint(), listener_.local_endpoint()});
  while (reports_.empty()) context_.run_one();
  EXPECT_EQ(reports_, "connected ");
  connection->close();
}

TEST_F(NetworkTest, LooksUpNames) {
  std::vector<std::string> found;
  for (const char* host : {"localhost", "no such host"}) {
    engine::network().resolve(host,
                              {this, [&found](const std::string& address) { found.push_back(address); }});
  }
  engine_.frame();
  ASSERT_EQ(found.size(), 2U);
  EXPECT_NE(found[0], "");
  // A name that can't be found is still answered, with an empty address.
  EXPECT_EQ(found[1], "");
}

}  // namespace
