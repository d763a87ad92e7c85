namespace Veyra.Rules.People;

/// <summary>Rules for contacts between players and characters of the city.</summary>
public static class PeopleRules
{
    /// <summary>Highest wanted level.</summary>
    public const int MostWanted = 5;

    /// <summary>Seconds until a character who has refused a gift can be offered another one.</summary>
    public const double Refusal = 60;

    /// <summary>Distance in metres within which people hear a shot.</summary>
    public const float Earshot = 50;

    /// <summary>Distance in metres within which team members start a mission together.</summary>
    public const float Together = 30;
}
