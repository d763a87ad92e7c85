namespace Veyra.Play.Hud;

/// <summary>
/// One digit of the money counter, shown as a turning wheel. It turns from the digit <paramref name="From"/> by <paramref name="Steps"/>
/// digits, backwards if negative. Times are in seconds.
/// </summary>
readonly record struct RollingDigit(int From, int Steps, double Start, double Time)
{
    /// <summary>Returns the wheel's position at a time: a digit, or a value between two digits while the wheel turns.</summary>
    internal double At(double seconds)
    {
        var share = Time <= 0 ? 1 : Math.Clamp((seconds - Start) / Time, 0, 1);
        return ((From + Steps * share) % 10 + 10) % 10;
    }

    internal bool IsDone(double seconds) => Steps == 0 || seconds >= Start + Time;

    /// <summary>
    /// Returns the wheels for a change from one amount to another, beginning with the last digit. Every wheel up to the highest one that
    /// changes turns; if its digit stays the same, it makes a full turn.
    /// </summary>
    internal static RollingDigit[] Between(long from, long to, IReadOnlyList<(double Start, double Time)> plan)
    {
        var wheels = new RollingDigit[plan.Count];
        var way = Math.Sign(to - from);
        var (shown, wanted, left) = (from, to, Math.Abs(to - from));
        var highest = 0;
        for (var i = 0; i < wheels.Length; i++)
        {
            var (old, next) = ((int)(shown % 10), (int)(wanted % 10));
            var steps = left == 0 ? 0 : ((next - old) * way + 10) % 10 is > 0 and var short_ ? short_ : 10;
            if (steps > 0)
                highest = i;
            wheels[i] = new(old, steps * way, 0, 0);
            left = left == 0 ? 0 : left / 10 + ((next - old) * way < 0 ? 1 : 0);
            shown /= 10;
            wanted /= 10;
        }
        // If the amount grows, the last digit begins to turn first; if it shrinks, the first digit does.
        for (var i = 0; i < wheels.Length; i++)
            if (wheels[i].Steps != 0)
            {
                var (start, time) = plan[way > 0 ? i : highest - i];
                wheels[i] = wheels[i] with { Start = start, Time = time };
            }
        return wheels;
    }
}
