namespace Films;

/// A neighbour who plays in a film, as one knows him from the street.
sealed record Extra(string Name, params Film.Step[] Steps)
{
    internal bool IsWoman => City.Maps.CityNames.IsWoman(Name);

    /// His row in the table of neighbours.
    internal int Number => City.Maps.CityNames.People.ToList().IndexOf(Name) + 1;
}
