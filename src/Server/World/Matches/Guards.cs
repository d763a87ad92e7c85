namespace Veyra.Server.World;

/// Who watches the store by night. More of them come when the alarm is full.
sealed class Guards
{
    /// Metres that they see in the dark, and within which they hear steps; what the alarm gains when one of them sees somebody.
    const float Sight = 8, Ears = 3;
    const int Call = 1;

    /// At once, and in a wave for each floor on which somebody is: one for each difficulty, but at least so many.
    const int Most = 20, Wave = 2;

    /// The table Weapon: a pistol, and for who comes later also a submachine gun.
    const int Pistol = 10001, Fast = 50001;

    readonly Neighbours people;
    readonly LootRun run;
    readonly List<(Recruit Guard, GuardRound Round)> watches = [];
    readonly List<Recruit> all = [];

    internal Guards(Neighbours people, LootRun run, IEnumerable<GuardRound> rounds)
    {
        (this.people, this.run) = (people, run);
        // Newcomers have no gun: on the easiest run an old man goes round without one, and only those are armed who come by the alarm.
        foreach (var round in rounds.Where(round => round.Difficulty <= run.Rules.difficulty))
            watches.Add((run.Rules.difficulty == 1 ? Hire("Watchman", round.From, 0) : Hire(round.From, Pistol), round));
    }

    /// Who has come to one end of his round turns to the other.
    internal void Step()
    {
        foreach (var (guard, round) in watches)
            if (guard.IsThere && round.From != round.To)
                guard.Go(Vector3.DistanceSquared(guard.Body.Place, round.From) < Vector3.DistanceSquared(guard.Body.Place, round.To) ? round.To : round.From);
    }

    /// To everybody who is still on his feet, from this door of his floor.
    internal void Reinforce(Citizen whom, Vector3 door)
    {
        all.RemoveAll(static guard => guard.Body.IsGone || guard.Body.Vitals.IsDead);
        for (var i = 0; i < Math.Max(Wave, run.Rules.difficulty) && all.Count < Most; i++)
        {
            var guard = Hire(door + new Vector3((i - 1) * Scene.Apart, 0, 0), i % 2 == 0 ? Fast : Pistol);
            guard.Go(whom.Role.Place, runs: true);
            guard.Alert(new Foe(whom, null));
        }
    }

    Recruit Hire(Vector3 place, int weapon) => Hire(all.Count % 2 == 0 ? "Guard" : "Sentry", place, weapon);

    Recruit Hire(string name, Vector3 place, int weapon)
    {
        var guard = people.Hire(run, name, place, side: Side.Rivals, weapon: weapon);
        (guard.Sight, guard.Ears) = (Sight, Ears);
        guard.Noticed += (_, _) => run.Raise(Call);
        all.Add(guard);
        return guard;
    }
}
