namespace Veyra.Server.World;

/// <summary>The guards of the department store in a loot run. More of them come when the alarm is full.</summary>
sealed class Guards
{
    /// <summary>Maximum distance in metres at which guards see players in the dark.</summary>
    const float Sight = 8;

    /// <summary>Maximum distance in metres at which guards hear steps.</summary>
    const float Ears = 3;

    /// <summary>Points by which the alarm rises when a guard notices a player.</summary>
    const int Call = 1;

    /// <summary>Maximum number of guards at the same time.</summary>
    const int Most = 20;

    /// <summary>Minimum number of guards in a wave for one floor. A wave has as many as the difficulty, if that is more.</summary>
    const int Wave = 2;

    /// <summary>
    /// Additional seconds between two blows of the watchman on the easiest run, so that newcomers without a weapon can beat him.
    /// </summary>
    const double Slowness = 2.5;

    /// <summary>Row of the table Weapon: a pistol.</summary>
    const int Pistol = 10001;

    /// <summary>Row of the table Weapon: a submachine gun, for every second guard of a wave.</summary>
    const int Fast = 50001;

    readonly Neighbours people;
    readonly LootRun run;
    readonly List<(Recruit Guard, GuardRound Round)> watches = [];
    readonly List<Recruit> all = [];

    internal Guards(Neighbours people, LootRun run, IEnumerable<GuardRound> rounds)
    {
        (this.people, this.run) = (people, run);
        // On the easiest run players have no guns yet: its only guard is an unarmed watchman, and armed ones come only with the alarm.
        foreach (var round in rounds.Where(round => round.Difficulty <= run.Rules.difficulty))
        {
            var isEasy = run.Rules.difficulty == 1;
            var guard = isEasy ? Hire("Watchman", round.From, 0) : Hire(round.From, Pistol);
            if (isEasy)
                guard.PauseOfBlows = Slowness;
            watches.Add((guard, round));
        }
    }

    /// <summary>Sends guards who have reached one end of their path back to the other.</summary>
    internal void Step()
    {
        foreach (var (guard, round) in watches)
            if (guard.IsThere && round.From != round.To)
            {
                var place = guard.Body.Place;
                var isNearFrom = Vector3.DistanceSquared(place, round.From) < Vector3.DistanceSquared(place, round.To);
                guard.Go(isNearFrom ? round.To : round.From);
            }
    }

    /// <summary>Sends a wave of guards from a door to a player on the same floor.</summary>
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
