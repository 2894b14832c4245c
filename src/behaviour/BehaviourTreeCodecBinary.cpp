#include "behaviour/BehaviourTreeCodecBinary.h"

#include <fmt/format.h>

#include <bit>
#include <stdexcept>

#include "foundation/saving/LittleEndian.h"

namespace bingo {
namespace {

constexpr std::int32_t Version = 0;
constexpr std::int32_t MaxItems = 100'000;  // far more than any tree needs

// Reads a file from front to back.
class Reader {
  public:
    explicit Reader(std::string_view bytes) : _bytes(bytes) {}

    std::int32_t ReadInt() { return FromLittleEndian<std::int32_t>(Take(4)); }
    float ReadFloat() { return std::bit_cast<float>(ReadInt()); }
    bool ReadBool() { return Take(1)[0] != 0; }

    // The length comes first, in groups of seven bits, lowest first. All but the last have the top bit set.
    std::string ReadString() {
        std::size_t length = 0;
        for (int shift = 0; shift < 35; shift += 7) {
            const auto byte = static_cast<unsigned char>(Take(1)[0]);
            length |= std::size_t(byte & 0x7F) << shift;
            if (byte < 0x80)
                return std::string(Take(length));
        }
        Fail("the length of a text doesn't end");
    }

    template <class ReadItem>
    void ReadItems(ReadItem readItem) {
        const std::int32_t count = ReadInt();
        // Every item takes at least one byte.
        if (count < 0 || count > MaxItems || std::size_t(count) > _bytes.size())
            Fail(fmt::format("a list can't have {} items", count));
        for (std::int32_t i = 0; i < count; ++i)
            readItem();
    }
    template <class ReadItem>
    void ReadSection(ReadItem readItem) {
        if (ReadBool())
            ReadItems(readItem);
    }

    bool IsAtEnd() const { return _bytes.empty(); }
    [[noreturn]] void Fail(const std::string& why) const {
        throw std::runtime_error(fmt::format("byte {}: {}", _bytes.data() - _start, why));
    }

  private:
    std::string_view Take(std::size_t count) {
        if (count > _bytes.size())
            Fail("the file ends too early");
        const std::string_view taken = _bytes.substr(0, count);
        _bytes.remove_prefix(count);
        return taken;
    }

    std::string_view _bytes;  // not yet read
    const char* const _start = _bytes.data();
};

// Appends values to Bytes.
class Writer {
  public:
    void WriteInt(std::integral auto value) { Bytes += ToLittleEndian(static_cast<std::int32_t>(value)); }
    void WriteFloat(float value) { WriteInt(std::bit_cast<std::int32_t>(value)); }
    void WriteBool(bool value) { Bytes += static_cast<char>(value); }
    void WriteString(std::string_view text) {
        std::size_t length = text.size();
        for (; length >= 0x80; length >>= 7)
            Bytes += static_cast<char>(0x80 | length);
        Bytes += static_cast<char>(length);
        Bytes += text;
    }

    template <class Items, class WriteItem>
    void WriteItems(const Items& items, WriteItem writeItem) {
        WriteInt(items.size());
        for (const auto& item : items)
            writeItem(item);
    }
    template <class Items, class WriteItem>
    void WriteSection(bool isPresent, const Items& items, WriteItem writeItem) {
        WriteBool(isPresent);
        if (isPresent)
            WriteItems(items, writeItem);
    }

    std::string Bytes;
};

// Reads all but the editor's section.
BehaviourTreeGraph ReadGraph(Reader& reader) {
    BehaviourTreeGraph graph;
    const auto readNode = [&]() -> GraphNode& {
        const std::int32_t id = reader.ReadInt();
        GraphNode* const node = graph.GetGraphNodeById(id);
        if (!node)
            reader.Fail(fmt::format("there is no node {}", id));
        return *node;
    };

    if (const std::int32_t version = reader.ReadInt(); version > Version)
        reader.Fail(fmt::format("version {} is not known", version));
    reader.ReadItems([&] { reader.ReadString(); });  // the header, which isn't used

    reader.ReadSection([&] {
        BehaviourTreeGraph::Entry& entry = graph.Entries.emplace_back();
        entry.Name = reader.ReadString();
        entry.TypeName = reader.ReadString();
        if (reader.ReadBool())
            entry.Value = reader.ReadString();
    });
    reader.ReadSection([&] {
        GraphNode& node = graph.AddNode(reader.ReadInt());
        node.TypeName = reader.ReadString();
        reader.ReadItems([&] {
            GraphNode::Member& member = node.Members.emplace_back();
            member.Name = reader.ReadString();
            member.Text = reader.ReadString();
        });
    });
    reader.ReadSection([&] {
        GraphNode& parent = readNode();
        GraphNode& child = readNode();
        if (!graph.AddConnection(parent, child))
            reader.Fail(fmt::format("node {} can't be below node {}", child.Id, parent.Id));
    });
    graph.Root = reader.ReadBool() ? &readNode() : nullptr;
    return graph;
}

}  // namespace

BehaviourTree BehaviourTreeCodecBinary::Load(std::string_view bytes, const MistakeHandler& onMistake) {
    Reader reader(bytes);
    return MakeTree(ReadGraph(reader), onMistake);
}

BehaviourTreeGraph BehaviourTreeCodecBinary::Decode(std::string_view bytes) const {
    Reader reader(bytes);
    BehaviourTreeGraph graph = ReadGraph(reader);
    if (reader.IsAtEnd())  // the editor's section may be missing
        return graph;
    reader.ReadSection([&] {
        GraphNode unknown;
        GraphNode* const known = graph.GetGraphNodeById(reader.ReadInt());
        GraphNode& node = known ? *known : unknown;
        node.X = reader.ReadFloat();
        node.Y = reader.ReadFloat();
        if (reader.ReadBool())
            node.Comment = reader.ReadString();
    });
    return graph;
}

std::string BehaviourTreeCodecBinary::Encode(const BehaviourTreeGraph& graph) const {
    Writer writer;
    writer.WriteInt(Version);
    writer.WriteInt(0);  // no header

    writer.WriteSection(EnableBlackboard, graph.Entries, [&](const BehaviourTreeGraph::Entry& entry) {
        writer.WriteString(entry.Name);
        writer.WriteString(entry.TypeName);
        writer.WriteBool(entry.Value.has_value());
        if (entry.Value)
            writer.WriteString(*entry.Value);
    });
    writer.WriteSection(EnableNodes, graph.GraphNodeList(), [&](const GraphNode& node) {
        writer.WriteInt(node.Id);
        writer.WriteString(node.TypeName);
        writer.WriteItems(node.Members, [&](const GraphNode::Member& member) {
            writer.WriteString(member.Name);
            writer.WriteString(member.Text);
        });
    });
    writer.WriteSection(EnableConnections, graph.GraphNodeConnectionList(),
                        [&](GraphNodeConnection connection) {
                            writer.WriteInt(connection.ParentId);
                            writer.WriteInt(connection.ChildId);
                        });
    const bool hasRoot = graph.Root && (EnableNodes || EnableConnections);
    writer.WriteBool(hasRoot);
    if (hasRoot)
        writer.WriteInt(graph.Root->Id);
    writer.WriteSection(EnableEditor, graph.GraphNodeList(), [&](const GraphNode& node) {
        writer.WriteInt(node.Id);
        writer.WriteFloat(node.X);
        writer.WriteFloat(node.Y);
        writer.WriteBool(!node.Comment.empty());
        if (!node.Comment.empty())
            writer.WriteString(node.Comment);
    });
    return writer.Bytes;
}

}  // namespace bingo
