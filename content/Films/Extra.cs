namespace Films;

/// A neighbour who plays in a film, as one knows him from the street.
sealed record Extra(string Name, params Film.Step[] Steps)
{
    /// Movements with which one speaks.
    static readonly string[] spoken = ["Scold", "CallHelp", "Chat", "Greet", "Apologise"];

    /// From which second on, and for how long.
    internal float[][] Says => [.. Steps.Where(static step => spoken.Contains(step.Clip)).Select(static step => new[] { step.Start, step.Length })];

    internal bool IsWoman => City.Maps.CityNames.IsWoman(Name);

    /// His row in the table of neighbours.
    internal int Number => City.Maps.CityNames.People.ToList().IndexOf(Name) + 1;
}
