namespace Veyra.Server.World;

/// <summary>Damage to health. <c>By</c> is the entity of the attacker (the driver, not the car), or 0 if there is none.</summary>
readonly record struct Harm(HarmKind Kind, double Amount, ulong By = 0);
