using System.Collections.Immutable;

namespace Veyra.Server.World;

/// <summary>What is left of a vehicle that has been hurt.</summary>
/// <param name="Parts">Those of its body that were hurt or could be.</param>
sealed record VehicleDamage(double Health, bool IsWreck, ImmutableArray<PartStrength> Parts);
