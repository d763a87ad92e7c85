namespace Core.Memory;

/// <summary>A record that can serialise itself.</summary>
public interface IProto
{
    /// <summary>Reads the record. Its texts are allocated in the allocator's heap.</summary>
    void ProtoUnmarshal(ProtoReader stream, MemAllocator allocator);

    void ProtoMarshal(ProtoWriter writer);
}
