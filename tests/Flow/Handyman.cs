using Engine.Input;

namespace FlowTests;

/// <summary>Walks to objects of the city, uses them, and is interrupted.</summary>
sealed class Handyman(PlayedGame game, NearServer server)
{
    /// <summary>Distance in metres from a place within which the player has arrived there.</summary>
    const float Near = 1.5f;

    internal enum End { EscapeAtOnce, Escape, Hurt, Loss, Teleport, Death }

    static PlayerController Player => PlayerManager.Controller!;

    static IReadOnlyList<ThingOffer> Offers => Player.PlayerNewInteractComp.Offers;

    static bool IsFree => Player.FsmComp.CurrentState is MoveState
        && CameraManager.CurrentMode == CameraMode.ThirdPerson && !InputManager.IsOff
        && !PlayedGame.IsSeen("canvas-loadingNew");

    internal void Put(Vector3 place)
    {
        server.Teleport(place + Vector3.UnitY * 0.1f, Near);
        game.RestUntil(() => Vector3.Distance(Player.Transform.Position, place) < Near && IsFree,
            () => $"The player's state is {Player.FsmComp.CurrentState} at {Player.Transform.Position}, not at {place}.");
    }

    /// <summary>
    /// Teleports the player to a distance in metres before the nearest object of a kind. Waits until it offers something, and returns it.
    /// </summary>
    internal NetObject GoTo(string kind, float before)
    {
        var (entity, place, turn) = server.Find(kind);
        Put(place + Vector3.Transform(new Vector3(0, 0, before), Angles.ToRotation(new Vector3(0, turn, 0))));
        game.RestUntil(() => Offers.Any(offer => offer.Thing.NetId == entity || offer.Seat != null && kind == "Seat"),
            () => $"{kind} at {place} offers nothing. Other offers: "
                + string.Join(", ", Offers.Select(static offer => $"{offer.Thing.Object.Name} {offer.Command?.id}")));
        return NetObjectManager.Query(entity)!;
    }

    /// <summary>Uses an object until the condition holds. Tries again if the player was held up.</summary>
    internal void Take(NetObject thing, Func<bool> until) => game.RestUntil(() =>
    {
        if (Offers.FirstOrDefault(offer => offer.Thing == thing) is { Thing: not null } offer)
            Player.PlayerNewInteractComp.Take(offer);
        return until();
    }, () => $"{thing.Object.Name} leads to {Player.FsmComp.CurrentState} at {Player.Transform.Position}, "
        + $"used by {server.WhoUses(thing.NetId)}.");

    internal void Hold(Key key, Func<bool> until)
    {
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)key));
        game.RestUntil(until);
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)key));
    }

    /// <summary>
    /// Uses an object and interrupts that. Afterwards the player must stand, have the usual camera and keys, and the object must be free.
    /// </summary>
    internal void IsCalledAway(string kind, float before, End end)
    {
        var thing = GoTo(kind, before);
        var (entity, place) = (thing.NetId, Player.Transform.Position);
        var away = place + Vector3.Normalize((place - thing.Transform.Position) with { Y = 0 }) * 4;
        Take(thing, static () => Player.FsmComp.CurrentState is StillStateBase or HoldUpState);
        if (end != End.EscapeAtOnce)
            game.Run(1);
        Assert.False(IsFree, $"{kind} releases the player before {end}.");
        switch (end)
        {
            case End.EscapeAtOnce or End.Escape:
                game.Click(Key.Escape);
                break;
            case End.Hurt:
                server.Hurt(5);
                break;
            case End.Loss:
                server.TakeAway(entity);
                break;
            case End.Teleport:
                server.Teleport(away + new Vector3(0, 0.1f, 0), Near);
                break;
            default:
                server.Kill();
                game.RestUntil(static () => Player.Data!.BaseStatus!.IsDead);
                game.RestUntil(static () => !Player.Data!.BaseStatus!.IsDead);
                break;
        }
        game.RestUntil(static () => IsFree, () => $"{kind}, {end}: the player's state is {Player.FsmComp.CurrentState}, "
            + $"the camera's {CameraManager.CurrentMode}, the input modes are {string.Join(", ", InputManager.CurrentModeNames)}.");
        if (end == End.Teleport)
            Assert.True(Vector3.Distance(Player.Transform.Position, away) < 2, $"{kind} holds the player back from a teleport.");
        game.RestUntil(() => server.WhoUses(entity) == 0, () => $"{kind}, {end}: the object isn't free.");
        // An obstacle may block one direction.
        Assert.True(new[] { Key.S, Key.A, Key.D, Key.W }.Any(Walks), $"{kind}, {end}: the player can't walk.");
    }

    bool Walks(Key key)
    {
        var from = Player.Transform.Position;
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)key));
        game.Run(0.5);
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)key));
        game.Run(0.1);
        return Vector3.Distance(from, Player.Transform.Position) > 0.3f;
    }
}
