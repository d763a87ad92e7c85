namespace CitySim.Core;

/// <summary>
/// Random numbers that depend only on a place and the city's clock. Who stays at a place, and for how long, is therefore the same for all
/// players without any messages. Between Begin and End, all random numbers of the world come from here.
/// </summary>
sealed class SharedChance(EntityWorld world, int kind) : Random
{
    Random own = world.Random;
    ulong state;

    /// <summary>
    /// Returns the current stay at a place, or null while it is empty. <paramref name="share"/> is the share of time in which it is taken,
    /// <paramref name="duration"/> the range of a stay in seconds.
    /// </summary>
    internal SharedStay? Find(int place, float share, Vector2 duration)
    {
        if (share <= 0)
            return null;
        Seed(place, 0);
        if (float.IsInfinity(duration.Y))
            return NextDouble() < share ? new SharedStay(1, 0, duration.Y) : null;
        var seconds = Math.Max(float.Lerp(duration.X, duration.Y, NextSingle()), 0.1f);
        var round = CityClock.Now() * share / seconds + NextDouble();
        var passed = (round - Math.Floor(round)) * seconds / share;
        return passed < seconds ? new SharedStay((long)round + 1, passed, seconds - passed) : null;
    }

    internal void Begin(int place, in SharedStay stay)
    {
        Seed(place, stay.Number);
        own = world.Random;
        world.Random = this;
    }

    internal void End() => world.Random = own;

    protected override double Sample()
    {
        state += 0x9E3779B97F4A7C15;
        var mixed = (state ^ state >> 30) * 0xBF58476D1CE4E5B9;
        mixed = (mixed ^ mixed >> 27) * 0x94D049BB133111EB;
        return ((mixed ^ mixed >> 31) >> 11) * (1.0 / (1ul << 53));
    }

    void Seed(int place, long number) => state = (ulong)(place * 1_000_003L + number * 7_919_000_017 + kind * 104_729L);
}
