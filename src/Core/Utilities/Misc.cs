namespace Core;

public static class Misc
{
    /// <summary>Returns the lowest bit that is set, or 0.</summary>
    public static uint LowBit(uint x) => x & (0u - x);

    /// <summary>Returns the part of a path after its second slash, or the whole path if it has fewer.</summary>
    public static string GetRelativePath(string path) => path.Split('/', 3) is [_, _, var rest] ? rest : path;

    /// <summary>Returns an id with the seconds since 1970 in the lower half and a random number in the upper half.</summary>
    public static ulong GetUniqueId64() =>
        (ulong)DateTimeOffset.UtcNow.ToUnixTimeSeconds() | (ulong)BitConverter.ToUInt32(Guid.NewGuid().ToByteArray()) << 32;
}
