using Engine.Drawing;

namespace CitySim.Traffic;

/// How a car looks: a place in the catalogue, and its paint.
public struct CarModelComponent(int model, Color32 paint) : IComponent
{
    public int Value = model;
    public Color32 Paint = paint;
}
