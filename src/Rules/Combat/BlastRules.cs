namespace Veyra.Rules.Combat;

/// <summary>Damage and radius of a thrown explosive.</summary>
public static class BlastRules
{
    /// <summary>Health that a person at the centre loses.</summary>
    public const int Damage = 90;

    /// <summary>Radius of the damage in metres.</summary>
    public const float Radius = 6;

    /// <summary>Distance in metres within which people run away from an explosion.</summary>
    public const float Frightens = 25;
}
