/*
 * Holds one point of a route; buffer order is travel order.
 */
namespace CitySim.Core;

public struct SimpleRouteElement(Vector3 position)
{
    public Vector3 Position = position;
}
