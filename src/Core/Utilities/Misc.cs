namespace Core;

public static class Misc
{
    /// The lowest bit that is set; 0 for 0.
    public static uint LowBit(uint x) => x & (0u - x);

    /// What follows the second slash; the whole path when it has fewer.
    public static string GetRelativePath(string path) => path.Split('/', 3) is [_, _, var rest] ? rest : path;

    /// Seconds since 1970 below, a random number above.
    public static ulong GetUniqueId64() =>
        (ulong)DateTimeOffset.UtcNow.ToUnixTimeSeconds() | (ulong)BitConverter.ToUInt32(Guid.NewGuid().ToByteArray()) << 32;
}
