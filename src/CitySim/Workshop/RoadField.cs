using Engine.Assets;

namespace CitySim.Workshop;

/// A piece of land with roads on it, as somebody has laid them.
public sealed class RoadField : DataAsset
{
    public List<RoadSegmentCreator> Segments { get; set; } = [];

    public List<Footpath> Footpaths { get; set; } = [];
}
