using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Lets players throw things, and handles their effects: noise, fire, smoke and supplies.</summary>
sealed class Throws : Feature
{
    /// <summary>Slot of the weapon wheel for throwable items.</summary>
    internal const int Slot = 7;

    /// <summary>Maximum speed of a throw, in metres a second.</summary>
    const float Fastest = 30;

    /// <summary>Index of an empty hand.</summary>
    const int None = -1;

    /// <summary>Seconds from the throw until the smoke blocks the view.</summary>
    const double Smokes = 3;

    /// <summary>Seconds from the throw until the smoke is gone.</summary>
    const double Lasts = 17;

    /// <summary>Radius in metres of the smoke that blocks the view.</summary>
    const float Cloud = 2.8f;

    /// <summary>Seconds between two times at which a fire hurts people.</summary>
    const double Bite = 0.5;

    /// <summary>Damage that a fire does to a person every half second.</summary>
    const float Heat = 6;

    /// <summary>Radius of the fire in metres.</summary>
    const float Hearth = 1.7f;

    /// <summary>Height in metres above the ground at which supplies appear.</summary>
    const float Sky = 45;

    /// <summary>Speed in metres a second at which supplies come down.</summary>
    const float Fall = 4;

    /// <summary>Maximum number of boxes with supplies in the air.</summary>
    const int MostSupplies = 8;

    /// <summary>Burning bottles: the time at which each began to burn.</summary>
    readonly List<(double Time, Scene Scene, Vector3 Place, Citizen By)> fires = [];

    /// <summary>Signal flares: the time at which each brings supplies.</summary>
    readonly List<(double Time, Scene Scene, Vector3 Place, Citizen By)> flares = [];

    /// <summary>Boxes in the air, with the height of the ground below.</summary>
    readonly List<(Thing Box, float Ground)> supplies = [];

    /// <summary>Time at which fires last hurt people, in seconds on the server's clock.</summary>
    double bitAt;

    /// <summary>Time at which boxes were last moved, in seconds on the server's clock.</summary>
    double fellAt;

    /// <summary>Explosives that a player has thrown, by entity.</summary>
    readonly Dictionary<ulong, List<Charge>> charges = [];

    /// <summary>Clouds of smoke, with the time of the throw.</summary>
    readonly List<(double Time, Scene Scene, Vector3 Place)> clouds = [];

    /// <summary>
    /// Noises to come, with their time. Banger is the player who threw an explosive or burning bottle; null for an empty bottle.
    /// </summary>
    readonly List<(double Time, Scene Scene, Vector3 Place, Citizen? Banger)> noises = [];

    public Throws(GameServer server) : base(server) => Answer(SceneCmd.ThrowHandhold, Throw);

    internal override void Leave(Citizen citizen) => charges.Remove(citizen.Entity);

    internal override void Tick()
    {
        for (var i = noises.Count - 1; i >= 0; i--)
            if (Universe.Now >= noises[i].Time)
            {
                var (_, scene, place, banger) = noises[i];
                noises.RemoveAt(i);
                if (banger != null)
                    Server.Features.Get<Neighbours>().Alarm(scene, place, banger, metres: BlastRules.Frightens, what: Happening.ShotNear);
                else
                    Server.Features.Get<Gang>().Hear(scene, place);
            }
        Burn();
        Supply();
    }

    /// <summary>Hurts everybody who stands in a fire.</summary>
    void Burn()
    {
        if (fires.Count == 0 || Universe.Now - bitAt < Bite)
            return;
        bitAt = Universe.Now;
        fires.RemoveAll(fire => Universe.Now - fire.Time > ThrownItems.FireLasts);
        foreach (var (time, scene, place, by) in fires)
        {
            if (Universe.Now < time)
                continue;
            var harm = new Harm(HarmKind.Fire, Heat, by.Entity);
            foreach (var citizen in scene.People)
                if (citizen.Seat == null && Vector3.Distance(citizen.Role.Place, place) < Hearth && Health.MayHurt(by.Entity, citizen))
                    citizen.Vitals.Hurt(harm);
            foreach (var npc in scene.Entities.Near<Npc>(place, Hearth).ToArray())
                if (npc.IsFor(by) && (npc.Mind is not Watchman || Watchman.MayFight(by)))
                    npc.Vitals.Hurt(harm);
        }
    }

    /// <summary>Lets a box come down near each signal flare.</summary>
    void Supply()
    {
        for (var i = flares.Count - 1; i >= 0; i--)
            if (Universe.Now >= flares[i].Time)
            {
                var (_, scene, place, by) = flares[i];
                flares.RemoveAt(i);
                if (supplies.Count < MostSupplies && scene.Terrain.TryNearest(place, out var ground))
                {
                    var above = ground + Vector3.UnitY * Sky;
                    var box = Server.Features.Get<GroundFinds>().PutForAWhile(scene, "Airdrop", above, by.Role.Turn.Y);
                    supplies.Add((box, ground.Y));
                }
            }
        var seconds = (float)Math.Min(Universe.Now - fellAt, 1);
        fellAt = Universe.Now;
        for (var i = supplies.Count - 1; i >= 0; i--)
        {
            var (box, ground) = supplies[i];
            box.Move(box.Place with { Y = Math.Max(box.Place.Y - Fall * seconds, ground) }, Scene.Of(box.State.Transform!.Rotate!));
            if (box.IsGone || box.Place.Y <= ground)
                supplies.RemoveAt(i);
        }
    }

