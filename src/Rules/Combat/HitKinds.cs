namespace Veyra.Rules.Combat;

/// <summary>By what somebody was hit.</summary>
public static class HitKinds
{
    public const int Gun = 1, Fist = 2, Blast = 3;
}
