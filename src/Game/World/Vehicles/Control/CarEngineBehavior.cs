/*
 * Stores friction settings for grounds as an asset, empty by default.
 */
using Engine.Assets;

namespace Veyra.World.Vehicles;

public sealed class CarEngineBehavior : DataAsset
{
    public GroundMaterialFrictions[] frictions = [];
}
