/*
 * Checks how messages are packed into the byte stream to the server and cut out of the stream that
 * comes back. The reply frames are put together by hand here, so that takeReply() is not tested
 * against code of its own. It takes one frame at a time from a Buffer and reports whether it
 * succeeded, needs more bytes or met a length that cannot be right. Requests are compared byte by
 * byte, and the last test covers the Buffer on its own.
 */
#include "Classes/net/Frames.h"

#include "Classes/net/Buffer.h"

namespace game {
namespace {

std::string bytes(std::initializer_list<int> values) { return std::string(values.begin(), values.end()); }

/// Returns a reply frame with this payload. By default, the length field holds the correct length.
std::string reply(int id, int index, const std::string& payload, std::int64_t length = -1) {
    // The length counts the id (2 bytes), the index (4 bytes) and the payload, but not its own 4
    // bytes. The payload "payload" gives 7 + 6 = 13 in a frame of 17 bytes. The parameter has 64
    // bits so that it can hold 0xfffffffe as well as -1 for the default.
    if (length < 0) length = static_cast<std::int64_t>(payload.size()) + 6;
    std::string frame;
    for (int shift : {24, 16, 8, 0}) frame += static_cast<char>(length >> shift);
    for (int shift : {8, 0}) frame += static_cast<char>(id >> shift);
    for (int shift : {24, 16, 8, 0}) frame += static_cast<char>(index >> shift);
    return frame + payload;
}

struct CutCase {
    const char* name;
    std::string stream;
    /// Ids of the replies that can be read from the stream.
    std::vector<int> taken;
    /// The reason why no further reply can be read.
    frames::Cut end;
};

// With the 10 bytes of length, id and index, this payload makes a frame of exactly the greatest
// size.
const std::string longest(frames::longestReply - 10, 'x');

// The cases lie at the limits. A length of longestReply - 3 plus its own 4 bytes is one byte too
// many. A length of 5 is less than the 6 bytes of id and index. 0xfffffffe + 4 would wrap to 2 in
// 32 bits and then look short. Replies in front of a broken frame are still delivered.
const CutCase cutCases[] = {
    {"empty payload", reply(523, 7, ""), {523}, frames::Cut::Incomplete},
    {"joined frames", reply(517, 1, "one") + reply(532, 2, "") + reply(524, -1, "three"), {517, 532, 524}, frames::Cut::Incomplete},
    {"nine bytes, an incomplete header", bytes({0, 0, 0, 0, 0, 0, 0, 0, 0}), {}, frames::Cut::Incomplete},
    {"a frame without its last byte", reply(517, 1, "payload").substr(0, 16), {}, frames::Cut::Incomplete},
    {"the longest frame", reply(524, 1, longest) + reply(523, 2, ""), {524, 523}, frames::Cut::Incomplete},
    {"one byte too long for the buffer", reply(524, 1, "", frames::longestReply - 3), {}, frames::Cut::Broken},
    {"length below the header", reply(517, 1, "ok") + reply(517, 2, "", 5), {517}, frames::Cut::Broken},
    {"length that would wrap", reply(517, 1, "", 0xfffffffe), {}, frames::Cut::Broken},
};

TEST(Frames, RepliesAreReadFromAnyStream) {
    for (const CutCase& c : cutCases) {
        // The result must not depend on how the network splits the stream, so it arrives byte by
        // byte, in pieces of 7 bytes and as a whole.
        for (std::size_t piece : {std::size_t{1}, std::size_t{7}, c.stream.size()}) {
            // Single bytes would take too long for the longest frame.
            if (piece < 7 && c.stream.size() > 1000) continue;
            Buffer buffer(64);
            std::vector<int> taken;
            frames::Reply frame;
            frames::Cut cut = frames::Cut::Incomplete;
            // After a broken length the start of the next frame is unknown, so reading ends there.
            for (std::size_t at = 0; at < c.stream.size() && cut != frames::Cut::Broken; at += piece) {
                const std::string part = c.stream.substr(at, piece);
                ASSERT_TRUE(buffer.Write(part.data(), static_cast<int>(part.size())));
                while ((cut = frames::takeReply(buffer, frame)) == frames::Cut::Taken) taken.push_back(frame.id);
            }
            EXPECT_EQ(taken, c.taken) << c.name << " in pieces of " << piece;
            EXPECT_EQ(cut, c.end) << c.name << " in pieces of " << piece;
        }
    }
}

TEST(Frames, RepliesKeepTheirIndexAndPayload) {
    Buffer buffer(16);
    // The id is above 32767 and would become negative in a signed 16-bit number. The payload
    // contains a zero byte, so its length has to be given.
    const std::string stream = reply(0xfffe, 0x01020304, std::string("\0\xff", 2));
    buffer.Write(stream.data(), static_cast<int>(stream.size()));
    frames::Reply frame;
    ASSERT_EQ(frames::takeReply(buffer, frame), frames::Cut::Taken);
    EXPECT_EQ(frame.id, 0xfffe);
    EXPECT_EQ(frame.index, 0x01020304);
    // The length includes id and index: 2 + 6 = 8.
    EXPECT_EQ(frame.length, 8u);
    EXPECT_EQ(frame.payload, std::string("\0\xff", 2));
    EXPECT_EQ(buffer.length(), 0);
}

TEST(Frames, RequestsAndLogInLineAreBigEndian) {
    Buffer buffer(4);
    ASSERT_TRUE(frames::writeLine(buffer, "a,,1234567890123"));
    ASSERT_TRUE(frames::writeRequest(buffer, 1032, 258, ""));
    ASSERT_TRUE(frames::writeRequest(buffer, 1026, 0, "ab"));
    // A line and a request start with a length of two bytes. For the first request it is 6, for id
    // and index alone, followed by 1032 = 4 * 256 + 8 and 258 = 1 * 256 + 2. The payload "ab"
    // raises it to 8.
    EXPECT_EQ(std::string(buffer.data(), buffer.length()),
              bytes({0, 16}) + "a,,1234567890123" + bytes({0, 6, 4, 8, 0, 0, 1, 2}) + bytes({0, 8, 4, 2, 0, 0, 0, 0}) + "ab");

    const int before = buffer.length();
    // 65529 + 6 = 65535 is the greatest length that two bytes can hold; one byte more is refused.
    // The final check counts the 8 bytes in front of the payload and shows that the refused
    // request wrote nothing.
    EXPECT_TRUE(frames::writeRequest(buffer, 1026, 1, std::string(65529, 'x')));
    EXPECT_FALSE(frames::writeRequest(buffer, 1026, 1, std::string(65530, 'x'))) << "the length field would overflow";
    EXPECT_EQ(buffer.length(), before + 65529 + 8);
}

TEST(Buffer, ReadsOnlyWhatWasWritten) {
    Buffer buffer(8);
    ASSERT_TRUE(buffer.Write(std::string("city")));
    ASSERT_TRUE(buffer.Write(static_cast<unsigned short>(65535)));
    ASSERT_TRUE(buffer.Write('x'));
    std::string text;
    unsigned short number = 0;
    char letter = 0;
    EXPECT_TRUE(buffer.Read(text) && buffer.Read(number) && buffer.Read(letter));
    EXPECT_EQ(text, "city");
    EXPECT_EQ(number, 65535);
    EXPECT_EQ(letter, 'x');

    // A read that fails must change neither the variable nor the buffer: 42 stays, and so does the
    // one byte that is too short for an int.
    int missing = 42;
    ASSERT_TRUE(buffer.Write('y'));
    EXPECT_FALSE(buffer.Read(missing));
    EXPECT_EQ(missing, 42);
    EXPECT_EQ(buffer.length(), 1);
    // Once the letter is read, the four bytes of the number 1000 are left, and Read(text) takes
    // them for the length of a text. They must still be in the buffer after the failure.
    ASSERT_TRUE(buffer.Write(1000) && buffer.Read(letter));
    EXPECT_FALSE(buffer.Read(text)) << "the text is longer than the buffer's content";
    EXPECT_EQ(buffer.length(), 4);
}

}
}
