using Core.Ways;

namespace City.Neighbours;

/// <summary>Finds the places where neighbours live, and the paths around the blocks on which they walk.</summary>
static class Homes
{
    /// <summary>Distance in metres from the kerb to the path on which neighbours walk around a block. Nothing stands there.</summary>
    const float Inside = 2.6f;

    /// <summary>Least distance in metres between two standing neighbours.</summary>
    const float Apart = 13;

    /// <summary>A path has one walking neighbour for each of this many metres.</summary>
    const float WayForOne = 110;

    /// <summary>Distance in metres from the middle of a bench to a person at its end.</summary>
    const float SeatAside = 0.45f;

    /// <summary>
    /// Returns the home of each neighbour. The first ones live near the place where players arrive, the others far from each other.
    /// </summary>
    internal static (Vector3 Place, float Turn)[] Find(CityPlan city, IReadOnlyList<PedWpLane> lanes, Vector2 arrival)
    {
        var taken = new List<Vector2>();
        // Other houses may have the same sign above a closed door.
        var shops = city.Houses.Where(static house => house.Design.HasRoom).ToList();
        var places = new Dictionary<Habit, List<(Vector2 Place, float Turn)>>
        {
            [Habit.Walks] = [.. lanes.SelectMany(EntriesOf)], [Habit.Stands] = [.. Windows(city)], [Habit.Sits] = [.. Seats(city)],
            [Habit.Drives] = [.. Cars(city)],
        };
        var homes = Cast.All.Select((person, number) =>
        {
            // Shops with the same sign have a shopkeeper each.
            if (shops.Find(house => house.Sign == person.Work) is { } shop)
            {
                shops.Remove(shop);
                return (AtWork(shop), shop.Turn);
            }
            var free = places[person.Habit];
            // The spot on which players appear stays free.
            var home = number < 24
                ? free.Where(at => IsFree(at.Place, Apart)).MinBy(at => Vector2.Distance(at.Place, arrival))
                : free.MaxBy(at => Math.Min(taken.Min(other => Vector2.Distance(other, at.Place)),
                    90) - Vector2.Distance(at.Place, arrival) / 50);
            free.Remove(home);
            taken.Add(home.Place);
            return (new Vector3(home.Place.X, Furnishing.KerbHeight, home.Place.Y), home.Turn);
        }).ToArray();
        return shops.Find(static shop => ShopRoom.Behind(shop.Sign)?.Keeper != null) is not { } empty ? homes
            : throw new InvalidDataException($"Nobody works in a shop with the sign {empty.Sign}. Add a neighbour to {nameof(Cast)}.");

        bool IsFree(Vector2 place, float room) => Vector2.Distance(place, arrival) > 7
            && !taken.Exists(other => Vector2.Distance(other, place) < room);
    }

    /// <summary>Returns the place of a neighbour who works in a shop: behind its counter, or before its door.</summary>
    static Vector3 AtWork(House house)
    {
        if (ShopRoom.Behind(house.Sign)?.Keeper is { } keeper)
            return ShopRoom.PlaceIn(house) + Vector3.Transform(keeper, Matrix4x4.CreateRotationY(house.Turn * Angles.ToRadians));
        var place = house.Door + house.Facing * 2.3f + new Vector2(house.Facing.Y, -house.Facing.X) * 1.6f;
        return new Vector3(place.X, Furnishing.KerbHeight, place.Y);
    }

    /// <summary>Returns the places of pigeons: on the nearest squares, and on the pavement near the place where players arrive.</summary>
    internal static IEnumerable<(Vector3 Place, float Turn)> Flocks(CityPlan city, Vector2 arrival)
    {
        const int birds = 9, flocks = 4;
        var random = Seeds.For(5, 31);
        var pavement = Lanes(city).SelectMany(static lane => lane.Points).Select(static point => new Vector2(point.X, point.Z))
            .MinBy(point => MathF.Abs(Vector2.Distance(point, arrival) - 24));
        foreach (var middle in city.Streets.Plazas.OrderBy(plaza => Vector2.Distance(plaza, arrival)).Take(flocks).Append(pavement))
        {
            var taken = new List<Vector2>();
            for (var tries = 0; taken.Count < birds && tries < 200; tries++)
            {
                var angle = random.NextSingle() * MathF.Tau;
                var place = middle + new Vector2(MathF.Cos(angle), MathF.Sin(angle))
                    * (random.NextSingle() * (middle == pavement ? 1.4f : 4) + (middle == pavement ? 0 : 5));
                if (taken.Exists(other => Vector2.Distance(other, place) < 0.35f)
                    || city.Things.Exists(thing => Vector2.Distance(new(thing.Place.X, thing.Place.Z), place) < 0.9f))
                    continue;
                taken.Add(place);
                yield return (new Vector3(place.X, Furnishing.KerbHeight, place.Y), random.NextSingle() * 360);
            }
        }
    }

    /// <summary>Returns a path around each block that has houses, a plaza or a park. It never leaves the pavement.</summary>
    internal static PedWpLane[] Lanes(CityPlan city)
    {
        var shelters = PavementBuilder.SheltersOf(city);
        return [.. city.Streets.Blocks.Where(static block => block.Use is BlockUse.Houses or BlockUse.Plaza or BlockUse.Park)
            .Select(block => new PedWpLane(block.Id + 1, PavementBuilder.Bypass(block.Inset(Inside), shelters)
                .Select(static point => new Vector3(point.X, Furnishing.KerbHeight, point.Y))))];
    }

    static IEnumerable<(Vector2, float)> EntriesOf(PedWpLane lane)
    {
        var count = Math.Max((int)(lane.LaneLength() / WayForOne), 1);
        for (var i = 0; i < count; i++)
        {
            var place = lane.MoveAlongLane(0, true, lane.LaneLength() * (i + 0.3f) / count, 1).Position;
            yield return (new Vector2(place.X, place.Z), 0);
        }
    }

    /// <summary>Returns places beside the doors of shops, with the back to the wall.</summary>
    static IEnumerable<(Vector2, float)> Windows(CityPlan city) => city.Houses.Where(static house => house.Sign != "")
        .Select(static house =>
        (house.Place + house.Facing * 1.5f + new Vector2(house.Facing.Y, -house.Facing.X) * (house.Design.DoorAside > 0 ? -2.6f : 2.6f),
            house.Turn));

    /// <summary>Returns places on the pavement beside parked cars.</summary>
    static IEnumerable<(Vector2, float)> Cars(CityPlan city) => city.Vehicles
        .Where(static car => car.Model is "Saloon" or "Compact" or "Pickup" or "Van").Select(static car =>
        {
            var (sin, cos) = MathF.SinCos(car.Turn * Angles.ToRadians);
            return (new Vector2(car.Place.X, car.Place.Z) + new Vector2(cos, -sin) * 1.9f, car.Turn);
        });

    static IEnumerable<(Vector2, float)> Seats(CityPlan city) => city.Things.Where(static thing => thing.Model == "Bench")
        .Select(static bench =>
        {
            var (sin, cos) = MathF.SinCos(bench.Turn * Angles.ToRadians);
            return (new Vector2(bench.Place.X, bench.Place.Z) + new Vector2(cos, -sin) * SeatAside, bench.Turn);
        });
}
