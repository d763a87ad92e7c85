namespace Core.Memory;

/// How a value is written. The lowest three bits of a field's tag, and of the number before a list; above them stand the field's number and
/// the number of elements.
public enum WireType : byte
{
    Varint,
    Fixed32,
    Fixed64,
    Fixed96,
    Fixed128,

    /// Fields, and then a tag of kind `EndGroup`.
    Message,

    List,
    EndGroup,
}
