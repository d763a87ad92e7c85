namespace City.Vehicles;

/// <summary>
/// The look of a wheel: colour of the rims, number of holes in them, and a coloured ring on the tyre whose width is a share of the radius.
/// </summary>
sealed record WheelLook(int Rims, int Holes, int Band = 0, float BandWidth = 0);
