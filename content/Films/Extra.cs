namespace Films;

/// <summary>A neighbour who appears in a film.</summary>
sealed record Extra(string Name, params Film.Step[] Steps)
{
    /// <summary>Movements during which the neighbour speaks.</summary>
    static readonly string[] spoken = ["Scold", "CallHelp", "Chat", "Greet", "Apologise"];

    /// <summary>Start and length in seconds of everything that the neighbour says.</summary>
    internal float[][] Says =>
        [.. Steps.Where(static step => spoken.Contains(step.Clip)).Select(static step => new[] { step.Start, step.Length })];

    internal bool IsWoman => City.Maps.CityNames.IsWoman(Name);

    /// <summary>Row of the neighbour in the table Npc.</summary>
    internal int Number => City.Maps.CityNames.RowOf(Name);
}
