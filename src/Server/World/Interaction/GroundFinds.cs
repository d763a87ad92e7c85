using System.Text.Json.Nodes;
using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>
/// Manages the items on the ground: who may take them, how long they stay, and which of them survive a restart of the server.
/// </summary>
sealed class GroundFinds : Feature
{
    /// <summary>Seconds for which only the player who has opened a crate may take its content.</summary>
    const double Protected = 10;

    /// <summary>Seconds after which an item on the ground disappears.</summary>
    const double Lasting = 600;

    /// <summary>Maximum number of items that a player can have lying on the ground.</summary>
    const int MostDropped = 20;

    readonly Things things;
    readonly ThingKind? find;

    /// <summary>Items on the ground, and other things that disappear after a while.</summary>
    readonly List<Thing> lying = [];

    /// <summary>Items on the way back to their owners by letter. They are stored until the letter is.</summary>
    readonly List<Thing> posted = [];

    /// <summary>Items that only their finder may take.</summary>
    readonly List<Thing> kept = [];

    /// <summary>Dropped items by role. Role 0 has those that belong to nobody, and the opened crates.</summary>
    readonly Shelf<LeftThings> shelf;

    /// <summary>Restores the items on the ground, and opens the crates that were open when the server stopped.</summary>
    public GroundFinds(GameServer server, Things things) : base(server)
    {
        this.things = things;
        shelf = new(server.Database, "things", AddTraits);
        find = server.Tables.ThingKinds.FirstOrDefault(static kind => kind.Name == "Find");
        Restore();
    }

    double Now => Universe.Now;

    /// <summary>Upgrades a record from before items on the ground kept their own properties.</summary>
    static void AddTraits(JsonObject left)
    {
        foreach (var item in left[nameof(LeftThings.Lying)]!.AsArray())
            item![nameof(LyingItem.Traits)] = new JsonArray();
    }

    /// <summary>Updates the items that are reserved for this player, who has a new entity after each entry.</summary>
    internal override void Enter(Citizen citizen)
    {
        lock (Universe.Door)
            foreach (var thing in kept)
                if (thing.KeptFor is var (finder, until) && finder == citizen.Role.Id)
                    thing.Keep(citizen, until);
    }

    internal override void Tick()
    {
        for (var i = kept.Count - 1; i >= 0; i--)
            if (kept[i].IsGone || Now >= kept[i].KeptFor?.Until)
            {
                kept[i].Release();
                kept.RemoveAt(i);
            }
        List<Thing>? returning = null;
        for (var i = lying.Count - 1; i >= 0; i--)
            if (lying[i] is var thing && !thing.IsGone && Now <= thing.ChangesAt)
                continue;
            else if (thing.Returns)
                (returning ??= []).Add(thing);
            else if (thing.IsGone)
                lying.RemoveAt(i);
            else
            {
                Remove(thing);
                Save(thing.DroppedBy);
            }
        foreach (var owner in returning?.GroupBy(static thing => thing.DroppedBy) ?? [])
            GiveBack(owner.Key, [.. owner]);
    }

    /// <summary>Gives things back to the role that has dropped them: into the bag, or by letter if there is no room.</summary>
    void GiveBack(ulong role, Thing[] things)
    {
        Array.ForEach(things, Remove);
        var ledger = Server.Features.Get<Ledger>();
        List<Thing> rest = [.. things];
        if (!Server.Features.Get<LootRuns>().IsOut(role))
            ledger.ChangeFor(role, goods =>
            {
                rest.Clear();
                // Letters can't hold the result of an appraisal, so appraised finds come first.
                foreach (var thing in things.OrderByDescending(static thing => thing.Traits.Length))
                    if (ledger.HasRoom(goods.Now, new Heap(thing.Item)))
                        Add(goods, thing);
                    else
                        rest.Add(thing);
            }, keep: () =>
            {
                posted.AddRange(rest);
                Save(role);
            });
        else
            posted.AddRange(rest);
        if (rest.Count == 0)
            return;
        var gift = rest.GroupBy(static thing => thing.Item).ToDictionary(static kind => (uint)kind.Key, static kind => (uint)kind.Count());
        Server.Features.Get<Letters>().SendLater(role,
            new OwnersLetter { Title = "#Letter_Dropped", Text = "#Letter_Dropped_Text", Gift = gift, Days = 365 }, keep: () =>
            {
                posted.RemoveAll(rest.Contains);
                Save(role);
            });
    }

    static void Add(GoodsDraft goods, Thing thing)
    {
        if (thing.Traits.Length > 0)
            goods.Add(new Heap(thing.Item) { Traits = thing.Traits });
        else
            goods.Add(thing.Item);
    }

