namespace Veyra.Server.World;

/// <summary>Lets a pigeon peck until a player comes too near. It returns when nobody is close.</summary>
sealed class PigeonMind(Npc body, Neighbours city) : Mind(body)
{
    /// <summary>Distance in metres within which a walking player makes a pigeon fly away.</summary>
    const float Walks = 1.4f;

    /// <summary>Distance in metres within which a running player makes a pigeon fly away.</summary>
    const float Runs = 3.6f;

    /// <summary>Distance in metres that players must keep before a pigeon returns.</summary>
    const float Safe = 45;

    /// <summary>Minimum seconds for which a pigeon stays away.</summary>
    const double Away = 25;

    /// <summary>Animation number of flying away.</summary>
    const int Flown = 1;

    /// <summary>Time at which the pigeon flew away, in seconds on the server's clock; null while it sits.</summary>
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
