using Core.Ways;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Manages the people who live in the city, and what players do to them.</summary>
sealed partial class Neighbours : Feature
{
    /// <summary>Frames between two calls of a person's mind.</summary>
    const int Interval = 6;

    /// <summary>Maximum distance in metres between a home and the footpath that belongs to it.</summary>
    const float AtHome = 3;

    /// <summary>Distance in metres within which a player makes people active.</summary>
    const float Sight = 120;

    /// <summary>Tolerance in metres for the position of a person, which may differ on the client.</summary>
    const float Slack = 1.5f;

    /// <summary>Maximum distance in metres at which a player can startle a person.</summary>
    const float Startling = 20;

    /// <summary>Maximum distance in metres to talk to a person. It includes a tolerance for the delay.</summary>
    const float Beside = 3;

    /// <summary>All people and animals, in all scenes.</summary>
    readonly List<Npc> all = [];

    /// <summary>Blows of neighbours that haven't landed yet.</summary>
    readonly List<(Npc By, Citizen Whom, Blow Blow, double Due)> blows = [];

    /// <summary>Time at which a person has refused a player's gift, by role and entity, in seconds on the server's clock.</summary>
    readonly Dictionary<(ulong, ulong), double> refusals = [];
    int frame;

    public Neighbours(GameServer server) : base(server)
    {
        foreach (var home in server.Tables.InitNpc.Values)
            if (server.Tables.Npc.TryGetValue(home.npcId, out var kind))
                Add(home, kind);
            else
                Log.Warning($"Home {home.id} belongs to person {home.npcId}, who is missing in the table Npc.");
        Answer(SceneCmd.EnterFastReflex, Startle);
        Answer(SceneCmd.UploadAmbientData, Perceive);
        Answer(SceneCmd.StartInteractToNpc, Greet);
        Answer(SceneCmd.GiveHandholdToNpc, Give);
        Answer(SceneCmd.ExitFastReflex,
            (Citizen citizen, ExitFastReflexReq request) => MindOf(citizen, request.ReflexEntity)?.Recover(citizen));
    }

    internal double Now => Universe.Now;

    internal long Stamp => Universe.Stamp;

    internal Random Random => Universe.Random;

    internal override void Tick()
    {
        // Removes people whose scene has ended.
        all.RemoveAll(static npc => npc.IsGone);
        Bury();
        foreach (var npc in all)
            if (npc.IsGoing)
            {
                npc.Step(1 / 30f);
                npc.Trail.Add(Now, npc.Place);
            }
        for (var i = blows.Count - 1; i >= 0; i--)
            if (Now >= blows[i].Due)
                Land(i, isSeen: false);
        frame++;
        for (var i = frame % Interval; i < all.Count; i += Interval)
        {
            if (all[i].HasDied)
                continue;
            all[i].Follow(Stamp);
            all[i].Trail.Add(Now, all[i].Place);
            if (FindNearest(all[i]) is { } nearest)
            {
                if (all[i].State.MonsterInfo!.MasterEntity != nearest.Entity)
                    all[i].TellOrders(orders => orders.MasterEntity = nearest.Entity);
                all[i].Mind!.Think(Now);
            }
            else
                all[i].Mind!.Rest(Now);
            all[i].ShowFight(all[i].Mind!.IsFighting);
        }
    }

    /// <summary>Starts a blow of a neighbour, which the player can still dodge.</summary>
    internal void Strike(Npc by, Citizen whom, Blow blow)
    {
        if (by.State.MonsterInfo!.TargetEntity != whom.Entity)
            by.TellOrders(orders => orders.TargetEntity = whom.Entity);
        blows.Add((by, whom, blow, Now + blow.Meets + 0.5));
    }

    /// <summary>Called when the victim's client has seen a blow land. Returns false if the hit isn't a blow of a neighbour.</summary>
    internal bool TakeBlow(Citizen citizen, HitData hit)
    {
        if (hit.HitType != HitKinds.Fist || hit.TargetEntity != citizen.Entity
            || citizen.Scene.Entities.Find<Npc>(hit.AttackEntity) == null)
            return false;
        var index = blows.FindIndex(blow => blow.By.Entity == hit.AttackEntity && blow.Whom == citizen);
        if (index >= 0)
            Land(index, isSeen: true);
        return true;
    }

