/*
 * Ties the local servers to the frame loop: each poll lets them work once, then compares the byte
 * counts at both ends of the connection.
 */
#include "tests/support/ServerStage.h"

#include "Classes/net/NetManager.h"

void ServerStage::startServers(server::LocalServers::Options options) {
    servers.stop();
    options.stepped = true;
    ASSERT_TRUE(servers.start(options));
}

bool ServerStage::areOthersDone() {
    servers.step();
    return isWireQuiet() && Stage::areOthersDone();
}

bool ServerStage::isWireQuiet() {
    const game::Socket::Progress here = game::NetManager::getInstance()->getSocket().getProgress();
    if (here.isConnecting) return false;
    // After the end of a connection, wait until the server has noticed it.
    if (m_port != here.port && servers.game().progressWith(m_port).isOpen) return false;
    m_port = here.port;
    if (!m_port) return true;
    const server::TcpServer::Progress there = servers.game().progressWith(m_port);
    // With 120 bytes queued here and only 100 handled there, a request is still under way, so the
    // next frame waits.
    return there.isOpen && there.handledBytes == here.queuedBytes && (there.answeredBytes == here.receivedBytes || here.isFull);
}
