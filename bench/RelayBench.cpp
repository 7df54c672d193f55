/*
 * Times the round trip of one command: its arguments are packed into bytes and read back into
 * values. The class table of Walker supplies the parameter types and the compression of each
 * parameter. Both directions must be given the same attributes, in the order of the parameters.
 */
#include "bench/Bench.h"
#include "net/http/MessageListener.h"

namespace {

using engine::Vector3;

/// The command that a live match sends most.
struct Walker {
    ENGINE_RECORD(Walker)
    void OnCmdMove(const Vector3& position, std::int32_t index, const Vector3& destination, const Vector3& look) {}
};
CLASS_TABLE(Walker, METHOD(OnCmdMove), COMPRESSED_PARAMETER(0, PacketCompressVector3ToPosition),
            COMPRESSED_PARAMETER(1, PacketCompressIntegerToShort),
            COMPRESSED_PARAMETER(2, PacketCompressVector3ToPosition),
            COMPRESSED_PARAMETER(3, PacketCompressVector3ToYAngle))

} // namespace

void MeasureRelay() {
    using namespace game;
    const engine::Member* handler = Walker::Class().FindMethod("OnCmdMove");
    // The entries for the parameters are reached by their distance from the method's, so the four
    // must stay right behind it in the table, in this order.
    const engine::Member* const attributes[] = {handler + 1, handler + 2, handler + 3, handler + 4};
    // `look` has the length 1 (0.36 + 0.64) and no height, so an angle about the y axis is enough
    // to describe it.
    const Vector3 position(3, 0, 4), destination(-7, 0.5f, 12), look(0.6f, 0, -0.8f);
    const std::int32_t index = 5;
    const PacketValue arguments[] = {position, index, destination, look};
    bench::Figure("a relay command, encoded and decoded", "us",
                  [&] {
                      const std::string bytes = PacketHelper::ToBytes(
                          attributes,
                          std::initializer_list<PacketValue>{std::uint16_t(7), 1.5f, PacketValues(arguments)});
                      PacketArguments values;
                      // The 6 equals the 2 bytes of the uint16 and the 4 of the float that precede
                      // the arguments.
                      bench::Keep(PacketHelper::ToPacket(handler->Parameters(), bytes, 6, attributes, values));
                  },
                  {.atMost = 1});
}
