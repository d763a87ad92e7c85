using System.Numerics;

namespace Veyra.Stage.Entities;

/// <summary>Moves a projectile straight ahead for some metres.</summary>
public sealed class LinearMovementInDistance(Vector3 direction, float speed, float maxDistance)
    : LinearMovementInTime(direction, speed, maxDistance / speed);
