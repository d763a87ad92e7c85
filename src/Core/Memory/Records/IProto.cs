namespace Core.Memory;

/// A record that reads and writes itself.
public interface IProto
{
    /// Its texts lie in the allocator's heap.
    void ProtoUnmarshal(ProtoReader stream, MemAllocator allocator);

    void ProtoMarshal(ProtoWriter writer);
}
