using Veyra.Protocol;
using static Veyra.Config.ConfigConst;

namespace Veyra.Server.World;

/// <summary>Lets players lift, carry and throw things, and testers launch them.</summary>
sealed class Carrying : Feature
{
    /// <summary>Flag of things that can be lifted.</summary>
    internal const int Box = GameplayFlag.ENTITY_UNIT_GAMEPLAY_SCENEOBJECT_CONTAINER2;

    /// <summary>Maximum distance in metres of a throw.</summary>
    internal const float Throw = 25;

    /// <summary>Seconds until a thrown thing returns to its original place.</summary>
    const double Return = 300;

    /// <summary>Launched things that haven't landed yet, by the number of their effect.</summary>
    readonly Dictionary<ulong, (Thing Thing, Citizen By)> flying = [];

    /// <summary>
    /// Number of the latest launch effect. It starts at 100, since lower numbers belong to the effects that things have by themselves.
    /// </summary>
    ulong lastEffect = 100;

    public Carrying(GameServer server) : base(server)
    {
        Answer(SceneCmd.HoldUpSceneObject, (citizen, request) => Own(citizen, request.EntityId).SetHolder(citizen.Entity));
        Answer(SceneCmd.ThrowHoldUpObject, (citizen, request) => Own(citizen, request.ObjectEntity).SetHolder(0));
        Answer(SceneCmd.SyncEntityTransform, Fly);
        Answer(SceneCmd.EndUpThrowHoldUpObject, (citizen, request) => Things.Free(Own(citizen, request.ObjectEntity)));
        Answer(SceneCmd.ExecuteEffect, Land);
    }

    Things Things => Server.Features.Get<Things>();

    internal override void Leave(Citizen citizen)
    {
        foreach (var (effect, (thing, by)) in flying)
            if (by == citizen)
            {
                thing.EndEffect(effect);
                flying.Remove(effect);
            }
    }

    /// <summary>Moves a carried thing with its carrier. Returns false if nobody carries it, or the carrier no longer can.</summary>
    internal static bool Follow(Thing thing)
    {
        if (!IsCarried(thing) || thing.Use is not { Who: var carrier } || carrier.Vitals.IsDead || carrier.Scene != thing.Scene)
            return false;
        thing.Move(carrier.Role.Place, carrier.Role.Turn, isTold: false);
        return true;
    }

    /// <summary>Drops a carried thing where its carrier is. Does nothing if nobody carries it.</summary>
    internal static void PutDown(Thing thing)
    {
        if (!IsCarried(thing))
            return;
        thing.SetHolder(0);
        thing.Move(thing.Place, default);
    }

    static bool IsCarried(Thing thing) => thing.State.HoldupInfo?.HoldUpList is [{ HoldByEntity: not 0 }];

    /// <summary>Returns a thing that the player carries or has thrown. Throws if it isn't the player's.</summary>
    static Thing Own(Citizen citizen, ulong entity) => citizen.Scene.Entities.Find<Thing>(entity) is { Use: var (who, _, _) } thing
        && who == citizen && thing.Has(Box) ? thing : throw new RefusedException("He doesn't have it.", Refusal.Gone);

    void Fly(Citizen citizen, SyncEntityTransformReq told)
    {
        var thing = Own(citizen, told.EntityId);
        if (told.Location == null || told.Rotation == null || !(Vector3.Distance(Scene.Of(told.Location), citizen.Role.Place) < Throw)
            || !float.IsFinite(Scene.Of(told.Rotation).LengthSquared()))
            throw new RefusedException("Nobody throws so far.");
        thing.Move(Scene.Of(told.Location), Scene.Of(told.Rotation));
        Things.ChangeIn(thing, Return);
    }

    /// <summary>Launches the nearest item on the ground, in the direction in which the player looks.</summary>
    internal void Launch(Citizen citizen)
    {
        const float reach = 4;
        var thing = citizen.Scene.Entities.Near<Thing>(citizen.Role.Place, reach).Where(static thing => thing.Item > 0)
            .MinBy(thing => Vector3.Distance(thing.Place, citizen.Role.Place)) ?? throw new RefusedException("Nothing lies there.");
        thing.Affect(++lastEffect, GameplayFlag.GAS_EFFECT_CUSTOM, citizen.Entity);
        flying[lastEffect] = (thing, citizen);
    }

    /// <summary>Places a launched thing where the client says that it has landed.</summary>
    void Land(Citizen citizen, ExecuteEffectReq request)
    {
        const float farthest = 1100;
        if (!flying.TryGetValue(request.UniqueId, out var flight) || flight.By != citizen || request.Target?.Position is not { } place
            || !(Vector3.Distance(Scene.Of(place), citizen.Role.Place) < farthest))
            throw new RefusedException("He has nothing in the air.");
        flying.Remove(request.UniqueId);
        flight.Thing.EndEffect(request.UniqueId);
        flight.Thing.Move(Scene.Of(place), Scene.Of(flight.Thing.State.Transform!.Rotate!));
    }
}
