/*
 * Once per interval, gathers the loaded players of a scene whose wanted level is above 0 and sends
 * their positions to those present; the general tick decides when, the scene tick does the work.
 */
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Tells all players in a scene who is wanted there, and where, for their maps.</summary>
sealed class WantedList(GameServer server) : Feature(server)
{
    /// <summary>Seconds between two messages.</summary>
    const double Interval = 1;

    readonly WorldWantedInfo wanted = new();
    double next;
    bool isDue;

    internal override void Tick()
    {
        // Decided once for all scenes: if each scene tested the time, the first would advance it
        // and the others would get nothing.
        isDue = Universe.Now >= next;
        if (isDue)
            next = Universe.Now + Interval;
    }

    internal override void Tick(Scene scene)
    {
        if (!isDue)
            return;
        wanted.WantedList.Clear();
        foreach (var citizen in scene.Citizens)
            if (citizen is { IsLoaded: true, State.WantedStatusInfo.WantedLevel: > 0 })
                wanted.WantedList.Add(new BroadCastWantedPlayer { Positions = Scene.Of(citizen.Role.Place), RoleId = citizen.Role.Id });
        // ShowsWanted lets one empty list follow the last full one, so that clients learn that
        // nobody is wanted any more.
        foreach (var citizen in scene.Citizens)
            if (citizen is { IsLoaded: true, IsAway: false } && (citizen.ShowsWanted || wanted.WantedList.Count > 0))
            {
                citizen.Session.Show(SceneCmd.NotifyWanted, wanted);
                citizen.ShowsWanted = wanted.WantedList.Count > 0;
            }
    }
}
