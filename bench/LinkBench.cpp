// Measures the work for the connection to the server: cutting the input into protocol frames, an idle connection, and parsing the messages
// that an advanced player receives at log-in.
#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>
#include <thread>

#include "Classes/net/Buffer.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/Frames.h"
#include "Classes/net/NetManager.h"
#include "DseBagItemLst.pb.h"
#include "DseInit.pb.h"
#include "DseMailOpt.pb.h"
#include "server/LocalServers.h"

using namespace game;

namespace {

/// Measures how fast a full input buffer is cut into protocol frames. The argument is the size of each frame's payload in bytes.
void cutFrames(benchmark::State& state) {
    const auto payload = static_cast<std::uint32_t>(state.range(0));
    std::string frame;
    // The length goes first, as four bytes with the highest one in front. It also counts the six
    // bytes that precede the payload: for 1000 bytes it is 1006, so the bytes are 0, 0, 3 and 238.
    for (int shift : {24, 16, 8, 0}) frame += static_cast<char>((payload + 6) >> shift);
    // The explicit size 6 is needed because the literal contains zero bytes; without it the string
    // would end after two.
    frame += std::string("\2\5\0\0\0\1", 6) + std::string(payload, 'x');
    std::string stream;
    while (stream.size() + frame.size() <= frames::longestReply) stream += frame;

    // The stream is built up to the same limit, so one write per iteration brings it in whole.
    Buffer buffer(frames::longestReply);
    frames::Reply reply;
    for (auto _ : state) {
        buffer.Write(stream.data(), static_cast<int>(stream.size()));
        while (frames::takeReply(buffer, reply) == frames::Cut::Taken) benchmark::DoNotOptimize(reply.payload.data());
    }
    state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * stream.size()));
}
BENCHMARK(cutFrames)->Arg(16)->Arg(1000)->Arg(100000);

// Processor time of all threads of the process, not just the caller's, which is why it can grow
// while the main thread sleeps.
double processorMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

/// Measures the main thread's work per frame for a connection without traffic. The counter shows the processor time that the whole process
/// uses in one second of waiting.
void idleLink(benchmark::State& state) {
    server::LocalServers servers;
    server::LocalServers::Options options;
    options.stepped = true;
    if (!servers.start(options)) return state.SkipWithError("no server");
    NetManager* link = NetManager::getInstance();
    link->StartConnect("127.0.0.1", std::to_string(servers.game().port()));
    // Gives up after 1000 sleeps of at least 1 ms, so a failed connection ends the benchmark with
    // an error and not in an endless wait.
    for (int i = 0; i < 1000 && !link->isConnected(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    if (!link->isConnected()) return state.SkipWithError("no connection");

    // Work left over from connecting can finish here, before the first reading.
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    const double before = processorMilliseconds();
    std::this_thread::sleep_for(std::chrono::seconds(1));
    // The main thread sleeps between the readings, so this is almost entirely the work of other
    // threads. As the wait lasts one second, the difference needs no scaling.
    state.counters["waiting_ms_per_s"] = processorMilliseconds() - before;
    // Runs without pauses: the 10000 iterations stand for about 208 seconds of play at 48 frames
    // per second.
    for (auto _ : state) link->update(1.0f / 48);
    link->CloseConnect();
}
BENCHMARK(idleLink)->Unit(benchmark::kMicrosecond)->Iterations(10000);

// Tasks and mails share this reward: items 200300 to 200304 with counts from 1 to 5, and five
// amounts from 0 to 400000.
void addReward(ExReward* reward) {
    for (int i = 0; i < 5; ++i) {
        ExBagItem* item = reward->add_item();
        item->set_id(200300 + i);
        item->set_count(i + 1);
    }
    for (int i = 0; i < 5; ++i) reward->add_res(100000 * i);
}

DseInit grownPlayer() {
    DseInit player;
    player.set_userid("100001000123");
    player.set_name("Lord of the High Walls");
    for (int i = 0; i < 54; ++i) {
        ExBuilding* building = player.add_building();
        building->set_id(1000 + i);
        // The 54 buildings share 27 types, so each type occurs twice: buildings 3 and 30 both get
        // 403000.
        building->set_type(400000 + i % 27 * 1000);
        building->set_level(30);
        building->set_pos(i);
        building->set_updatetime(1700000000);
        building->set_producerestime(1700000000);
    }
    for (int i = 0; i < 12; ++i) {
        ExQueue* queue = player.add_queue();
        queue->set_id(i + 1);
        queue->set_type(i % 10);
        queue->set_itemid(107000 + i);
        queue->set_bldtype(423000);
        queue->set_bldpos(i);
        queue->set_endtm(1700003600);
        queue->set_updatestarttm(1700000000);
    }
    for (int i = 0; i < 48; ++i) {
        ExArmy* army = player.add_army();
        army->set_id(107000 + i);
        army->set_free(250000);
        army->set_march(1000);
        army->set_hurt(500);
    }
    for (int i = 0; i < 120; ++i) {
        ExScience* science = player.add_science();
        science->set_id(220000 + i * 100);
        science->set_level(10);
    }
    for (int i = 0; i < 60; ++i) {
        ExTaskInfo* task = player.add_tasks();
        task->set_taskid(2600000 + i);
        task->set_tasknum(i);
        addReward(task->mutable_reward());
    }
    for (int i = 0; i < 80; ++i) {
        ExGameConstantSet* set = player.add_datacfg();
        set->set_key("constants_" + std::to_string(i));
        set->set_k1("1;2;3;4;5");
        set->set_k3("100|200|300");
    }
    return player;
}

DseBagItemLst fullBag() {
    DseBagItemLst bag;
    for (int i = 0; i < 2000; ++i) {
        ExBagItem* item = bag.add_bagitem();
        item->set_id(200000 + i);
        item->set_count(i);
        item->set_overdate(1700000000);
    }
    return bag;
}

DseMailOpt fullPage() {
    DseMailOpt page;
    page.set_type(11);
    for (int i = 0; i < 10; ++i) {
        ExMail* mail = page.add_mail();
        mail->set_id(900000 + i);
        mail->set_type(2);
        mail->set_sendername("The council");
        mail->set_title("A letter");
        // Ten bodies of this length put 20000 bytes of text in the page.
        mail->set_msg(std::string(2000, 'm'));
        addReward(mail->mutable_reward());
    }
    return page;
}

template <class Message>
void parse(benchmark::State& state, const Message& full) {
    // Serialized once before the loop, so that just the reading is timed.
    const std::string payload = full.SerializeAsString();
    for (auto _ : state) {
        // A new message per iteration cannot reuse the memory of the last one, so allocating and
        // destroying the fields are part of the time.
        Message message;
        if (!DataManager::Parse(message, payload, 0, 0, 0)) return state.SkipWithError("unreadable");
    }
    state.counters["bytes"] = static_cast<double>(payload.size());
}
// The macro puts the argument into the benchmark's function, so the player is built when the
// benchmark runs, but outside the timed loop.
BENCHMARK_CAPTURE(parse, grownPlayer, grownPlayer())->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(parse, twoThousandItems, fullBag())->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(parse, fullMailPage, fullPage())->Unit(benchmark::kMicrosecond);

}
