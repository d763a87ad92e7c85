/*
 * Kind of a light, written to tiles as its number; reordering changes existing tiles.
 */
namespace Veyra.Stage.Streaming;

public enum LightType
{
    Spot,
    Directional,
    Point,
}
