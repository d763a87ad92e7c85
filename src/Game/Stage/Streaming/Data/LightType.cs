namespace Veyra.World.Streaming;

public enum LightType
{
    Spot,
    Directional,
    Point,
}
