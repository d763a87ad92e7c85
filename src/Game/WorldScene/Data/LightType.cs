/*
 * Lists the light kinds; an unset value is Spot, at 0.
 */
namespace Veyra.WorldScene;

public enum LightType
{
    Spot,
    Directional,
    Point,
}
