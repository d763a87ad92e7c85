/*
 * Checks that parking places can be set up, reshaped, stored and used by cars. The tests describe
 * a RoadField, often send it through FieldText.Write and Read to show that the settings survive,
 * and let FieldBuilder.Build turn it into a network. Parking places are then found as nodes of the
 * type Parking, and their order in the network pairs the places before and after a change. Whether
 * cars can really get in and out is decided last, by running simulated traffic on the finished
 * network.
 */
using CitySim.Roads;
using CitySim.Roads.Records;
using CitySim.Traffic;
using CitySim.Traffic.Parking;
using CitySim.Workshop;
using Engine.Entities;

namespace CityTests;

// Parking places.
public partial class WorkshopTests
{
    /// <summary>
    /// A row of parking places that has a name is stored with the field as a preset. Other rows can take over its settings, but stay where
    /// they are.
    /// </summary>
    [Fact]
    public void A_row_of_places_becomes_a_preset()
    {
        var own = new ParkingLineSettings { Name = "Lorries", PlaceCount = 3, PlaceSize = new(3.5f, 12), Start = 40 };
        var field = new RoadField();
        field.Keep(new ParkingLineSettings());
        Assert.Empty(field.ParkingPresets);
        field.Keep(own);
        own.PlaceCount = 5;
        // The name identifies a preset: keeping the changed row again turns the 3 places of
        // "Lorries" into 5. A second entry would show below, where the preset after "Lorries" has
        // to be "Bicycles".
        field.Keep(own);
        field.Keep(new ParkingLineSettings { Name = "Bicycles", PlaceSize = new(1.2f, 2) });
        field = FieldText.Read(FieldText.Write(field));
        var line = new ParkingLineSettings { Start = 25, IsOnOtherSide = true };
        // The row has no name yet, so it gets the first preset. With that preset it also takes
        // over the name, and the next call goes on from there to the second one.
        field.TakeNextPreset(line);
        // Count and size come from the preset, while the start at 25 and the side are still the
        // row's own: the preset's start at 40 must not be copied.
        Assert.Equal(("Lorries", 5, 12, 25, true), (line.Name, line.PlaceCount, line.PlaceSize.Y, line.Start, line.IsOnOtherSide));
        field.TakeNextPreset(line);
        Assert.Equal("Bicycles", line.Name);
        // A car park can use the same presets.
        var lot = new ParkingLineData();
        // This car park has no name either, so it begins with the first preset, although the row
        // above has already gone on to the second.
        field.TakeNextPreset(lot);
        Assert.Equal(("Lorries", 5, 12), (lot.Name, lot.PlaceCount, lot.PlaceSize.Y));
    }

    /// <summary>Cars can get into and out of parking places in every arrangement, also at a roundabout with one-way roads.</summary>
    [Theory]
    [InlineData(ParkingPreset.AlongKerb, RoundaboutType.SingleInnerNode, false)]
    [InlineData(ParkingPreset.AlongKerb, RoundaboutType.SingleInnerNode, true)]
    [InlineData(ParkingPreset.Slanted, RoundaboutType.DoubleInnerNodes, false)]
    [InlineData(ParkingPreset.Across, RoundaboutType.DoubleInnerNodes, false)]
    public void Cars_can_use_every_arrangement_of_parking_places(ParkingPreset preset, RoundaboutType ring, bool haveShapedWays)
    {
        // The drawn road runs from the roundabout to z = 148, which is the edge of the crossroad
        // at z = 160, 12 metres from its middle.
        var field = new RoadField
        {
            Segments =
            [
                new() { RoadSegmentType = RoadSegmentType.Roundabout, Roundabout = new() { Type = ring } },
                new() { Position = new(0, 0, 160), LightLocation = LightLocation.RightLeft },
                new()
                {
                    RoadSegmentType = RoadSegmentType.CustomStraightRoad, Points = [new(0, 0, 26), new(0, 0, 148)],
                    ParkingLines = [new() { PlaceCount = 6, Start = 25, Weight = 3, Preset = preset }],
                },
            ],
        };
        Assert.Equal(preset, field.Segments[2].ParkingLines[0].Preset);
        // The ways must be shaped before the network is built, because the builder reads them from
        // the field.
        if (haveShapedWays)
            field.Segments[2].ShapeWays(field.Segments[2].ParkingLines[0]);
        var (network, _) = FieldBuilder.Build(field);
        RoadChecks.CheckLanes(network, 300);
        // Lights on the right and on the left give four heads in each group, where a crossroad
        // with the usual setting has two.
        Assert.All(network.Crossroads.SelectMany(static crossroad => crossroad.LightGroups),
            static group => Assert.Equal(4, group.Heads.Count));
        AssertCarsPark(network);
    }