    static NeighbourMind? MindOf(Citizen citizen, ulong entity) => citizen.Scene.Entities.Find<Npc>(entity)?.Mind as NeighbourMind;

    static Citizen? FindNearest(Npc npc)
    {
        Citizen? nearest = null;
        var least = Sight * Sight;
        foreach (var citizen in npc.Scene!.Citizens)
            if (citizen.IsLoaded && npc.IsFor(citizen)
                && Vector3.DistanceSquared(citizen.Role.Place, npc.Place) is var distance && distance < least)
                (nearest, least) = (citizen, distance);
        return nearest;
    }

    /// <summary>Handles an event that the player's client already shows. It must concern the player, who must be near.</summary>
    void Startle(Citizen citizen, FastReflexReq request)
    {
        var isFar = request.StressResponseType is FastReflexType.HearGunshot or FastReflexType.WitnessGunshot or FastReflexType.Fear;
        if (citizen.Scene.Entities.Find<Npc>(request.ReflexEntity) is not { Mind: NeighbourMind mind } npc
            || Vector3.Distance(citizen.Role.Place, npc.Place) is var distance && distance > (isFar ? PeopleRules.Earshot : Startling))
            return;
        var place = request.ReflexEntityPos == null ? npc.Place : Scene.Of(request.ReflexEntityPos);
        if (!(Vector3.Distance(place, npc.Place) < Slack))
            place = npc.Place;
        switch (request.StressResponseType)
        {
            case FastReflexType.PlayerDance:
                mind.Notice(Happening.Dance, citizen, slowest: 1.5);
                break;
            case FastReflexType.Tail:
                mind.Meet(Happening.Followed, citizen);
                break;
            case FastReflexType.HearGunshot or FastReflexType.WitnessGunshot:
                mind.Startle(citizen, place, distance < Danger ? Happening.ShotNear : Happening.ShotFar);
                break;
            case FastReflexType.Fear:
                mind.Startle(citizen, place, Happening.ThrownAt);
                break;
            case FastReflexType.CrashDodge or FastReflexType.SpecialCrashDodge:
                mind.Startle(citizen, place, SpeedNear(citizen, request.InduceReflexEntity) > 35 ? Happening.FastCar : Happening.SlowCar);
                break;
            case FastReflexType.Collision:
                mind.Startle(citizen, place, Happening.RunInto);
                break;
            case FastReflexType.PlayerSprint:
                mind.Startle(citizen, place, null);
                break;
        }
    }

    StartInteractToNpcRes Greet(Citizen citizen, StartInteractToNpcReq request)
    {
        if (Before(citizen, request.InteractedEntity) is { Mind: NeighbourMind { HasTime: true } mind } npc)
        {
            mind.Meet(Happening.Greeted, citizen);
            Server.Features.Get<Runs>().Hear(DeedKind.Touched, citizen, npc);
        }
        return new StartInteractToNpcRes { InteractedEntity = request.InteractedEntity };
    }

    /// <summary>
    /// Offers a gift to a neighbour. The neighbour takes it if it is a favourite thing, and no other gift was refused shortly before.
    /// </summary>
    GiveHandholdToNpcRes Give(Citizen citizen, GiveHandholdToNpcReq request)
    {
        if (Before(citizen, request.NpcEntity) is not { Mind: NeighbourMind { HasTime: true } mind } npc)
            throw new RefusedException("The neighbour isn't within reach or has no time.");
        var hands = Server.Features.Get<Hands>();
        foreach (var (refused, since) in refusals)
            if (Now - since >= PeopleRules.Refusal)
                refusals.Remove(refused);
        var likes = hands.ItemIn(citizen, request.HandholdCellIndex) is { } item && npc.Kind.weaponList.Contains(item)
            && !refusals.ContainsKey((citizen.Role.Id, npc.Entity));
        if (likes)
            npc.Hold(hands.TakeAway(citizen));
        else
            refusals[(citizen.Role.Id, npc.Entity)] = Now;
        mind.Answer(citizen, likes);
        Server.Features.Get<Runs>().Hear(DeedKind.Touched, citizen, npc);
        return new GiveHandholdToNpcRes { IsReceive = likes };
    }

