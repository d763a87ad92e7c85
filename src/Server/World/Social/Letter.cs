namespace Veyra.Server.World;

/// <summary>A letter in a player's box, with its state. Times are Unix times in seconds.</summary>
sealed record Letter(string Title, string Text, ulong SentAt, ulong ExpiresAt)
{
    /// <summary>Number that the server's owner has given to the letter; 0 if the server has written it.</summary>
    public uint OwnersNumber { get; init; }

    /// <summary>Attached items with their count. Cash is one of them.</summary>
    public Dictionary<uint, uint> Gift { get; init; } = [];

    public bool IsRead { get; init; }

    public bool IsCollected { get; init; }

    /// <summary>Deleted letters stay in the box, so that they aren't delivered again.</summary>
    public bool IsDeleted { get; init; }
}
