namespace Veyra.Server.World;

/// Pecks where it sits, until somebody comes running. It is back once nobody is there to see it.
sealed class PigeonMind(Npc body, Neighbours city) : Mind(body)
{
    /// Metres from which it flies up from who walks and from who runs, and at which it dares to come back; seconds that it stays away.
    const float Walks = 1.4f, Runs = 3.6f, Safe = 45;
    const double Away = 25;

    const int Flown = 1;

    double? since;

    internal override void Think(double now)
    {
        if (since is { } flown)
        {
            if (now - flown > Away && !Body.Scene!.People.Any(citizen => Vector3.Distance(citizen.Role.Place, Body.Place) < Safe))
                Return();
            return;
        }
        foreach (var citizen in Body.Scene!.People)
            if (Vector3.Distance(citizen.Role.Place, Body.Place) is var distance && distance < Runs
                && (distance < Walks || citizen.Trail.Pace(now) > 2.5f))
            {
                FlyFrom(citizen.Role.Place);
                return;
            }
    }

    internal override void Rest(double now)
    {
        if (since != null)
            Return();
    }

    internal void FlyFrom(Vector3 danger)
    {
        if (since != null)
            return;
        since = city.Now;
        Body.Face(Body.Place * 2 - danger);
        Body.Gesture(Flown, loops: true);
    }

    void Return()
    {
        since = null;
        Body.Gesture(0);
    }
}
