namespace Veyra.Rules.People;

/// <summary>How the people of the city and the players deal with each other.</summary>
public static class PeopleRules
{
    /// <summary>The highest level at which the police looks for somebody.</summary>
    public const int MostWanted = 5;

    /// <summary>Seconds until somebody who has refused a gift can be offered one again.</summary>
    public const double Refusal = 60;

    /// <summary>Metres within which the members of a team begin a mission together.</summary>
    public const float Together = 30;
}
