using Engine.Drawing;

namespace CitySim.Traffic;

/// <summary>Model number of a car, an index into the catalogue, and its paint colour.</summary>
public struct CarModelComponent(int model, Color32 paint) : IComponent
{
    public int Value = model;
    public Color32 Paint = paint;
}
