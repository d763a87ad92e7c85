namespace City.Vehicles;

/// Colour of the rims, holes in them, and a painted ring on the rubber, as wide as this share of the radius.
sealed record WheelLook(int Rims, int Holes, int Band = 0, float BandWidth = 0);
