namespace Veyra.Server.World;

/// Fights with bare hands: steps up to somebody, draws back in sight, and hits; so who steps aside in time is safe.
sealed class Fists(Npc body, Neighbours city, double pause)
{
    /// Metres within which a blow meets.
    const float Reach = 1.15f;

    double nextBlow = city.Now + 0.5, blowLands;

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
        nextBlow = now + 1.2 + pause + city.Random.NextDouble() * 0.5;
    }
}
