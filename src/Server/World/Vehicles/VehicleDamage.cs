using System.Collections.Immutable;

namespace Veyra.Server.World;

/// <summary>The stored damage of a vehicle.</summary>
/// <param name="Health">Health that is left.</param>
/// <param name="IsWreck">True if the vehicle was destroyed.</param>
/// <param name="Parts">Parts of the body that were damaged.</param>
sealed record VehicleDamage(double Health, bool IsWreck, ImmutableArray<PartStrength> Parts);
