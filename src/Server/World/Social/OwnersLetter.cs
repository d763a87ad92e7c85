namespace Veyra.Server.World;

/// <summary>A letter that the server's owner writes in letters.json.</summary>
sealed record OwnersLetter
{
    /// <summary>Identifies the letter. Each player gets only one letter with the same number.</summary>
    public uint Number { get; init; }

    /// <summary>Names of the roles that get the letter. Empty for all.</summary>
    public string[] To { get; init => field = value ?? []; } = [];

    public string Title { get; init => field = value ?? ""; } = "";

    public string Text { get; init => field = value ?? ""; } = "";

    /// <summary>Attached items with their count. Item 10000 is cash.</summary>
    public Dictionary<uint, uint> Gift { get; init => field = value ?? []; } = [];

    /// <summary>Days until the letter expires.</summary>
    public int Days { get; init; } = 30;
}