    /// <summary>
    /// Lays the content of a thing on the ground in front of it. For a while only the player who has opened it may take that.
    /// </summary>
    internal void Spill(Citizen citizen, Thing thing, List<int> items)
    {
        var front = thing.State.Transform!.Rotate!.Y;
        for (var i = 0; i < items.Count; i++)
        {
            var angle = (front + (i - (items.Count - 1) / 2f) * 38) * MathF.PI / 180;
            var place = thing.Place + new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle)) * 1.15f;
            var fallen = Lay(thing.Scene!, items[i], place, front + 50 * i, 0);
            fallen.Keep(citizen, Now + Protected);
            kept.Add(fallen);
        }
    }

    /// <summary>Returns how many more things the player may drop. Throws if there are too many on the ground already.</summary>
    internal int FindRoom(Citizen citizen)
    {
        var room = MostDropped - lying.Count(thing => thing.DroppedBy == citizen.Role.Id && !thing.IsGone);
        return room > 0 ? room : throw new RefusedException("Too many of the player's things lie on the ground.", Refusal.GroundFull);
    }

    /// <summary>Drops things in front of the player. The caller stores this together with the change of the bag.</summary>
    internal void Drop(Citizen citizen, Heap things)
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new(0, citizen.Role.Turn.Y, 0)));
        for (var i = 0; i < things.Count; i++)
        {
            var fallen = Lay(citizen.Scene, things.Item, citizen.Role.Place + ahead * (0.75f + 0.2f * i), citizen.Role.Turn.Y + 70 * i,
                citizen.Role.Id);
            (fallen.Traits, fallen.Returns) = (things.Traits, citizen.Scene is not (City or LootRun));
        }
        Save(citizen.Role.Id);
    }

    /// <summary>Puts an item from the ground into the player's bag. Items of a mission go to the mission instead.</summary>
    internal void PickUp(Citizen citizen, Thing thing)
    {
        if (thing.KeptFor is var (finder, _) && finder != citizen.Role.Id)
            throw new RefusedException("The find is reserved for the player who opened the crate.", Refusal.KeptForOther);
        Server.Features.Get<LootRuns>().CheckWeight(citizen, new Heap(thing.Item));
        if (Server.Features.Get<Runs>().Hear(DeedKind.Taken, citizen, thing))
        {
            Remove(thing);
            return;
        }
        // Both changes are stored in one transaction, so the item is either in the bag or on the ground.
        Server.Features.Get<Ledger>().Change(citizen, goods => Add(goods, thing), keep: () =>
        {
            Remove(thing);
            Save(thing.DroppedBy);
        });
    }

    /// <summary>Puts up a thing that disappears after a while, even if somebody has opened it.</summary>
    internal Thing PutForAWhile(Scene scene, string kind, Vector3 place, float turn)
    {
        var thing = new Thing(Universe.NewEntity(), things.KindOf(kind), place, turn) { IsPassing = true, ChangesAt = Now + Lasting };
        scene.Entities.Add(thing);
        lying.Add(thing);
        return thing;
    }

    internal Thing Lay(Scene scene, int item, Vector3 place, float turn, ulong by)
    {
        var kind = find ?? throw new RefusedException("The tables have no thing for finds on the ground.");
        var thing = new Thing(Universe.NewEntity(), kind, place, turn, item) { DroppedBy = by, ChangesAt = Now + Lasting };
        scene.Entities.Add(thing);
        lying.Add(thing);
        return thing;
    }

    void Remove(Thing thing)
    {
        thing.Scene?.Entities.Remove(thing);
        lying.Remove(thing);
    }

    /// <summary>
    /// Stores the items that a role has dropped. Role 0 stands for items that nobody has dropped, and for opened crates. Only items in the
    /// city and those that go back to their owner are stored; loot runs lose theirs when they end.
    /// </summary>
    internal void Save(ulong role)
    {
        var left = new LeftThings([], []);
        foreach (var thing in lying.Concat(posted))
            if (thing.DroppedBy == role && !thing.IsPassing && (thing.Returns || thing.Scene == Universe.City))
                left.Lying.Add(new(thing.Item, thing.Place, thing.State.Transform!.Rotate!.Y, StampOf(thing))
                    { Traits = thing.Traits, Returns = thing.Returns });
        if (role == 0)
            foreach (var thing in things.Changed)
                if (!thing.Has(Carrying.Box) && thing.Scene == Universe.City)
                    left.Opened.Add(new(thing.Place, StampOf(thing)));
        shelf.Put(role, left);

        long StampOf(Thing thing) => Universe.Stamp + (long)((thing.ChangesAt - Now) * 1000);
    }

    void Restore()
    {
        var city = Universe.City;
        foreach (var (role, left) in shelf.All())
        {
            foreach (var item in left.Lying)
                if (item.Returns || SecondsUntil(item.GoneAt) > 0)
                {
                    var thing = Lay(city, item.Item, item.Place, item.Turn, role);
                    (thing.ChangesAt, thing.Traits, thing.Returns) = (Now + SecondsUntil(item.GoneAt), item.Traits, item.Returns);
                    // Its scene has ended with the server, so it goes back to its owner in the first frame.
                    if (item.Returns)
                        city.Entities.Remove(thing);
                }
            foreach (var open in left.Opened)
                if (SecondsUntil(open.ClosesAt) is > 0 and var time
                    && city.Entities.Near<Thing>(open.Place, 0.1f).FirstOrDefault(static one => one.Kind.DropGroup > 0) is { } thing)
                    things.OpenFor(thing, time);
        }

        double SecondsUntil(long stamp) => (stamp - Universe.Stamp) / 1000d;
    }
}
