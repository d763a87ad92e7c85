namespace Veyra.Server.World;

/// <summary>
/// Lets a person of the city fight with bare hands: steps up to the player, draws back visibly, and hits. A player who steps aside in time
/// isn't hurt.
/// </summary>
sealed class Fists(Npc body, Neighbours city, double pause)
{
    /// <summary>Additional seconds between two blows.</summary>
    internal double Pause { get; set; } = pause;

    /// <summary>Distance in metres within which a blow can land.</summary>
    const float Reach = 1.15f;

    /// <summary>Time of the next blow, in seconds on the server's clock.</summary>
    double nextBlow = city.Now + 0.5;

    /// <summary>Time until which the current blow lasts, in seconds on the server's clock.</summary>
    double blowLands;

    internal void Go(double now, Citizen foe)
    {
        if (now < blowLands)
            return;
        var distance = Vector3.Distance(foe.Role.Place, body.Place);
        if (distance > Reach)
        {
            var gap = Vector3.Normalize(foe.Role.Place - body.Place);
            body.Go(foe.Role.Place - gap * (Reach - 0.25f), runs: distance > 3);
            return;
        }
        body.Halt();
        body.Face(foe.Role.Place);
        if (now < nextBlow)
        {
            body.Gesture(8, loops: true);
            return;
        }
        body.Gesture(9);
        city.Strike(body, foe, Blow.Slow);
        blowLands = now + 1;
        nextBlow = now + 1.2 + Pause + city.Random.NextDouble() * 0.5;
    }
}
