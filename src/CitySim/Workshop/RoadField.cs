using Engine.Assets;

namespace CitySim.Workshop;

/// <summary>A hand-made area with roads and footpaths.</summary>
public sealed class RoadField : DataAsset
{
    public List<RoadSegmentCreator> Segments { get; set; } = [];

    public List<Footpath> Footpaths { get; set; } = [];
}
