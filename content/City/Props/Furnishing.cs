/*
 * Builds the list of all things that stand in the city, in a fixed order of passes over one shared
 * list. Make furnishes the blocks, fills the kerbs, adds lights, tram islands and surroundings,
 * then removes what is in the way and numbers the remaining vehicles. Later passes read or delete
 * what earlier ones added, so moving a pass changes the result. LineKerb and the Add methods are
 * shared with the other parts of the class. Vehicles at kerbs get their numbers first, starting at
 * 1, and the rest follow after the highest.
 */
using System.Runtime.InteropServices;

namespace City.Props;

/// <summary>Places trees, lamps, cars and all other things of the city.</summary>
sealed partial class Furnishing(ILookup<int, House> houses, KerbPlan kerbs)
{
    /// <summary>Height in metres of pavements above the road.</summary>
    internal const float KerbHeight = 0.15f;

    /// <summary>Distance in metres from the middle of a place at the kerb to the tuning frame beside it.</summary>
    const float AtFrame = 2.2f;

    /// <summary>Radius in metres around the tuning frame that stays free.</summary>
    const float FrameRoom = 2.8f;

    /// <summary>
    /// Distance in metres from the door of a place to the next two-wheeler, whose prompt would come before that of the door.
    /// </summary>
    const float DoorRoom = 5;

    /// <summary>Temporary number of drivable vehicles that don't stand at a kerb. They get their final one after all others.</summary>
    const int NumberToCome = -1;

    readonly List<Thing> things = [];
    /// <summary>
    /// Worked out when the object is made, long before UseKerbs adds the shelters themselves, so
    /// that LineKerb can already leave room for them.
    /// </summary>
    readonly List<(Vector2 Place, Vector2 Facing)> shelters =
        [.. kerbs.Places.Where(static place => place.Use == KerbUse.Stop).Select(ShelterAt)];

    internal static List<Thing> Make(StreetPlan plan, List<House> houses, KerbPlan kerbs, List<Place> places)
    {
        var work = new Furnishing(houses.ToLookup(house => house.Block), kerbs);
        foreach (var block in plan.Blocks)
            work.Furnish(block);
        // Runs after all blocks but before the other passes, because it numbers everything it
        // finds behind the things of the blocks.
        work.UseKerbs([.. places.Where(place => place.Kind == PlaceKind.Police).Select(place => place.Door)]);
        work.things.AddRange(plan.Junctions.Where(junction => junction.HasLights).SelectMany(junction => junction.Arms)
            .Select(LightPlan.HeadOf).Select(head => new Thing("TrafficLight", head.Position, head.Heading)));
        work.things.AddRange(plan.Junctions.Where(static junction => junction.HasLights).SelectMany(static junction => junction.Arms)
            .Where(static arm => arm.HasCrosswalk).SelectMany(LightPlan.WalkerHeadsOf)
            .Select(static head => new Thing("WalkLight", head.Position, head.Heading)));
        work.things.AddRange(TramStop.Of(plan)
            .Select(static stop => new Thing("TramIsland", LaneBuilder.On(stop.Island), Thing.TurnTo(-stop.End.Direction))));
        // Needs the street trees of all blocks in the list already.
        work.HangFlags(plan);
        work.FurnishOutskirts(plan);
        work.MoorBoats(plan);
        work.LinePromenade(plan);
        // Clears the yard before its own things are added; the other way round, they would be
        // removed as well.
        work.things.RemoveAll(thing => Yard.Covers(plan, new Vector2(thing.Place.X, thing.Place.Z)));
        work.things.AddRange(Yard.Furnish(plan));
        // Comes after all additions, so that it clears whatever stands around the frame, numbered
        // cars included. Numbers already given don't move up, so gaps can remain.
        foreach (var frame in kerbs.Places.Where(static place => place.Use == KerbUse.Frame))
            work.things.RemoveAll(thing =>
                Vector2.Distance(new(thing.Place.X, thing.Place.Z), frame.Place + frame.Right * AtFrame) < FrameRoom);
        work.things.RemoveAll(thing => TwoWheelers.All.Any(bike => bike.Name == thing.Model)
            && places.Exists(place => Vector3.Distance(place.Door, thing.Place) < DoorRoom));
        // Comes last, so that vehicles removed above don't use up numbers.
        work.NumberRest();
        return work.things;
    }

