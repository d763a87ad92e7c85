namespace Veyra.World.Animation;

/// <summary>Height of a vehicle's seats, which decides the sitting animations.</summary>
public enum SeatHeight { Low, Standard, High, Saddle }
