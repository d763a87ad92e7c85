namespace Veyra.Rules.Combat;

/// <summary>Causes of a hit, as sent in messages.</summary>
public static class HitKinds
{
    public const int Gun = 1, Fist = 2, Blast = 3;
}
