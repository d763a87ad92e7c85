namespace Veyra.Rules.Combat;

/// <summary>What a thrown charge does when it bursts.</summary>
public static class BlastRules
{
    /// <summary>Health that it takes from whoever stands in its middle.</summary>
    public const int Damage = 90;

    /// <summary>Metres from its middle: as far as it hurts, and as far as people run away from it.</summary>
    public const float Radius = 6, Frightens = 25;
}
