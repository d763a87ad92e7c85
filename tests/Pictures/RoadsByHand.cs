using CitySim.Roads;
using CitySim.Workshop;
using Engine.Assets;
using Veyra.Play.Workshop;

namespace PicturesTests;

/// A small town in the workshop: crossroads, a ring, a bent road, one piece with its settings, and one that makes no sense.
public class RoadsByHand : PictureTest
{
    protected override void Build()
    {
        AssetStore.Open("Content", new ContentFolder(BuildContent()));
        AssetStore.Default.LoadNow("Layers.asset").Get<LayerTable>()?.Define();
        var workshop = AssetStore.Default.LoadNow("Workshop.prefab").Get<Template>()!.Instantiate().Get<RoadWorkshop>()!;
        // The workshop brings its own.
        Camera.Object.Destroy();
        Stage.Step();
        workshop.Open(new RoadField
        {
            Segments =
            [
                new() { Position = new(-60, 0, -40) }, new() { Position = new(50, 0, -40), LaneCount = 2 },
                new() { Position = new(-5, 0, 50), RoadSegmentType = RoadSegmentType.Roundabout },
                new() { RoadSegmentType = RoadSegmentType.CustomStraightRoad, Points = [new(50, 0, -28), new(60, 0, 10), new(40, 0, 45), new(21, 0, 50)] },
                new() { LaneCount = 99, Position = new(0, 0, -80) },
            ],
        });
    }
}
