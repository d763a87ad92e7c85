using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Sends frames to the clients in a scene.</summary>
abstract partial class Scene
{
    /// <summary>Distance in metres within which other players appear for a player.</summary>
    const float Sight = 200;

    /// <summary>
    /// Distance in metres beyond which other players disappear. It is a little longer than the one at which they appear, so that nobody
    /// flickers at the border.
    /// </summary>
    const float Lost = Sight * 1.1f;

    readonly FrameDataUpdate update = new();
    readonly FrameWriter writer = new();

    /// <summary>Shows a player who has loaded the scene to the others, and sends the first, complete frame.</summary>
    internal void Appear(Citizen citizen)
    {
        citizen.IsLoaded = true;
        citizen.Trail.Add(universe.Now, citizen.Role.Place);
        citizen.Frame = 0;
        citizen.Seen.Clear();
        citizen.SeenEntities.Clear();
        Begin(citizen);
        update.NewTime = universe.Time;
        update.PlayInfo = Game;
        update.Players.ApplyOneData(citizen.State);
        AddOthers(citizen);
        Entities.Tell(citizen, update, writer);
        citizen.Session.Show(SceneCmd.UpdateFrameAll, writer.Finish(update));
    }

    /// <summary>Sends everybody what has changed nearby. Called once per frame.</summary>
    internal void Tell(TimeInfo? time)
    {
        writer.Clear();
        told.Clear();
        Entities.Gather(writer);
        foreach (var citizen in citizens.Values)
            if (citizen.HasNews)
                citizen.Piece = writer.Share(citizen.News);
        foreach (var (player, other, happened) in events)
            told.Add((player, other, writer.Share(happened)));
        var game = HasGameChanged ? Game : null;
        foreach (var citizen in citizens.Values)
            if (citizen is { IsLoaded: true, IsAway: false })
                Tell(citizen, time, game);
        foreach (var citizen in citizens.Values)
            citizen.ForgetNews();
        Entities.ForgetNews();
        events.Clear();
        HasGameChanged = false;
    }

    void Tell(Citizen to, TimeInfo? time, TreasureHuntProto? game)
    {
        Begin(to);
        update.PlayInfo = game;
        if (time != null)
            update.NewTime = time;
        if (to.HasOwnNews)
            update.Players.ApplyOneData(to.OwnNews);
        AddOthers(to);
        foreach (var (player, other, happened) in told)
            if (other == null ? player == to.Entity || to.Seen.Contains(player) : to.SeenEntities.Contains(other))
                writer.Add(happened);
        foreach (var seen in to.Seen)
            if (!citizens.TryGetValue(seen, out var other) || !CanSee(to, other, Lost))
                update.RemoveEntity.Add(seen);
        foreach (var gone in update.RemoveEntity)
            to.Seen.Remove(gone);
        Entities.Tell(to, update, writer);
        to.Session.Show(SceneCmd.UpdateFrameChange, writer.Finish(update));
    }

    void Begin(Citizen to)
    {
        writer.Begin();
        update.Clear();
        update.Frame = ++to.Frame;
        update.SceneUnique = Unique;
        update.NowServerStamp = universe.Stamp;
    }

    void AddOthers(Citizen to)
    {
        foreach (var other in citizens.Values)
        {
            if (other == to || !other.IsLoaded || !CanSee(to, other, to.Seen.Contains(other.Entity) ? Lost : Sight))
                continue;
            if (to.Seen.Add(other.Entity))
                update.Players.ApplyOneData(other.State);
            else if (other.HasNews)
                writer.Add(other.Piece);
        }
    }

    bool CanSee(Citizen citizen, Citizen other, float distance) =>
        Vector3.DistanceSquared(citizen.Role.Place, other.Role.Place) <= distance * distance && IsVisible(other);
}
