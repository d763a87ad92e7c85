namespace City.Interaction;

/// <summary>Finds the places of all things that players use. They follow from the props and houses of the city.</summary>
static class ThingPlaces
{
    /// <summary>Distance in metres from the middle of a bench to each of its seats.</summary>
    const float Seat = 0.48f;

    /// <summary>Distance in metres by which the seats of a bench lie in front of its middle; negative values lie behind.</summary>
    const float SeatDepth = -0.04f;

    internal static IEnumerable<(ThingKind Kind, Vector3 Place, float Turn)> Find(CityPlan plan) =>
        [.. WithProps(plan), .. BehindShops(plan), .. InHomeStores(plan), .. BeforeToyShops(plan), .. NoticeBoards(plan), .. ToBuyAt(plan),
            .. DeadTrees(plan),
            .. plan.Kerbs.Places.Where(static place => place.Use == Streets.KerbUse.Frame)
                .Select(static place => (ThingKind.Of("CraftFrame"), new Vector3(place.Place.X, 0, place.Place.Y),
                    Thing.TurnTo(place.Heading))),
            .. Yard.Boxes.Select(box => (ThingKind.Of(box.Kind), Yard.At(plan.Streets, box.X, box.Z), box.Turn))];

    static IEnumerable<(ThingKind, Vector3, float)> WithProps(CityPlan plan)
    {
        foreach (var thing in ShootingRange(plan.Streets))
            yield return thing;
        var random = Seeds.For(plan.Streets.Size, 61);
        foreach (var thing in plan.Things)
            switch (thing.Model)
            {
                case "Bench":
                    yield return On(thing, "Seat", new Vector3(-Seat, 0, SeatDepth));
                    yield return On(thing, "Seat", new Vector3(Seat, 0, SeatDepth));
                    break;
                case "Pear":
                    yield return On(thing, "PearTree", default);
                    break;
                case "Shed":
                    yield return On(thing, "ShedDoor", new Vector3(0.3f, 0, 1.03f));
                    yield return On(thing, "Lantern", new Vector3(-0.32f, 0, 1));
                    yield return On(thing, random.Next(6) switch { < 3 => "Crate", < 5 => "ToolBox", _ => "Safe" },
                        new Vector3(random.Between(-0.7f, 0.7f), 0, -1.42f), 180);
                    break;
                case "Hangar":
                    yield return On(thing, "ToolBox", new Vector3(-6, 0, 5));
                    break;
            }
    }

    /// <summary>Returns a waste container behind every third shop, and boxes beside it.</summary>
    static IEnumerable<(ThingKind, Vector3, float)> BehindShops(CityPlan plan)
    {
        const float away = 0.85f;
        var shops = 0;
        foreach (var house in plan.Houses)
        {
            if (!house.Design.Style.HasShop || ++shops % 3 != 0)
                continue;
            var back = house.Middle - house.Facing * (house.Size.Y / 2 + away);
            var side = new Vector2(house.Facing.Y, -house.Facing.X);
            var turn = Thing.TurnTo(-house.Facing);
            yield return (ThingKind.Of("Container"), At(back), turn);
            yield return (ThingKind.Of("Box"), At(back + side * 1.25f), turn + 12);
            yield return (ThingKind.Of("Box"), At(back + side * 1.95f + house.Facing * 0.2f), turn - 25);
        }

        static Vector3 At(Vector2 place) => new(place.X, Furnishing.KerbHeight, place.Y);
    }

    /// <summary>
    /// Returns a vending machine every few streets, the shelves in accessible shops, and the first aid stand before a hospital.
    /// </summary>
    static IEnumerable<(ThingKind, Vector3, float)> ToBuyAt(CityPlan plan)
    {
        const float apart = 140, fromArrival = 14, depth = 0.42f, fromCorner = 0.6f;
        var arrival = Maps.CityMap.ArrivalPlace(plan.Streets).Place;
        var taken = new List<Vector2>();
        foreach (var house in plan.Houses.Where(static house => house.Design.Style.HasShop && !house.Design.HasRoom)
            .OrderBy(house => Vector2.Distance(house.Place, arrival)))
        {
            if (Vector2.Distance(house.Place, arrival) < fromArrival || taken.Exists(other => Vector2.Distance(other, house.Place) < apart))
                continue;
            taken.Add(house.Place);
            // The machine stands at the end of the front that is farther from the door.
            var left = new Vector2(house.Facing.Y, -house.Facing.X) * (house.Design.DoorCell < house.Design.FrontCells / 2 ? -1 : 1);
            var place = house.Place + left * (house.Design.Width / 2 - fromCorner) + house.Facing * depth;
            yield return (ThingKind.Of("VendingMachine"), new Vector3(place.X, Furnishing.KerbHeight, place.Y), house.Turn);
        }
        foreach (var house in plan.Houses.Where(static house => house.Design.HasRoom))
            foreach (var (kind, place, turn) in ShopRoom.StandsIn(house.Sign))
                yield return (ThingKind.Of(kind), ShopRoom.PlaceIn(house)
                    + Vector3.Transform(place, Angles.ToRotation(new Vector3(0, house.Turn, 0))), house.Turn + turn);
        foreach (var hospital in plan.Places.Where(static place => place.Kind == PlaceKind.Hospital))
            yield return (ThingKind.Of("FirstAid"), hospital.Door + Vector3.Transform(new Vector3(3.2f, 0, -0.25f),
                Angles.ToRotation(new Vector3(0, hospital.Heading, 0))), hospital.Heading + 180);
    }