    void Furnish(Block block)
    {
        // One Random serves both the kerbs and the inside of a block, so an extra draw in LineKerb
        // changes the inside too.
        var random = Seeds.For(block.Id, 23);
        var gates = CarPark.GatesOf(block);
        // Side i runs from corner i to the next and belongs to road i. The kerbs come before the
        // inside because FillCarPark looks for lamps and trees nearby.
        for (var i = 0; i < block.Kerb.Length; i++)
            LineKerb(block.Kerb[i], block.Kerb[(i + 1) % block.Kerb.Length], block.Roads[i].Street, gates, random);
        switch (block.Use)
        {
            case BlockUse.Houses:
                FillYard(block, random);
                break;
            case BlockUse.Park:
                FillPark(block, random);
                break;
            case BlockUse.Green:
                Plant(new FreeLand(block, 4, []), 0.015f, random);
                break;
            case BlockUse.Plaza:
                FillPlaza(block, random);
                break;
            case BlockUse.CarPark:
                FillCarPark(block, random);
                break;
            case BlockUse.Landing:
                FillLanding(block);
                break;
        }
    }

    /// <summary>Furnishes a kerb: every 7.5 m in turn a lamp, a tree, nothing, a tree, and random things between them.</summary>
    void LineKerb(Vector2 from, Vector2 to, int street, Vector2[] gates, Random random)
    {
        const float step = 7.5f, inside = 1.1f;
        var length = Vector2.Distance(from, to);
        var along = Vector2.Normalize(to - from);
        // Points into the block only if the kerb runs the right way round: along (1, 0) gives (0,
        // 1).
        var inward = new Vector2(-along.Y, along.X);
        // Depends only on the street, so both sides of a street have the same kind of tree. The
        // number must not be negative.
        var tree = Tree.Street[street % Tree.Street.Length].Name;
        // For 60 m, count is 48 / 7.5 = 6 and start is (60 - 37.5) / 2 = 11.25, so the row is
        // centred and ends at 48.75. At least 9.75 m stay free at both ends. Below 19.5 m the
        // count is 0 or less and nothing is placed.
        var count = (int)((length - 12) / step);
        var start = (length - (count - 1) * step) / 2;
        for (var i = 0; i < count; i++)
        {
            var place = from + along * (start + i * step) + inward * inside;
            // Also skips the random thing after this place, even if that one would be far enough
            // away.
            if (IsKeptFree(place, gates))
                continue;
            // Lamps face the street, so that their arm reaches over it; they come every 30 m. The
            // turn without lamp or tree has a planter one time in three.
            if (i % 4 == 0)
                Add("Lamp", place, -inward);
            else if (i % 2 == 1)
                Add(tree, place, random, random.Between(0.85f, 1.15f));
            else if (random.Next(3) == 0)
                Add("Planter", place, inward);
            var between = place + along * (step / 2);
            if (IsKeptFree(between, gates))
                continue;
            // Half of all draws place nothing: 5 to 8, and 4 when the second draw fails. A
            // two-wheeler has a chance of 1/18 and stands along the street; half of them are
            // bicycles.
            switch (random.Next(9))
            {
                case 0 or 1:
                    Add("Bench", between, inward);
                    break;
                case 2:
                    Add("Bin", between, inward);
                    break;
                case 3:
                    Add("Hydrant", between, inward);
                    break;
                case 4 when random.Next(2) == 0:
                    Add(random.Pick("Bicycle", "Bicycle", "Scooter", "Motorbike"), between, along,
                        random.Pick(Paints.Coral, Paints.Teal, 0x8FD0B4, Paints.Marigold));
                    break;
            }
        }
    }

