namespace CitySim.Traffic;

/// Another way through a crossroad, and how far along it a car is out of one's own way.
public readonly record struct Meeting(int Path, float End);
