namespace Veyra.Server.World;

/// A letter that the server's owner writes in letters.json.
sealed record OwnersLetter
{
    /// Tells it from his others: nobody gets the same number twice.
    public uint Number { get; init; }

    /// Names of roles. Without any it goes to all.
    public string[] To { get; init => field = value ?? []; } = [];

    public string Title { get; init => field = value ?? ""; } = "";

    public string Text { get; init => field = value ?? ""; } = "";

    /// How many of which item. 10000 is cash.
    public Dictionary<uint, uint> Gift { get; init => field = value ?? []; } = [];

    /// Until it expires.
    public int Days { get; init; } = 30;
}