    /// <summary>The parking places of a road stay where they are when it becomes a custom segment, and cars still use them.</summary>
    [Theory]
    [InlineData(RoadSegmentType.StraightRoad, ParkingPreset.AlongKerb)]
    [InlineData(RoadSegmentType.StraightRoad, ParkingPreset.Across)]
    [InlineData(RoadSegmentType.TurnRoad, ParkingPreset.AlongKerb)]
    public void A_converted_road_keeps_its_parking_places(RoadSegmentType type, ParkingPreset preset)
    {
        var road = new RoadSegmentCreator
        {
            RoadSegmentType = type, CrossroadWidth = 60, Heading = 30, BendRadius = 60, LaneGroups = [TrafficGroupType.Default],
            ParkingLines = [new() { Preset = preset, Weight = 3 }, new() { Preset = preset, Weight = 3, IsOnOtherSide = true }],
        };
        var field = new RoadField { Segments = [road] };
        // The places are noted before the conversion, because ConvertToCustom changes this same
        // road object, which the field refers to.
        var before = Places(FieldBuilder.Build(field).Network);
        road.ConvertToCustom();
        var (network, _) = FieldBuilder.Build(FieldText.Read(FieldText.Write(field)));
        // The two rows differ only in their side, so eight places mean four in each.
        Assert.Equal(8, before.Length);
        // Places are paired by their order in the network, so the conversion has to keep the order
        // as well as the positions. A shift of up to 1.5 metres is accepted.
        Assert.All(before.Zip(Places(network)), static place => Assert.InRange(Vector3.Distance(place.First, place.Second), 0, 1.5f));
        Assert.Contains(network.Paths, static path => path.Groups == TrafficGroupType.Default);
        RoadChecks.CheckLanes(network, 300);
        AssertCarsPark(network);

        static Vector3[] Places(RoadNetwork network) =>
            [.. network.Nodes.Where(static node => node.Type == TrafficNodeType.Parking).Select(static node => node.Position)];
    }

    /// <summary>
    /// A car park lies between two roads, or beside one. The ways in and out are shaped by points, and each place can be used.
    /// </summary>
    [Theory]
    [InlineData(ParkingConnectionSourceType.Node)]
    [InlineData(ParkingConnectionSourceType.SingleNode)]
    [InlineData(ParkingConnectionSourceType.Path)]
    public void Cars_can_use_a_car_park_within_a_crossroad(ParkingConnectionSourceType source)
    {
        // A custom crossroad with only two ends, 80 metres apart, serves as the road that the car
        // park lies beside.
        var lot = SegmentShapes.FromEnds([new(0, 0, -40), new(0, 0, 40)]);
        // The way in begins near the end at z = -40 in each case. The way out depends on the
        // source: for Node it leads on towards z = 40, for SingleNode it turns back towards z =
        // -40, and for Path it meets the road between the two ends, at about z = 20.
        lot.LineDatas.Add(new ParkingLineData
        {
            ParkingConnectionSourceType = source, LineStartPointLocal = new(20, 0, -12), LineDirection = 0, NodeDirection = 90, Weight = 3,
            EnterPath = [new(2, 0, -30), new(9, 0, -24)], NodeCloneCount = 2,
            ExitPath = source == ParkingConnectionSourceType.Node ? [new(34, 0, 32), new(4, 0, 36)]
                : source == ParkingConnectionSourceType.Path ? [new(34, 0, 16), new(10, 0, 20)]
                : [new(34, 0, -34), new(4, 0, -36)], NodeSkipLastCount = 2,
        });
        var field = new RoadField { Segments = [lot, new() { Position = new(0, 0, 150) }, new() { Position = new(0, 0, -150) }] };
        var (network, _) = FieldBuilder.Build(FieldText.Read(FieldText.Write(field)));
        Assert.Equal(4, network.Nodes.Count(static node => node.Type == TrafficNodeType.Parking));
        RoadChecks.CheckLanes(network, 300);
        AssertCarsPark(network);
    }

