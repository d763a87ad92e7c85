namespace CitySim.Damage;

/// On when somebody was hurt and lives, until he has shown it.
public struct ProcessHitReactionTag : IEnableable;