    internal bool IsSmoky(Scene scene, Vector3 from, Vector3 to)
    {
        clouds.RemoveAll(cloud => Universe.Now - cloud.Time > Lasts);
        foreach (var (time, there, place) in clouds)
        {
            var way = to - from;
            var nearest = from + way * Math.Clamp(Vector3.Dot(place - from, way) / Math.Max(way.LengthSquared(), 1e-6f), 0, 1);
            if (there == scene && Universe.Now - time > Smokes && Vector3.Distance(nearest, place) < Cloud)
                return true;
        }
        return false;
    }

    internal bool IsThrowable(int item) => Server.Tables.QuickActionSlot.GetValueOrDefault(Slot) is { } slot
        && Server.Tables.ItemBase.GetValueOrDefault(item) is { } row && WeaponWheel.Takes(slot, row);

    internal bool IsInHand(Citizen citizen) => citizen.State.EquipProto is { ActiveHandheldCellIndex: var place } hands
        && (uint)place < (uint)hands.HandholdList.Count && IsThrowable(hands.HandholdList[place].ItemInfo?.PropId ?? 0);

    /// <summary>Puts a throwable item from the bag into the player's hand.</summary>
    internal void Hold(Citizen citizen, int cell)
    {
        var held = citizen.Goods.Bag.HeapIn(cell) ?? throw new RefusedException("The player has nothing to throw in this cell.");
        var hands = citizen.State.EquipProto!;
        var place = hands.HandholdList.FindIndex(one => IsThrowable(one.ItemInfo?.PropId ?? 0));
        if (place < 0)
        {
            place = hands.HandholdList.Count;
            hands.HandholdList.Add(new HandholdCellProto());
        }
        hands.HandholdList[place].ItemInfo = new NormalItemProto { PropId = held.Item, Quantity = held.Count };
        hands.ActiveHandheldCellIndex = place;
        hands.ActiveWeaponCellIndex = None;
    }

    /// <summary>
    /// Tells whether one of the player's explosives can have exploded at this place and hit this target. Each target is hit once.
    /// </summary>
    internal bool MayBurst(Citizen citizen, Vector3 place, ulong target) => charges.TryGetValue(citizen.Entity, out var own)
        && (own.Find(charge => charge.HasBurstAt(place)) ?? own.Find(charge => charge.MayBurst(Universe.Now, place))) is { } burst
        && burst.Hits(place, target);

    void Throw(Citizen citizen, ThrowHandholdReq request)
    {
        var hands = citizen.State.EquipProto!;
        if (!citizen.CanAct || (uint)hands.ActiveHandheldCellIndex >= (uint)hands.HandholdList.Count
            || hands.HandholdList[hands.ActiveHandheldCellIndex].ItemInfo is not { } held
            || held.PropId != request.ThrowItem || !IsThrowable(held.PropId)
            || request.ThrowDirection is not { } way || !(Scene.Of(way).Length() <= Fastest))
            throw new RefusedException("The player isn't holding this item, or the throw is invalid.");
        Server.Features.Get<Ledger>().Change(citizen, goods => goods.Take(request.ThrowItem));
        if (request.ThrowItem == ThrownItems.Banger)
        {
            if (!charges.TryGetValue(citizen.Entity, out var own))
                charges[citizen.Entity] = own = [];
            own.RemoveAll(charge => charge.IsOver(Universe.Now));
            own.Add(new Charge(Universe.Now, citizen.Role.Place));
        }
        Follow(citizen, request.ThrowItem, Scene.Of(way));
        citizen.Tell(update => update.EquipProto = hands);
        citizen.TellNews(update => update.ThrowItemSyncInfo = new ThrowItemSyncData
        {
            HandholdSyncData = new ThrowHandholdSyncData { ThrowItem = request.ThrowItem, ThrowDirection = way },
        });
    }

    /// <summary>Computes where the thrown item lands, and starts its effects there.</summary>
    void Follow(Citizen citizen, int item, Vector3 speed)
    {
        const float step = 0.05f, gravity = 9.81f, hand = 1.65f, rise = 0.7f;
        var place = citizen.Role.Place + Vector3.UnitY * hand;
        var (seconds, ground) = (0f, citizen.Role.Place.Y);
        for (; seconds < 6 && place.Y > ground; seconds += step)
        {
            speed.Y -= gravity * step;
            var next = place + speed * step;
            if (!citizen.Scene.Terrain.IsClear(place, next))
                break;
            place = next;
            // The item follows slopes and falls from edges, but doesn't land on a bridge overhead.
            if (citizen.Scene.Terrain.HeightAt(place) is { } height && height < ground + rise)
                ground = height;
        }
        place.Y = MathF.Max(place.Y, ground);
        if (item is ThrownItems.Bottle or ThrownItems.Banger or ThrownItems.FireBottle)
            noises.Add((Universe.Now + (item == ThrownItems.Banger ? ThrownItems.Fuse : seconds), citizen.Scene, place,
                item == ThrownItems.Bottle ? null : citizen));
        if (item == ThrownItems.FireBottle)
            fires.Add((Universe.Now + seconds, citizen.Scene, place, citizen));
        else if (item == ThrownItems.SignalFlare)
            flares.Add((Universe.Now + ThrownItems.Fuse, citizen.Scene, place, citizen));
        else if (item == ThrownItems.SmokePot)
            clouds.Add((Universe.Now, citizen.Scene, place + Vector3.UnitY));
    }
}
