using Engine.Drawing;

namespace CitySim.Traffic.Far;

/// <summary>A distant car that only follows its path. Progress is in metres from the start of the path.</summary>
public record struct FarCar(int Path, float Progress, int Kind, Color32 Paint);
