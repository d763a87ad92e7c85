namespace Veyra.Server.World;

/// <summary>A letter, and what its reader has done with it. Times are Unix times in seconds.</summary>
sealed record Letter(string Title, string Text, ulong SentAt, ulong ExpiresAt)
{
    /// <summary>The number that the server's owner has given it; 0 if it comes from the server itself.</summary>
    public uint OwnersNumber { get; init; }

    /// <summary>How many of which item; cash is one of them.</summary>
    public Dictionary<uint, uint> Gift { get; init; } = [];

    public bool IsRead { get; init; }

    public bool IsCollected { get; init; }

    /// <summary>A deleted letter stays in the box, so that it doesn't come again.</summary>
    public bool IsDeleted { get; init; }
}
