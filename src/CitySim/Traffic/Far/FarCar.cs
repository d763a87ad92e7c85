using Engine.Drawing;

namespace CitySim.Traffic.Far;

/// A car that is only seen from afar: so many metres along a path.
public record struct FarCar(int Path, float Progress, int Kind, Color32 Paint);
