namespace Core.Memory;

/// <summary>
/// Encoding of a value. It is stored in the lowest three bits of a field's tag and of a list's header; the higher bits contain the field
/// number or the element count.
/// </summary>
public enum WireType : byte
{
    Varint,
    Fixed32,
    Fixed64,
    Fixed96,
    Fixed128,

    /// <summary>Fields, followed by a tag of the type <see cref="EndGroup"/>.</summary>
    Message,

    List,
    EndGroup,
}
