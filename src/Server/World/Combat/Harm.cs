namespace Veyra.Server.World;

/// What takes health. By is the entity of who did it (the driver, not his car), or 0 for nobody.
readonly record struct Harm(HarmKind Kind, double Amount, ulong By = 0);