    static Npc? Before(Citizen citizen, ulong entity) => citizen.Scene.Entities.Find<Npc>(entity) is { } npc
        && Vector3.Distance(citizen.Role.Place, npc.Place) < Beside ? npc : null;

    static float SpeedNear(Citizen citizen, ulong vehicle) => (citizen.Scene.Entities.Find<Vehicle>(vehicle)?.Speed.Length() ?? 0) * 3.6f;

    /// <summary>Lands a blow. If the victim's client hasn't reported it, it still hits a player who is in reach.</summary>
    void Land(int index, bool isSeen)
    {
        var (by, whom, blow, _) = blows[index];
        blows.RemoveAt(index);
        if (by.Scene != whom.Scene || by.Vitals.IsDead || !isSeen && Vector3.Distance(by.Place, whom.Role.Place) > blow.Reach)
            return;
        var hit = new HitData
        {
            AttackEntity = by.Entity, TargetEntity = whom.Entity, HitType = HitKinds.Fist, Damage = (int)blow.Amount,
            FirePosition = Scene.Of(by.Place),
            HitPosition = Scene.Of((by.Place + whom.Role.Place) / 2), AttackerType = 1,
        };
        whom.Scene.Show(whom, new SceneEvent { EnumType = SceneEventType.Hit, Hit = hit });
        if (blow.Amount > 0)
            whom.Vitals.Hurt(new Harm(HarmKind.Blow, blow.Amount, by.Entity) { Hit = hit });
    }

    /// <summary>Puts up a person without a home, who looks like the neighbour with this name.</summary>
    internal Npc Put(Scene scene, string name, Vector3 place, float turn)
    {
        var kind = Server.Tables.Npc.Values.FirstOrDefault(kind => kind.name == name)
            ?? throw new RefusedException($"There is no person named {name}.");
        return Add(new InitNpc { position = place, rotation = new Vector3(0, turn, 0) }, kind, null, scene);
    }

    /// <summary>
    /// Puts up a person without habits, whom the calling feature controls. <paramref name="weapon"/> is a row of the table Weapon, or 0 for
    /// none.
    /// </summary>
    internal Recruit Hire(Scene scene, string name, Vector3 place, float turn = 0, Side side = Side.Nobodys, int weapon = 0)
    {
        var npc = Put(scene, name, place, turn);
        var recruit = new Recruit(npc, this) { Side = side };
        npc.Mind = recruit;
        if (Server.Tables.Weapon.ContainsKey(weapon))
            recruit.Arm(Server.Features.Get<Weapons>().Make(weapon));
        return recruit;
    }

    /// <summary>Shows a person to these roles only. The neighbour whom the person is a copy of is hidden from them meanwhile.</summary>
    internal Npc Lend(Npc npc, IReadOnlySet<ulong> roles)
    {
        npc.OnlyFor = roles;
        all.Find(other => other.Kind == npc.Kind && other.Row.id != 0)?.HideFrom(npc);
        return npc;
    }

    internal void Remove(Npc npc)
    {
        all.Remove(npc);
        npc.Scene?.Entities.Remove(npc);
    }

    /// <summary>Returns the person on a daily round who lives nearest to a dog's home; null if there is none.</summary>
    internal Npc? FindOwner(InitNpc dog) =>
        all.Where(static other => other.Kind is { trafficGnerateType: Config.ConfigEnum.NpcGenerateType.MoveNpc, tag: not Npc.Dog })
            .MinBy(other => Vector3.DistanceSquared(other.Row.position, dog.position));

    void Add(InitNpc home, Config.Npc kind) =>
        Add(home, kind, Server.Tables.WalkLanes.Values.FirstOrDefault(lane => lane.DistanceTo(home.position) < AtHome), Universe.City);

    Npc Add(InitNpc home, Config.Npc kind, PedWpLane? lane, Scene scene)
    {
        var npc = new Npc(Universe.NewEntity(), kind, home, lane, Server.Tables.AvatarPart, Universe.Stamp);
        npc.Mind = kind.tag switch
        {
            Npc.Bird => new PigeonMind(npc, this),
            Npc.Dog when FindOwner(home) is { } owner => new DogMind(npc, owner, this),
            _ => new NeighbourMind(npc, this),
        };
        npc.Vitals.Changed += harm => Feel(npc, harm);
        all.Add(npc);
        scene.Entities.Add(npc);
        return npc;
    }
}
