namespace Veyra.World.Vehicles;

/// How far the centre of mass gives way to the side in a bend.
public enum COMAssisterTypes { Off, Slight, Medium, Opposite }
