namespace Veyra.Server.World;

/// <summary>Holds when enough of the named units were touched, taken or killed. Each of them counts once.</summary>
sealed class DeedsDone(MissionRun run, DeedKind kind, string[] names, int most) : Goal
{
    readonly HashSet<SceneEntity> done = [];

    internal DeedsDone(MissionRun run, DeedKind kind, string name, int most) : this(run, kind, [name], most) { }

    internal override int Most => most;

    internal override int Count => Math.Min(done.Count, most);

    /// <summary>What was taken or killed is gone, so the player couldn't do it again.</summary>
    internal override bool OutlastsDeath => true;

    internal override bool IsLost => Count < most
        && Those.Count(static unit => !unit.IsGone && unit.Vitals is not { IsDead: true }) < most - done.Count;

    internal override IEnumerable<Mark> Marks =>
        Those.Where(unit => !done.Contains(unit)).Select(static unit => new Mark(unit.Place, unit));

    /// <summary>Counts a thing that a stranger is using, such as a bench of the city, as soon as a player stands in front of it.</summary>
    internal override void Look()
    {
        const float near = 2;
        if (kind != DeedKind.Touched || Count == most)
            return;
        foreach (var unit in Those)
            if (unit is Thing { Use: { } use } && !run.Players.Exists(player => player.Citizen == use.Who)
                && run.Players.Exists(player => player.IsHere && Vector3.Distance(player.Place, unit.Place) < near))
                done.Add(unit);
    }

    IEnumerable<SceneEntity> Those => names.SelectMany(run.Units);

    internal override void Hear(in Deed deed)
    {
        if (deed.Kind == kind && Those.Contains(deed.What))
            done.Add(deed.What);
    }
}