    /// <summary>
    /// The ways to a single place are changed, beside a road and within a crossroad. Those to other places stay, also when all ways get
    /// another point.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_way_to_a_single_parking_place_can_be_moved(bool isBesideRoad)
    {
        // The road is bent and turned by 30 degrees, so that a mix-up of the segment's own
        // coordinates with those of the field would show.
        var segment = isBesideRoad
            ? new RoadSegmentCreator { RoadSegmentType = RoadSegmentType.CustomStraightRoad, Heading = 30, BendRadius = 60,
                Points = [default, new(0, 0, 60), new(40, 0, 140)], ParkingLines = [new() { PlaceCount = 5 }] }
            : SegmentShapes.FromEnds([new(0, 0, -40), new(0, 0, 40)]);
        if (!isBesideRoad)
            segment.LineDatas.Add(new() { LineStartPointLocal = new(20, 0, -12), LineDirection = 0, NodeDirection = 90 });
        var field = new RoadField { Segments = [segment] };
        FieldBuilder.Build(field);
        ParkingRow row = isBesideRoad ? segment.ParkingLines[0] : segment.LineDatas[0];
        // The ways are shaped before they are recorded, so the only difference between the two
        // records is the handle that is moved afterwards.
        segment.ShapeWays(row);
        var before = WaysIn(field);
        Assert.True(before.Length >= 4);

        // SelectedPlace counts from one: 3 stands for the way at index 2, the only one that may
        // differ below.
        row.SelectedPlace = 3;
        // The handles of the ways follow all others in the list, beginning at FirstOfWays. This is
        // the second of them.
        var handle = segment.Handles[segment.FirstOfWays + 1];
        var moved = handle + new Vector3(0.7f, 0, -0.4f);
        segment.MoveHandle(segment.FirstOfWays + 1, moved);
        Assert.True(Vector3.Distance(moved, segment.Handles[segment.FirstOfWays + 1]) < 0.001f);
        var after = WaysIn(FieldText.Read(FieldText.Write(field)));
        Assert.Equal([2], before.Index().Where(way => !way.Item.SequenceEqual(after[way.Index])).Select(static way => way.Index));
        // A way needn't have a waypoint exactly at the handle, so it only has to come nearer to it
        // than before.
        Assert.True(after[2].Min(point => Vector3.Distance(point, moved)) < before[2].Min(point => Vector3.Distance(point, moved)));

        // The moved state is kept as text, because ResetOffsets undoes it in the field and the
        // second half of the test goes on from it.
        var changed = FieldText.Write(field);
        row.ResetOffsets();
        Assert.Equal(before, WaysIn(field));
        field = FieldText.Read(changed);
        // Reading makes a new field. The segment and the row have to be fetched again, or the
        // changes below would go to the old one.
        segment = field.Segments[0];
        row = isBesideRoad ? segment.ParkingLines[0] : segment.LineDatas[0];
        var count = segment.Handles.Count;
        Assert.True(segment.AddPoint((segment.Handles[segment.FirstOfWays] + segment.Handles[segment.FirstOfWays + 1]) / 2) > 0);
        Assert.Equal(count + 1, segment.Handles.Count);
        // The additional point may change the number of waypoints, so they can't be compared one
        // by one. Instead, the middle of each way has to lie within a metre of the earlier way,
        // which includes the moved one.
        foreach (var (now, way) in WaysIn(field).Zip(after))
            Assert.True(Vector3.Distance(now[now.Length / 2], way.MinBy(point => Vector3.Distance(point, now[now.Length / 2]))) < 1);
        // There is no ninth place, so the row offers no handles for ways, and the list ends where
        // they would begin.
        row.SelectedPlace = 9;
        Assert.Equal(segment.FirstOfWays, segment.Handles.Count);

        // Returns the waypoints of the first path that leads to each parking place, in the order
        // of the places. It builds the network anew, so it shows the field as it is at the call.
        static Vector3[][] WaysIn(RoadField field)
        {
            var network = FieldBuilder.Build(field).Network;
            return [.. network.Nodes.Where(static node => node.Type == TrafficNodeType.Parking).Select(node =>
                network.Paths.First(path => path.TargetNode == node.Id).Waypoints.Select(static point => point.Position).ToArray())];
        }
    }

    /// <summary>
    /// Runs 25 cars until three of them have parked and left again, for at most 15,000 frames,
    /// which are ten minutes. A car counts as having come when it is seen in any state but
    /// DrivingOut, and as having left when it is seen driving out later. The sets hold entities, so
    /// a car that parks twice still counts once.
    /// </summary>
    static void AssertCarsPark(RoadNetwork network)
    {
        using var city = new DrivenCity(0, 25, usesWorkers: false, network: network);
        var parking = city.World.Query().All<TrafficTag, TrafficParkingComponent>();
        var (came, left) = (new HashSet<Entity>(), new HashSet<Entity>());
        for (var frame = 0; frame < 15_000 && left.Count < 3; frame++)
        {
            city.Run();
            foreach (var rows in parking)
                foreach (var i in rows)
                    if (rows.Read<TrafficParkingComponent>()[i].State != ParkingState.DrivingOut)
                        came.Add(rows.Entities[i]);
                    else if (came.Contains(rows.Entities[i]))
                        left.Add(rows.Entities[i]);
        }
        Assert.True(left.Count >= 3, $"{came.Count} cars came, {left.Count} left again");
    }
}
