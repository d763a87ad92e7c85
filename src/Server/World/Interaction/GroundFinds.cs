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
        for (var i = lying.Count - 1; i >= 0; i--)
            if (lying[i] is var thing && thing.IsGone)
                lying.RemoveAt(i);
            else if (Now > thing.ChangesAt)
            {
                Remove(thing);
                Save(thing.DroppedBy);
            }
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
            Lay(citizen.Scene, things.Item, citizen.Role.Place + ahead * (0.75f + 0.2f * i), citizen.Role.Turn.Y + 70 * i, citizen.Role.Id)
                .Traits = things.Traits;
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
        Server.Features.Get<Ledger>().Change(citizen, goods =>
        {
            if (thing.Traits.Length > 0)
                goods.Add(new Heap(thing.Item) { Traits = thing.Traits });
            else
                goods.Add(thing.Item);
        }, keep: () =>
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
    /// Stores the items that a role has dropped. Role 0 stands for items that nobody has dropped, and for opened crates. Only those in the
    /// city are stored; other scenes lose theirs when they end.
    /// </summary>
    internal void Save(ulong role)
    {
        var left = new LeftThings([], []);
        foreach (var thing in lying)
            if (thing.DroppedBy == role && !thing.IsPassing && thing.Scene == Universe.City)
                left.Lying.Add(new(thing.Item, thing.Place, thing.State.Transform!.Rotate!.Y, StampOf(thing)) { Traits = thing.Traits });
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
                if (SecondsUntil(item.GoneAt) is > 0 and var time)
                {
                    var thing = Lay(city, item.Item, item.Place, item.Turn, role);
                    (thing.ChangesAt, thing.Traits) = (Now + time, item.Traits);
                }
            foreach (var open in left.Opened)
                if (SecondsUntil(open.ClosesAt) is > 0 and var time
                    && city.Entities.Near<Thing>(open.Place, 0.1f).FirstOrDefault(static one => one.Kind.DropGroup > 0) is { } thing)
                    things.OpenFor(thing, time);
        }

        double SecondsUntil(long stamp) => (stamp - Universe.Stamp) / 1000d;
    }
}