    /// <summary>Returns true near gates through which cars drive, and near bus shelters.</summary>
    bool IsKeptFree(Vector2 place, Vector2[] gates) =>
        Array.Exists(gates, gate => Vector2.Distance(gate, place) < 4.5f)
        || shelters.Exists(shelter => Vector2.Distance(shelter.Place, place) < 3.4f);

    /// <summary>
    /// Puts the shelter 3.4 m beside the stop and turns it back towards the road. The field
    /// shelters and UseKerbs both rely on this, so the room kept free matches the shelter.
    /// </summary>
    static (Vector2 Place, Vector2 Facing) ShelterAt(KerbPlace stop)
    {
        return (stop.Place + stop.Right * 3.4f, -stop.Right);
    }

    void UseKerbs(Vector3[] stations)
    {
        var random = Seeds.For(1, 31);
        var before = things.Count;
        // A car place within 22 m of a police station's door gets a police car. Frame places get
        // nothing here.
        foreach (var place in kerbs.Places)
            if (place.Use == KerbUse.Car && stations.Any(door => Vector2.Distance(new Vector2(door.X, door.Z), place.Place) < 22))
                things.Add(new Thing("Police", new Vector3(place.Place.X, 0, place.Place.Y), Thing.TurnTo(place.Heading), 1, 0x1F2C44));
            else if (place.Use == KerbUse.Car)
                AddCar(place.Place, place.Heading, random);
            else if (place.Use == KerbUse.Stop)
            {
                var (shelter, facing) = ShelterAt(place);
                Add("Shelter", shelter, facing);
            }
        var number = 0;
        // Only cars and shelters were added since before, so skipping shelters leaves the
        // vehicles, numbered 1, 2, 3 in the order of the kerb places. The span writes straight
        // into the list, which must not grow during the loop.
        foreach (ref var thing in CollectionsMarshal.AsSpan(things)[before..])
            if (thing.Model != "Shelter")
                thing = thing with { Number = ++number };
    }

    /// <summary>Gives numbers to all drivable vehicles that don't stand at kerbs. Cars at kerbs have theirs already.</summary>
    void NumberRest()
    {
        // If 40 is the highest number at the kerbs, the first vehicle here gets 41. The list must
        // not be empty, or Max throws.
        var number = things.Max(static thing => thing.Number);
        foreach (ref var thing in CollectionsMarshal.AsSpan(things))
            if (thing.Number == NumberToCome || thing.Number == 0 && Ridden.BesideCars.Contains(thing.Model))
                thing = thing with { Number = ++number };
    }

    void AddCar(Vector2 place, Vector2 heading, Random random, float height = 0)
    {
        // Of 24 draws, 10 give a saloon (0 to 8, and 23), 7 a compact, 2 each a sports car, taxi
        // or pick-up, and 1 a van.
        var kind = random.Next(24) switch { < 9 => "Saloon", < 16 => "Compact", < 18 => "Sports", < 20 => "Taxi", < 22 => "Pickup", 22 =>
            "Van", _ => "Saloon" };
        var color = kind == "Taxi" ? 0xF2B632 : random.Pick(Paints.Cars);
        things.Add(new Thing(kind, new Vector3(place.X, height, place.Y), Thing.TurnTo(heading), 1, color));
    }

    void Add(string model, Vector2 place, Vector2 facing, int color = 0xFFFFFF) =>
        things.Add(new Thing(model, At(place), Thing.TurnTo(facing), 1, color));

    /// <summary>
    /// Turns the thing at random. The caller's scale is drawn before the turn, since arguments are
    /// evaluated first.
    /// </summary>
    void Add(string model, Vector2 place, Random random, float scale) =>
        things.Add(new Thing(model, At(place), random.NextSingle() * 360, scale));

    /// <summary>
    /// The y of a place in the plan becomes z in the world, at the height of the pavement.
    /// </summary>
    static Vector3 At(Vector2 place) => new(place.X, KerbHeight, place.Y);
}
