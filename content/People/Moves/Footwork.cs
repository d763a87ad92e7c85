namespace People.Moves;

/// <summary>
/// Places the feet of a person who changes speed. Each foot stands still, in metres from the start of the clip, until it swings to its next
/// place. So no foot slides, whatever the body does.
/// </summary>
sealed class Footwork(Gait gait, Puppet puppet, bool isWoman, Func<float, float> way)
{
    /// <summary>Seconds before a foot leaves the ground in which its heel rises.</summary>
    const float HeelTime = .11f;

    /// <summary>Seconds after a foot lands in which its toes come down.</summary>
    const float ToesTime = .07f;

    internal readonly record struct Stand(float From, float To, float Place);

    internal void Take(Posture.Limb limb, bool isRight, float time, params ReadOnlySpan<Stand> stands)
    {
        var last = 0;
        while (last + 1 < stands.Length && time >= stands[last + 1].From)
            last++;
        var now = stands[last];
        var next = stands[Math.Min(last + 1, stands.Length - 1)];
        var place = now.Place;
        var lift = 0f;
        var pitch = 0f;
        if (time > now.To && last + 1 < stands.Length)
        {
            var share = (time - now.To) / (next.From - now.To);
            // In a short step the foot is lifted less.
            var size = Math.Min(Math.Abs(next.Place - now.Place) / (gait.Speed * gait.Cycle), 1);
            place = float.Lerp(now.Place, next.Place, share * share * (3 - 2 * share));
            (lift, pitch) = gait.SwingAt(share, size);
        }
        else if (last + 1 < stands.Length && time > now.To - HeelTime)
            pitch = gait.SwingAt(0, Math.Min((next.Place - now.Place) / (gait.Speed * gait.Cycle), 1)).Pitch
                * MathF.Pow((time - now.To + HeelTime) / HeelTime, 1.7f);
        else if (last > 0 && time < now.From + ToesTime)
            pitch = -gait.ToesUp * (1 - (time - now.From) / ToesTime) * .7f;
        gait.Put(limb, isRight, place - way(time), lift, pitch, time <= now.To, puppet, isWoman);
    }
}