    /// <summary>Returns the things in home stores, and on the terraces above them.</summary>
    static IEnumerable<(ThingKind, Vector3, float)> InHomeStores(CityPlan plan)
    {
        foreach (var house in plan.Houses.Where(static house => ShopRoom.IsWide(house.Design.Room)))
        {
            var room = new Thing("", ShopRoom.PlaceIn(house), house.Turn);
            foreach (var (kind, place, turn) in HomeStore.Things)
                yield return On(room, kind, place, turn);
            foreach (var (kind, place, turn) in RoofTerrace.Things)
                yield return On(room, kind, place + new Vector3(0, house.Design.Height, 0), turn);
        }
    }

    /// <summary>Returns a capsule machine beside the door of each toy shop.</summary>
    static IEnumerable<(ThingKind, Vector3, float)> BeforeToyShops(CityPlan plan)
    {
        foreach (var house in plan.Houses.Where(static house => house.Sign == "TOYS"))
        {
            var side = house.Design.DoorAside > 0 ? -1.55f : 1.55f;
            yield return On(new Thing("", new Vector3(house.Place.X, Furnishing.KerbHeight, house.Place.Y), house.Turn), "CapsuleMachine",
                new Vector3(house.Design.DoorAside + side, 0, 0.32f));
        }
    }

    /// <summary>Returns a notice board where new players arrive, and one at each plaza, beside a bench.</summary>
    static IEnumerable<(ThingKind, Vector3, float)> NoticeBoards(CityPlan plan)
    {
        const float aside = 1.85f, free = 1.2f;
        var benches = plan.Things.Where(static thing => thing.Model == "Bench").ToArray();
        foreach (var middle in plan.Streets.Plazas.Prepend(Maps.CityMap.ArrivalPlace(plan.Streets).Place))
            foreach (var found in benches.OrderBy(bench => Vector2.Distance(middle, new(bench.Place.X, bench.Place.Z)))
                .SelectMany(static bench =>
                    new[] { On(bench, "NoticeBoard", new Vector3(-aside, 0, 0)), On(bench, "NoticeBoard", new Vector3(aside, 0, 0)) })
                .Where(board => !plan.Things.Exists(thing => Vector3.Distance(thing.Place, board.Item2) < free)).Take(1))
                yield return found;
    }

    /// <summary>Returns a dead tree beside every third shed, if there is room for it to fall.</summary>
    static IEnumerable<(ThingKind, Vector3, float)> DeadTrees(CityPlan plan)
    {
        const float aside = 3.4f, free = 2.2f;
        foreach (var shed in plan.Things.Where(static thing => thing.Model == "Shed").Where(static (_, number) => number % 3 == 0))
            foreach (var found in new[] { -aside, aside }.Select(x => On(shed, "DeadTree", new Vector3(x, 0, 0.4f)))
                .Where(tree => !plan.Things.Exists(thing => Vector3.Distance(thing.Place, tree.Item2) < free)
                    && !plan.Houses.Exists(house => house.IsNear(new(tree.Item2.X, tree.Item2.Z), 1))).Take(1))
                yield return found;
    }

    /// <summary>
    /// Returns rows of bottles on the quay wall, with only the sea behind them, and boxes with guns for shooting at them.
    /// </summary>
    static IEnumerable<(ThingKind, Vector3, float)> ShootingRange(StreetPlan plan)
    {
        const float behind = 5.5f;
        var middle = -plan.Size * 0.2f;
        foreach (var wall in Quay.Walls(plan).OrderBy(wall => MathF.Abs(wall.Center.X - middle)).Take(3))
        {
            for (var row = -1; row <= 1; row++)
                yield return (ThingKind.Of("Bottles"), wall.Center with { X = wall.Center.X + row * 3.5f, Y = wall.Max.Y }, 0);
            yield return (ThingKind.Of("GunBox"), new Vector3(wall.Center.X + 8, Furnishing.KerbHeight, wall.Max.Z + behind), 0);
        }
    }

    /// <summary>Returns a thing whose place is relative to another thing.</summary>
    static (ThingKind, Vector3, float) On(Thing thing, string kind, Vector3 offset, float turn = 0) => (ThingKind.Of(kind),
        thing.Place + Vector3.Transform(offset * thing.Scale, Angles.ToRotation(new Vector3(0, thing.Turn, 0))), thing.Turn + turn);
}
