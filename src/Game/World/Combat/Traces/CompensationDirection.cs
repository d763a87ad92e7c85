namespace Veyra.World.Combat;

/// <summary>Directions in which a projectile leaves the line of aim.</summary>
[Flags]
public enum CompensationDirection { None, Up = 1, Right = 2, Down = 4, Left = 8 }
