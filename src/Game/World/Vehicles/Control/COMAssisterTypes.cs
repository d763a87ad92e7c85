namespace Veyra.World.Vehicles;

/// <summary>How far the centre of mass moves sideways in a curve.</summary>
public enum COMAssisterTypes { Off, Slight, Medium, Opposite }
