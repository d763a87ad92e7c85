namespace Veyra.Play.Hud;

/// One wheel of the counter: turns from one digit to another, up or down, by so many digits.
readonly record struct RollingDigit(int From, int Steps, double Start, double Time)
{
    /// What it shows after so many seconds: between two digits while it turns.
    internal double At(double seconds)
    {
        var share = Time <= 0 ? 1 : Math.Clamp((seconds - Start) / Time, 0, 1);
        return ((From + Steps * share) % 10 + 10) % 10;
    }

    internal bool IsDone(double seconds) => Steps == 0 || seconds >= Start + Time;

    /// From one sum to another: a wheel that passes by all others below it turns with them, once round when its digit stays.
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
        // Growing sums begin with the ones, shrinking ones with the greatest wheel.
        for (var i = 0; i < wheels.Length; i++)
            if (wheels[i].Steps != 0)
            {
                var (start, time) = plan[way > 0 ? i : highest - i];
                wheels[i] = wheels[i] with { Start = start, Time = time };
            }
        return wheels;
    }
}
